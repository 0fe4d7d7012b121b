namespace Quorvane.Vorn.Player;

/// <summary>
/// Where a player is while the game runs: in the menus (empty lobby id), in a lobby, or in a match (a relay game).
/// </summary>
public sealed class PlayInGame
{
    public PlayInGame(string gameCode, string gameVersion, string? lobbyId, VornRelayGame? vornRelayGame)
    {
        ArgumentNullException.ThrowIfNull(gameCode);
        ArgumentNullException.ThrowIfNull(gameVersion);
        GameCode = gameCode;
        GameVersion = gameVersion;
        LobbyId = lobbyId;
        RelayGame = vornRelayGame;
    }

    public string GameCode { get; }
    public string GameVersion { get; }
    public string? LobbyId { get; }
    public VornRelayGame? RelayGame { get; }

    /// <summary>Others may come there, too. The services tell it over the game's own line only.</summary>
    public bool IsOpen { get; init; } = true;
}
