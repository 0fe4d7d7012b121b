using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>The kinds of ground that sound events tell apart, as values of their parameter <c>Surface</c>.</summary>
public static class SurfaceSoundValues
{
    public const int Stone = 0;
    public const int Soft = 1;
    public const int Wood = 2;
    public const int Metal = 3;

    public static int ValueOf(SurfaceType surface) => surface switch
    {
        SurfaceType.MetalGrate or SurfaceType.Metal or SurfaceType.SolidMetal or SurfaceType.ThinMetal => Metal,
        SurfaceType.Wood or SurfaceType.ThinWood => Wood,
        SurfaceType.Plaster or SurfaceType.Tile or SurfaceType.Concrete or SurfaceType.Brick => Stone,
        _ => Soft,
    };

    /// <summary>Of a collider's surface, by its name. A name that no surface has counts as unknown.</summary>
    public static int ValueOf(string surface) => ValueOf(SurfaceTags.TypeOfTag(surface));
}
