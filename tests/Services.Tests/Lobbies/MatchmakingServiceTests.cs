/*
 * Checks how MatchmakingService enters, follows and leaves a lobby while events and answers of the
 * server overlap. Tests push announcements to the listener and await HandleEvents before they look
 * at the lobby; where timing matters, they hold an answer back with a TaskCompletionSource and
 * release it at the chosen moment. SignIn prepares a created lobby owned by "me" and joined ones
 * owned by "bob", and records callbacks in player.Heard. The lobby changes by what the server
 * announces, not by the player's request alone.
 */
using Quorvane.RpcSupport;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Services.Tests.Lobbies;

public sealed class MatchmakingServiceTests
{
    const string Listener = "MatchmakingRemoteEventListener";

    [Fact]
    public async Task The_lobby_follows_what_the_server_announces()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        Lobby lobby = await service.CreateLobby("Party", Lobby.LobbyType.Private, 5);
        // Taken before bob joins, to show that an array handed out earlier doesn't change when the
        // members do.
        Vorn.Friends.Friend[] before = lobby.Members;

        await player.Server.Push(Listener, "onNewPlayerInvitedToLobby", "me", Records.Friend("bob"));
        await player.Server.Push(Listener, "onNewPlayerJoinedLobby", Records.Friend("bob"));
        await player.Server.Push(Listener, "onLobbyDataChanged", Data(("mode", "bomb"), ("level", "docks")));
        // An empty value removes the entry, so only "level" is left of the two.
        await player.Server.Push(Listener, "onLobbyDataChanged", Data(("mode", "")));
        await player.Server.Push(Listener, "onLobbyTypeChanged", Vorn.Protobuf.LobbyType.FriendsOnly);
        // 200 doesn't fit into a signed byte, so it would come out negative if the value were read
        // as one.
        await player.Server.Push(Listener, "onLobbyMaxMembersChanged", (byte)200);
        await player.Server.Push(Listener, "onLobbyRelayGameChanged", new Vorn.Protobuf.RelayGame { RoomName = "room" });
        await player.Server.Push(Listener, "onLobbyOwnerChanged", "bob");
        await player.HandleEvents();

        Assert.Equal(["me", "bob"], lobby.Members.Select(member => member.Id));
        Assert.Equal(["me"], before.Select(member => member.Id));
        Assert.Empty(lobby.Invited);
        // Bob's joining uses up his invitation, which is why "sent 0" is heard before "joined
        // bob".
        Assert.Empty(service.SentInvites);
        Assert.Equal([new("level", "docks")], lobby.Data);
        Assert.Equal(Lobby.LobbyType.FriendsOnly, lobby.Type);
        Assert.Equal(200, lobby.MaxMembers);
        Assert.Equal("room", lobby.RelayGame?.RoomName);
        Assert.Equal("bob", lobby.OwnerId);

        await player.Server.Push(Listener, "onPlayerKickedFromLobby", "bob", "me");
        // The kick has ended the lobby, so this name is dropped: no "name" entry follows in Heard,
        // although NameChanged is listened to.
        await player.Server.Push(Listener, "onLobbyNameChanged", "Too late");
        await player.HandleEvents();

