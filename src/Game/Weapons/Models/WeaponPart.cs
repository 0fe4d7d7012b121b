namespace Quorvane.Zandrove.Weapons;

/// <summary>The parts that a weapon's model may have. They are named like this in the model.</summary>
public enum WeaponPart
{
    Magazine1 = 1,
    Magazine2 = 2,
    Magazine3 = 3,
    Gunlock1 = 4,
    Gunlock2 = 5,
    Weapon = 6,
    MuzzlePoint = 7,
    Sight = 8,
    CollimatorSight = 9,
    SightLens = 10,
    SightReticle = 11,
    Cartridge1 = 12,
    Cartridge2 = 13,
}
