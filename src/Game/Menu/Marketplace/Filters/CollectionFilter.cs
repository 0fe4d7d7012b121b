using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

/// <param name="collection">As the catalogue calls it.</param>
public sealed class CollectionFilter(string collection) : IMarketplaceFilter
{
    public string Caption => collection;

    public Sprite Emblem => Assets.Load<PictureSprite>($"pictures/interface/collection_{collection.ToLowerInvariant()}.png");

    public bool Matches(InventoryItemDefinition thing) => thing.GetCollection() == collection;
}
