using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Turns the bones, after the animator has posed them.</summary>
public sealed partial class AimController
{
    /// <summary>Of those who have killed, without the family of their weapon. Null for aiming, as all can do.</summary>
    static readonly ImmutableArray<string?> PicturePoses = ["proud", null, "calm"];

    /// <summary>Their places on the chest of the character.</summary>
    (Vector3 Left, Vector3 Right) shoulders;
    float firstPersonTime;
    float thirdPersonTime;

    /// <summary>Whether the arms already hold the weapon as at that moment of the player's clock.</summary>
    public bool IsFirstPersonAimAppliedAt(float moment) => MathF.Abs(moment - firstPersonTime) < 1e-5f;

    public bool IsThirdPersonAimAppliedAt(float moment) => MathF.Abs(moment - thirdPersonTime) < 1e-5f;

    public override void PrepareCharacterBipedMap(BipedMap map)
    {
        base.PrepareCharacterBipedMap(map);
        shoulders = (map.RequireBone(BoneId.LeftShoulder).LocalPosition, map.RequireBone(BoneId.RightShoulder).LocalPosition);
    }

    public void OnBodyAnimLateFrame()
    {
        if (!isAimPending)
            return;
        isAimPending = false;
        if (IsFps)
            ApplyFirstPersonAim();
        else
            ApplyThirdPersonAim();
    }

    void ApplyFirstPersonAim()
    {
        // Movement has had its turn by now: eyes that follow the feet of the frame before would shake at every step.
        eyes.Follow(Transform.Position.Y, movement.StateType != MovementStateType.Jump, World.Clock.FrameTime);
        AimPivot.LocalPosition = EyePlace + new Vector3(0, eyes.Lag, 0) + Kneel(World.Clock.FrameTime);
        eyesInPicture = AimPivot.Position;
        BipedMap.RequireBone(BoneId.Spine2).SetPose(FpsSpineTarget.Position, FpsSpineTarget.Rotation);
        foreach (AimListener listener in listeners)
            listener.OnFirstPersonAimApplied();
        firstPersonTime = time;
    }

    void ApplyThirdPersonAim()
    {
        Brace();
        FollowGround();
        AimSpine();
        LeanIntoRun();
        shoulderInAim = BipedMap.RequireBone(BoneId.RightShoulder).Rotation;
        Carry();
        Reach();
        Steady();
        Flinch();
        StayOnTarget();
        TakeBlows();
        GiveRoom();
        ReachForWork();
        foreach (AimListener listener in listeners)
            listener.OnThirdPersonAimApplied();
        thirdPersonTime = time;
    }

    /// <summary>
    /// The weapon's direction hangs on the upper of two spine bones. Each takes half of the way to where the player looks:
    /// first round, then up or down, then level.
    /// </summary>
    void AimSpine()
    {
        Transform lower = BipedMap.RequireBone(BoneId.Spine1);
        Transform upper = BipedMap.RequireBone(BoneId.Spine2);
        Quaternion hand = Rotations.FromAngles(Data.WeaponPose.Angles);
        Quaternion lowerTurn = lower.Rotation;
        Quaternion upperTurn = upper.Rotation;
        Vector3 weapon = Rotations.ToAngles(upperTurn * hand);
        Vector3 model = BipedMap.Transform.Angles;
        Vector3 view = AimPivot.Angles;

        // The chest can't turn away from the legs without end.
        float pitch = model.X + Math.Clamp(VectorMath.DeltaAngle(view.X, model.X), -Parameters.HeadPitchLimit, Parameters.HeadPitchLimit);
        float yaw = model.Y + Math.Clamp(VectorMath.DeltaAngle(view.Y, model.Y), -Parameters.HeadYawLimit, Parameters.HeadYawLimit);

        float aimed = 1 - rest.Share;
        Turn(Vector3.UnitY, VectorMath.DeltaAngle(yaw, weapon.Y), 0.5f, 0.5f);
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, upperTurn * hand);
        Vector3 right = Vector3.Transform(Vector3.UnitX, Rotations.Look(forward, Vector3.UnitY));
        Turn(right, VectorMath.DeltaAngle(pitch, weapon.X), 0.5f, 0.5f);
        forward = Vector3.Transform(Vector3.UnitZ, upperTurn * hand);
        Data.Roll = -Rotations.ToAngles(upperTurn * hand).Z;
        Turn(forward, Data.Roll, 0.8f, 0.2f);
        lower.Rotation = lowerTurn;
        upper.Rotation = upperTurn;
        AimHead(Rotations.FromAngles(pitch, yaw));

