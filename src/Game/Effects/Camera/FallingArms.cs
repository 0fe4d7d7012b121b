using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The hands of somebody who has just fallen, as they saw them: they sink out of the picture with the gun. When they were gone from one frame to the next,
/// the picture had changed, and nobody felt that it was they who fell.
/// </summary>
public sealed class FallingArms : Component
{
    const float Seconds = 0.45f;

    /// <summary>In metres and degrees: down, and over to the side of the gun.</summary>
    const float Down = 0.45f, Pitch = 30, Roll = -30;

    Transform hands = null!;
    float passed;

    /// <summary>Before the cameras leave the player.</summary>
    public static void Drop(PlayerController player)
    {
        ArgumentNullException.ThrowIfNull(player);
        if (player.FpsCamera is not { } eyes || !eyes.World.Drawing.IsShown)
            return;
        var place = new SceneObject("Falling arms");
        place.Transform.SetPose(eyes.Transform.Position, eyes.Transform.Rotation);
        place.Add(new Camera { FieldOfView = eyes.Camera.FieldOfView, Order = eyes.Camera.Order, Near = eyes.Camera.Near, Far = eyes.Camera.Far, LayerMask = eyes.Camera.LayerMask });
        var hands = new SceneObject("Hands", place) { Layer = Layers.FirstPerson };
        Likeness.Copy(player.ArmsLodGroup.CurrentRenderer, hands);
        Likeness.Copy(player.Weaponry.CurrentWeapon, hands);
        place.Add(new FallingArms { hands = hands.Transform });
    }

    public override void Update(float seconds)
    {
        passed += seconds;
        float share = passed / Seconds, fallen = share * share;
        hands.SetLocalPose(new Vector3(0, -Down * fallen, 0), Rotations.FromAngles(Pitch * fallen, 0, Roll * fallen));
        if (share >= 1)
            World.Destroy(Owner);
    }
}
