using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The medals for those who help with kills. Each stands for all below it.</summary>
static class AssistanceMedals
{
    public const int Bronze = 100, Brilliant = 104;

    /// <summary>0 for who has none.</summary>
    public static int HighestOwned =>
        InventoryManager.Instance.Items.Select(static thing => thing.Definition!.Id).Where(static id => id is >= Bronze and <= Brilliant).DefaultIfEmpty().Max();

    /// <summary>The one to reach next; the last for who has them all.</summary>
    public static int Next => Math.Clamp(HighestOwned + 1, Bronze, Brilliant);

    /// <summary>How far it is to the next medal. Null when there is none to reach, or the services don't say.</summary>
    public static (int Assists, int Needed)? FindWay()
    {
        int next = Next;
        return next > HighestOwned && FoxieVorn.Instance?.ServerConfig.Get(CatalogueKeys.AssistsForMedals) is List<object?> all && all.ElementAtOrDefault(next - Bronze) is long needed
            ? ((int)Math.Min(PlayerStats.Assists, needed), (int)needed)
            : null;
    }
}
