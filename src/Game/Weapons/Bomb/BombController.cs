using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The bomb while somebody carries it: in hand, or on the back for everybody to see. Holding the fire control plants it.</summary>
public sealed class BombController : WeaponController, InputBlocker, ProgressSource
{
    /// <summary>The ground on which it is planted is no farther below the hand. Metres.</summary>
    public const float PlantReach = 2;

    /// <summary>What lies deeper under the hand is not what the carrier stands on. Metres.</summary>
    const float DeepestStep = 0.5f;

    /// <summary>The hands are told again to take it if they have not begun after so many seconds.</summary>
    const float TakeWindow = 0.1f;

    /// <summary>From the feet, where players see it in their hands: others don't, and must find the same ground.</summary>
    static readonly Vector3 InHands = new(0.15f, 1.43f, 0.6f);

    readonly StateHolder<BombState> state = new();
    readonly BombSnapshot snapshot = new();
    Vector3 ground;
    float yaw;

    /// <summary>Of the model, from its handle.</summary>
    Vector3 middle;
    bool isPutDown;

    public override WeaponCategory Category => WeaponCategory.Bomb;

    public new BombParameters Parameters => (BombParameters)base.Parameters;

    public BombState State => state.Current;

    /// <summary>How much of the planting is done; 1 is planted.</summary>
    public float Progress { get; private set; }

    public bool BlocksMovement => State == BombState.Planting;

    public bool BlocksFiring => false;   // the fire control plants

    public bool BlocksDropping => State == BombState.Planting;

    public bool IsInProgress => State == BombState.Planting;

    public float RemainingFraction => 1 - Math.Min(Progress, 1);

    public float RemainingTime => RemainingFraction * Parameters.PlantDuration;

    public string ActionText => LocalizedTerms.Defuse.Planting;

