using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// How others see somebody at the bomb: bowed over it, one hand at its handle and the other at work on its top. The clips can't know where it stands.
/// </summary>
public sealed partial class AimController
{
    /// <summary>Hips and chest go so far towards the work, in metres and degrees.</summary>
    const float HipsToWork = 0.20f, BowToWork = 22;

    /// <summary>From the middle of the work to its handle, and from there up to a wrist. Metres.</summary>
    const float ToHandle = 0.17f, WristAbove = 0.10f;

    /// <summary>A tool is so long, from the hand, and works so far above the middle. Metres.</summary>
    const float ToolLength = 0.20f, TopOfWork = 0.10f;

    /// <summary>The working hand goes from wire to wire, or from key to key: metres to each side, and times in a second.</summary>
    const float HandSwing = 0.05f, HandRate = 0.55f, TapDepth = 0.025f, TapRate = 2.2f;

    void ReachForWork()
    {
        FollowKnee(World.Clock.FrameTime);
        if (Work is not { } thing)
            return;
        Vector3 way = (thing - Transform.Position) with { Y = 0 };
        if (way.Length() < 0.01f)
            return;
        float share = WorkShare;
        Vector3 ahead = Vector3.Normalize(way), right = Vector3.Cross(Vector3.UnitY, ahead);
        Shift(ahead * (HipsToWork * share), 0);
        BendChest(Turn(right, BowToWork * share), headShare: 0);

        double time = World.Clock.Time;
        float swing = MathF.Sin((float)(time * HandRate % 1) * MathF.Tau), tap = MathF.Sin((float)(time * TapRate % 1) * MathF.Tau);
        Vector3 handle = thing - (right * ToHandle) + new Vector3(0, WristAbove, 0);
        Vector3 top = thing + (right * (0.02f + (HandSwing * swing))) + new Vector3(0, TopOfWork + (TapDepth * tap), 0);
        Vector3 tool = Vector3.Normalize((ahead * 0.55f) - (right * 0.30f) - Vector3.UnitY);

        Transform hand = BipedMap.RequireBone(BoneId.RightHand);
        Quaternion grip = hand.Rotation;
        if (hand.Owner.FindChild("WeaponSocket")?.Transform is { } socket)
            grip = Quaternion.Slerp(grip, VectorMath.TurnBetween(Vector3.Transform(Vector3.UnitY, socket.Rotation), tool) * grip, share);
        Put(BoneId.RightUpperarm, BoneId.RightForearm, hand, top - (tool * ToolLength), grip, share);
        Transform free = BipedMap.RequireBone(BoneId.LeftHand);
        Put(BoneId.LeftUpperarm, BoneId.LeftForearm, free, handle, free.Rotation, share);
    }

    void Put(BoneId upper, BoneId lower, Transform hand, Vector3 place, Quaternion turn, float share) =>
        LegReach.Put(BipedMap.RequireBone(upper), BipedMap.RequireBone(lower), hand, Vector3.Lerp(hand.Position, place, share), turn);
}
