using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Tells hits that a weapon can do from those that only a changed client would send. All clients must come to the same answer, so it rests on
/// the call, the calls before it and data that never change, and on nothing that a client has merely seen.
/// </summary>
static class HitLimits
{
    /// <summary>A bullet goes through few parts of one body.</summary>
    const int MostParts = 16;

    /// <summary>Hits count as if weapons did them so much faster: a bullet may go through two players.</summary>
    const double Haste = 1.5;

    /// <summary>What a player did while their line was silent comes all at once. After 5 s the line is lost.</summary>
    public const double LongestSilence = 6;

    /// <summary>Metres a second, with a knife in the hand and some to spare.</summary>
    const double FastestRun = 5.5;

    /// <summary>Metres from the middle of a body within which a bullet meets some part of it. Higher than wide, so this is more than fair.</summary>
    const double BodyRadius = 0.5;

    /// <summary>Metres by which a blade seems to reach farther than it does: numbers are rounded on the way.</summary>
    const double Rounding = 0.05;

    public static bool Allow(HitData hit, WeaponParameters weapon) => weapon switch
    {
        GunParameters gun => Allow(hit, gun.Damage, 0, gun.ArmorPenetration, gun.Impulse),
        KnifeParameters knife => Allow(hit, knife.Damage, knife.BackDamage, knife.ArmorPenetration, knife.HitImpulse)
            && Distance(hit.Origin, hit.FirstHit.Point) < KnifeHitSampler.BladeReach + Rounding,
        BombParameters bomb => hit.Hits.Length == 1 && Allow(hit.Hits[0], (int)bomb.Damage, 100, bomb.Impulse),
        _ => false,
    };

    /// <summary>
    /// Whether a player can have done a hit beside all those before. Each took the time until the next shot, and the way from the place of the
    /// last one. Reads and writes vitals only.
    /// </summary>
    public static bool TryCount(RelayPlayer shooter, HitData hit, WeaponParameters weapon, double time)
    {
        if (weapon is BombParameters)
            return true;   // each victim tells of it, and has neither shot nor walked for it
        double shots = SecondsPerHit(weapon, Distance(hit.Origin, hit.FirstHit.Point)) / Haste;
        double way = Distance(shooter.GetLastPlace() with { Y = 0 }, hit.Origin with { Y = 0 }) / FastestRun;   // falling is faster
        double busyUntil = Math.Max(time + shots, shooter.GetBusyUntil() + Math.Max(shots, way));
        if (!(busyUntil - time <= LongestSilence))
            return false;
        shooter.SetBusyUntil(busyUntil);
        shooter.SetLastPlace(hit.Origin);
        return true;
    }

    /// <summary>From afar, only some of the shots hit: a gun strays, and more so the faster it fires. Each pellet of a shell hits by itself.</summary>
    static double SecondsPerHit(WeaponParameters weapon, double metres)
    {
        if (weapon is KnifeParameters knife)
            return knife.HitInterval;
        var gun = (GunParameters)weapon;
        double interval = 60.0 / gun.FireRate;
        if (gun.AmmunitionType == AmmunitionType.ShotgunShell)
            return interval / gun.ShotgunShellParameters.Pellets.Sum(ring => ring.Count * ChanceToHit(metres, ring.Spread));

        // Of somebody who kneels, with an eye at the sight.
        double steadiness = Math.Min(Math.Min(gun.AccuracyMultOnCrouch, gun.AccuracyAimMultOnCrouch), Math.Min(gun.AccuracyAimMult, 1));
        double resting = steadiness * gun.AccuracyAdditiveCurve.Evaluate(0);
        double firing = resting + (steadiness * gun.RecoilParameters.SpreadCurve.Points[^1].Y);
        double rest = Math.Max(interval, gun.RecoilParameters.RecoveryTime);
        return Math.Min(interval / ChanceToHit(metres, firing), rest / ChanceToHit(metres, resting));
    }

    /// <param name="spread">Degrees by which a shot strays at most.</param>
    static double ChanceToHit(double metres, double spread) => Math.Min(1, BodyRadius / (metres * double.DegreesToRadians(spread)));

    static bool Allow(HitData hit, Damage damage, int spineDamage, float armorPenetration, float impulse)
    {
        if (hit.Hits.Length > MostParts)
            return false;
        foreach (HitboxHit part in hit.Hits)
        {
            int near = BipedMap.IsSpine(part.Bone) ? Math.Max(damage.Of(part.Bone), spineDamage) : damage.Of(part.Bone);
            double share = damage.DistanceDamageMult.Evaluate((float)(Distance(hit.Origin, part.Point) / 100));
            if (!Allow(part, (int)Math.Ceiling(near * share), armorPenetration, impulse))
                return false;
        }

        return true;
    }

    static bool Allow(in HitboxHit hit, int damage, float armorPenetration, float impulse) =>
        hit.Damage >= 0 && hit.Damage <= damage
        && hit.ArmorPenetration >= 0 && hit.ArmorPenetration <= armorPenetration
        && hit.Impulse >= 0 && hit.Impulse <= impulse;

    /// <summary>Metres, to the last digit the same on every machine.</summary>
    static double Distance(Vector3 from, Vector3 to)
    {
        double x = (double)to.X - from.X, y = (double)to.Y - from.Y, z = (double)to.Z - from.Z;
        return Math.Sqrt((x * x) + (y * y) + (z * z));
    }
}
