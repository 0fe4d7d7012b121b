/*
 * Takes back a lobby invitation, for the lobby's owner only.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class RevokeLobbyInviteAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.RevokeLobbyInvite;

    public string Label => LocalizedTerms.FriendActions.RevokeInvite;

    public string ShortLabelFor(Friend friend) => LocalizedTerms.FriendActions.Withdraw;

    public Task Execute(Friend friend) => UiTaskRunner.RunWithProgress(FoxieVorn.Instance!.RevokeLobbyInvite(friend.Id));

    /// <summary>
    /// The owner check comes first because GetLobby is used without a null check. Once the player
    /// is no longer among the invited, the action goes away.
    /// </summary>
    public bool IsAvailable(Friend friend) => FoxieVorn.Instance is { IsLobbyOwner: true } services
        && services.GetLobby()!.IsInvited(friend) && !services.IsOwnPlayer(friend);
}
