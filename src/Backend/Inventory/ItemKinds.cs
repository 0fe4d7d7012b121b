namespace Quorvane.Backend;

/// <summary>The kind of an item, which its definition's number tells.</summary>
static class ItemKinds
{
    public static bool IsMedal(int id) => id is >= 100 and <= 199;

    public static bool IsCase(int id) => id is >= 300 and <= 399;

    public static bool IsBox(int id) => id is >= 400 and <= 499;

    public static bool IsMusic(int id) => id is >= 500 and <= 599;

    /// <summary>The number of a skin is that of its weapon times 1000, and a number from 1 on.</summary>
    public static bool IsSkin(int id) => id is >= 1000 and <= 299_000;

    public static bool IsKnifeSkin(int id) => id / 1000 is >= 70 and <= 79;

    /// <summary>
    /// Where an item is worn, of which each place holds one: a weapon, the player's name, the player's music. Null: it can't be worn.
    /// </summary>
    public static string? PlaceOf(int id) => id switch
    {
        _ when IsSkin(id) => $"weapon {id / 1000}",
        _ when IsMedal(id) => "medal",
        _ when IsMusic(id) => "music",
        _ => null,
    };
}
