/*
 * Plays whole scenes with one or more VornClients against real OnlineServices behind a real door,
 * covering friends, chat, lobbies, inventory, account links, files and clans. SignIn creates the
 * clients and connects them to the door that InitializeAsync has started. What a player does is
 * awaited directly, while what others see of it arrives as a pushed event and is polled for with
 * Until. Where a client service hides a detail, a test calls the remote proxy on the same
 * connection. Server, door and clients write to one log, so an empty log means that none of them
 * complained.
 */
using Quorvane.Backend.Rpc;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Xunit;
using Protobuf = Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Tests.Rpc;

/// <summary>The clients of the services against the real rules, over a real connection: what one player does, the others see.</summary>
public sealed class ServiceClientsTests : IAsyncLifetime
{
    /// <summary>
    /// Ids of item definitions. Coins serve both as the currency of a purchase and as a quantity
    /// that can be asked for.
    /// </summary>
    const int Coins = 101;
    const int OriginBox = 401;

    readonly RecordingLog log = new();
    /// <summary>
    /// Holds the data of the server and a cache folder for each client.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("clients").FullName;
    readonly List<VornClient> clients = [];
    OnlineServices services = null!;
    RpcDoor door = null!;

    public ValueTask InitializeAsync()
    {
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = Path.Join(folder, "server"), HasTestAccounts = true }, log);
        door = new RpcDoor(new RpcDoorSettings { Port = 0 }, log);
        _ = new RpcServices(services, door);
        door.Start();
        return ValueTask.CompletedTask;
    }

    public async ValueTask DisposeAsync()
    {
        // The order matters: clients first, then the door, then the services behind it, and the
        // folder only when nobody uses its files any more.
        foreach (VornClient client in clients)
            await client.DisposeAsync();
        await door.DisposeAsync();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Friends_find_each_other_and_talk()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris");
        Friend found = Assert.Single(await anna.FriendsService.SearchPlayers("Boris", 0, 10));
        await anna.FriendsService.SendFriendRequest(found);
        // The client updates the very object that was passed in. The status says what the other
        // player is: Boris is the recipient for Anna, and she is the initiator for him.
        Assert.Equal(RelationshipStatus.RequestRecipient, found.RelationshipStatus);

        await Until.True(() => boris.FriendsService.IncomingRequestCount == 1, "the request arrives");
        Friend asker = Assert.Single(await boris.FriendsService.GetPlayerFriends([RelationshipStatus.RequestInitiator], 0, int.MaxValue));
        Assert.NotEmpty(asker.Avatar!);
        await boris.FriendsService.AcceptFriendRequest(asker);
        // The pattern asks for exactly one friend with this name.
        await Until.True(() => anna.FriendsService.GetFriends() is [{ Name: "Boris" }], "both are friends");
        Assert.Equal(Vorn.Player.OnlineStatus.StateOnline, anna.FriendsService.GetFriends()[0].OnlineStatus);

        await anna.ChatService.SendFriendMsg(Id(boris), "Hello");
        // Counts the players with unread messages, not the messages.
        await Until.True(() => boris.ChatService.UnreadChatUsersCount == 1, "the message arrives");
        Assert.Equal("Hello", Assert.Single(boris.ChatService.GetChatUsers()).LastMessage);
        await boris.ChatService.ReadFriendMsgs(Id(anna));
        await boris.ChatService.SendFriendMsg(Id(anna), "Hi");
        // The newest message comes first.
        Assert.Equal(["Hi", "Hello"], (await anna.ChatService.GetFriendMsgs(Id(boris), 0, 10)).Select(message => message.Text));

        await anna.PlayerService.SetPlayerName("Anna the Great");
        await Until.True(() => boris.FriendsService.GetFriend(Id(anna))?.Name == "Anna the Great", "the new name is seen");
        // Boris asks for nothing here. He learns of the new name and of her leaving through events
        // alone.
        await anna.Logout();
        await Until.True(() => boris.FriendsService.GetFriend(Id(anna))?.OnlineStatus == Vorn.Player.OnlineStatus.StateOffline, "she is seen leaving");
        Assert.Empty(log.Lines);
    }

    [Fact]
    public async Task A_player_who_comes_back_is_still_in_the_lobby_that_the_others_see_him_in()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris");
        string party = (await anna.MatchmakingService.CreateLobby("Party", Vorn.Lobby.LobbyType.Public, 5)).Id;
        await boris.MatchmakingService.JoinLobby(party);
        // Only her id is kept, as she does nothing but receive the invitation.
        string clara = Id(await SignIn("clara"));
        await anna.MatchmakingService.InvitePlayer(clara);

        // A second window takes over from the first, as a new connection does from one that hangs.
        VornClient again = await SignIn("anna");
        // There is no waiting here: the lobby has to be in place when SignIn returns.
        Assert.Equal(party, again.MatchmakingService.CurrentLobby.Id);
        Assert.True(again.MatchmakingService.IsLobbyOwner);
        // The server still knows whom she had invited, and tells the new client.
        Assert.Equal([clara], again.MatchmakingService.SentInvites.Select(invite => invite.Player.Id));
        // Signs in anew like Anna, so the variable now stands for his second client.
        boris = await SignIn("boris");
        // The lobby has an open invitation, but it was sent by Anna, so it is not among his.
        Assert.Empty(boris.MatchmakingService.SentInvites);
        await again.MatchmakingService.SetLobbyName("Still here");
        await Until.True(() => boris.MatchmakingService.CurrentLobby.Name == "Still here", "the owner is heard");

        await again.MatchmakingService.LeaveLobby();
        // Nobody names a new owner. The lobby passes to Boris, the only member left.
        await Until.True(() => boris.MatchmakingService.IsLobbyOwner, "the owner has left");
        // Leaving lasts: a further sign-in doesn't bring her back into the lobby.
        Assert.False((await SignIn("anna")).MatchmakingService.IsInLobby);
    }

    [Fact]
    public async Task Everybody_in_a_lobby_sees_the_same()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris"), clara = await SignIn("clara");
        // A private lobby, so the guests are invited before they join.
        string party = (await anna.MatchmakingService.CreateLobby("Party", Vorn.Lobby.LobbyType.Private, 5)).Id;
        foreach (VornClient guest in new[] { boris, clara })
        {
            await anna.MatchmakingService.InvitePlayer(Id(guest));
            await Until.True(() => guest.MatchmakingService.ReceivedInvites.Count == 1, "the invitation arrives");
            await guest.MatchmakingService.JoinLobby(party);
        }

        await anna.MatchmakingService.SetLobbyData(new Dictionary<string, string> { ["mode"] = "defuse" });
        // Boris doesn't own the lobby but may set the entry for his own badge. It joins the entry
        // that Anna has set instead of replacing it.
        await boris.MatchmakingService.SetLobbyData(new Dictionary<string, string> { [Vorn.Lobby.BadgeKey(Id(boris))] = "105" });
        await anna.MatchmakingService.SetLobbyRelayGame(new Vorn.Player.VornRelayGame("local", "room 1", "1"));
        await anna.MatchmakingService.SetLobbyType(Vorn.Lobby.LobbyType.Public);
        await anna.MatchmakingService.SetLobbyMaxMembers(4);
        await anna.MatchmakingService.SetLobbyJoinable(false);
        // Goes through the remote proxy, on the connection that Anna's client already has.
        await new MatchmakingRemoteService(anna.Connection).SetLobbyGameServer("local");
        // Comes after all the settings that Anna makes as the owner. From here on it is Boris who
        // may change the lobby, so the next line waits until he has heard of it.
        await anna.MatchmakingService.SetLobbyOwner(Id(boris));
        await Until.True(() => boris.MatchmakingService.IsLobbyOwner, "the owner changes");
        await boris.MatchmakingService.SetLobbyName("Boris' party");
        // The ids follow the order of signing in: Anna has 10000001, Boris 10000002 and Clara
        // 10000003.
        await AllSee("Boris' party owned by 10000002: 10000001 10000002 10000003, badge_10000002=105 mode=defuse, room 1, Public up to 4 closed at local", anna, boris, clara);

        await boris.MatchmakingService.KickPlayer(Id(anna));
        await Until.True(() => !anna.MatchmakingService.IsInLobby, "she is out");
        await boris.MatchmakingService.LeaveLobby();
        // Clara is the last one left and becomes the owner. The badge of Boris went with him,
        // while the mode that Anna had set stays although she is gone.
        await AllSee("Boris' party owned by 10000003: 10000003, mode=defuse, room 1, Public up to 4 closed at local", clara);
        Assert.Empty(log.Lines);
    }

    [Fact]
    public async Task A_search_finds_the_lobbies_that_meet_its_conditions()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris");
        await anna.MatchmakingService.CreateLobby("Party", Vorn.Lobby.LobbyType.Public, 5);
        await anna.MatchmakingService.SetLobbyData(new Dictionary<string, string> { ["wins"] = "5", ["mode"] = "defuse" });

        // Comparisons in their order: ≤, <, =, >, ≥, ≠. The lobby is found by those marked with 1.
        foreach (var (condition, found) in new (LobbyFilter Condition, string Found)[]
        {
            (new() { Name = "wins", IntValue = 5 }, "101010"), (new() { Name = "wins", IntValue = 6 }, "110001"), (new() { Name = "wins", FloatValue = 4.5f }, "000111"),
            (new() { Name = "mode", StringValue = "defuse" }, "101010"), (new() { Name = "mode", StringValue = "armsRace" }, "000111"),
            (new() { Name = "mode", IntValue = 5 }, "000001"), (new() { Name = "region", StringValue = "eu" }, "000001"),
        })
        {
            condition.StringValue ??= "";
            string seen = "";
            // GetValues sorts by the numbers of the members, so these have to follow the order in
            // which the digits are written.
            foreach (LobbyFilter.Comparison comparison in Enum.GetValues<LobbyFilter.Comparison>())
            {
                condition.ComparedBy = comparison;
                // Adds 1 if the lobby is found and 0 if not. The lobby's value stands on the left:
                // with wins at 5 and a condition of 6, ≤, < and ≠ hold, which gives 110001. Texts
                // are compared by their order, so "defuse" is greater than "armsRace". An entry
                // that is missing or of another kind only meets ≠.
                seen += (await boris.MatchmakingService.RequestLobbyList([condition])).Length;
            }

            // Name and text are compared with themselves just to show in a failure which condition
            // it was.
            Assert.Equal((condition.Name, condition.StringValue, found), (condition.Name, condition.StringValue, seen));
        }
    }

    [Fact]
    public async Task An_invitation_that_is_refused_or_taken_back_is_gone_for_everybody()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris"), clara = await SignIn("clara");
        await boris.FriendsService.SendFriendRequest(Id(clara));   // strangers may not ask again so soon
        await clara.FriendsService.AcceptFriendRequest(await clara.FriendsService.GetPlayerFriendById(Id(boris)));
        string party = (await anna.MatchmakingService.CreateLobby("Party", Vorn.Lobby.LobbyType.Public, 5)).Id;
        await boris.MatchmakingService.JoinLobby(party);
        // The two ways to end an invitation: Clara refuses it, or Boris takes it back. Both have
        // to leave the same state, so one loop checks them.
        Func<Task>[] endings = [() => clara.MatchmakingService.RefuseInvite(party), () => boris.MatchmakingService.RevokeInvite(Id(clara))];
        foreach (Func<Task> end in endings)
        {
            await boris.MatchmakingService.InvitePlayer(Id(clara));
            await Until.True(() => clara.MatchmakingService.ReceivedInvites.Count == 1 && boris.MatchmakingService.SentInvites.Count == 1, "she is invited");
            // Anna neither sent nor received the invitation. She sees it only as part of the
            // lobby.
            await Until.True(() => anna.MatchmakingService.CurrentLobby.Invited.Length == 1, "the others see it");
            await end();
            // One of the two has ended it, the other only hears of it, so both sides are checked.
            await Until.True(() => clara.MatchmakingService.ReceivedInvites.Count == 0 && boris.MatchmakingService.SentInvites.Count == 0, "it is gone");
            await Until.True(() => anna.MatchmakingService.CurrentLobby.Invited.Length == 0, "the others see that too");
        }

        Assert.Empty(log.Lines);
    }

    [Fact]
    public async Task The_inventory_here_is_the_servers_after_any_operation()
    {
        VornClient anna = await SignIn("anna");
        InventoryService inventory = anna.InventoryService;
        string before = Describe(inventory);
        // With allItems each of the three boxes comes back as an item of its own. The next
        // purchase, without it, returns a single stack of four.
        InventoryItem[] boxes = await inventory.BuyItem(OriginBox, 3, Coins, allItems: true);
        InventoryItem stack = Assert.Single(await inventory.BuyItem(OriginBox, 4, Coins, allItems: false));
        // Opens the first box. What comes out of it is sold two steps further on.
        InventorySnapshot opened = await inventory.ExchangeItems("open_401", [], [boxes[0].Id]);
        await inventory.ExchangeItems("gold_to_coins", new ItemQuantities(102, 10), []);
        await inventory.SellItem(opened.Items[0].Id, 1, Coins);
        // Puts the second box on the stack, which grows from 4 to 5. Consuming two then leaves 3.
        await inventory.TransferItems(boxes[1].Id, stack.Id, 1);
        await inventory.ConsumeItem(stack.Id, 2);
        await inventory.SetItemFlags(stack.Id, ItemStateFlags.None);
        // Taken just before the reward, because the purchases and the sale have changed the
        // balance too. The reward itself arrives as an event.
        int coins = inventory.GetQuantity(Coins);
        await inventory.GiveAdReward("coins");
        await Until.True(() => inventory.GetQuantity(Coins) > coins, "the reward arrives");
        // She owns no item with this id. The refusal must leave the inventory here as it was.
        await Assert.ThrowsAsync<RpcSupport.RpcError3402>(() => inventory.SellItem(999_999, 1, Coins));

        // Up to here the client has kept its own account from the answers and events. Signing in
        // again loads the inventory from the server, and both have to agree.
        string after = Describe(inventory);
        Assert.NotEqual(before, after);
        await anna.Logout();
        await anna.SignIn(new TokenCredentials("anna"));
        Assert.Equal(Describe(inventory), after);
    }

    [Fact]
    public async Task A_swap_is_made_once_and_only_at_the_price_that_the_player_saw()
    {
        VornClient anna = await SignIn("anna");
        InventoryService inventory = anna.InventoryService;
        // Called directly, because the test has to choose the difference in price and the id of
        // the swap itself.
        var remote = new InventoryRemoteService(anna.Connection);
        InventoryItem[] boxes = await inventory.BuyItem(OriginBox, 3, Coins, allItems: true);
        InventoryItem skin = (await inventory.ExchangeItems("open_401", [], [boxes[0].Id])).Items[0];
        int price = inventory.GetDefinition(OriginBox).BuyPrices[Coins], worth = skin.Definition!.SellPrices[Coins];
        int before = inventory.GetQuantity(Coins);
        // If both were equal, no coins would change hands and the price would not be tested.
        Assert.NotEqual(price, worth);

        // One coin less than the real difference is enough for a refusal.
        await Assert.ThrowsAsync<RpcSupport.RpcError400>(() => Swap(price - worth - 1, 1));
        // One of the two items isn't hers, so the swap fails as a whole and the skin stays. The id
        // 1 isn't used up by these failures, as the next swap succeeds with it.
        await Assert.ThrowsAsync<RpcSupport.RpcError3402>(() => remote.TradeInventoryItems([skin.Id, 999_999], [], 1, [OriginBox], []));
        Protobuf.InventoryItem[] changed = await Swap(price - worth, 1);
        // The skin is reported with quantity 0, which means that it is gone, followed by the new
        // box.
        Assert.Equal([(skin.Id, 0), (changed[1].Id, 1)], changed.Select(static item => (item.Id, item.Quantity)));
        // The same id a second time is recognised as a repetition.
        await Assert.ThrowsAsync<RpcSupport.RpcError3405>(() => Swap(price - worth, 1));

        await anna.Logout();
        await anna.SignIn(new TokenCredentials("anna"));
        // Read after a new sign-in, so this is the server's balance. It shows that the coins moved
        // once: if the box costs 100 and the skin is worth 30, she has 70 less.
        Assert.Equal(before - price + worth, inventory.GetQuantity(Coins));
        Assert.DoesNotContain(inventory.GetItems(), item => item.Id == skin.Id);

        // A positive difference is paid by the player and goes into the second argument. A
        // negative one is paid to the player and goes into the last, with its sign turned. The
        // list not needed stays empty.
        Task<Protobuf.InventoryItem[]> Swap(int difference, long id) => remote.TradeInventoryItems(
            [skin.Id], difference > 0 ? [new() { Id = Coins, Amount = difference }] : [], id, [OriginBox], difference < 0 ? [new() { Id = Coins, Amount = -difference }] : []);
    }

    [Fact]
    public async Task A_link_ticket_names_its_player_for_a_while_and_opens_nothing()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris");
        AccountLinkRemoteService ofAnna = new(anna.Connection), ofBoris = new(boris.Connection);
        // Only the latest ticket counts: the second one makes the first one useless, as the loop
        // below shows.
        string old = (await ofAnna.CreateLinkTicket())!, ticket = (await ofAnna.CreateLinkTicket())!;
        Assert.Equal(Id(anna), (await ofBoris.GetPlayerByTicket(ticket))!.Id);
        // A ticket is the player's id, a hyphen and a secret. Besides the old one, this tries no
        // ticket at all, an id without its secret, and the id of Boris with the secret of Anna.
        foreach (string wrong in (string[])[old, "", $"{Id(anna)}-", $"{Id(boris)}-{ticket.Split('-')[1]}"])
            await Assert.ThrowsAsync<RpcSupport.RpcError2201>(() => ofBoris.GetPlayerByTicket(wrong));

        // The ticket is valid here, and still neither linking nor unlinking is carried out.
        await Assert.ThrowsAsync<RpcSupport.RpcError2202>(() => ofBoris.LinkAccount(ticket));
        await Assert.ThrowsAsync<RpcSupport.RpcError2202>(() => ofAnna.UnlinkAccount(ticket, Protobuf.AccountType.GameCenter));
        // Nor does a ticket serve as a token for signing in.
        await Assert.ThrowsAsync<RpcSupport.RpcError2201>(() => SignIn(ticket));
    }

    [Fact]
    public async Task Who_waits_for_a_game_server_is_seen_there_by_those_who_may_see_the_lobby()
    {
        VornClient anna = await SignIn("anna"), boris = await SignIn("boris");
        MatchmakingRemoteService ofAnna = new(anna.Connection), ofBoris = new(boris.Connection);
        string server = (await ofAnna.RequestInternetServerList("", null, null, false))[0].Id;
        await anna.MatchmakingService.CreateLobby("Party", Vorn.Lobby.LobbyType.Public, 5);
        // Anna is in a lobby, but it has not chosen a server yet.
        Assert.Empty(await ofBoris.GetGameServerPlayers(server));
        await ofAnna.SetLobbyGameServer(server);
        Assert.Equal(Id(anna), Assert.Single(await ofBoris.GetGameServerPlayers(server)).Id);
        await anna.MatchmakingService.SetLobbyType(Vorn.Lobby.LobbyType.Private);
        // The lobby is private now, so Boris, who isn't in it, no longer sees her there. Anna
        // still sees herself.
        Assert.Empty(await ofBoris.GetGameServerPlayers(server));
        Assert.Single(await ofAnna.GetGameServerPlayers(server));
        // An unknown server is an error, unlike a known one where nobody is seen.
        await Assert.ThrowsAsync<RpcSupport.RpcError404>(() => ofBoris.GetGameServerPlayers("nowhere"));
    }

    [Fact]
    public async Task Files_statistics_and_pictures_are_there_at_the_next_sign_in()
    {
        VornClient anna = await SignIn("anna");
        await anna.StorageService.WriteFile("controls", [1, 2, 3]);
        anna.StatsService.SetInt("level", 7);
        await anna.StatsService.StoreStatsAsync();
        byte[] picture = anna.PlayerService.Player!.Avatar!;

        // This client has a cache folder of its own, so what it knows can only have come from the
        // server.
        VornClient elsewhere = await SignIn("anna");
        Assert.Equal([1, 2, 3], elsewhere.StorageService.GetCached("controls"));
        Assert.Equal(7, elsewhere.StatsService.GetInt("level"));
        Assert.Equal(picture, elsewhere.PlayerService.Player!.Avatar);
    }

    [Fact]
    public async Task Clans_and_groups_answer_though_no_service_shows_them_yet()
    {
        VornClient anna = await SignIn("anna");
        var clans = new ClanRemoteService(anna.Connection);
        await clans.CreateClan("Owls");
        // Part of the name is enough for the search, and upper or lower case doesn't matter.
        // GetClan answers null for a clan that doesn't exist, without an error.
        Assert.Equal("Owls", Assert.Single((await clans.FindClan("owl"))!).Name);
        Assert.Null(await clans.GetClan("Foxes"));

        // The group is made without inviting anyone, and its creator can write to it and read it.
        Protobuf.Group group = await new GroupRemoteService(anna.Connection).CreateGroup([]);
        await anna.ChatService.SendGroupMsg(group.Id, "Hello all");
        Assert.Equal("Hello all", Assert.Single(await anna.ChatService.GetGroupMsgs(group.Id, 0, 10)).Text);
    }

    static string Id(VornClient client) => client.PlayerService.Player!.Id;

    /// <summary>
    /// Puts the whole inventory into one line: the balances, then the items with their quantities
    /// and flags. Both are sorted, so that two states can be compared as text whatever order they
    /// were received in.
    /// </summary>
    static string Describe(InventoryService inventory) => string.Join(' ', inventory.GetQuantities().OrderBy(balance => balance.Key)) + ' '
        + string.Join(' ', inventory.GetItems().OrderBy(item => item.Id).Select(item => $"{item.Id}:{item.Definition?.Name}×{item.Quantity}/{item.Flags}"));

    /// <summary>
    /// Waits for one member after the other until the lobby reads as expected on that member's
    /// client. Members and data are sorted, as their order may differ between clients. Seen fetches
    /// CurrentLobby anew at each look, so later changes are noticed.
    /// </summary>
    static async Task AllSee(string expected, params VornClient[] members)
    {
        foreach (VornClient member in members)
        {
            string Seen()
            {
                Vorn.Lobby lobby = member.MatchmakingService.CurrentLobby;
                return $"{lobby.Name} owned by {lobby.OwnerId}: {string.Join(' ', lobby.Members.Select(one => one.Id).Order())}, "
                    + $"{string.Join(' ', lobby.Data.Select(entry => $"{entry.Key}={entry.Value}").Order())}, {lobby.RelayGame?.RoomName}, "
                    + $"{lobby.Type} up to {lobby.MaxMembers} {(lobby.Joinable ? "open" : "closed")} at {lobby.GameServer?.Id}";
            }

            await Until.True(() => Seen() == expected, $"{Seen()}\ninstead of {expected}");
        }
    }

    /// <summary>
    /// Creates a new client at each call, even for the same token, so a second call for "anna" acts
    /// like a second machine that takes over from the first.
    /// </summary>
    async Task<VornClient> SignIn(string token)
    {
        // The number of clients so far names the cache folder, so no two clients share one.
        var client = new VornClient(new VornClientSettings { GameId = "game", GameVersion = "1", CacheDirectory = Path.Join(folder, $"client {clients.Count}") }, log)
        {
            PrimaryHost = "127.0.0.1",
            ServicePort = door.Port,
        };
        // Added before signing in, so that a client whose sign-in is refused is disposed of too.
        clients.Add(client);
        await Until.Done(client.SignIn(new TokenCredentials(token)));
        return client;
    }
}
