/*
 * Puts the market's summaries in the order the player has chosen. Sort builds a new array on every
 * path, so the caller's own array, which may be kept for later, stays as it was. Without a chosen
 * order the things are shuffled first and then split by whether anybody sells them.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

static class MarketOrder
{
    /// <summary>What is equal keeps its order. What nobody sells comes last, except by rarity.</summary>
    public static MarketItemSummary[] Sort(IEnumerable<MarketItemSummary> items, OrderType type, OrderDirection direction) => (type, direction) switch
    {
        (OrderType.Price, OrderDirection.Asc) => [.. items.OrderBy(HasNoSale).ThenBy(static item => item.SalePrice)],
        (OrderType.Price, _) => [.. items.OrderBy(HasNoSale).ThenByDescending(static item => item.SalePrice)],
        (OrderType.SkinValue, OrderDirection.Asc) => [.. items.OrderBy(RarityOf)],
        (OrderType.SkinValue, _) => [.. items.OrderByDescending(RarityOf)],
        _ => [.. Shuffle([.. items]).OrderBy(HasNoSale)],
    };

    /// <summary>
    /// False sorts before true, so things with sales come first.
    /// </summary>
    static bool HasNoSale(MarketItemSummary item) => item.SaleCount == 0;

    /// <summary>
    /// What is no skin counts as None and is not asked for a rarity.
    /// </summary>
    static ItemRarity RarityOf(MarketItemSummary item) => ItemKinds.IsSkinId(item.DefinitionId) ? item.Definition.GetRarity() : ItemRarity.None;

    /// <summary>
    /// Swaps within the given array, so Sort hands it a copy.
    /// </summary>
    static MarketItemSummary[] Shuffle(MarketItemSummary[] items)
    {
        for (int left = items.Length; left > 1; left--)
        {
            int drawn = World.Current.Random.Range(0, left);
            (items[drawn], items[left - 1]) = (items[left - 1], items[drawn]);
        }

        return items;
    }
}
