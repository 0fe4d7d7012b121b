/*
 * Tests lobbies, friends, talks and presence with players connected to a real server that keeps
 * its data in a temporary folder. Each test brings in its players with Join, sends requests, and
 * then checks answers, pushed messages in Heard, or the state of the services directly. Services,
 * door and players share one manual clock, so time passes for them when a test advances it, while
 * Until polls in real time for what the server does in the background. A harmless request such as
 * GetConversations often comes before a look at Heard: pushed messages sent before its answer have
 * arrived by then.
 */
using System.Runtime.CompilerServices;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Websocket;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend.Tests.Web;

/// <summary>Lobbies and talks, as games reach them.</summary>
public sealed class WebPeopleTests : IAsyncLifetime
{
    /// <summary>
    /// Given to each new account as its starting item, so that a member has a medal to put on.
    /// </summary>
    const int GoldMedal = 102;

    /// <summary>
    /// Limit in real time for Until. The manual clock can't serve for this, as it stands still
    /// while the server works.
    /// </summary>
    static readonly TimeSpan Soon = TimeSpan.FromSeconds(10);

    readonly string folder = Directory.CreateTempSubdirectory("people").FullName;
    readonly ManualClock clock = new();
    readonly OnlineServices services;
    readonly RpcDoor port;

    public WebPeopleTests()
    {
        var log = new RecordingLog();
        SeedData seeds = SeedData.Load();
        seeds = seeds with { Accounts = seeds.Accounts with { StartingItems = [GoldMedal] } };
        // The seeds are changed before the services are made, as accounts get their starting items
        // from them.
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasNoLimitOfAccounts = true, Time = clock, Seeds = seeds }, log);
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, log, clock);
        _ = new WebServices(services, new WebDoor(port, log, clock));
        port.Start();
    }

    public ValueTask InitializeAsync() => ValueTask.CompletedTask;

    public async ValueTask DisposeAsync()
    {
        // The door closes first, so that no request reaches disposed services, and the folder goes
        // last, when the services no longer use it.
        await port.DisposeAsync();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_stranger_changes_nothing_and_hears_nothing()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        var (stranger, _) = await Join("stranger");
        using WebPlayer first = anna, second = boris, third = stranger;
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        // With type 0 a lobby takes in those who are invited: Boris needs the invitation below,
        // and the stranger, who knows the right id, still gets NotInvited.
        await anna.Ask(Set(LobbyKeys.Type, 0));
        await anna.Ask(new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = borisId });
        string lobbyId = services.Players.PresenceOf(annaId).LobbyId;
        await boris.Ask(new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = lobbyId });
        await anna.Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = borisId, ["text"] = "a secret" });

        (FoxieMessage Request, Refusal Answer)[] tries =
        [
            (new(FoxieTypes.JoinLobby) { ["id"] = lobbyId }, Refusal.NotInvited),
            (new(FoxieTypes.JoinLobby) { ["id"] = "another" }, Refusal.LobbyGone),
            (new(FoxieTypes.InviteToLobby) { ["userId"] = borisId }, Refusal.NotInLobby),
            (new(FoxieTypes.RevokeLobbyInvite) { ["userId"] = borisId }, Refusal.NotInLobby),
            (new(FoxieTypes.KickFromLobby) { ["userId"] = borisId }, Refusal.NotInLobby),
            (new(FoxieTypes.LobbyChat) { ["text"] = "hello" }, Refusal.NotInLobby),
            (new(FoxieTypes.PublishRoom) { ["room"] = RoomText.Of("eu", "trap") }, Refusal.NotInLobby),
            (Set(LobbyKeys.Joinable, false), Refusal.NotInLobby),
            (Set(LobbyKeys.Type, 2), Refusal.NotInLobby),
            (Set(LobbyKeys.GameMode, "defuse"), Refusal.NotInLobby),
            (Set(LobbyKeys.Levels, new[] { "square" }), Refusal.NotInLobby),
        ];
        // The type of the request is on both sides of the comparison so that a failure names the
        // request that was answered wrongly.
        foreach (var (request, answer) in tries)
            Assert.Equal((request.Type, (int)answer), (request.Type, (await stranger.Ask(request)).FindNumber(FoxieMessage.ErrorKey)));

        // The owner may change the type, so this refusal is about the value 99 and not about her
        // rights.
        Assert.Equal((int)Refusal.Invalid, (await anna.Ask(Set(LobbyKeys.Type, 99))).FindNumber(FoxieMessage.ErrorKey));

        // A member isn't the owner, either.
        foreach (FoxieMessage request in new[] { Set(LobbyKeys.Joinable, false), Set(LobbyKeys.Type, 2), new(FoxieTypes.KickFromLobby) { ["userId"] = annaId } })
            Assert.Equal((int)Refusal.NotLobbyOwner, (await boris.Ask(request)).FindNumber(FoxieMessage.ErrorKey));

        // Asking for a talk gives the asker's own talk with that player, so the secret between
        // Anna and Boris doesn't show up.
        foreach (string id in new[] { annaId, borisId })
            Assert.Empty((await stranger.Ask(Talk(id))).FindList("list")!);
        Assert.Empty(stranger.Heard);
        // The refusals alone don't prove that nothing happened, so the lobby itself is checked:
        // both members are there, it is still joinable, and its data is empty.
        Lobby lobby = services.Lobbies.Get(annaId, lobbyId).Lobby;
        Assert.Equal([annaId, borisId], lobby.Members);
        Assert.Equal((true, 0), (lobby.Joinable, lobby.Data.Count));
    }

    [Fact]
    public async Task A_broken_line_keeps_the_place_for_a_while_and_a_closed_game_doesnt()
    {
        var (anna, annaId) = await Join("anna");
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        // Dispose without SayGoodbye stands for a broken line. The server then waits 20 seconds on
        // the clock, and the player keeps her place in the lobby meanwhile.
        anna.Dispose();
        await Until(IsMissed);
        Assert.NotNull(services.Lobbies.FindCurrent(annaId));

        // Back in time: the place stays, however long ago the line broke.
        (anna, _) = await Join("anna");
        // 25 seconds are more than the 20 of the wait, so the place would be lost here if her
        // return hadn't ended that wait.
        clock.Advance(TimeSpan.FromSeconds(25));
        await anna.Ask(new FoxieMessage(FoxieTypes.GetConversations));
        Assert.NotNull(services.Lobbies.FindCurrent(annaId));

        anna.Dispose();
        await Until(IsMissed);
        // Each poll moves the clock on by 5 seconds before it looks, so the wait of 20 seconds
        // runs out after a few polls. The server may need real time to act on it, which the pauses
        // in Until give.
        await Until(() => Advance(TimeSpan.FromSeconds(5)) && !services.Players.IsOnline(annaId));
        Assert.Null(services.Lobbies.FindCurrent(annaId));

        // A game that crashed in a match has to be started again.
        (anna, _) = await Join("anna");
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        // Being in a room makes the wait longer: after this notice the broken line is awaited for
        // 60 seconds instead of 20.
        await anna.Ask(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = RoomText.Of("eu", "room") });
        anna.Dispose();
        await Until(() => clock.IsAwaited(TimeSpan.FromSeconds(60)));

        (anna, _) = await Join("anna");
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        // After a goodbye the player goes offline although the clock isn't advanced, so no wait is
        // involved. Dispose comes after that, or it could be taken for a broken line.
        await anna.SayGoodbye();
        await Until(() => !services.Players.IsOnline(annaId));
        anna.Dispose();

        // The server has noticed, and waits for her.
        bool IsMissed() => clock.IsAwaited(TimeSpan.FromSeconds(20));

        // Returns true so that it can stand before && in a condition.
        bool Advance(TimeSpan time)
        {
            clock.Advance(time);
            return true;
        }
    }

    [Fact]
    public async Task Ten_have_room_among_themselves_and_five_where_others_may_come_in()
    {
        var (anna, annaId) = await Join("anna");
        using WebPlayer player = anna;
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        string lobbyId = services.Players.PresenceOf(annaId).LobbyId;
        // Private stands in the middle so that the limit is seen both to rise from 5 to 10 and to
        // fall back to 5.
        foreach (var (type, most) in new[] { (LobbyType.Public, 5), (LobbyType.Private, 10), (LobbyType.FriendsOnly, 5) })
        {
            await anna.Ask(Set(LobbyKeys.Type, (int)type));
            Assert.Equal(most, services.Lobbies.Get(annaId, lobbyId).Lobby.MaxMembers);
        }
    }

    [Fact]
    public async Task Only_friends_learn_where_a_lobby_plays_that_isnt_open_to_all()
    {
        const string street = "street";
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        var (clara, claraId) = await Join("clara");
        var (stranger, strangerId) = await Join("stranger");
        using WebPlayer first = anna, second = boris, third = clara, fourth = stranger;
        // Friendship takes a request from each side, so both pairs ask in both directions.
        foreach (var (player, other) in new[] { (anna, borisId), (boris, annaId), (anna, claraId), (clara, annaId) })
            await player.Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = other });
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        await anna.Ask(Set(LobbyKeys.Type, 0));
        await anna.Ask(new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = borisId });
        await boris.Ask(new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = services.Players.PresenceOf(annaId).LobbyId });
        foreach (string id in new[] { annaId, borisId })
            await services.Matches.Enter(id, "eu", street);
        // Shows that the room can be found in the answers at all; without this, the checks for its
        // absence below would prove little.
        Assert.Contains(street, await Learn(clara, annaId), StringComparison.Ordinal);

        // Neither whoever came to a friend there nor whoever was sent away from the lobby tells.
        await services.Matches.Enter(claraId, "eu", street);
        // Boris loses his place in the lobby but stays in the match, so what he knows of the room
        // must remain hidden from strangers.
        await anna.Ask(new FoxieMessage(FoxieTypes.KickFromLobby) { ["userId"] = borisId });
        foreach (var (player, id) in new[] { (anna, annaId), (boris, borisId), (clara, claraId) })
        {
            // A message and a friend request make each player turn up in the stranger's
            // conversations and requests, which gives the room more places to leak from.
            await player.Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = strangerId, ["text"] = "hello" });
            await player.Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = strangerId });
            Assert.DoesNotContain(street, await Learn(stranger, id), StringComparison.Ordinal);
        }

        // Pushed messages are searched as well, since a leak needn't be in an answer.
        Assert.DoesNotContain(street, TextOf([.. stranger.Heard]), StringComparison.Ordinal);

        // The next match is everybody's business again.
        await services.Matches.Enter(borisId, "eu", null);
        await services.Matches.Enter(borisId, "eu", "garden");
        Assert.Contains("garden", await Learn(stranger, borisId), StringComparison.Ordinal);

        // Joins four answers that can mention a player into one text, so a room name is found in
        // whichever field it stands.
        static async Task<string> Learn(WebPlayer player, string about) => TextOf(
            await player.Ask(new FoxieMessage(FoxieTypes.SearchPlayers) { ["text"] = about, ["page"] = 0, ["pageSize"] = 1 }),
            await player.Ask(new FoxieMessage(FoxieTypes.GetFriends) { ["status"] = 4, ["page"] = 0, ["pageSize"] = 10 }),
            await player.Ask(new FoxieMessage(FoxieTypes.GetConversations)),
            await player.Ask(Talk(about)));

        static string TextOf(params FoxieMessage[] messages) => string.Join('\n', messages.Select(static message => System.Text.Encoding.UTF8.GetString(message.ToJson())));
    }

    /// <summary>Their invitations go with them. The game takes what happens to a lobby only while the player is in it.</summary>
    [Fact]
    public async Task Whoever_is_kicked_hears_it_before_the_lobby_is_gone()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        var (clara, claraId) = await Join("clara");
        using WebPlayer first = anna, second = boris, third = clara;
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        await boris.Ask(new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = services.Players.PresenceOf(annaId).LobbyId });
        // Gives Boris an open invitation of his own, so that the kick has something more to clear
        // away than his place.
        await boris.Ask(new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = claraId });

        await anna.Ask(new FoxieMessage(FoxieTypes.KickFromLobby) { ["userId"] = borisId });
        await boris.Ask(new FoxieMessage(FoxieTypes.GetConversations));
        int kicked = boris.Heard.FindIndex(static message => message.FindNumber("kind") == (int)LobbyEventKind.Kicked);
        int gone = boris.Heard.FindIndex(static message => message.Type == FoxieTypes.LobbyUpdate && message.FindTable(ProfileKeys.Lobby) is null);
        // Compares places in the order of arrival: with the kick at 3 and the empty lobby at 4,
        // the range is 0 to 3 and passes. FindIndex gives -1 for a message that never came, which
        // fails for either of the two.
        Assert.InRange(kicked, 0, gone - 1);
    }

    [Fact]
    public async Task Whoever_refuses_an_invitation_is_awaited_no_longer()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        using WebPlayer first = anna, second = boris;
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        await anna.Ask(new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = borisId });
        // Drops what the invitation itself caused, so that the refusal is the one lobby event left
        // to find.
        anna.Heard.Clear();
        await boris.Ask(new FoxieMessage(FoxieTypes.RejectLobbyInvite) { ["id"] = services.Players.PresenceOf(annaId).LobbyId });
        await anna.Ask(new FoxieMessage(FoxieTypes.GetConversations));
        Assert.Equal([(int)LobbyEventKind.InvitationRefused], anna.Heard.Where(static message => message.Type == FoxieTypes.LobbyEvent).Select(static message => message.FindNumber("kind")));
        // The last update is the current state of the lobby; an earlier one could still list Boris
        // as invited.
        Assert.Empty(anna.Heard.Last(static message => message.Type == FoxieTypes.LobbyUpdate).FindTable(ProfileKeys.Lobby)!.FindList(LobbyKeys.Invited)!);
    }

    [Fact]
    public async Task Friends_see_a_new_name_a_new_face_and_who_is_away()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        using WebPlayer first = anna, second = boris;
        await anna.Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = borisId });
        await boris.Ask(new FoxieMessage(FoxieTypes.AddFriend) { ["userId"] = annaId });
        // The old picture is kept for comparison, as the id of the new one isn't known beforehand.
        string face = services.Players.Get(annaId).AvatarId;
        boris.Heard.Clear();
        foreach (FoxieMessage change in (FoxieMessage[])
        [
            new(FoxieTypes.Rename) { ["name"] = "Annabel" },
            new(FoxieTypes.SetPicture) { ["picture"] = Convert.ToBase64String([0xFF, 0xD8, 0xFF, 0xE0]) },
            new(FoxieTypes.AwayNotice) { ["away"] = true },
        ])
        {
            await anna.Ask(change);
        }

        await boris.Ask(new FoxieMessage(FoxieTypes.GetConversations));
        // One update per change, in order. Each carries the whole player, so the new name is in
        // all three and the new picture stays in the third.
        Assert.Equal(
            [("Annabel", false, OnlineStatus.StateOnline), ("Annabel", true, OnlineStatus.StateOnline), ("Annabel", true, OnlineStatus.StateAway)],
            boris.Heard.Where(static message => message.Type == FoxieTypes.FriendUpdate).Select(static message => PlayerText.Read(message.FindText("player")!))
                .Select(seen => (seen.Name, seen.Avatar != face, seen.Status)));
    }

    [Fact]
    public async Task A_lobby_sees_the_medal_that_a_member_puts_on()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        using WebPlayer first = anna, second = boris;
        await anna.Ask(new FoxieMessage(FoxieTypes.CreateLobby));
        await boris.Ask(new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = services.Players.PresenceOf(annaId).LobbyId });
        int medal = services.Inventory.Of(borisId).Items.Single(static item => item.Definition == GoldMedal).Id;
        await boris.Ask(new FoxieMessage(FoxieTypes.SetItemState) { ["id"] = medal, ["state"] = ItemStateFlags.Equipped });
        await anna.Ask(new FoxieMessage(FoxieTypes.GetConversations));
        FoxieMessage lobby = anna.Heard.Last(static message => message.Type == FoxieTypes.LobbyUpdate).FindTable(ProfileKeys.Lobby)!;
        // The lobby's data holds the definition of the medal as text, "102", under a key made from
        // the member's id, and not the id of the item that was put on.
        Assert.Equal($"{GoldMedal}", lobby.FindTable(LobbyKeys.Data)!.FindText(Vorn.Lobby.BadgeKey(borisId)));
    }

    [Fact]
    public async Task Messages_are_counted_until_they_are_read()
    {
        var (anna, annaId) = await Join("anna");
        var (boris, borisId) = await Join("boris");
        using WebPlayer first = anna, second = boris;
        foreach (string text in new[] { "one", "two;%#", "three" })
            await anna.Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = borisId, ["text"] = text });

        string record = Assert.IsType<string>(Assert.Single((await boris.Ask(new FoxieMessage(FoxieTypes.GetConversations))).FindList("list")!));
        // Field 1 of the record is the number of unread messages and field 2 the text of the
        // latest one.
        Assert.Equal(["3", "three"], RecordText.Split('#', record)[1..3]);
        // Pages count from 0, so page 1 with one message each skips the newest. Reading older
        // messages leaves the count as it is.
        await boris.Ask(new FoxieMessage(FoxieTypes.GetMessages) { ["userId"] = annaId, ["page"] = 1, ["pageSize"] = 1 });
        Assert.Equal([1, 2, 3], Counts(boris));   // the newest wasn't among them
        await boris.Ask(new FoxieMessage(FoxieTypes.MarkRead) { ["userId"] = annaId });
        Assert.Equal([1, 2, 3, 0], Counts(boris));

        Assert.Equal((int)Refusal.Invalid, (await boris.Ask(Talk(borisId))).FindNumber(FoxieMessage.ErrorKey));
        await anna.Ask(new FoxieMessage(FoxieTypes.SendMessage) { ["userId"] = borisId, ["text"] = "four" });
        // The first page includes the newest message and thereby marks the talk as read: "four"
        // has pushed a 1, and this request pushes the 0 without MarkRead.
        Assert.Equal(4, (await boris.Ask(Talk(annaId))).FindList("list")!.Count);
        Assert.Equal([1, 2, 3, 0, 1, 0], Counts(boris));

        // Lists the pushed counts in the order of arrival. Messages without a count give null,
        // which OfType drops.
        static int[] Counts(WebPlayer player) => [.. player.Heard.Select(message => message.FindNumber(ProfileKeys.Unread)).OfType<int>()];
    }

    static FoxieMessage Set(string property, object value) => new(FoxieTypes.SetLobbyProperty) { ["property"] = property, ["value"] = value };

    /// <summary>
    /// The first page of a talk. Asking for it isn't neutral: it also resets the asker's unread
    /// count.
    /// </summary>
    static FoxieMessage Talk(string partner) => new(FoxieTypes.GetMessages) { ["userId"] = partner, ["page"] = 0, ["pageSize"] = 20 };

    /// <summary>
    /// Polls every 10 milliseconds until the condition holds. The condition may run many times, so
    /// its side effects must bear repeating. The compiler fills in awaited with the source text of
    /// the condition, which then names it in the failure.
    /// </summary>
    static async Task Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string? awaited = null)
    {
        var wait = System.Diagnostics.Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(wait.Elapsed < Soon, $"Not in time: {awaited}");
            await Task.Delay(10);
        }
    }

    /// <summary>
    /// Joining again under the same name leads to the same account, so an id from the first time
    /// stays valid. The caller disposes of the player.
    /// </summary>
    async Task<(WebPlayer Player, string Id)> Join(string name)
    {
        WebPlayer player = await new WebPlayer(name, clock).Connect(port.Port);
        return (player, ((FoxieMessage)player.Read(await player.LogIn())["1"]!).FindText(ProfileKeys.Id)!);
    }
}