    public override void Setup(WeaponAssets assets)
    {
        base.Setup(assets);
        middle = Transform.InversePoint(Owner.GetBelow<MeshRenderer>(includeInactive: true)!.Bounds.Centre) with { Y = 0 };
    }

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
        Player?.Aim.WorkOn(null);
        PlaceOnBack();
        SetVisible(true);
    }

    public override void OnReturnToPool()
    {
        Player?.Aim.WorkOn(null);
        base.OnReturnToPool();
    }

    /// <summary>It is seen on the back, too, but not by its own carrier.</summary>
    public override void SetVisible(bool visible) => SetShown(visible && (SlotState == WeaponSlotState.Primary || !IsFirstPerson));

    public override void ApplyInput(in WeaponInput input, float deltaTime, float time)
    {
        base.ApplyInput(input, deltaTime, time);
        TakeInHand();
        if (!BombManager.Exists || BombManager.Instance.IsPlantRequestPending)
            return;
        if (State == BombState.Planting)
            GoOnPlanting();
        else if (State == BombState.Ready && input.Fire && BombManager.Instance.TryStartPlanting(this))
            StartPlanting();
    }

    public override void SetSnapshot(WeaponSnapshot snapshot)
    {
        base.SetSnapshot(snapshot);
        var received = (BombSnapshot)snapshot;
        bool wasPlanting = State == BombState.Planting;
        state.Current = received.State;
        Progress = received.Progress;
        if (wasPlanting != (State == BombState.Planting))
            ShowWork();
    }

    /// <summary>While it is planted, others see it sink to where it will stand, whatever its carrier's hands do.</summary>
    public override void SyncAnimation()
    {
        base.SyncAnimation();
        if (Player is not { BipedMap: { } biped } player)
            return;
        bool stands = State == BombState.Planting && !IsFirstPerson;
        if (stands != isPutDown)
        {
            isPutDown = stands;
            if (stands)
                Owner.SetParent(null);
            else
                PlaceInHand(biped);
        }

        if (!stands)
            return;
        Transform hand = FindSocket(biped).Transform;
        Quaternion turn = Rotations.FromAngles(0, yaw);
        Vector3 place = ground + Parameters.BombOffset - Vector3.Transform(middle, turn);
        float share = player.Aim.WorkShare;
        Transform.SetPose(Vector3.Lerp(hand.Position, place, share), Quaternion.Slerp(hand.Rotation, turn, share));
    }

    public override WeaponSnapshot BuildSnapshot()
    {
        snapshot.Time = Time;
        snapshot.State = State;
        snapshot.Progress = Progress;
        return snapshot;
    }

    /// <summary>
    /// Where the bomb stands. What stops bullets is what one sees; what carries players may be wider. So from a crate or cart, the hand may reach out
    /// over an edge: then the bomb stays up there, if there is anything to be seen around the feet. Whoever stands in a site can plant there; if
    /// nothing is to be seen below, either, it lies at their feet.
    /// </summary>
    internal static Vector3 FindGround(Vector3 feet, Vector3 hand)
    {
        Vector3? below = FindBelow(WeaponDropManager.FreePlace(feet, hand));
        return below?.Y > feet.Y - DeepestStep ? below.Value : FindTop(feet) ?? below ?? FindBelow(feet) ?? feet;
    }

    /// <summary>In the middle of what is under and around the feet, so that the bomb doesn't hang over its edge; but not in a gap there.</summary>
    static Vector3? FindTop(Vector3 feet)
    {
        const float reach = 0.5f;
        Vector3 knees = feet + new Vector3(0, DeepestStep, 0);
        Vector3? top = null;
        Vector3 sum = default;
        int count = 0;
        for (int yaw = 0; yaw <= 360; yaw += 45)
        {
            Vector3 place = yaw == 360 ? knees : knees + Vector3.Transform(new Vector3(0, 0, reach), Rotations.FromAngles(0, yaw));
            if (World.Current.Physics.CastLine(knees, place, out _, (int)Layers.SolidMask) || FindBelow(place) is not { } found || found.Y <= feet.Y - DeepestStep)
                continue;
            top = found;
            sum += place;
            count++;
        }

        return count > 0 && FindBelow(sum / count) is { } middle && middle.Y > feet.Y - DeepestStep ? middle : top;
    }

    static Vector3? FindBelow(Vector3 place) =>
        World.Current.Physics.CastRay(place, -Vector3.UnitY, PlantReach, out RayHit ground, (int)Layers.BulletMask) ? ground.Point : null;

    void TakeInHand()
    {
        float elapsed = Time - state.ChangeTime;
        if (State == BombState.TryToSwitch)
            state.SetState(BombState.Switching, Time);
        else if (State == BombState.Switching && elapsed > Parameters.TakeDuration)
            state.SetState(BombState.Ready, Time);
        else if (State == BombState.Switching && elapsed < TakeWindow && !Player!.BodyAnim.IsInTakeState(Name))
            Player.BodyAnim.PlayTake((int)Id);
    }

    void StartPlanting()
    {
        state.SetState(BombState.Planting, Time);
        Progress = 0;
        Player!.BodyAnim.PlantBomb();
        ShowWork();
    }

    /// <summary>From the beginning, whoever plants has the bomb before their eyes where it will stand.</summary>
    void ShowWork()
    {
        if (State != BombState.Planting)
        {
            Player?.Aim.WorkOn(null);
            return;
        }

        Transform feet = Player!.Transform;
        ground = FindGround(feet.Position, IsFirstPerson ? Transform.Position : feet.Point(InHands));
        yaw = feet.Angles.Y;
        Player.Aim.WorkOn(ground + Parameters.BombOffset);
    }

    /// <summary>Whoever lets go or leaves the site begins anew, after the hands have taken the bomb again.</summary>
    void GoOnPlanting()
    {
        if (!Input.Fire || !BombManager.Instance.IsInBombSite(Player!.Transform))
        {
            state.SetState(BombState.TryToSwitch, Time);
            ShowWork();
            return;
        }

        Progress += DeltaTime / Parameters.PlantDuration;
        if (Progress >= 1)
            Place();
    }

    void Place() => BombManager.Instance.PlantBomb(ground, yaw);

    void PlaceOnBack()
    {
        if (Player?.BipedMap is not { } biped)
            return;
        Owner.SetParent(biped.RequireBone(BoneId.Spine2).Owner, PoseChange.ResetLocal);
        Transform.SetLocalPose(Parameters.Spine2Offset.Position, Rotations.FromAngles(Parameters.Spine2Offset.Angles));
    }
}