        void Turn(Vector3 axis, float degrees, float lowerShare, float upperShare)
        {
            Quaternion first = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees * lowerShare * aimed));
            Quaternion second = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees * upperShare * aimed));
            lowerTurn = first * lowerTurn;
            upperTurn = second * first * upperTurn;
        }
    }

    /// <summary>
    /// Whoever runs leans into their way, and shoulders turn against hips. The arms hang on the chest like a yoke that keeps its
    /// direction: the weapon goes on pointing where the player looks.
    /// </summary>
    void LeanIntoRun()
    {
        const float leastPace = 0.05f;
        Transform left = BipedMap.RequireBone(BoneId.LeftShoulder), right = BipedMap.RequireBone(BoneId.RightShoulder);
        (left.LocalPosition, right.LocalPosition) = shoulders;   // the animator only turns them
        Vector2 run = bodyAnim.GetRun();
        float pace = Math.Min(run.Length(), 1);
        if (pace < leastPace)
            return;
        Vector3 way = Vector3.Normalize(Vector3.Transform(new Vector3(run.X, 0, run.Y), BipedMap.Transform.Rotation) with { Y = 0 });
        float phase = bodyAnim.GetGaitPhase() * MathF.Tau;
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.Cross(Vector3.UnitY, way), float.DegreesToRadians(Parameters.RunLean * pace))
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Parameters.RunTwist * pace * MathF.Cos(phase)));

        Transform spine = BipedMap.RequireBone(BoneId.Spine1), head = BipedMap.RequireBone(BoneId.Head);
        Quaternion leftTurn = left.Rotation, rightTurn = right.Rotation, headTurn = head.Rotation;
        Vector3 leftPlace = left.Position, rightPlace = right.Position;
        spine.Rotation = turn * spine.Rotation;

        Vector3 moved = ((left.Position + right.Position) - (leftPlace + rightPlace)) / 2;
        moved.Y += Parameters.RunBob * pace * MathF.Cos(2 * phase);
        left.SetPose(leftPlace + moved, leftTurn);
        right.SetPose(rightPlace + moved, rightTurn);
        head.Rotation = headTurn;
    }

    /// <summary>
    /// Lets somebody stand on both feet with their weapon, whatever they do. The next frame shows them again as they are.
    /// </summary>
    /// <param name="family">Of the weapon in hand; null for none.</param>
    /// <param name="number">Of the picture: neighbours differ.</param>
    public void PoseForPicture(string? family, int number)
    {
        string? pose = PicturePoses[number % PicturePoses.Length];
        if (pose != null && Assets.Load<Model>("models/characters/menu.glb").Clips.GetValueOrDefault($"{family}_{pose}") is { } clip)
        {
            clip.Pose(BipedMap.Owner);
            (BipedMap.RequireBone(BoneId.LeftShoulder).LocalPosition, BipedMap.RequireBone(BoneId.RightShoulder).LocalPosition) = shoulders;
        }
        else
        {
            PoseAsShooter(family);
        }

        StandOnGround();
        BipedMap.RequireBone(BoneId.Head).Rotation = Transform.Rotation * Rotations.FromAngles(Parameters.HeadAngleOffsets);
    }

    /// <summary>Ends a step for a picture that stands still, and goes on aiming: in the middle of one, legs are crossed and a foot hangs in the air.</summary>
    public void EndStep()
    {
        if (movement.Data.Stance < 1 || movement.Data.AirPose != 0)
            return;
        Quaternion chest = BipedMap.RequireBone(BoneId.Spine1).Rotation;
        (Transform Bone, Quaternion Turn)[] above = [.. Enum.GetValues<BoneId>().Where(static id => id != BoneId.Hip && !BipedMap.IsLegs(id))
            .Select(BipedMap.RequireBone).Select(static bone => (bone, bone.LocalRotation))];
        Assets.Load<Model>("models/characters/clips.glb").Clips["idle"].Pose(BipedMap.Owner);
        foreach (var (bone, turn) in above)
            bone.LocalRotation = turn;
        BipedMap.RequireBone(BoneId.Spine1).Rotation = chest;
        Shift(new Vector3(0, -Parameters.FightDepth, 0), Parameters.FightSpread);
        StandOnGround();
    }

    /// <summary>Aims ahead.</summary>
    void PoseAsShooter(string? family)
    {
        Model clips = Assets.Load<Model>("models/characters/clips.glb");
        clips.Clips["idle"].Pose(BipedMap.Owner);
        clips.Clips[$"{family ?? Parameters.EmptyHandsFamily}_idle"].Pose(BipedMap.Owner);
        (BipedMap.RequireBone(BoneId.LeftShoulder).LocalPosition, BipedMap.RequireBone(BoneId.RightShoulder).LocalPosition) = shoulders;
        Shift(new Vector3(0, -Parameters.FightDepth, 0), Parameters.FightSpread);
        Transform lower = BipedMap.RequireBone(BoneId.Spine1), upper = BipedMap.RequireBone(BoneId.Spine2);
        Quaternion hand = Rotations.FromAngles(Hold.DirectorOnStand.Angles);
        lower.Rotation = Quaternion.Slerp(Quaternion.Identity, Missing(), 0.5f) * lower.Rotation;
        upper.Rotation = Missing() * upper.Rotation;

        Quaternion Missing() => Transform.Rotation * Quaternion.Conjugate(upper.Rotation * hand);
    }

    /// <summary>
    /// The face looks along the view, whatever the chest does, unless the player waits and looks about. In the models' rest pose heads look
    /// straight ahead.
    /// </summary>
    void AimHead(Quaternion view)
    {
        Transform head = BipedMap.RequireBone(BoneId.Head);
        head.Rotation = Quaternion.Slerp(view * Rotations.FromAngles(Parameters.HeadAngleOffsets), head.Rotation, rest.Share);
    }
}
