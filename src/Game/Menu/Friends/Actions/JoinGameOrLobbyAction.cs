/*
 * Takes the player to a friend's match or lobby, chosen from the friend's PlayInGame at the time
 * of the call.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>To where the friend is: into their match, else into their lobby.</summary>
public sealed class JoinGameOrLobbyAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.JoinGameOrLobby;

    public string Label => LocalizedTerms.FriendActions.Join;

    /// <summary>
    /// The order matters: a place with both a match and a lobby id leads into the match.
    /// </summary>
    public Task Execute(Friend friend) => friend.PlayInGame switch
    {
        { RelayGame: { } room } => LobbyActions.JoinFriendGame(room),
        { LobbyId: { Length: > 0 } lobbyId } => LobbyActions.AcceptInvite(lobbyId),
        _ => Task.CompletedTask,   // they have gone home meanwhile
    };

    public bool IsAvailable(Friend friend)
    {
        if (FoxieVorn.Instance is not { } services || services.IsOwnPlayer(friend) || friend.PlayInGame is not { } place)
            return false;
        // A closed place needs an invitation to that very lobby.
        if (!place.IsOpen && !services.Invitations.Any(invitation => invitation.LobbyId == place.LobbyId))
            return false;
        // In the friend's lobby already, this is false even if a match is there.
        return string.IsNullOrEmpty(place.LobbyId) ? place.RelayGame != null : services.GetLobby()?.Id != place.LobbyId;
    }
}
