using System.Globalization;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the services' catalogue tells of an item, and how it looks.</summary>
public static class InventoryExtension
{
    const string RarityKey = "rarity";
    const string CollectionKey = "collection";

    public static bool IsCase(this InventoryItemDefinition item) => ItemKinds.IsCaseId(item.Id);

    public static bool IsBox(this InventoryItemDefinition item) => ItemKinds.IsBoxId(item.Id);

    /// <summary>Skins, medals and music, as far as this version knows them.</summary>
    public static bool CanBeWorn(this InventoryItemDefinition item) =>
        SkinFile.Load().ById.ContainsKey(item.Id) || BadgeFile.Load().ById.ContainsKey(item.Id) || SoundFile.Load().ById.ContainsKey(item.Id);

    public static bool IsEquipped(this InventoryItem item) => ItemStateFlags.IsEquipped(item.Flags);

    public static bool IsNew(this InventoryItem item) => ItemStateFlags.IsNew(item.Flags);

    /// <summary>Null for what belongs to none.</summary>
    public static string? GetCollection(this InventoryItemDefinition item) => item.Properties.GetValueOrDefault(CollectionKey);

    /// <summary>None when the catalogue names no rarity, or one that this version doesn't know.</summary>
    public static ItemRarity GetRarity(this InventoryItemDefinition item) =>
        item.Properties.TryGetValue(RarityKey, out string? text)
        && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value)
        && Enum.IsDefined((ItemRarity)value)
            ? (ItemRarity)value
            : ItemRarity.None;

    /// <summary>None until the catalogue is here, or when it doesn't have the skin.</summary>
    public static ItemRarity GetRarity(this SkinDefinition skin) => ZurInventory.Definitions.GetValueOrDefault(skin.Id)?.GetRarity() ?? ItemRarity.None;

    /// <summary>In the player's language. Empty for what has none.</summary>
    public static string GetName(this ItemRarity rarity) =>
        rarity == ItemRarity.None ? "" : LocalizedTerms.Get($"{nameof(LocalizedTerms.Rarities)}/{rarity}");

    /// <summary>For the glow behind an item and the line below it. Never for text.</summary>
    public static Color GetColor(this ItemRarity rarity) => rarity switch
    {
        ItemRarity.Common => Color.Hex(0xA9B8C4),
        ItemRarity.Rare => Color.Hex(0x4B7DF0),
        ItemRarity.Epic => Color.Hex(0x9A5CF0),
        ItemRarity.Legendary => Color.Hex(0xE04FB0),
        ItemRarity.Arcane => Color.Hex(0xFF5A4E),
        _ => Color.Hex(0x62B8E0),   // uncommon ones, and boxes, which may hold anything
    };
}
