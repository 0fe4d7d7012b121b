using System.Globalization;
using Quorvane.Vorn;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Reads what a lobby holds besides its members. The owner changes it by requests, and the server fills in the medals.</summary>
public static class LobbyData
{
    public static bool HasOptions(Lobby lobby) => lobby.Data.ContainsKey(LobbyKeys.GameMode);

    /// <summary>The owner's game may know more than this one. What is unknown here is left out, and an unknown mode is the usual one.</summary>
    /// <exception cref="KeyNotFoundException">The owner hasn't chosen a mode yet.</exception>
    public static LobbyOptions ReadOptions(Lobby lobby)
    {
        string mode = lobby.Data[LobbyKeys.GameMode];
        LevelDefinition[] playable = LevelCatalog.ForMode(mode);
        if (playable.Length == 0)
            return new LobbyOptions(GameModeNames.Defuse, []);
        string[] chosen = lobby.Data.GetValueOrDefault(LobbyKeys.Levels) is { Length: > 0 } levels ? RecordText.Split(';', levels) : [];
        return new LobbyOptions(mode, [.. chosen.Where(name => Array.Exists(playable, level => level.Name == name))]);
    }

    /// <summary>The definition of the medal that the member wears; 0 for none.</summary>
    public static int MemberBadge(Lobby lobby, string playerId) =>
        int.TryParse(lobby.Data.GetValueOrDefault(Lobby.BadgeKey(playerId)), CultureInfo.InvariantCulture, out int badge) ? badge : 0;
}
