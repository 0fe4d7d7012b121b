using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove;

/// <summary>What a friend or chat partner is doing, in one short line.</summary>
public static class PresenceText
{
    public static string StatusText(VornPlayer player)
    {
        PlayerStatus? status = player.Status;
        return status switch
        {
            null or { OnlineStatus: OnlineStatus.StateOffline } => LocalizedTerms.PlayerStatus.Offline,
            { OnlineStatus: OnlineStatus.StateAway } => LocalizedTerms.PlayerStatus.Away,
            { PlayInGame: null } => LocalizedTerms.PlayerStatus.Online,
            { PlayInGame.RelayGame: { } match } => GameText(match.RoomName),
            { PlayInGame: var game } => string.IsNullOrEmpty(game.LobbyId) ? LocalizedTerms.PlayerStatus.InMenu : LocalizedTerms.PlayerStatus.InLobby,
        };
    }

    /// <summary>For somebody in a match. The name of its room holds the name of its mode.</summary>
    public static string GameText(string kind)
    {
        string? mode = GameModeNames.All.FirstOrDefault(name => kind.Contains(name, StringComparison.Ordinal));
        return mode == null
            ? LocalizedTerms.PlayerStatus.InMatch
            : $"{LocalizedTerms.PlayerStatus.InMatch} · {LocalizedTerms.Get($"{nameof(LocalizedTerms.GameModes)}/{mode}")}";
    }
}
