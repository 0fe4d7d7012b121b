using Quorvane.Data;
using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>Everything that players can own: <c>assets/data/backend/catalogue.json</c>.</summary>
public sealed record CatalogueData
{
    [NotEmpty]
    public required IReadOnlyList<ItemData> Items { get; init; }
}

public sealed record ItemData
{
    /// <summary>Tells the kind too: see <see cref="ItemKinds"/>.</summary>
    [Above(0)]
    public required int Id { get; init; }

    [NotEmpty]
    public required string Name { get; init; }

    public ItemRarity Rarity { get; init; }

    /// <summary>Items of one collection come out of the same case and box.</summary>
    public string? Collection { get; init; }

    /// <summary>What the shop asks for one; nothing when it isn't for sale.</summary>
    public AmountsData? BuyPrice { get; init; }

    /// <summary>What the shop pays for one; nothing when it doesn't take it back.</summary>
    public AmountsData? SellPrice { get; init; }

    /// <summary>For cases and boxes: how likely each rarity is.</summary>
    public OddsData? Odds { get; init; }
}

/// <summary>Shares of the draws, in any unit: 3 is three times as likely as 1.</summary>
public sealed record OddsData
{
    [Between(0, 1_000_000)]
    public int Common { get; init; }

    [Between(0, 1_000_000)]
    public int Uncommon { get; init; }

    [Between(0, 1_000_000)]
    public int Rare { get; init; }

    [Between(0, 1_000_000)]
    public int Epic { get; init; }

    [Between(0, 1_000_000)]
    public int Legendary { get; init; }

    [Between(0, 1_000_000)]
    public int Arcane { get; init; }

    internal (ItemRarity Rarity, int Share)[] Shares =>
    [
        (ItemRarity.Common, Common),
        (ItemRarity.Uncommon, Uncommon),
        (ItemRarity.Rare, Rare),
        (ItemRarity.Epic, Epic),
        (ItemRarity.Legendary, Legendary),
        (ItemRarity.Arcane, Arcane),
    ];
}
