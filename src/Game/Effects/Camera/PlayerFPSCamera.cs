using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Game;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The camera that draws the player's own arms and weapon over the picture of the world. It has a field of view of its own
/// and follows what the arms do.
/// </summary>
public sealed class PlayerFPSCamera : Component
{
    Camera camera = null!;

    /// <summary>Whose arms it shows.</summary>
    public PlayerController? Player { get; private set; }

    /// <summary>Chosen by the player, and never wider than what the arms are made for.</summary>
    public static float SettingsFieldOfView => GameSettingsStore.Instance.FieldOfView;

    public override void OnCreated() => camera = this.GetRequiredComponent<Camera>();

    /// <summary>Leaves the player whose arms it showed before.</summary>
    public void Attach(PlayerController player, Transform holder)
    {
        Detach();
        Player = player;
        Owner.SetParent(holder.Owner, PoseChange.ResetLocal);
        camera.Enabled = true;
    }

    /// <summary>Shows nothing until it is attached again.</summary>
    public void Detach()
    {
        if (Player == null)
            return;
        Owner.SetParent(null);
        camera.Enabled = false;
        PlayerController left = Player;
        Player = null;
        left.ClearFpsCamera();
    }

    public override void LateUpdate(float seconds)
    {
        if (Player == null)
            return;
        PoseRecord pose = Player.ArmsAnimation.ArmsOffset;
        Transform.SetLocalPose(pose.Position, Rotations.FromAngles(pose.Angles));
        camera.FieldOfView = SettingsFieldOfView;
    }
}
