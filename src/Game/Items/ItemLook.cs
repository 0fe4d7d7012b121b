using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What a card shows of something that players own.</summary>
public sealed record ItemLook(string Name, Sprite Picture, ItemRarity Rarity)
{
    /// <summary>Null for an unknown number: other clients may send any.</summary>
    public static ItemLook? Find(int id)
    {
        InventoryManager inventory = InventoryManager.Instance;
        InventoryItemDefinition? known = ZurInventory.Definitions.GetValueOrDefault(id);
        Sprite? picture = inventory.FindSkin(id)?.PreviewImage ?? inventory.FindSound(id)?.PreviewImage ?? inventory.FindBadge(id)?.Sprite ?? FindBox(known);
        string? name = known?.Name ?? inventory.FindSkin(id)?.DisplayName ?? inventory.FindSound(id)?.Name;
        return picture == null || name == null ? null : new ItemLook(name, picture, known?.GetRarity() ?? ItemRarity.None);
    }

    /// <summary>Boxes and cases have no data but the catalogue's, and a picture of the same name.</summary>
    public static string PicturePathOf(string name) => $"pictures/items/{string.Concat(name.Where(char.IsAsciiLetterOrDigit))}.png";

    static PictureSprite? FindBox(InventoryItemDefinition? item)
    {
        string path = PicturePathOf(item?.Name ?? "");
        return Assets.Exists(path) ? Assets.Load<PictureSprite>(path) : null;
    }
}
