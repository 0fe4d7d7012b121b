namespace Quorvane.Vorn;

/// <summary>The kind of an item, which its definition's number tells.</summary>
public static class ItemKinds
{
    /// <summary>Knives have the numbers of weapons from here to <see cref="LastKnife"/>.</summary>
    const int FirstKnife = 70;

    const int LastKnife = 79;

    /// <summary>A medal, which players wear beside their names.</summary>
    public static bool IsBadgeId(int id) => id is >= 100 and <= 199;

    public static bool IsCaseId(int id) => id is >= 300 and <= 399;

    public static bool IsBoxId(int id) => id is >= 400 and <= 499;

    /// <summary>A kit of music.</summary>
    public static bool IsSoundId(int id) => id is >= 500 and <= 599;

    /// <summary>The number of a skin is that of its weapon times 1000, and a number from 1 on.</summary>
    public static bool IsSkinId(int id) => id is >= 1000 and <= 299_000;

    public static bool IsKnifeSkinId(int id) => id / 1000 is >= FirstKnife and <= LastKnife;

    /// <summary>
    /// Where an item is worn, of which each place holds one: a weapon, the player's name, the player's music. Null: it can't be worn.
    /// </summary>
    public static string? PlaceOf(int id) => id switch
    {
        _ when IsSkinId(id) => $"weapon {id / 1000}",
        _ when IsBadgeId(id) => "medal",
        _ when IsSoundId(id) => "music",
        _ => null,
    };
}
