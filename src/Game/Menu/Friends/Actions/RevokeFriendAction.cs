/*
 * Withdraws a friend request that the player sent, by way of FriendActions.EndRelationship.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class RevokeFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.RevokeFriend;

    public string Label => LocalizedTerms.FriendActions.Revoke;

    public string ShortLabelFor(Friend friend) => LocalizedTerms.FriendActions.Withdraw;

    public Task Execute(Friend friend) => FriendActions.EndRelationship(friend);

    /// <summary>
    /// RequestRecipient means that the other player was asked; with RequestInitiator,
    /// IgnoreFriendAction applies instead.
    /// </summary>
    public bool IsAvailable(Friend friend) =>
        friend.RelationshipStatus == RelationshipStatus.RequestRecipient && FoxieVorn.Instance is { } services && !services.IsFriend(friend.Id);
}
