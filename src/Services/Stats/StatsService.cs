using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>The player's statistics. Changes are kept here until the game asks to store them.</summary>
public sealed class StatsService(VornClient client, PlayerStatsRemoteService remote) : VornServiceBase
{
    // Values are absolute: an older store must not overtake a newer one.
    readonly Gate storing = new();
    volatile PlayerStatsCache? cache;
    volatile bool playerLeft;

    /// <summary>None before the first sign-in; later ones load the same object anew.</summary>
    public PlayerStatsCache? Cache
    {
        get => cache;
        set => cache = value;
    }

    public bool HasUnsavedChanges => Loaded.HasChanges;

    PlayerStatsCache Loaded => cache ?? throw new StatsException("The statistics are loaded when the player signs in.");

    public override async Task Load()
    {
        Protobuf.StatsSnapshot snapshot = await remote.GetStats();
        PlayerStatsCache loaded = cache ?? new PlayerStatsCache();
        if (playerLeft)
            loaded.ClearChanges();
        playerLeft = false;
        foreach (string name in loaded.Load(snapshot))
            client.Log.LogWarning("The server no longer has the statistic '{Name}'; its unsaved change is dropped.", name);
        cache = loaded;
    }

    /// <summary>What changed until the next sign-in was not done by the player who signs in then.</summary>
    public override void ForgetPlayer() => playerLeft = true;

    public int GetInt(string name) => Loaded.GetInt(name);

    public void SetInt(string name, int value) => Loaded.SetInt(name, value);

    public void Increment(string name) => Loaded.Increment(name);

    public float GetFloat(string name) => Loaded.GetFloat(name);

    public void SetFloat(string name, float value) => Loaded.SetFloat(name, value);

    public void UpdateAvgRate(string name, float value, double duration) => Loaded.UpdateAvgRate(name, value, duration);

    /// <summary>Sends everything that changed. After a failure the next store sends it again.</summary>
    public Task StoreStatsAsync()
    {
        PlayerStatsCache stored = Loaded;
        return Task.Run(async () =>
        {
            using (await storing.Enter())
            {
                Protobuf.StatUpdate[] changes = stored.GetChanges();
                await remote.StoreStats(changes, achievements: []);
                stored.ClearChanges(changes);
            }
        });
    }

    /// <summary>The values here stay as they are until the next sign-in.</summary>
    public Task ResetAllStatsAsync() => Task.Run(() => remote.ResetAllStats());

    public Task<int> GetNumberOfCurrentPlayersAsync() => Task.Run(() => remote.GetNumberOfCurrentPlayers());

    public Task<Protobuf.StatsSnapshot> GetPlayerStatsAsync(string playerId) =>
        Task.Run(() => remote.GetPlayerStats(playerId));
}
