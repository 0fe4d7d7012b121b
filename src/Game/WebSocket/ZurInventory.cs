using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What can be owned, as the server tells it after each log-in.</summary>
public static class ZurInventory
{
    static readonly Slot<Dictionary<int, InventoryItemDefinition>> Known = new(static () => []);

    public static Dictionary<int, InventoryItemDefinition> Definitions => Known.Value!;
}
