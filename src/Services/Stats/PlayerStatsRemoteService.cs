using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Statistics and achievements of players.</summary>
[RemoteService("PlayerStatsRemoteService")]
public sealed class PlayerStatsRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("getStats")]
    public Task<Protobuf.StatsSnapshot> GetStats(CancellationToken cancellation = default) =>
        Invoke<Protobuf.StatsSnapshot>([], cancellation);

    [RemoteMethod("storeStats")]
    public Task StoreStats(
        Protobuf.StatUpdate[] stats, Protobuf.AchievementUpdate[] achievements, CancellationToken cancellation = default) =>
        Invoke([stats, achievements], cancellation);

    [RemoteMethod("getPlayerStats")]
    public Task<Protobuf.StatsSnapshot> GetPlayerStats(string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.StatsSnapshot>([playerId], cancellation);

    /// <summary>Of all players together.</summary>
    /// <param name="type">A <see cref="Protobuf.StatType"/>, or null for all.</param>
    [RemoteMethod("getGlobalStats")]
    public Task<Protobuf.Stat[]?> GetGlobalStats(int? type, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Stat[]?>([type], cancellation);

    [RemoteMethod("resetAllStats")]
    public Task ResetAllStats(CancellationToken cancellation = default) =>
        Invoke([], cancellation);

    [RemoteMethod("getNumberOfCurrentPlayers")]
    public Task<int> GetNumberOfCurrentPlayers(CancellationToken cancellation = default) =>
        Invoke<int>([], cancellation);
}
