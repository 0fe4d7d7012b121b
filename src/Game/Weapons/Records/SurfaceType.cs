namespace Quorvane.Zandrove.Weapons;

/// <summary>What a thing is made of: decides how it sounds, what flies off it, and what a bullet loses in it.</summary>
public enum SurfaceType
{
    Unknown = 0,
    Glass = 1,
    Cardboard = 2,
    MetalGrate = 3,
    Wood = 4,
    Plaster = 5,
    Tile = 6,
    Metal = 7,
    Concrete = 8,
    Brick = 9,
    SolidMetal = 10,
    ThinMetal = 11,
    ThinWood = 12,
    Character = 13,
    Ground = 14,
}
