/*
 * Checks who gets into a room, who keeps a place there and who is its master, by driving clients
 * against the relay's rules in memory. xUnit makes a new instance of the class for a test, so no
 * client or room carries over; tests about ticket keys build a TestRoom of their own. Requests
 * take effect while frames run, so tests act, let time pass with Run, RunUntil or Ask, and then
 * compare what clients show, what Heard holds or which refusal came.
 */
using System.Numerics;
using Quorvane.RelayServer;
using Xunit;

namespace Quorvane.Relay.Tests;

public class MembershipTests
{
    readonly TestRoom room = new();

    [Fact]
    public void Callbacks_come_in_the_promised_order()
    {
        var client = room.Connect("a");
        client.CreateRoom(TestRoom.Name, new RoomOptions(), TypedLobby.Default);
        room.RunUntil(() => client.InRoom);
        client.LeaveRoom();
        room.RunUntil(() => !client.InRoom);
        client.Disconnect();
        room.RunUntil(() => client.ConnectionState == ConnectionState.Disconnected);
        // Heard has entries such as "a: JoinedRoom"; the slice drops the first three characters,
        // which fits because the user id is a single letter. ConnectedToMaster is raised after
        // connecting and again after leaving the room.
        Assert.Equal(
            "ConnectedToRelay ConnectedToMaster CreatedRoom JoinedRoom LeftRoom ConnectedToMaster Disconnected",
            string.Join(" ", room.Heard.Select(h => h[3..])));
    }

    [Fact]
    public void A_place_is_held_for_a_while_and_then_its_objects_go_right_before_the_player()
    {
        var stays = room.Join("stays");
        var goes = room.Join("goes");
        goes.Instantiate("soldier", Vector3.Zero, Quaternion.Identity);
        room.Run(0.5);
        var player = stays.Room!.GetPlayer(2)!;
        room.LineOf(goes).Crash();
        room.RunUntil(() => player.IsInactive);
        // Counts from the moment the player is seen as inactive. After 24 s the place and the
        // object must still be there, and the wait below allows 2 s more, so the place ends
        // between 24 and 26 s.
        room.Run(24);
        Assert.Contains(player, stays.Room.Players);
        Assert.Single(stays.AllObjects);

        room.Heard.Clear();
        // Replaces the recorder that TestRoom installed. At PlayerLeft the objects must already be
        // gone; for other kinds the first half is true and nothing is checked. A failed assertion
        // gets out through HandlerFailed, which throws it again.
        stays.Callback = (kind, _) => Assert.True(kind != RelayCallback.PlayerLeft || stays.AllObjects.Count == 0);
        room.RunUntil(() => !stays.Room.Players.Contains(player), 2);
        Assert.Empty(stays.AllObjects);
    }

    [Fact]
    public void The_lowest_active_number_is_the_master()
    {
        var first = room.Join("first");
        var second = room.Join("second");
        var third = room.Join("third");
        int[] Masters() => [first.Room!.MasterClientId, second.Room!.MasterClientId, third.Room!.MasterClientId];

        room.Run(0.2);
        Assert.Equal([1, 1, 1], Masters());
        first.Disconnect();
        room.Run(0.5);
        Assert.Equal(2, third.Room!.MasterClientId);
        Assert.True(second.IsMasterClient);
        first.ReconnectAndRejoin();
        room.Run(0.5);
        Assert.Equal([1, 1, 1], Masters());
    }

    [Fact]
    public void A_relay_with_a_key_vouches_for_who_is_in_which_room()
    {
        byte[] key = [1, 2, 3];
        var guarded = new TestRoom(new RelayServerOptions { TicketKey = key });
        string word = guarded.Join("anna").Room!.Word;
        Assert.True(RelayTicket.IsPlace(word, "anna", TestRoom.Name, key, guarded.Time.GetUtcNow()));
        // The word proves a place in a room but is no ticket: Check must not answer None for it,
        // or its holder could connect with it.
        Assert.NotEqual(DisconnectCause.None, RelayTicket.Check(word, "anna", key, guarded.Time.GetUtcNow()));
    }

