using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Tells hits that a weapon can do from those that only a changed client would send.</summary>
static class HitLimits
{
    /// <summary>A bullet goes through few parts of one body.</summary>
    const int MostParts = 16;

    public static bool Allow(HitData hit, WeaponParameters weapon) => weapon switch
    {
        GunParameters gun => Allow(hit.Hits, gun.Damage, 0, gun.ArmorPenetration, gun.Impulse),
        KnifeParameters knife => Allow(hit.Hits, knife.Damage, knife.BackDamage, knife.ArmorPenetration, knife.HitImpulse),
        BombParameters bomb => hit.Hits.Length == 1 && Allow(hit.Hits[0], (int)bomb.Damage, 100, bomb.Impulse),
        _ => false,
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
