/*
 * Sends a friend request or accepts one, and writes the answered status into the friend's record.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

public sealed class AddFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.AddFriend;

    public string Label => LocalizedTerms.FriendActions.Add;

    public string ShortLabelFor(Friend friend) =>
        friend.RelationshipStatus == RelationshipStatus.RequestInitiator ? LocalizedTerms.FriendActions.Accept : Label;

    /// <summary>The answer decides what the two are to each other now: mostly, the other one is only asked.</summary>
    public async Task Execute(Friend friend)
    {
        // None as the answer leaves the record as it was.
        if (await UiTaskRunner.RunWithProgress(FoxieVorn.Instance!.AddFriend(friend.Id)) is var status and not RelationshipStatus.None)
            friend.RelationshipStatus = status;
    }

    /// <summary>
    /// The "or" belongs to the pattern, so the checks before it hold for both statuses.
    /// RequestInitiator means that the other player asked, hence the label Accept.
    /// </summary>
    public bool IsAvailable(Friend friend) =>
        FoxieVorn.Instance is { } services && !services.IsOwnPlayer(friend) && !services.IsFriend(friend.Id)
        && friend.RelationshipStatus is RelationshipStatus.None or RelationshipStatus.RequestInitiator;
}
