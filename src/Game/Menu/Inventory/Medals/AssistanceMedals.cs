using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The medals for those who help with kills. Each stands for all below it.</summary>
static class AssistanceMedals
{
    public const int Bronze = 100, Brilliant = 104;

    /// <summary>The one to reach next; the last for who has them all.</summary>
    public static int Next => Math.Clamp(MedalsController.HighestOwnedMedal() + 1, Bronze, Brilliant);

    /// <summary>How far it is to the next medal. Null when there is none to reach, or the services don't say.</summary>
    public static (int Assists, int Needed)? FindWay()
    {
        int next = Next;
        return next > MedalsController.HighestOwnedMedal()
            && FoxieVorn.Instance?.ServerConfig.Get(CatalogueKeys.AssistsForMedals) is List<object?> all && all.ElementAtOrDefault(next - Bronze) is long needed
            ? ((int)Math.Min(PlayerStats.Assists, needed), (int)needed)
            : null;
    }
}
