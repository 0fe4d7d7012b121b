using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tools;

/// <summary>The services' catalogue, as far as a page without services needs it.</summary>
static class InventedThings
{
    public static InventoryItemDefinition Add(int id, string name, int rarity, string collection) => ZurInventory.Definitions[id] = new InventoryItemDefinition
    {
        Id = id,
        Name = name,
        Properties = { ["rarity"] = $"{rarity}", ["collection"] = collection },
    };
}
