using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

/// <summary>An invitation into a lobby, received or sent.</summary>
public sealed class LobbyInvite
{
    public LobbyInvite(string lobbyId, Friend player, long time)
    {
        ArgumentNullException.ThrowIfNull(lobbyId);
        ArgumentNullException.ThrowIfNull(player);
        LobbyId = lobbyId;
        Player = player;
        Time = time;
    }

    public string LobbyId { get; internal set; }

    /// <summary>The other side: who sent a received invitation, who was asked by a sent one.</summary>
    public Friend Player { get; internal set; }

    /// <summary>Milliseconds since 1970, UTC.</summary>
    public long Time { get; internal set; }
}
