using System.Globalization;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the services' catalogue tells of an item.</summary>
public static class InventoryExtension
{
    const string RarityKey = "rarity";

    /// <summary>None when the catalogue names no rarity, or one that this version doesn't know.</summary>
    public static ItemRarity GetRarity(this InventoryItemDefinition item) =>
        item.Properties.TryGetValue(RarityKey, out string? text)
        && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value)
        && Enum.IsDefined((ItemRarity)value)
            ? (ItemRarity)value
            : ItemRarity.None;
}
