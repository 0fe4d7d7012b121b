using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The bomb while somebody carries it: in hand, or on the back for everybody to see.</summary>
public sealed class BombController : WeaponController, InputBlocker
{
    /// <summary>The hands are told again to take it if they have not begun after so many seconds.</summary>
    const float TakeWindow = 0.1f;

    readonly StateHolder<BombState> state = new();
    readonly BombSnapshot snapshot = new();

    public override WeaponCategory Category => WeaponCategory.Bomb;

    public new BombParameters Parameters => (BombParameters)base.Parameters;

    public BombState State => state.Current;

    /// <summary>How much of the planting is done; 1 is planted.</summary>
    public float Progress { get; private set; }

    public bool BlocksMovement => State == BombState.Planting;

    public bool BlocksFiring => false;   // the fire control plants

    public bool BlocksDropping => State == BombState.Planting;

    public override void Initialize(int skinId)
    {
        base.Initialize(skinId);
        state.SetState(BombState.None, Time);
        Progress = 0;
    }

    public override void SetBipedMap(BipedMap biped)
    {
        base.SetBipedMap(biped);
        if (SlotState == WeaponSlotState.Secondary)
            PlaceOnBack();
    }

    public override void Activate(float time)
    {
        base.Activate(time);
        if (Player?.BipedMap is { } biped)
            PlaceInHand(biped);
        state.SetState(BombState.TryToSwitch, Time);
    }

    public override void Holster()
    {
        base.Holster();
        PlaceOnBack();
        SetVisible(true);
    }

    /// <summary>It is seen on the back, too, but not by its own carrier.</summary>
    public override void SetVisible(bool visible) => SetShown(visible && (SlotState == WeaponSlotState.Primary || !IsFirstPerson));

    public override void ApplyInput(in WeaponInput input, float deltaTime, float time)
    {
        base.ApplyInput(input, deltaTime, time);
        if (State == BombState.TryToSwitch)
        {
            state.SetState(BombState.Switching, Time);
        }
        else if (State == BombState.Switching)
        {
            float elapsed = Time - state.ChangeTime;
            if (elapsed > Parameters.TakeDuration)
                state.SetState(BombState.Ready, Time);
            else if (elapsed < TakeWindow && !Player!.BodyAnim.IsInTakeState(Name))
                Player.BodyAnim.PlayTake((int)Id);
        }
    }

    public override void SetSnapshot(WeaponSnapshot snapshot)
    {
        base.SetSnapshot(snapshot);
        var received = (BombSnapshot)snapshot;
        state.Current = received.State;
        Progress = received.Progress;
    }

    public override WeaponSnapshot BuildSnapshot()
    {
        snapshot.Time = Time;
        snapshot.State = State;
        snapshot.Progress = Progress;
        return snapshot;
    }

    void PlaceOnBack()
    {
        if (Player?.BipedMap is not { } biped)
            return;
        Owner.SetParent(biped.RequireBone(BoneId.Spine2).Owner, PoseChange.ResetLocal);
        Transform.SetLocalPose(Parameters.Spine2Offset.Position, Rotations.FromAngles(Parameters.Spine2Offset.Angles));
    }
}
