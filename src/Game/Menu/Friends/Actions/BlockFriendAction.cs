/*
 * Blocks a player through the friends service, but IsAvailable refuses everyone, so
 * FriendActions.Execute never gets as far as calling it.
 */
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Friends;

/// <summary>Offered to nobody yet.</summary>
public sealed class BlockFriendAction : FriendActionHandler
{
    public FriendAction Id => FriendAction.BlockFriend;

    public string Label => LocalizedTerms.FriendActions.Block;

    public Task Execute(Friend friend)
    {
        // One task, so the progress covers signing in too.
        return UiTaskRunner.RunWithProgress(Block());

        async Task Block() => await (await VornSignIn.EnsureOnline()).FriendsService.BlockFriend(friend);
    }

    public bool IsAvailable(Friend friend) => false;
}
