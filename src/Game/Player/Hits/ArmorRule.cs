namespace Quorvane.Zandrove.Player;

/// <summary>What a hit leaves of the armour, and what gets through it. All clients must come to the same numbers.</summary>
/// <param name="Damage">Health that is lost.</param>
/// <param name="Armor">What is left of it, not yet limited.</param>
public readonly record struct ArmorRule(int Damage, int Armor)
{
    /// <summary>
    /// The armour takes its share of all damage so far with each part of the body that it covers, so several pellets wear it
    /// out faster than one bullet.
    /// </summary>
    public static ArmorRule Apply(ReadOnlySpan<HitboxHit> hits, int armor, bool hasHelmet)
    {
        int total = 0;
        foreach (HitboxHit hit in hits)
        {
            total += hit.Damage;
            if (!Covers(hit.Bone, hasHelmet))
                continue;
            int absorbed = (int)(total * (100 - hit.ArmorPenetration) / 100);
            armor -= absorbed;
            total -= absorbed;
            if (armor >= 0)
                continue;
            total -= armor;
            armor = 0;
        }

        return new ArmorRule(total, armor);
    }

    static bool Covers(BoneId bone, bool hasHelmet) => BipedMap.IsHead(bone) ? hasHelmet : !BipedMap.IsLegs(bone);
}
