namespace Quorvane.Backend;

/// <summary>The kind of an item, which its definition's number tells.</summary>
static class ItemKinds
{
    public static bool IsCase(int id) => id is >= 300 and <= 399;

    public static bool IsBox(int id) => id is >= 400 and <= 499;

    /// <summary>The number of a skin is that of its weapon times 1000, and a number from 1 on.</summary>
    public static bool IsSkin(int id) => id is >= 1000 and <= 299_000;

    public static bool IsKnifeSkin(int id) => id / 1000 is >= 70 and <= 79;
}