        Assert.False(service.IsInLobby);
        Assert.Equal(
            ["entered", "sent 1", "invited bob", "sent 0", "joined bob", "data mode=bomb level=docks", "data mode=", "bob kicks me"],
            player.Heard);
    }

    [Fact]
    public async Task While_a_lobby_is_entered_nobody_waits_to_read_and_its_events_wait_for_it()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        var asked = new TaskCompletionSource();
        var answer = new TaskCompletionSource<object?>();
        player.Server.Answer("joinLobby", _ =>
        {
            // Tells the test that the join has reached the server. A second call of joinLobby
            // would throw here, as SetResult works only once.
            asked.SetResult();
            return answer.Task;
        });

        Task<Lobby> joining = service.JoinLobby("party");
        await Until.Done(asked.Task);
        await player.Server.Push(Listener, "onNewPlayerJoinedLobby", Records.Friend("cat"));
        // Read on another thread, so that a getter that waited for the join would hold up that
        // task and not the test itself. Until the join is answered, the player counts as outside
        // any lobby.
        Assert.False(await Until.Done(Task.Run(() => service.IsLobbyOwner || service.IsInLobby)));

        answer.SetResult(Records.Lobby("party", "bob", "me"));
        Lobby lobby = await Until.Done(joining);
        await player.HandleEvents();
        // Cat was announced before the lobby was known here. Her event has to wait and then be
        // added to the members in the answer; applied at once, it would be lost.
        Assert.Equal(["bob", "me", "cat"], lobby.Members.Select(member => member.Id));
    }

    [Fact]
    public async Task Late_events_of_a_lobby_never_reach_the_next_one()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        Lobby first = await service.JoinLobby("first");
        var picture = new TaskCompletionSource<object?>();
        player.Server.Answer("getAvatars", _ => picture.Task);
        // Both events are sent before the answer to leaveLobby, so they still belong to the first
        // lobby. Cat's avatar needs a picture that is held back, which keeps her event, and the
        // name behind it, unfinished while the player moves on.
        player.Server.Answer("leaveLobby", async _ =>
        {
            await player.Server.Push(Listener, "onNewPlayerJoinedLobby", Records.Friend("cat", avatarId: "cat-1"));
            await player.Server.Push(Listener, "onLobbyNameChanged", "Old");
            return null;
        });

        // Leaving and joining run as a task of their own, because the test has to release the
        // picture while they are under way.
        Task<Lobby> next = Task.Run(async () =>
        {
            await service.LeaveLobby();
            return await service.JoinLobby("next");
        });
        await Until.True(() => player.Server.Calls("getAvatars").Length > 0, "the events are on their way");
        picture.SetResult(Array.Empty<Vorn.Protobuf.PlayerAvatar>());

        // The late name must land on the lobby it was meant for: "Old" on the first one, while the
        // next keeps the "Party" of its own answer.
        Assert.Equal("Party", (await Until.Done(next)).Name);
        Assert.Equal("Old", first.Name);
        Assert.Empty(player.Log.Lines);
    }

    [Fact]
    public async Task Invitations_belong_to_one_lobby()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        await player.Server.Push(Listener, "onReceivedInviteToLobby", Records.Friend("bob"), "bobs");
        await player.Server.Push(Listener, "onReceivedInviteToLobby", Records.Friend("cat"), "cats");
        await player.Server.Push(Listener, "onReceivedInviteToLobby", Records.Friend("dan"), "bobs");
        await player.HandleEvents();
        // There is one invitation per lobby: dan's to "bobs" replaces bob's and goes to the end,
        // behind cat's.
        Assert.Equal(["cat", "dan"], service.ReceivedInvites.Select(invite => invite.Player.Id));

        await service.CreateLobby("Party", Lobby.LobbyType.Private, 5);
        await player.Server.Push(Listener, "onNewPlayerInvitedToLobby", "me", Records.Friend("eve"));
        await player.Server.Push(Listener, "onNewPlayerInvitedToLobby", "me", Records.Friend("fay"));
        await player.Server.Push(Listener, "onRevokeInviteToLobby", "me", "fay");
        await player.HandleEvents();
        Assert.Equal(["eve"], service.SentInvites.Select(invite => invite.Player.Id));
        // Joining doesn't leave the current lobby by itself; the caller has to do that first, as
        // the next two calls show.
        await Assert.ThrowsAsync<AlreadyInLobbyException>(() => service.JoinLobby("bobs"));
        await service.LeaveLobby();
        await service.JoinLobby("bobs");

        // Entering "bobs" uses up its invitation and leaves the one to "cats". The invitations
        // sent from the lobby that was left are gone as well.
        Assert.Equal(["cats"], service.ReceivedInvites.Select(invite => invite.LobbyId));
        Assert.Empty(service.SentInvites);
    }

    [Fact]
    public async Task Only_the_owner_asks_for_changes()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        await service.JoinLobby("bobs");
        // Bob owns this lobby, so both requests end quietly, without an exception and without a
        // call to the server.
        await service.SetLobbyName("Mine now");
        await service.KickPlayer("bob");
        Assert.Empty(player.Server.Calls("setLobbyName"));
        Assert.Empty(player.Server.Calls("kickPlayerFromLobby"));

        await player.Server.Push(Listener, "onLobbyOwnerChanged", "me");
        await player.HandleEvents();
        await service.SetLobbyName("Mine now");
        Assert.Equal("Mine now", Assert.Single(player.Server.Calls("setLobbyName")).Argument<string>(0));
        // The request was sent, but the name stays until the server announces the new one, which
        // it doesn't do here.
        Assert.Equal("Party", service.CurrentLobby.Name);
    }

    [Fact]
    public async Task A_search_sends_its_conditions_and_skips_what_it_cannot_read()
    {
        await using SignedInPlayer player = await SignIn();
        Vorn.Protobuf.Lobby ownerless = Records.Lobby("odd", "bob");
        // The owner isn't among the members, which makes the lobby unreadable. It is left out, and
        // the search still returns the good one.
        ownerless.OwnerId = "nobody";
        player.Server.Answer("requestLobbyList", new[] { ownerless, Records.Lobby("good", "bob") });

        Lobby[] found = await player.Client.MatchmakingService.RequestLobbyList(
            [new LobbyFilter { Name = "level", StringValue = "docks", ComparedBy = LobbyFilter.Comparison.NotEqual }]);

        Assert.Equal("good", Assert.Single(found).Id);
        RemoteCall call = Assert.Single(player.Server.Calls("requestLobbyList"));
        // No distance was given, so Default is sent along with the filters.
        Assert.Equal(Vorn.Protobuf.LobbyDistance.Default, call.Argument<Vorn.Protobuf.LobbyDistance>(0));
        Assert.Equal(Vorn.Protobuf.Comparison.NotEqual, Assert.Single(call.Argument<Vorn.Protobuf.LobbyFilter[]>(1)).Comparison);
        // A filter with nothing set is refused with an exception, not skipped like an odd lobby in
        // the answer.
        await Assert.ThrowsAsync<ArgumentNullException>(
            () => player.Client.MatchmakingService.RequestLobbyList([new LobbyFilter()]));
    }

    [Fact]
    public async Task A_lost_connection_ends_the_lobby_even_while_it_is_entered()
    {
        await using SignedInPlayer player = await SignIn();
        MatchmakingService service = player.Client.MatchmakingService;
        var pictures = new TaskCompletionSource<object?>();
        player.Server.Answer("getAvatars", _ => pictures.Task);
        player.Server.Answer("joinLobby", _ =>
        {
            Vorn.Protobuf.Lobby lobby = Records.Lobby("party", "bob", "me");
            // The avatar makes the join ask for a picture that never comes, so the connection
            // drops after the server's answer but before the lobby is entered.
            lobby.Members[0].Player.AvatarId = "bob-1";
            return lobby;
        });

        Task<Lobby> joining = service.JoinLobby("party");
        await Until.True(() => player.Server.Calls("getAvatars").Length > 0, "the pictures are asked for");
        player.Server.Drop();

        // The waiting join must fail rather than hang, and it may not leave a half-entered lobby
        // behind.
        await Assert.ThrowsAsync<RpcConnectionException>(() => Until.Done(joining));
        Assert.False(service.IsInLobby);
    }

    static async Task<SignedInPlayer> SignIn()
    {
        SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("createLobby", _ => Records.Lobby("mine", "me"));
            // The lobby takes the id that was asked for, so tests can tell one from another; its
            // name is "Party" whatever the id.
            server.Answer("joinLobby", call => Records.Lobby(call.Argument<string>(0), "bob", "me"));
        });

        MatchmakingService service = player.Client.MatchmakingService;
        player.Hear(service.EnteredLobby, _ => "entered");
        // This callback passes no value, so the count is read from the service at the moment it is
        // raised.
        player.Hear(service.SentInvitesChanged, () => $"sent {service.SentInvites.Count}");
        player.Hear(service.PlayerInvited, invited => $"invited {invited.Invitee.Id}");
        player.Hear(service.PlayerJoined, joined => $"joined {joined.Player.Id}");
        player.Hear(service.DataChanged, change => $"data {string.Join(' ', change.Changes.Select(entry => $"{entry.Key}={entry.Value}"))}");
        player.Hear(service.PlayerKicked, kick => $"{kick.Kicker.Id} kicks {kick.Kicked.Id}");
        player.Hear(service.NameChanged, change => $"name {change.Name}");
        return player;
    }

    /// <summary>
    /// Builds the message for onLobbyDataChanged, which holds just the changed entries; keys it
    /// doesn't name keep their values.
    /// </summary>
    static Vorn.Protobuf.StringMap Data(params (string Key, string Value)[] entries)
    {
        var map = new Vorn.Protobuf.StringMap();
        foreach ((string key, string value) in entries)
            map.Entries.Add(key, value);
        return map;
    }
}
