using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Whom the player has just brought down, below the crosshair: the list of all kills stands in a corner, where nobody looks in a fight.
/// </summary>
sealed class OwnKillView : PassingView
{
    /// <summary>From the picture's middle down to it: below whoever comes next, and above the hands.</summary>
    const float Below = 128;

    Text name = null!;
    Pulse pulse = null!;

    protected override float Stay => 1.2f;

    protected override Vector2 Entrance => default;

    public static OwnKillView Add(SceneObject canvas)
    {
        SceneObject plate = canvas.AddPlate("Own kill", Rectangle.At(Corner.Center, 0, -Below, 0, 32), Colors.HudPanel, new Edges(10, 0, 12, 0), Space.Tight);
        var view = new OwnKillView { pulse = plate.Add(new Pulse()) };
        plate.AddImage("Skull", Rectangle.Sized(22, 22), Icons.Skull, Colors.Accent);
        view.name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Row);
        plate.Active = false;
        return plate.Add(view);
    }

    public void ShowKill(RelayPlayer victim)
    {
        name.Value = victim.ShortName();
        name.Color = victim.NameColor();
        pulse.Scale(1.25f, 1, Motion.Open, Motion.Arrive);
        Pass();
    }
}
