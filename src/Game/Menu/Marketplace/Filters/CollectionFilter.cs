/*
 * Lets through the items whose collection equals the given key exactly; the same key also leads to
 * the shown name and to the emblem's picture.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

/// <param name="collection">As the catalogue calls it.</param>
public sealed class CollectionFilter(string collection) : IMarketplaceFilter
{
    public string Caption => ItemNames.NameOfCollection(collection);

    public Sprite Emblem => Assets.Load<PictureSprite>(ItemLook.EmblemPathOf(collection));

    public bool Matches(InventoryItemDefinition thing) => thing.GetCollection() == collection;
}
