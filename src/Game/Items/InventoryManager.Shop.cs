using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Money, prices, and what cases hold.</summary>
public sealed partial class InventoryManager
{
    /// <summary>What the shop takes and gives when the player changes money. Nothing before the first log-in.</summary>
    public static (int Gold, int Coins) CoinsForGold =>
        FoxieVorn.Instance?.ServerConfig.Get(CatalogueKeys.CoinsForGold) is List<object?> and [long gold, long coins] ? ((int)gold, (int)coins) : default;

    /// <summary>All boxes, then all cases.</summary>
    public static IEnumerable<InventoryItemDefinition> GetCaseDefinitions() =>
    [
        .. ZurInventory.Definitions.Values.Where(thing => ItemKinds.IsBoxId(thing.Id)),
        .. ZurInventory.Definitions.Values.Where(thing => ItemKinds.IsCaseId(thing.Id)),
    ];

    public decimal GetBalance(CurrencyType currency) => FoxieVorn.Instance?.GetBalance(currency) ?? 0;

    /// <summary>What has a price in both is paid in coins.</summary>
    /// <exception cref="ArgumentException">Nobody sells it.</exception>
    public static CurrencyType GetPriceCurrency(InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        return thing.BuyPrices.ContainsKey((int)CurrencyType.Coins) ? CurrencyType.Coins
            : thing.BuyPrices.ContainsKey((int)CurrencyType.Gold) ? CurrencyType.Gold
            : throw new ArgumentException($"The shop doesn't sell \"{thing.Name}\" ({thing.Id}).", nameof(thing));
    }

    public static int GetPrice(InventoryItemDefinition thing, int count = 1) => count * thing.BuyPrices[(int)GetPriceCurrency(thing)];

    /// <summary>0 when the player can pay.</summary>
    public decimal GetMissing(InventoryItemDefinition thing, int count) => Math.Max(0, GetPrice(thing, count) - GetBalance(GetPriceCurrency(thing)));

    /// <summary>What the shop pays for one, in coins. Null when it doesn't take it.</summary>
    public static int? FindSellPrice(InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        return FoxieVorn.Instance?.ServerConfig.Get($"{CatalogueKeys.SellPrices}/{thing.Id}") is long price ? (int)price : null;
    }

    /// <summary>What may be in a case or box, commonest first. A case has the better things of its collection, a box all but knives.</summary>
    public static InventoryItemDefinition[] GetContents(InventoryItemDefinition container)
    {
        ArgumentNullException.ThrowIfNull(container);
        string? collection = container.GetCollection();
        return
        [
            .. ZurInventory.Definitions.Values
                .Where(thing => ItemKinds.IsSkinId(thing.Id) && SkinFile.Load().ById.ContainsKey(thing.Id) && thing.GetCollection() == collection
                    && (ItemKinds.IsCaseId(container.Id) ? thing.GetRarity() >= ItemRarity.Rare : !ItemKinds.IsKnifeSkinId(thing.Id)))
                .OrderBy(thing => thing.GetRarity()),
        ];
    }
}