    /// <summary>The line of a game that hangs lives on. The others would stand still until it wakes.</summary>
    [Fact]
    public void A_master_whose_game_stands_still_hands_over_until_it_runs_again()
    {
        var first = room.Join("first");
        var second = room.Join("second");
        // Eight ordinary seconds are longer than the six in which a hung master has to be
        // replaced, so a master whose frames run must not lose the role.
        room.Run(8);
        Assert.Equal(1, second.Room!.MasterClientId);
        room.Hung.Add(first);
        room.RunUntil(() => second.IsMasterClient, 6);
        room.Hung.Add(second);
        room.Run(6);
        room.Hung.Remove(second);
        Assert.DoesNotContain("first: ConnectionLost", room.Heard);
        room.Hung.Remove(first);
        room.RunUntil(() => first.IsMasterClient && second.Room!.MasterClientId == 1, 2);
    }

    [Fact]
    public void A_removed_player_cannot_come_back()
    {
        var master = room.Join("master");
        var removed = room.Join("removed");
        room.Run(0.2);
        master.RemovePlayer(master.Room!.GetPlayer(2)!);
        room.RunUntil(() => removed.ConnectionState == ConnectionState.Disconnected);
        Assert.Equal(RoomErrorCode.JoinFailedFoundExcludedUserId, room.Ask(removed, c => c.ReconnectAndRejoin()));
        Assert.Equal(RoomErrorCode.JoinFailedFoundExcludedUserId, room.Ask(removed, c => c.JoinRoom(TestRoom.Name)));
        Assert.Single(master.Room.Players);
    }

    [Fact]
    public void Refused_requests_name_their_reason()
    {
        var host = room.Connect("host");
        // Of three places the host takes one and the expected friend another, which leaves one
        // free. The guest's request with "another" needs two and gets SlotError.
        host.CreateRoom(TestRoom.Name, new RoomOptions { MaxPlayers = 3 }, TypedLobby.Default, ["friend"]);
        room.RunUntil(() => host.InRoom);
        var guest = room.Connect("guest");
        Assert.Equal(RoomErrorCode.GameIdAlreadyExists, room.Ask(guest, c => c.CreateRoom(TestRoom.Name, new RoomOptions(), TypedLobby.Default)));
        Assert.Equal(RoomErrorCode.GameDoesNotExist, room.Ask(guest, c => c.JoinRoom("elsewhere")));
        Assert.Equal(RoomErrorCode.SlotError, room.Ask(guest, c => c.JoinRoom(TestRoom.Name, ["another"])));
        Assert.Equal(RoomErrorCode.Ok, room.Ask(guest, c => c.JoinRoom(TestRoom.Name)));
        Assert.Equal(RoomErrorCode.GameFull, room.Ask(room.Connect("late"), c => c.JoinRoom(TestRoom.Name)));
        // The id counts as an active member until the first guest disconnects, and as an inactive
        // one afterwards. The room is full by now, yet the answer names the joiner and not
        // GameFull.
        Assert.Equal(RoomErrorCode.JoinFailedFoundActiveJoiner, room.Ask(room.Connect("guest"), c => c.JoinRoom(TestRoom.Name)));
        guest.Disconnect();
        room.Run(0.5);
        Assert.Equal(RoomErrorCode.JoinFailedFoundInactiveJoiner, room.Ask(room.Connect("guest"), c => c.JoinRoom(TestRoom.Name)));

        // The place that was kept is still there for whom it was kept.
        Assert.Equal(RoomErrorCode.Ok, room.Ask(room.Connect("friend"), c => c.JoinRoom(TestRoom.Name)));
        host.Room!.SetOpen(false);
        room.Run(0.2);
        // Host, friend and the held place of the guest still fill the room, so GameClosed shows
        // that being closed is told before being full.
        Assert.Equal(RoomErrorCode.GameClosed, room.Ask(room.Connect("late"), c => c.JoinRoom(TestRoom.Name)));
        room.Run(30);
        Assert.Equal(RoomErrorCode.JoinFailedWithRejoinerNotFound, room.Ask(guest, c => c.ReconnectAndRejoin()));
    }

