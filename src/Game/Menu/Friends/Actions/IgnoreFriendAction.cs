/*
 * Refuses a request that the other player sent, by the same EndRelationship that withdraws an own
 * one.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class IgnoreFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.IgnoreFriend;

    public string Label => LocalizedTerms.FriendActions.Ignore;

    public string ShortLabelFor(Friend friend) => LocalizedTerms.FriendActions.IgnoreVerb;

    public Task Execute(Friend friend) => FriendActions.EndRelationship(friend);

    /// <summary>
    /// RequestInitiator is the other player's request; RequestRecipient, the own one, belongs to
    /// RevokeFriendAction.
    /// </summary>
    public bool IsAvailable(Friend friend) =>
        friend.RelationshipStatus == RelationshipStatus.RequestInitiator && FoxieVorn.Instance is { } services && !services.IsFriend(friend.Id);
}
