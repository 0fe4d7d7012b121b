using Quorvane.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Tells hits that a weapon can do from those that only a changed client would send.</summary>
static class HitLimits
{
    /// <summary>A bullet goes through few parts of one body.</summary>
    const int MostParts = 16;

    /// <summary>Hits count as if weapons did them so much faster: a bullet may go through two players.</summary>
    const double Haste = 1.5;

    /// <summary>What a player did while their line was silent comes all at once. After 5 s the line is lost.</summary>
    public const double LongestSilence = 6;

    public static bool Allow(HitData hit, WeaponParameters weapon) => weapon switch
    {
        GunParameters gun => Allow(hit.Hits, gun.Damage, 0, gun.ArmorPenetration, gun.Impulse),
        KnifeParameters knife => Allow(hit.Hits, knife.Damage, knife.BackDamage, knife.ArmorPenetration, knife.HitImpulse),
        BombParameters bomb => hit.Hits.Length == 1 && Allow(hit.Hits[0], (int)bomb.Damage, 100, bomb.Impulse),
        _ => false,
    };

    /// <summary>
    /// Whether a player's weapons can have done a hit beside all those before. Each keeps them busy for the time until the next shot. Reads and
    /// writes vitals only.
    /// </summary>
    public static bool TryCount(RelayPlayer shooter, WeaponParameters weapon, double time)
    {
        double busyUntil = Math.Max(shooter.GetBusyUntil(), time) + (SecondsPerHit(weapon) / Haste);
        if (busyUntil - time > LongestSilence)
            return false;
        shooter.SetBusyUntil(busyUntil);
        return true;
    }

    /// <summary>Each pellet of a shell hits by itself.</summary>
    static double SecondsPerHit(WeaponParameters weapon) => weapon switch
    {
        GunParameters { AmmunitionType: AmmunitionType.ShotgunShell } gun => 60.0 / gun.FireRate / gun.ShotgunShellParameters.Pellets.Sum(static ring => ring.Count),
        GunParameters gun => 60.0 / gun.FireRate,
        KnifeParameters knife => knife.HitInterval,
        _ => 0,
    };

    static bool Allow(HitboxHit[] hits, Damage damage, int spineDamage, float armorPenetration, float impulse)
    {
        if (hits.Length > MostParts)
            return false;
        foreach (HitboxHit hit in hits)
        {
            int most = BipedMap.IsSpine(hit.Bone) ? Math.Max(damage.Of(hit.Bone), spineDamage) : damage.Of(hit.Bone);
            if (!Allow(hit, most, armorPenetration, impulse))
                return false;
        }

        return true;
    }

    static bool Allow(in HitboxHit hit, int damage, float armorPenetration, float impulse) =>
        hit.Damage >= 0 && hit.Damage <= damage
        && hit.ArmorPenetration >= 0 && hit.ArmorPenetration <= armorPenetration
        && hit.Impulse >= 0 && hit.Impulse <= impulse;
}
