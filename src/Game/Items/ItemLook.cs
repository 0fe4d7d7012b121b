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
        string? name = known?.ShownName() ?? inventory.FindSkin(id)?.DisplayName ?? inventory.FindSound(id)?.Name;
        return picture == null || name == null ? null : new ItemLook(name, picture, known?.GetRarity() ?? ItemRarity.None);
    }

    /// <summary>Large enough for a screen of its own. Null for what has no picture at all.</summary>
    public static Sprite? FindLargePicture(InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        string small = InventoryManager.Instance.FindBadge(thing.Id) is { } badge ? $"pictures/items/{badge.Picture}.png" : PicturePathOf(thing.Name);
        string large = small.Replace("/items/", "/items/large/", StringComparison.Ordinal);
        return Assets.Exists(large) ? Assets.Load<PictureSprite>(large) : Find(thing.Id)?.Picture;
    }

    /// <summary>A case whose lid can be moved, or something that is all in one piece.</summary>
    public static (Sprite? Body, Sprite? Lid) FindParts(InventoryItemDefinition thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        string path = PicturePathOf(thing.Name).Replace("/items/", "/items/large/", StringComparison.Ordinal);
        string body = path.Replace(".png", "_base.png", StringComparison.Ordinal), lid = path.Replace(".png", "_lid.png", StringComparison.Ordinal);
        return Assets.Exists(body) && Assets.Exists(lid) ? (Assets.Load<PictureSprite>(body), Assets.Load<PictureSprite>(lid)) : (FindLargePicture(thing), null);
    }

    /// <summary>Boxes and cases have no data but the catalogue's, and a picture of the same name.</summary>
    public static string PicturePathOf(string name) => $"pictures/items/{string.Concat(name.Where(char.IsAsciiLetterOrDigit))}.png";

    /// <param name="collection">As the catalogue calls it.</param>
    public static string EmblemPathOf(string collection) => $"pictures/interface/collection_{collection.ToLowerInvariant()}.png";

    static PictureSprite? FindBox(InventoryItemDefinition? item)
    {
        string path = PicturePathOf(item?.Name ?? "");
        return Assets.Exists(path) ? Assets.Load<PictureSprite>(path) : null;
    }
}
