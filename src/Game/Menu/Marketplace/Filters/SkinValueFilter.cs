/*
 * Passes things of exactly one rarity. The caption is looked up by the rarity's name, and the mark
 * before it takes the rarity's colour.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

public sealed class SkinValueFilter(ItemRarity rarity) : IMarketplaceFilter
{
    public string Caption => LocalizedTerms.Get($"{nameof(LocalizedTerms.Rarities)}/{rarity}");

    public Color? Color => rarity.GetColor();

    public bool Matches(InventoryItemDefinition thing) => thing.GetRarity() == rarity;
}
