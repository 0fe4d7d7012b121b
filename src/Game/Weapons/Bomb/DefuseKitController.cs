namespace Quorvane.Zandrove.Weapons;

/// <summary>The kit of everybody who defends. It lies in the hand only while it is used.</summary>
public sealed class DefuseKitController : KitController, InputBlocker
{
    readonly DefuseKitSnapshot snapshot = new();

    public override WeaponCategory Category => WeaponCategory.DefuseKit;

    public new DefuseKitParameters Parameters => (DefuseKitParameters)base.Parameters;

    public DefuseKitState State { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    public override bool IsUsable => false;   // there is no bomb to be defused yet

    public bool BlocksMovement => State == DefuseKitState.Defusing;

    public bool BlocksFiring => State == DefuseKitState.Defusing;

    public bool BlocksDropping => State == DefuseKitState.Defusing;

    public override void Initialize(int skinId)
    {
        base.Initialize(skinId);
        State = DefuseKitState.None;
        Progress = 0;
    }

    public override void SetSnapshot(WeaponSnapshot snapshot)
    {
        base.SetSnapshot(snapshot);
        var received = (DefuseKitSnapshot)snapshot;
        SetState(received.State);
        Progress = received.Progress;
    }

    public override WeaponSnapshot BuildSnapshot()
    {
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

    /// <summary>Whoever begins is heard, and has the kit in hand in place of the weapon.</summary>
    void SetState(DefuseKitState next)
    {
        if (next == State)
            return;
        State = next;
        SetInHand(next == DefuseKitState.Defusing);
        if (next == DefuseKitState.Defusing)
            AnimationController.EventController.RaiseEvent(ReloadAnimationEvent.GunLock1);
    }
}
