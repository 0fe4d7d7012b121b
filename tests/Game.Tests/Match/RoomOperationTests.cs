/*
 * Checks the task versions of the relay's room operations, from connecting to coming back after a
 * lost line. Await runs the worlds until a task ends and passes its exception on to the test. Both
 * clients start disconnected, so a test calls Connect before it works with rooms, except where
 * being offline is the point. Line cuts and mends a client's connection.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public sealed class RoomOperationTests : IDisposable
{
    const string Room = "Defuse-1";

    readonly RelayWorlds worlds = new(2);

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void A_player_creates_a_room_another_joins_leaves_and_both_disconnect()
    {
        Connect(0);
        Connect(1);
        worlds.Await(0, CreateRoom);
        worlds.Await(1, () => RelayTasks.JoinRoom(Room, null, isMessageQueueRunning: false));
        // The queue stays stopped after joining, yet the list of players is already complete.
        Assert.False(worlds.Client(1).IsMessageQueueRunning);
        Assert.Equal(2, worlds.Client(1).Room!.Players.Count);

        worlds.Await(1, () => RelayTasks.LeaveRoom());
        Assert.False(worlds.Client(1).InRoom);
        worlds.Await(1, () => RelayTasks.LeaveRoom());   // in no room: done at once
        worlds.Await(1, RelayTasks.Disconnect);
        worlds.Await(1, RelayTasks.Disconnect);
        // Disconnecting turns the queue on again, so the next session does not begin with a
        // stopped one.
        Assert.True(worlds.Client(1).IsMessageQueueRunning);
        Assert.Equal(ConnectionState.Disconnected, worlds.Client(1).ConnectionState);
        worlds.Run(0.1);
        // Finished operations must take their listeners away; a short run gives them time to do
        // so.
        Assert.Empty(worlds.In(1, () => RelayNetworkExtension.Listeners));
    }

    [Fact]
    public void Refusals_carry_the_relays_code_or_the_clients_state()
    {
        // Without a connection the request fails at the client itself, and the exception carries
        // the client's state in place of a relay code.
        var early = Assert.Throws<InvalidPeerStateException>(() => worlds.Await(0, CreateRoom));
        Assert.Equal(ConnectionState.Disconnected, early.PeerState);
        Assert.Throws<RejoinFailedException>(() => worlds.Await(0, () => RelayTasks.ReconnectAndRejoin(true)));

        Connect(0);
        Connect(1);
        // Asked before the room is created further down, as both searches have to find nothing.
        var missing = Assert.Throws<JoinRoomFailedException>(() => worlds.Await(0, () => RelayTasks.JoinRoom(Room, null, true)));
        Assert.Equal((short)RoomErrorCode.GameDoesNotExist, missing.ErrorCode);
        var none = Assert.Throws<JoinRoomFailedException>(() => worlds.Await(0, () =>
            RelayTasks.JoinRandomRoom(null, 0, MatchingMode.FillRoom, TypedLobby.Default, "mode = 'Defuse'", null, true)));
        Assert.Equal((short)RoomErrorCode.NoRandomMatchFound, none.ErrorCode);
        worlds.Await(0, CreateRoom);
        // The same name a second time, now from the other client, while the room of client 0 is
        // open.
        var taken = Assert.Throws<CreateRoomFailedException>(() => worlds.Await(1, CreateRoom));
        Assert.Equal((short)RoomErrorCode.GameIdAlreadyExists, taken.ErrorCode);
    }

    [Fact]
    public void A_lost_line_ends_every_operation_and_the_player_gets_his_place_back()
    {
        Connect(0);
        Connect(1);
        worlds.Await(0, CreateRoom);
        worlds.Await(1, () => RelayTasks.JoinRoom(Room, null, true));
        int number = worlds.Client(1).LocalPlayer.ActorNumber;

        worlds.Line(1).Cut();
        // The cut line gives no answer, so the operation ends with the client's own timeout.
        var lost = Assert.Throws<DisconnectedException>(() => worlds.Await(1, () => RelayTasks.LeaveRoom()));
        Assert.Equal(DisconnectCause.DisconnectByClientTimeout, lost.Cause);
        // Still cut: a failed attempt must not cost the player their place, which the next one
        // takes back.
        Assert.Throws<DisconnectedException>(() => worlds.Await(1, () => RelayTasks.ReconnectAndRejoin(true)));
        worlds.Line(1).Mend();
        worlds.Await(1, () => RelayTasks.ReconnectAndRejoin(true), seconds: 2);
        // The same actor number shows that the player returned to the old place and did not join
        // as a new one.
        Assert.Equal(number, worlds.Client(1).LocalPlayer.ActorNumber);
    }

    [Fact]
    public void A_cancelled_request_ends_soon()
    {
        using var cancellation = new CancellationTokenSource();
        // Cut before connecting, so that the task cannot end by itself within the second before it
        // is cancelled.
        worlds.Line(0).Cut();
        // Started with In and not Await, because the task has to stay open while the test goes on.
        Task connecting = worlds.In(0, () => RelayTasks.Connect("relay", 5055, "", "1", cancellation.Token));
        worlds.Run(1);
        cancellation.Cancel();
        worlds.RunUntil(() => connecting.IsCompleted, seconds: 0.5);
        Assert.True(connecting.IsCanceled);
    }

    static Task CreateRoom() => RelayTasks.CreateRoom(Room, new RoomOptions { MaxPlayers = 10 }, TypedLobby.Default, null);

    void Connect(int index) => worlds.Await(index, () => RelayTasks.Connect("relay", 5055, "", "1"));
}
