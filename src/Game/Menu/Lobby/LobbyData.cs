using System.Globalization;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Reads what a lobby holds besides its members. The owner changes it by requests, and the server fills in the medals.</summary>
public static class LobbyData
{
    public static bool HasOptions(Lobby lobby) => lobby.Data.ContainsKey(LobbyKeys.GameMode);

    /// <exception cref="KeyNotFoundException">The owner hasn't chosen a mode yet.</exception>
    public static LobbyOptions ReadOptions(Lobby lobby) => new(
        lobby.Data[LobbyKeys.GameMode],
        lobby.Data.GetValueOrDefault(LobbyKeys.Levels) is { Length: > 0 } levels ? RecordText.Split(';', levels) : []);

    /// <summary>The definition of the medal that the member wears; 0 for none.</summary>
    public static int MemberBadge(Lobby lobby, string playerId) =>
        int.TryParse(lobby.Data.GetValueOrDefault(Lobby.BadgeKey(playerId)), CultureInfo.InvariantCulture, out int badge) ? badge : 0;
}
