using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Whoever fires points at what the bullet meets. In a duel both are hit again and again: the jolt of a hit threw every fourth gun so far aside that
/// its streak came out of its flank.
/// </summary>
public sealed partial class AimController
{
    /// <summary>So long hands hold on to their target after a shot, also when they are hit: more than from one shot to the next.</summary>
    const double SecondsSteady = 0.35;

    /// <summary>Until they do, which is before the shot is shown, and until a hit may jolt them again.</summary>
    const float SecondsToSteady = 0.07f, SecondsToLoosen = 0.2f;

    /// <summary>The gun stays on the target for the first of these seconds after a shot, and is back on the view at the last.</summary>
    const float OnTargetFor = 0.12f, OffTargetAfter = 0.35f;

    /// <summary>So far, in degrees, do arms turn away from the view. A hit is told before the turn of who fires is seen.</summary>
    const float MostOffView = 40;

    double shotExpected = double.NegativeInfinity;
    float steady;

    /// <summary>From where the view has them, the arms turn so to point at the last target.</summary>
    Quaternion toTarget = Quaternion.Identity;

    /// <summary>Of the right shoulder, as the view has it: before the gun sinks, a hit jolts it, or it is thrown back.</summary>
    Quaternion shoulderInAim = Quaternion.Identity;

    /// <summary>Others tell of shots a moment before these are shown: by then the gun is up, and the hands are steady.</summary>
    public void ExpectShot()
    {
        RaiseGun();
        shotExpected = World.Clock.Time;
    }

    /// <summary>Whoever fires aims, also with a gun that hung down until now, and is thrown back.</summary>
    /// <param name="blow">Against a rifle's.</param>
    /// <param name="target">Where the bullet ends.</param>
    public void ShowShot(float blow, Transform muzzle, Vector3 target)
    {
        ArgumentNullException.ThrowIfNull(muzzle);
        ExpectShot();
        (lowered, steady, reachesSince) = (0, 1, double.NegativeInfinity);
        (kick, lastShot) = (blow, World.Clock.Time);
        toTarget = Quaternion.Identity;
        if (IsFps || !occlusion.IsVisible)
            return;
        Quaternion shoulder = BipedMap.RequireBone(BoneId.RightShoulder).Rotation;
        Quaternion shown = shoulder * Quaternion.Conjugate(shoulderInAim);
        toTarget = Limit(FindTurnTo(target, muzzle) * shown);
        SwingArms(toTarget * Quaternion.Conjugate(shown));   // in this picture, too: flash and streak begin at the muzzle
    }

    void ResetShots()
    {
        lastShot = shotExpected = double.NegativeInfinity;
        steady = 0;
        toTarget = Quaternion.Identity;
    }

    /// <summary>Before a hit jolts the arms.</summary>
    void Steady()
    {
        float seconds = World.Clock.FrameTime;
        bool fires = World.Clock.Time - shotExpected < SecondsSteady;
        steady = Math.Clamp(steady + (fires ? seconds / SecondsToSteady : -seconds / SecondsToLoosen), 0, 1);
    }

    void StayOnTarget()
    {
        float since = (float)(World.Clock.Time - lastShot);
        float share = since >= OffTargetAfter ? 0 : Smooth(Math.Min(1, (OffTargetAfter - since) / (OffTargetAfter - OnTargetFor)));
        if (share > 0)
            SwingArms(Quaternion.Slerp(Quaternion.Identity, toTarget, share));
    }

    /// <summary>How the arms turn so that the gun is aimed at the target. The muzzle moves with them, so one step isn't enough.</summary>
    Quaternion FindTurnTo(Vector3 target, Transform muzzle)
    {
        const int steps = 3;
        const float nearest = 0.3f;   // metres before the muzzle: whoever stands nearer is beside the barrel already
        Vector3 middle = (BipedMap.RequireBone(BoneId.LeftShoulder).Position + BipedMap.RequireBone(BoneId.RightShoulder).Position) / 2;
        Vector3 aim = Vector3.Transform(muzzle.Forward, Turn(Vector3.UnitY, Hold.Aslant));
        Quaternion turn = Quaternion.Identity;
        if (Vector3.Distance(target, middle) < Vector3.Distance(muzzle.Position, middle) + nearest)
            return turn;
        for (int i = 0; i < steps; i++)
        {
            Vector3 place = middle + Vector3.Transform(muzzle.Position - middle, turn);
            turn = VectorMath.TurnBetween(Vector3.Transform(aim, turn), target - place) * turn;
        }

        return turn;
    }

    static Quaternion Limit(Quaternion turn)
    {
        float degrees = float.RadiansToDegrees(2 * MathF.Acos(Math.Min(1, MathF.Abs(turn.W))));
        return degrees <= MostOffView ? turn : Quaternion.Slerp(Quaternion.Identity, turn, MostOffView / degrees);
    }
}