    [Fact]
    public void A_random_join_finds_the_fullest_room_that_matches()
    {
        Create("empty", "Defuse", 0);
        Create("full", "Defuse", 10);
        Create("late match", "Defuse", 30);
        Create("other mode", "Deathmatch", 0);
        Create("hidden", "Defuse", 0, visible: false);
        Create("private", "Defuse", 0, isPrivate: true);
        Assert.Equal(RoomErrorCode.Ok, room.Ask(room.Connect("second"), c => c.JoinRoom("full")));
        // Brings the hidden room to two players, as many as "full" has, so that a search that
        // looked at it could pick it.
        room.Ask(room.Connect("third"), c => c.JoinRoom("hidden"));

        var seeker = room.Connect("seeker");
        // Leaves "empty" and "full": state 30 fails state <= 19, and Deathmatch fails the mode. A
        // doubled quote inside a literal stands for one, so 'Mill''s End' matches Mill's End. Of
        // the two, "full" has two players against one and wins under FillRoom.
        const string Filter = "mode = 'Defuse' AND state <= 19 AND level IN ('Port', 'Mill''s End')";
        Assert.Equal(RoomErrorCode.NoRandomMatchFound, room.Ask(seeker, c => Search(c, "mode = 'Arms'")));
        Assert.Equal(RoomErrorCode.InvalidOperation, room.Ask(seeker, c => Search(c, "mode = 'Defuse' OR 1 = 1")));
        Assert.Equal(RoomErrorCode.Ok, room.Ask(seeker, c => Search(c, Filter)));
        Assert.Equal("full", seeker.Room!.Name);
        Assert.Equal(RoomErrorCode.UserBlocked, room.Ask(room.Connect("stranger"), c => c.JoinRoom("private")));

        void Create(string name, string mode, byte state, bool visible = true, bool isPrivate = false) =>
            Assert.Equal(RoomErrorCode.Ok, room.Ask(room.Connect($"host of {name}"), c => c.CreateRoom(name, new RoomOptions
            {
                IsVisible = visible,
                IsPrivate = isPrivate,
                CustomRoomProperties = new PropertyTable { ["mode"] = mode, ["state"] = state, ["level"] = "Mill's End", ["secret"] = 1 },
                CustomRoomPropertiesForLobby = ["mode", "state", "level"],
            }, TypedLobby.Default)));

        static bool Search(RelayClient client, string filter) => client.JoinRandomRoom(null, 0, MatchingMode.FillRoom, TypedLobby.Default, filter);
    }

    [Fact]
    public void A_relay_with_a_key_lets_in_whom_the_back_end_vouches_for()
    {
        byte[] key = [1, 2, 3];
        var guarded = new TestRoom(new RelayServerOptions { TicketKey = key });
        var hour = guarded.Time.GetUtcNow().AddHours(1);
        string ticket = RelayTicket.Sign("anna", hour, key);
        var welcome = guarded.Open("anna", ticket);
        guarded.RunUntil(() => welcome.IsConnected);

        // Among the wrong ones are a ticket made out to another user, one signed with another key,
        // one that ran out an hour ago (now + 1 h - 2 h) and one altered by a digit in front.
        foreach (var (user, wrong) in new[]
        {
            ("anna", ""),
            ("bert", ticket),
            ("anna", RelayTicket.Sign("anna", hour, [9])),
            ("anna", RelayTicket.Sign("anna", hour.AddHours(-2), key)),
            ("anna", "9" + ticket),
        })
        {
            // Four of the five cases are anna's, so an earlier failure left in Heard would satisfy
            // the wait at once.
            guarded.Heard.Clear();
            guarded.Open(user, wrong);
            guarded.RunUntil(() => guarded.Heard.Contains($"{user}: AuthenticationFailed"));
        }
    }

    /// <summary>On a player's own machine, bots have no accounts.</summary>
    [Fact]
    public void Where_guests_are_admitted_only_a_ticket_gives_a_place_back()
    {
        var open = new TestRoom(new RelayServerOptions { TicketKey = [1, 2, 3], AdmitsGuests = true });
        var crashed = open.Join("crashed");
        open.LineOf(crashed).Crash();
        // Open passes on the ticket it is given, whereas Connect would have it sign a good one,
        // and the client would not be a guest.
        var guest = open.Open("crashed", "");
        open.RunUntil(() => guest.IsConnected);
        Assert.Equal(RoomErrorCode.JoinFailedFoundActiveJoiner, open.Ask(guest, c => c.JoinRoom(TestRoom.Name)));
        Assert.Equal(1, open.Join("crashed").LocalPlayer.ActorNumber);
    }

