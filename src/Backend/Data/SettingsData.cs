using Quorvane.Data;

namespace Quorvane.Backend;

/// <summary>What the server tells every game: <c>assets/data/backend/settings.json</c>.</summary>
public sealed record SettingsData
{
    public IReadOnlyDictionary<string, string> Settings { get; init; } = new Dictionary<string, string>();

    /// <summary>Older versions of the game aren't let in, such as "0.1.0".</summary>
    [NotEmpty]
    public required string OldestGame { get; init; }

    /// <summary>Nothing opens without one.</summary>
    public AdvertisementData? Advertisement { get; init; }

    /// <summary>Servers that a lobby can choose to play on.</summary>
    public IReadOnlyList<GameServerData> GameServers { get; init; } = [];
}

public sealed record GameServerData
{
    [NotEmpty]
    public required string Id { get; init; }

    [NotEmpty]
    public required string Name { get; init; }

    [Between(1, 65535)]
    public required int Port { get; init; }
}
