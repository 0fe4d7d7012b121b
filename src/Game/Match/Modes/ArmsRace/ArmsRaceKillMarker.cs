using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A kill that the level asks for. It fills when the kill is made.</summary>
public sealed class ArmsRaceKillMarker : View
{
    GlidingBar bar = null!;

    public static ArmsRaceKillMarker Add(SceneObject line)
    {
        var shape = new RoundedShape(2);
        SceneObject mark = line.AddImage("Kill", Rectangle.Sized(0, 0, grow: 1), shape, Colors.Chosen).Owner;
        Image fill = mark.AddImage("Filled", Rectangle.Fill(), shape, Colors.Accent);
        fill.Fill = FillMode.FromLeft;
        GlidingBar bar = mark.Add(new GlidingBar { Bar = fill });
        bar.Reset(0);
        return mark.Add(new ArmsRaceKillMarker { bar = bar });
    }

    public void SetFilled(bool filled) => bar.SetValue(filled ? 1 : 0);

    /// <summary>For another weapon: its kills don't run back out of the last one's.</summary>
    public void Empty() => bar.Reset(0);
}
