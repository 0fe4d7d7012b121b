using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Plays back somebody else's player.</summary>
public sealed class CharacterPlayer : ObjectPlayer<PlayerSnapshot>, IOcclusionReceiver
{
    readonly PlayerInterpolator interpolator = new();
    PlayerController player = null!;
    bool postInitialized;

    protected override Interpolator<PlayerSnapshot> Interpolator => interpolator;

    public void BindPlayer() => player = this.GetRequiredComponent<PlayerController>();

    public void MarkVisible() => interpolator.Mode = OcclusionState.Visible;

    /// <summary>Before the body goes: shots are shown a little late, and the last ones may be the answer to what killed this player.</summary>
    public void ShowWaitingShots()
    {
        if (!postInitialized)
            return;
        foreach (PlayerSnapshot snapshot in ComingSnapshots)
            player.Weaponry.RememberShots(snapshot.Weaponry);
        (player.Weaponry.CurrentWeapon as GunController)?.ShowWaitingShots();
    }

    public void OnReturnToPool()
    {
        Clear();
        interpolator.Forget();
        postInitialized = false;
    }

    public void OnOcclusionBecameVisible() => MarkVisible();

    /// <summary>Pose and aim of this moment. The clock has gone on in this frame already.</summary>
    public void OnOcclusionPostBecameVisible() => Play(PlaybackTime);

    public void OnOcclusionBecameInvisible() => interpolator.Mode = OcclusionState.Invisible;

    protected override void SetSnapshot(PlayerSnapshot snapshot)
    {
        // The player is shown when it is known where they are, and at that place. A body whose life didn't count never is.
        if (!postInitialized)
        {
            if (player.OwnerPlayer?.IsDead() == true)
                return;
            postInitialized = true;
            player.PostInitialize();
        }

        player.SetSnapshot(snapshot);
    }
}
