using System.Collections.Concurrent;

namespace Quorvane.Vorn;

/// <summary>The game's settings that the server decides, loaded at sign-in.</summary>
public sealed class GameSettingsService(GameSettingsRemoteService remote) : VornServiceBase
{
    /// <summary>Proves to the relay who the player is. There is none when the relay doesn't ask.</summary>
    public const string RelayTicket = "relay_ticket";

    readonly ConcurrentDictionary<string, string> settings = new();

    public IReadOnlyDictionary<string, string> All => settings;

    public override async Task Load()
    {
        foreach (Protobuf.GameSetting setting in await remote.GetGameSettings())
            settings[setting.Key] = setting.Value;
    }

    public override void ResetState() => settings.Clear();

    public string? Get(string key) => settings.GetValueOrDefault(key);
}
