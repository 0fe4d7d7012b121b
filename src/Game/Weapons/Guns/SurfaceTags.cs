using System.Collections.Frozen;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The names by which colliders say what they are made of.</summary>
public static class SurfaceTags
{
    static readonly FrozenDictionary<string, SurfaceType> Types = Enum.GetValues<SurfaceType>().ToFrozenDictionary(TagOf);

    /// <summary>A name that no surface has counts as unknown.</summary>
    public static SurfaceType TypeOfTag(string tag) => Types.GetValueOrDefault(tag);

    public static string TagOf(SurfaceType surface) => surface.ToString();
}
