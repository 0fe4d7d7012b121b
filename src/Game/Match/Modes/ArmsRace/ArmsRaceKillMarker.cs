using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A kill that the level asks for. It lights up when the kill is made.</summary>
public sealed class ArmsRaceKillMarker : View
{
    static readonly Color ToGo = Colors.TextFaint;

    Image skull = null!;
    Pulse pulse = null!;

    public static ArmsRaceKillMarker Add(SceneObject line)
    {
        Image skull = line.AddImage("Kill", Rectangle.Sized(0, 0), Icons.Skull, ToGo);
        return skull.Owner.Add(new ArmsRaceKillMarker { skull = skull, pulse = skull.Owner.Add(new Pulse()) });
    }

    public void SetFilled(bool filled)
    {
        if (filled && skull.Color == ToGo)
            pulse.Scale(1.4f, 1, 0.3f, Motion.Pop);
        skull.Color = filled ? Colors.Accent : ToGo;
    }
}