    [Fact]
    public void After_a_crash_a_ticket_gives_the_own_place_back()
    {
        var guarded = new TestRoom(new RelayServerOptions { TicketKey = [1, 2, 3] });
        var other = guarded.Join("other");
        var crashed = guarded.Join("crashed");
        crashed.LocalPlayer.SetCustomProperties(new PropertyTable { ["kills"] = 7 });
        guarded.Run(0.5);

        // The relay has not noticed yet that the first game is gone.
        guarded.LineOf(crashed).Crash();
        var again = guarded.Join("crashed");
        Assert.Equal(2, again.LocalPlayer.ActorNumber);
        Assert.Equal(7, again.LocalPlayer.CustomProperties["kills"]);
        // Long enough for a held place to run out. The dead line of the first game must not take
        // the place away from the game that has taken it over.
        guarded.Run(30);
        Assert.Equal([1, 2], other.Room!.Players.Select(p => p.ActorNumber));

        // A second window takes over the player's connection. The first one leaves it alone from then on.
        var second = guarded.Connect("crashed");
        guarded.RunUntil(() => again.ConnectionState == ConnectionState.Disconnected);
        // If the displaced window could rejoin, the two would push each other out in turn.
        Assert.False(again.ReconnectAndRejoin());
        // By entering another room the player gives up the place in the first one, which is gone
        // after half a second and not after the usual hold.
        second.CreateRoom("elsewhere", new RoomOptions(), TypedLobby.Default);
        guarded.RunUntil(() => second.InRoom);
        guarded.Run(0.5);
        Assert.Single(other.Room.Players);
    }

    [Fact]
    public void After_a_refused_rejoin_nothing_of_the_old_room_is_left()
    {
        var client = room.Join("client");
        client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity);
        client.LocalPlayer.SetCustomProperties(new PropertyTable { ["kills"] = 7 });
        client.Disconnect();
        room.Run(30);
        Assert.Equal(RoomErrorCode.GameDoesNotExist, room.Ask(client, c => c.ReconnectAndRejoin()));
        // A client that drops out keeps its room for a rejoin. The refusal is what has to clear
        // room, objects and properties.
        Assert.Null(client.Room);
        Assert.Empty(client.AllObjects);
        Assert.Empty(client.LocalPlayer.CustomProperties);
    }

    [Fact]
    public void The_master_changes_one_option_without_touching_another_and_frees_the_places_of_those_who_never_came()
    {
        var master = room.Connect("master");
        master.CreateRoom(TestRoom.Name, new RoomOptions { MaxPlayers = 3 }, TypedLobby.Default, ["friend"]);
        room.RunUntil(() => master.InRoom);
        var member = room.Join("member");
        Assert.False(member.Room!.SetVisible(false));
        Assert.Equal(RoomErrorCode.GameFull, room.Ask(room.Connect("late"), c => c.JoinRoom(TestRoom.Name)));

        master.Room!.ClearExpectedUsers();
        room.Run(0.2);
        Assert.Empty(member.Room.ExpectedUsers);
        Assert.Equal(RoomErrorCode.Ok, room.Ask(room.Connect("late"), c => c.JoinRoom(TestRoom.Name)));

        // Both writes start before a frame runs. If the second carried the old value of IsOpen
        // along, it would open the room again.
        master.Room.SetOpen(false);
        master.Room.SetVisible(false);
        room.Run(0.2);
        Assert.Equal((false, false), (member.Room.IsOpen, member.Room.IsVisible));
    }

    [Fact]
    public void Who_gives_up_while_entering_or_after_leaving_keeps_no_place()
    {
        var stays = room.Join("stays");
        var entering = room.Connect("entering");
        entering.JoinRoom(TestRoom.Name);
        // No frame runs between the request and giving up, here and with the leaving client. Half
        // a second is far below the hold, so a place that was kept would still be counted.
        entering.Disconnect();
        var leaving = room.Join("leaving");
        leaving.LeaveRoom();
        leaving.Disconnect();
        room.Run(0.5);
        Assert.Single(stays.Room!.Players);
        Assert.Null(leaving.Room);
    }

    /// <summary>The line is mended before anybody else notices that it was broken.</summary>
    [Fact]
    public void A_client_that_gives_up_its_line_is_inactive_for_the_others_too()
    {
        var stays = room.Join("stays");
        var goes = room.Join("goes");
        room.Run(0.2);
        room.LineOf(goes).Cut();
        room.RunUntil(() => goes.ConnectionState == ConnectionState.Disconnected);
        room.LineOf(goes).Mend();
        room.RunUntil(() => stays.Room!.GetPlayer(2)!.IsInactive);
    }
}
