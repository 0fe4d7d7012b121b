/*
 * Turns a held action control into the defusing of the bomb. ApplyInput asks BombManager for leave
 * to begin and, once this player is the sapper, takes the progress from the room's clock;
 * SetSnapshot takes state and progress as received. Both call SetState before GoOn, because GoOn
 * lets the cuts be heard only while the state is Defusing.
 */
using System.Collections.Immutable;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The kit of everybody who defends. It lies in the hand only while it is used: as long as the action control is held.</summary>
public sealed class DefuseKitController : KitController, InputBlocker, ProgressSource
{
    /// <summary>When the hands cut the wires, as shares of the work. Each is heard.</summary>
    static readonly ImmutableArray<float> Cuts = [0.22f, 0.55f, 0.92f];

    readonly DefuseKitSnapshot snapshot = new();

    public override WeaponCategory Category => WeaponCategory.DefuseKit;

    public new DefuseKitParameters Parameters => (DefuseKitParameters)base.Parameters;

    public DefuseKitState State { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    public override bool IsUsable => BombManager.Exists && BombManager.Instance.IsWithinDefuseReach(Parameters.DefuseDistance);

    public bool BlocksMovement => State == DefuseKitState.Defusing;

    public bool BlocksFiring => State == DefuseKitState.Defusing;

    public bool BlocksDropping => State == DefuseKitState.Defusing;

    public bool IsInProgress => State == DefuseKitState.Defusing;

    /// <summary>
    /// Progress is clock time over duration and isn't capped, so it can pass 1; the clamp keeps the
    /// remainder from going below 0.
    /// </summary>
    public float RemainingFraction => 1 - Math.Clamp(Progress, 0, 1);

    public float RemainingTime => RemainingFraction * Parameters.DefuseDuration;

    public string ActionText => LocalizedTerms.DefuseKit.Defusing;

    public bool IsInVain => BombManager.Exists && BombManager.Instance.IsDefuseTooLate;

    public override void Initialize(int skinId)
    {
        base.Initialize(skinId);
        // Set directly, not through SetState, so nothing sounds and nothing changes hands here.
        State = DefuseKitState.None;
        Progress = 0;
    }

    public override void ApplyInput(in WeaponInput input, float deltaTime, float time)
    {
        base.ApplyInput(input, deltaTime, time);
        // While a request is pending, state and progress stay as they are, and no second request
        // goes out.
        if (!BombManager.Exists || BombManager.Instance.IsDefuseRequestPending)
            return;

        BombManager bomb = BombManager.Instance;
        if (input.Action && bomb.IsLocalSapper && IsUsable)
        {
            SetState(DefuseKitState.Defusing);
            // Counted from the shared start, not summed up by frames: 2.5 seconds into a defusal
            // of 10 give 0.25, whatever the frame rate.
            GoOn((float)(RelayNetwork.Client.ServerTime - bomb.DefuseStartTime) / Parameters.DefuseDuration);
            return;
        }

        // Also for somebody who had let go before the room let them begin.
        SetState(DefuseKitState.None);
        // Letting go or losing reach gives the role up; only a later call, when the player is no
        // longer sapper, can ask anew.
        if (bomb.IsLocalSapper)
            bomb.BreakDefuse();
        else if (input.Action)
            bomb.RequestStartDefuse(Parameters.DefuseDistance);
    }

    public override void SetSnapshot(WeaponSnapshot snapshot)
    {
        base.SetSnapshot(snapshot);
        var received = (DefuseKitSnapshot)snapshot;
        SetState(received.State);
        GoOn(received.Progress);
    }

    public override WeaponSnapshot BuildSnapshot()
    {
        // The same object is filled on each call, so an earlier result changes with it.
        snapshot.Time = Time;
        snapshot.State = State;
        snapshot.Progress = Progress;
        return snapshot;
    }

    public override void OnReturnToPool()
    {
        SetState(DefuseKitState.None);
        base.OnReturnToPool();
    }

    void GoOn(float progress)
    {
        foreach (float cut in Cuts)
        {
            // A cut sounds in the step that crosses it: from 0.2 to 0.25 passes 0.22, once. A step
            // from 0.5 to 0.95 raises two.
            if (State == DefuseKitState.Defusing && Progress < cut && progress >= cut)
                AnimationController.EventController.RaiseEvent(ReloadAnimationEvent.GunLock1);
        }

        Progress = progress;
    }

    /// <summary>Whoever begins is heard, and has the kit in hand in place of the weapon.</summary>
    void SetState(DefuseKitState next)
    {
        // ApplyInput comes here again and again with the same state; without this, the starting
        // sound would repeat.
        if (next == State)
            return;
        State = next;
        SetInHand(next == DefuseKitState.Defusing);
        if (next == DefuseKitState.Defusing)
            AnimationController.EventController.RaiseEvent(ReloadAnimationEvent.GunLock1);
        if (Player == null)
            return;
        bool isAtBomb = next == DefuseKitState.Defusing && BombManager.Exists && BombManager.Instance.IsPlanted;
        Player.Aim.WorkOn(isAtBomb ? BombManager.Instance.BombPosition : null);
        if (isAtBomb)
            BombManager.Instance.TurnBombTowards(Player.Transform.Position);
    }
}
