using Quorvane.Relay;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove;

/// <summary>Tells the makers of the game what went wrong or was won, one event a report. It shows nothing to the player.</summary>
public static class AnalyticsReporter
{
    public const string Relay = "relay";
    public const string Auth = "vorn_auth";
    public const string Account = "account";
    public const string Main = "main";
    public const string Craft = "craft";
    public const string BonusDrop = "drop_on_bonus";
    public const string InGameDrop = "drop_in_game";
    public const string LevelUpDrop = "drop_on_levelup";
    public const string GoodGameDrop = "drop_on_goodgame";

    static readonly Logger Log = Logger.Create(typeof(AnalyticsReporter));

    /// <summary>A room could not be made or joined. What the player cancelled is no failure. It never throws.</summary>
    public static void ReportRoomError(Exception? failure)
    {
        try
        {
            if (failure is not (null or OperationCanceledException))
                Send($"{Relay}_{RegionCatalog.GetSelectedRegion()?.Code}", Describe(failure));
        }
        catch (Exception e)
        {
            Log.Warning($"A failure could not be reported: {e.Message}");   // the failure itself matters more
        }
    }

    public static void ReportSignInError(CredentialType credentials) => Send(Account, credentials.ToString());

    /// <summary>The services could not be reached.</summary>
    /// <param name="failure">The kind of failure, if it is known.</param>
    public static void ReportServicesError(string? failure) => Send(Auth, failure ?? "");

    /// <summary>The event is named after what the item was made of: the rarity below its own.</summary>
    public static void ReportCraft(InventoryItemDefinition item) => Send($"{Craft}_{item.GetRarity() - 1}", item.Name);

    /// <param name="name">Which reward it was, for example <see cref="LevelUpDrop"/>.</param>
    public static void ReportDrop(string name, InventorySnapshot granted)
    {
        if (granted.HasItems)
            Send(name, granted.Items[0].Definition?.Name ?? "");
        else if (granted.Quantities.TryGetValue((int)CurrencyType.Coins, out int amount))
            Send(name, $"currency_{amount}");
    }

    static string Describe(Exception failure) => failure switch
    {
        CreateRoomFailedException create => $"code_{(RoomErrorCode)create.ErrorCode}",
        JoinRoomFailedException join => $"code_{(RoomErrorCode)join.ErrorCode}",
        DisconnectedException lost => $"disconnected_{lost.Server}_{lost.Cause}",
        InvalidPeerStateException state => $"state_{state.Reason}_{state.PeerState}",
        _ => failure.GetType().Name,
    };

    /// <summary>Nothing is sent while the services don't run.</summary>
    static void Send(string name, string text)
    {
        if (VornClient.IsInitialized)
            AnalyticsService.Instance.LogEvent(name, text, 1);
    }
}
