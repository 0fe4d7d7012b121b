using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A kill that the level asks for: a skull beside the next weapon. It lights up when the kill is made.</summary>
public sealed class ArmsRaceKillMarker : View
{
    static readonly Color ToGo = Colors.Text.WithAlpha(0.35f);

    Image part = null!;
    Pulse pulse = null!;

    public static ArmsRaceKillMarker Add(SceneObject line)
    {
        Image part = line.AddImage("Kill", Rectangle.Sized(22, 22), Icons.Skull, ToGo);
        return part.Owner.Add(new ArmsRaceKillMarker { part = part, pulse = part.Owner.Add(new Pulse()) });
    }

    public void SetFilled(bool filled)
    {
        if (filled && part.Color == ToGo)
            pulse.Scale(1.4f, 1, 0.3f, Motion.Pop);
        part.Color = filled ? Colors.Accent : ToGo;
    }
}
