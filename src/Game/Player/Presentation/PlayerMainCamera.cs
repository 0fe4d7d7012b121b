using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Puts the match's main camera into one player's head.</summary>
public sealed class PlayerMainCamera : Component
{
    CameraAnimationController moves = null!;
    VideoSettingsStore settings = null!;

    public PlayerController? Player { get; private set; }

    public Camera Camera => this.GetRequiredComponent<Camera>();

    public override void OnCreated()
    {
        moves = Owner.GetOrAdd<CameraAnimationController>();
        settings = VideoSettingsStore.Instance;
        settings.Applied += Grade;   // also from the pause of a match
    }

    public override void OnDestroyed() => settings.Applied -= Grade;

    /// <summary>Leaves the player whose eyes it was before.</summary>
    public void Attach(PlayerController player, Transform holder)
    {
        Detach();
        moves.Stop();   // what is left of a death that was broken off
        Player = player;
        Owner.SetParent(holder.Owner, PoseChange.ResetLocal);
        Owner.GetOrAdd<CameraScopeZoomer>().SetPlayer(player);
        player.HitController.HitReceived += PlayHitReaction;
        Grade();
    }

    /// <summary>Stays where it is now.</summary>
    public void Detach()
    {
        if (Player == null)
            return;
        Owner.SetParent(null);
        Owner.Get<CameraScopeZoomer>()?.SetPlayer(null);
        moves.Stop();
        PlayerController left = Player;
        left.HitController.HitReceived -= PlayHitReaction;
        Player = null;
        left.ClearMainCamera();
    }

    /// <param name="shot">Its direction.</param>
    /// <param name="forward">Where the player looks.</param>
    public static HitSide FindSide(Vector3 shot, Vector3 forward) => VectorMath.SignedAngle(-shot with { Y = 0 }, forward with { Y = 0 }, Vector3.UnitY) switch
    {
        > -45 and <= 45 => HitSide.Front,
        > 45 and <= 135 => HitSide.Right,
        >= -135 and <= -45 => HitSide.Left,
        _ => HitSide.Back,
    };

    void Grade() => Camera.Grading = settings.Get().PostEffects ? Camera.Grading ?? new ColorGrading() : null;

    void PlayHitReaction(HitData hit) => moves.PlayHit(FindSide(hit.Direction, Player!.Transform.Forward));
}
