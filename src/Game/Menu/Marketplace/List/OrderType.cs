namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the market's list is sorted by.</summary>
public enum OrderType
{
    /// <summary>Shuffled each time, so that all things are seen now and then.</summary>
    None = 0,

    /// <summary>By rarity; what is no skin has none.</summary>
    SkinValue = 1,
    Price = 2,
}
