/*
 * Registers the calls for statistics, analytics events, stored files and game settings with the
 * door. The constructor of RpcServices runs HandleRecords once. Each handler passes its arguments
 * to one of the online services and, where needed, turns the result into protobuf messages.
 * Handlers that take an RpcClient work on the signed-in player's own data, while the others take a
 * player id or need none.
 */
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Rpc;

public sealed partial class RpcServices
{
    /// <summary>
    /// 512 &lt;&lt; 10 is 524,288 bytes. The door gets this limit for the analytics "event" call
    /// only.
    /// </summary>
    const int MostBytesOfReports = 512 << 10;

    void HandleRecords()
    {
        const string statisticsService = "PlayerStatsRemoteService";
        Statistics statistics = services.Statistics;
        door.Handle(statisticsService, "getStats", (RpcClient client) => Snapshot(client.PlayerId));
        door.Handle(statisticsService, "getPlayerStats", (string playerId) => Snapshot(playerId));
        // A null kind stays null through the cast, so OfEverybody is also called without a kind.
        door.Handle(statisticsService, "getGlobalStats", (int? kind) => statistics.OfEverybody((StatisticKind?)kind).Select(Messages.Of).ToArray());
        door.Handle(statisticsService, "storeStats", (RpcClient client, StatUpdate[] stats, AchievementUpdate[] achievements) =>
        {
            // The game has none, so nothing could be kept.
            Demand.That(achievements.Length == 0, Refusal.Unknown);
            var values = new Dictionary<string, double>();
            // A float other than zero wins over the integer: 2.5 and 7 give 2.5, while 0 and 7
            // give 7. When a name comes twice, the later entry replaces the earlier one.
            foreach (StatUpdate stat in stats)
                values[stat.Name] = stat.FloatValue != 0 ? stat.FloatValue : stat.IntValue;
            return statistics.Keep(client.PlayerId, values);
        });
        door.Handle(statisticsService, "resetAllStats", (RpcClient client) => statistics.Reset(client.PlayerId));
        door.Handle(statisticsService, "getNumberOfCurrentPlayers", () => services.Players.OnlineCount);

        const string analyticsService = "AnalyticsRemoteService";
        door.Handle(analyticsService, "event", (RpcClient client, UserEvent[] userEvents) => services.Analytics.Keep(
            client.PlayerId, Array.ConvertAll(userEvents, entry => new AnalyticsEntry(entry.EventName, entry.Detail, entry.Value, entry.Flag))),
            MostBytesOfReports);
        door.Handle(analyticsService, "eventsCount", long? () => services.Analytics.Count);

        const string storageService = "StorageRemoteService";
        Files files = services.Files;
        door.Handle(storageService, "readFile", (RpcClient client, string name) => files.Read(client.PlayerId, name));
        door.Handle(storageService, "readAllFiles", (RpcClient client) => files.All(client.PlayerId).Select(Messages.Of).ToArray());
        // File contents may be larger than other arguments, so this call gets the door's own frame
        // limit.
        door.Handle(storageService, "writeFile", (RpcClient client, string name, byte[] content) => files.Write(client.PlayerId, name, content), door.Settings.MaxFrameBytes);
        door.Handle(storageService, "deleteFile", (RpcClient client, string name) => files.Delete(client.PlayerId, name));

        door.Handle("GameSettingsRemoteService", "getGameSettings", (RpcClient client) => services.SettingsFor(client.PlayerId)
            .Select(setting => new GameSetting { Key = setting.Key, Value = setting.Value })
            .ToArray());
    }

    /// <summary>
    /// Serves both getStats and getPlayerStats, so a player's own statistics and those of somebody
    /// else have the same form. The generated list has no setter and can only be filled.
    /// </summary>
    StatsSnapshot Snapshot(string playerId)
    {
        var message = new StatsSnapshot();
        message.Stats.AddRange(services.Statistics.Of(playerId).Select(Messages.Of));
        return message;
    }
}
