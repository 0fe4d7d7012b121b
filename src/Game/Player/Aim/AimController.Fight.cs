using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who fights stands low over bent knees, sways, and is thrown back by each shot of their own. Who has little health left is bent and sinks to one
/// side. Soldiers stood there straight and still while they traded shots, and nobody saw who was about to fall.
/// </summary>
public sealed partial class AimController
{
    const float SecondsToReady = 0.16f, SecondsToRelax = 0.7f, SecondsToBend = 0.3f;

    /// <summary>Until a shot's blow is over. The guns that fire fastest take a little less for the next one.</summary>
    const float SecondsOfKick = 0.15f;

    /// <summary>With so much health one hit more is the last.</summary>
    const int LittleHealth = 35;

    /// <summary>Whoever looks at an enemy holds the gun up before they fire: within so many metres, and so near to the middle of their view, as a cosine.</summary>
    const float SeesFoesWithin = 35, LooksAtFoe = 0.97f, SecondsBetweenLooks = 0.2f;

    float ready;
    float bent;
    float kick;
    double lastShot = double.NegativeInfinity;
    double nextLook;

    /// <summary>Whether others see the player stand there to fire.</summary>
    public bool IsReady => ready > 0;

    void ResetFight()
    {
        (ready, bent, ground) = (0, 0, default);
        reachesSince = double.NegativeInfinity;
        nextLook = 0;
        ResetShots();
    }

    /// <summary>Before the chest is aimed: the hips go down and with the blows, and the feet stay where they are.</summary>
    void Brace()
    {
        float seconds = World.Clock.FrameTime;
        LookForFoes();
        bool isReady = isGun && lowered < 1 && rest.Share == 0;
        bool isHurt = NetView.OwnerPlayer?.GetHealth() is > 0 and <= LittleHealth;
        ready = Math.Clamp(ready + (isReady ? seconds / SecondsToReady : -seconds / SecondsToRelax), 0, 1);
        bent = Math.Clamp(bent + (isHurt ? seconds / SecondsToBend : -seconds / SecondsToBend), 0, 1);

        // Whoever crouches or jumps has no room for it.
        float upright = Math.Clamp((movement.Data.Stance - 0.5f) * 2, 0, 1) * (1 - Math.Min(1, MathF.Abs(movement.Data.AirPose)));
        if (upright == 0)
            return;
        float stands = 1 - Math.Min(1, bodyAnim.GetRun().Length() * 2);   // runners' feet go their own way
        Vector3 away = ((Transform.Forward * (-Parameters.FightBack * stands)) - (Vector3.UnitY * Parameters.FightDepth)) * Smooth(ready);
        away.Y -= Parameters.HurtDepth * Smooth(bent);
        double beat = (World.Clock.Time * Parameters.SwayRate) + ((NetView.OwnerPlayer?.ActorNumber ?? 0) * 0.37);
        var (sin, cos) = MathF.SinCos((float)(beat % 1) * MathF.Tau);
        away += Transform.Right * (Parameters.Sway * ready * sin);
        away.Y += Parameters.Sway * 0.35f * ready * cos * sin;
        away += Stagger();
        Shift(away * upright, Parameters.FightSpread * Smooth(ready) * upright * stands);
    }

    /// <summary>After the chest is aimed: how shoulders, head and arms take it.</summary>
    void TakeBlows()
    {
        if (ready > 0)
            BendChest(Turn(Transform.Right, Parameters.FightLean * Smooth(ready)), headShare: 0);
        float low = Smooth(bent);
        if (low > 0)
        {
            Quaternion bend = Turn(BipedMap.Transform.Right, Parameters.HurtBend * low) * Turn(BipedMap.Transform.Forward, -hitSide * Parameters.HurtLean * low);
            BendChest(bend, headShare: 0.6f);
        }

        float left = 1 - ((float)(World.Clock.Time - lastShot) / SecondsOfKick);
        if (left <= 0)
            return;
        float blow = left * left * kick;
        BendChest(Turn(Transform.Right, -Parameters.KickBack * blow) * Turn(Vector3.UnitY, Parameters.KickTwist * blow), headShare: 0.3f);
        SwingArms(Turn(Transform.Right, -Parameters.KickUp * blow));
    }

    /// <summary>The gun goes on pointing where it did.</summary>
    /// <param name="headShare">How much of the turn the head takes part in, from 0 to 1.</param>
    void BendChest(Quaternion turn, float headShare)
    {
        Transform chest = BipedMap.RequireBone(BoneId.Spine1), head = BipedMap.RequireBone(BoneId.Head);
        Quaternion face = head.Rotation;
        chest.Rotation = turn * chest.Rotation;
        head.Rotation = Quaternion.Slerp(Quaternion.Identity, turn, headShare) * face;
        SwingArms(Quaternion.Conjugate(turn));
    }

    /// <summary>Moves the hips, and all above them, while the feet stay on the ground.</summary>
    /// <param name="spread">How much farther they are apart than before, in metres.</param>
    void Shift(Vector3 way, float spread)
    {
        Transform hips = BipedMap.RequireBone(BoneId.Hip);
        Transform leftFoot = BipedMap.RequireBone(BoneId.LeftFoot), rightFoot = BipedMap.RequireBone(BoneId.RightFoot);
        Vector3 left = leftFoot.Position, right = rightFoot.Position;
        Quaternion leftTurn = leftFoot.Rotation, rightTurn = rightFoot.Rotation;
        Vector3 apart = (left - right) with { Y = 0 };
        if (apart.LengthSquared() > 1e-4f)
        {
            apart = Vector3.Normalize(apart) * (spread / 2);
            left += apart;
            right -= apart;
        }

        hips.Position += way;
        LegReach.Put(BipedMap.RequireBone(BoneId.LeftThigh), BipedMap.RequireBone(BoneId.LeftCalf), leftFoot, left, leftTurn);
        LegReach.Put(BipedMap.RequireBone(BoneId.RightThigh), BipedMap.RequireBone(BoneId.RightCalf), rightFoot, right, rightTurn);
    }

    /// <summary>So others see what a shot will be aimed at, and not only that there was one.</summary>
    void LookForFoes()
    {
        double now = World.Clock.Time;
        if (!isGun || now < nextLook || !PlayerManager.IsCreated)
            return;
        nextLook = now + SecondsBetweenLooks;
        bool isLooked = PlayerManager.Instance.LocalPlayer is { } local && LooksAt(local);
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (isLooked)
                break;
            isLooked = LooksAt(other);
        }

        if (isLooked)
            RaiseGun();
    }

    bool LooksAt(PlayerController other)
    {
        const float chest = 1.2f;
        if (other.Owner == Owner || other.Team == Team || other.Health < 1)
            return false;
        Vector3 eye = AimPivot.Position, way = other.Transform.Position + new Vector3(0, chest, 0) - eye;
        float distance = way.Length();
        return distance is > 0.5f and < SeesFoesWithin && Vector3.Dot(way, AimPivot.Forward) > LooksAtFoe * distance
            && !World.Physics.CastRay(eye, way / distance, distance, out _, (int)Layers.BulletMask);
    }

    static float Smooth(float share) => share * share * (3 - (2 * share));

    static Quaternion Turn(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees));
}
