/*
 * Checks that FriendsService keeps its friends and the number of incoming requests right, whether
 * a change is pushed by the server or made by the player's own call. SignIn sets up ann as a
 * friend and cat as an open request, and writes the callbacks into player.Heard in the order they
 * are raised. Pushed events count only once player.HandleEvents has been awaited, while the
 * player's own calls have taken effect when their task ends.
 */
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn.Friends;
using Xunit;
using Relation = Quorvane.Vorn.Protobuf.RelationshipStatus;

namespace Quorvane.Services.Tests.Friends;

public sealed class FriendsServiceTests
{
    const string Listener = "FriendsRemoteEventListener";

    [Fact]
    public async Task Friends_follow_what_others_do()
    {
        await using SignedInPlayer player = await SignIn();
        FriendsService friends = player.Client.FriendsService;
        // Held from before the events on purpose: the same object must take the new name and
        // status, and keep them after ann is removed from the list.
        Friend ann = friends.GetFriend("ann")!;

        await player.Server.Push(Listener, "onFriendNameChanged", "ann", "Anna");
        await player.Server.Push(Listener, "onPlayerStatusChanged", "ann", new Vorn.Protobuf.PlayerStatus
        {
            OnlineStatus = Vorn.Protobuf.OnlineStatus.StateAway,
        });
        await player.Server.Push(Listener, "onFriendNameChanged", "a stranger", "Nobody");
        await player.Server.Push(Listener, "onNewFriendshipRequest", Records.Friend("dan", Relation.RequestInitiator));
        await player.Server.Push(Listener, "onRevokeFriendshipRequest", "dan");
        await player.Server.Push(Listener, "onFriendAdded", Records.Friend("eve"));
        await player.Server.Push(Listener, "onFriendRemoved", "ann");
        // Cat's open request ends by the friendship itself, without a revoke, so this one event
        // must also lower the request count.
        await player.Server.Push(Listener, "onFriendAdded", Records.Friend("cat"));   // had asked, and was asked in turn
        await player.HandleEvents();

        Assert.Equal("Anna", ann.Name);
        Assert.Equal(Vorn.Player.OnlineStatus.StateAway, ann.OnlineStatus);
        Assert.Equal(["cat", "eve"], friends.GetFriends().Select(friend => friend.Id).Order());
        Assert.Equal(0, friends.IncomingRequestCount);
        // The count starts at 1 for cat, rises to 2 with dan, falls to 1 when dan revokes and to 0
        // when cat becomes a friend. The stranger's new name leaves no trace.
        Assert.Equal(
            [
                "ann is Anna", "changed ann", "ann is StateAway", "changed ann",
                "requests 2", "dan asks", "dan took it back", "requests 1", "added eve", "removed ann", "added cat", "requests 0",
            ],
            player.Heard);
    }

    [Fact]
    public async Task Friends_follow_what_the_player_does()
    {
        await using SignedInPlayer player = await SignIn();
        FriendsService friends = player.Client.FriendsService;
        // The new relationship is taken from the server's answer, so each call needs one prepared
        // here.
        player.Server.Answer("acceptFriendRequest", Relation.Friend);
        player.Server.Answer("blockFriend", Relation.Blocked);
        Friend cat = (await friends.GetPlayerFriends([RelationshipStatus.RequestInitiator], 0, 10)).Single();
        Friend ann = friends.GetFriend("ann")!;

        await friends.AcceptFriendRequest(cat);
        await friends.BlockFriend(ann);

        Assert.Equal(RelationshipStatus.Friend, cat.RelationshipStatus);
        Assert.Equal(RelationshipStatus.Blocked, ann.RelationshipStatus);
        // The object that was fetched as a request is the one that enters the list of friends, so
        // references held elsewhere stay current.
        Assert.Same(cat, friends.GetFriends().Single());
        Assert.Equal(["added cat", "requests 0", "removed ann"], player.Heard);
    }

    [Fact]
    public async Task A_refused_request_changes_nothing()
    {
        await using SignedInPlayer player = await SignIn();
        player.Server.Answer("removeFriend", _ => throw new RpcSupport.RpcError404());
        Friend ann = player.Client.FriendsService.GetFriend("ann")!;

        // The error reaches the caller, and the friend, the list and the callbacks are left as
        // they were.
        await Assert.ThrowsAsync<RpcSupport.RpcError404>(() => player.Client.FriendsService.RemoveFriend(ann));

        Assert.Equal(RelationshipStatus.Friend, ann.RelationshipStatus);
        Assert.Same(ann, player.Client.FriendsService.GetFriend("ann"));
        Assert.Empty(player.Heard);
    }

    [Fact]
    public async Task A_friend_whom_this_version_cannot_read_does_not_hide_the_others()
    {
        // The bad records must be in place before the sign-in, which is when friends are loaded,
        // so this test doesn't use SignIn.
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("getPlayerFriends", new[]
        {
            Records.Friend("new", (Relation)77),
            new Vorn.Protobuf.PlayerFriend(),
            Records.Friend("ann"),
        }));

        Assert.Equal(["ann"], player.Client.FriendsService.GetFriends().Select(friend => friend.Id));
        // One line for each record left out: the unknown relationship 77 and the record with
        // nothing set.
        Assert.Equal(2, player.Log.Lines.Count);
        Assert.Contains("77", player.Log.Lines.First(), StringComparison.Ordinal);
    }

    /// <summary>With ann as a friend and an open request of cat.</summary>
    static async Task<SignedInPlayer> SignIn()
    {
        SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("getPlayerFriendsIds", new[] { "cat" });
            // The same remote method serves friends and requests, so the relationships asked for
            // decide the answer: ann if Friend is among them, otherwise cat.
            server.Answer("getPlayerFriends", call => call.Argument<Relation[]>(0).Contains(Relation.Friend)
                ? new[] { Records.Friend("ann") }
                : [Records.Friend("cat", Relation.RequestInitiator)]);
        });

        // Attached after Start, so that loading the friends leaves Heard empty and
        // A_refused_request_changes_nothing can expect no entry at all.
        FriendsService friends = player.Client.FriendsService;
        player.Hear(friends.FriendNameChanged, change => $"{change.PlayerId} is {change.Name}");
        player.Hear(friends.FriendStatusChanged, change => $"{change.Friend.Id} is {change.Status.OnlineStatus}");
        player.Hear(friends.FriendChanged, friend => $"changed {friend.Id}");
        player.Hear(friends.FriendAdded, friend => $"added {friend.Id}");
        player.Hear(friends.FriendRemoved, friend => $"removed {friend.Id}");
        player.Hear(friends.FriendRequestReceived, friend => $"{friend.Id} asks");
        player.Hear(friends.FriendRequestRevoked, id => $"{id} took it back");
        player.Hear(friends.IncomingRequestCountChanged, count => $"requests {count.Count}");
        return player;
    }
}
