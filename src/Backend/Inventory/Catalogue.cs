using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>The definitions of all items, by number, and what cases and boxes hold.</summary>
public sealed class Catalogue(CatalogueData data)
{
    readonly Dictionary<int, ItemData> items = data.Items.DistinctBy(item => item.Id).ToDictionary(item => item.Id);

    public IReadOnlyList<ItemData> Items => data.Items;

    public ItemData? Find(int id) => items.GetValueOrDefault(id);

    /// <summary>
    /// A case holds the better skins of its collection, knives among them; a box holds all but knives. Clients show the same.
    /// </summary>
    public ItemData[] ContentsOf(ItemData container, ItemRarity rarity) =>
    [
        .. Items.Where(item => ItemKinds.IsSkinId(item.Id)
            && item.Collection == container.Collection
            && item.Rarity == rarity
            && (ItemKinds.IsCaseId(container.Id) ? rarity >= ItemRarity.Rare : !ItemKinds.IsKnifeSkinId(item.Id))),
    ];

    /// <summary>The rarity by its odds, then one of its skins.</summary>
    public ItemData Draw(ItemData container, Secrets secrets)
    {
        var shares = container.Odds!.Shares;
        int drawn = secrets.Below(shares.Sum(share => share.Share));
        foreach (var (rarity, share) in shares)
        {
            drawn -= share;
            if (drawn < 0)
            {
                ItemData[] contents = ContentsOf(container, rarity);
                return contents[secrets.Below(contents.Length)];
            }
        }

        throw new InvalidOperationException($"The odds of \"{container.Name}\" don't add up.");
    }
}
