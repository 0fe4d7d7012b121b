/*
 * Invites a player to the current lobby, or to one created for it.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Makes a lobby first, if there is none.</summary>
public sealed class InviteFriendToLobbyAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.InviteFriendToLobby;

    public string Label => LocalizedTerms.FriendActions.Invite;

    public string ShortLabelFor(Friend friend) => LocalizedTerms.FriendActions.InviteVerb;

    public async Task Execute(Friend friend)
    {
        // CreateLobby runs only outside a lobby, and if it returns false, nobody is invited.
        if (FoxieVorn.Instance!.IsInLobby || await LobbyActions.CreateLobby())
            await LobbyActions.InviteToLobby(friend.Id);
    }

    /// <summary>
    /// Without a lobby anyone else can be invited; an existing one must be joinable, with the
    /// player neither in it nor invited.
    /// </summary>
    public bool IsAvailable(Friend friend) => FoxieVorn.Instance is { } services && !services.IsOwnPlayer(friend)
        && (services.GetLobby() is not { } lobby || (lobby.Joinable && !lobby.IsMember(friend) && !lobby.IsInvited(friend)));
}
