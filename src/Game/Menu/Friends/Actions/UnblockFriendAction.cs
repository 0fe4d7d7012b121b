/*
 * Unblocks a player through the friends service, offered only while their record says Blocked.
 */
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Friends;

public sealed class UnblockFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.UnblockFriend;

    public string Label => LocalizedTerms.FriendActions.Unblock;

    public Task Execute(Friend friend)
    {
        // Signing in and unblocking make one task, so the progress covers both.
        return UiTaskRunner.RunWithProgress(Unblock());

        async Task Unblock() => await (await VornSignIn.EnsureOnline()).FriendsService.UnblockFriend(friend);
    }

    public bool IsAvailable(Friend friend) => friend.RelationshipStatus == RelationshipStatus.Blocked;
}
