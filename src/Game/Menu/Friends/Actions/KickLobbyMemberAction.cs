/*
 * Removes a member from the lobby, for its owner only.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class KickLobbyMemberAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.KickLobbyMember;

    public string Label => LocalizedTerms.FriendActions.Kick;

    public Task Execute(Friend friend) => UiTaskRunner.RunWithProgress(FoxieVorn.Instance!.KickFromLobby(friend.Id));

    /// <summary>
    /// IsLobbyOwner has to be checked first, as GetLobby is taken as not null after it. Owners
    /// can't kick themselves.
    /// </summary>
    public bool IsAvailable(Friend friend) => FoxieVorn.Instance is { IsLobbyOwner: true } services
        && services.GetLobby()!.IsMember(friend) && !services.IsOwnPlayer(friend);
}
