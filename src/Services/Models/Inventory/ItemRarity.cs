namespace Quorvane.Vorn;

/// <summary>How seldom a thing is found.</summary>
public enum ItemRarity
{
    None = 0,
    Common = 1,
    Uncommon = 2,
    Rare = 3,
    Epic = 4,
    Legendary = 5,
    Arcane = 6,
}
