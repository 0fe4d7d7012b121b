/*
 * Checks what reaches the clients of a room, in what order and at what time: calls held back by
 * the message switch, objects and calls kept for late joiners, states for a group, and the shared
 * clock. Each client's RecordingHost writes down objects as "+name id" and "-name id" and calls as
 * "method(arguments) by player". Its Called hook lets a test act or look within a call. Time
 * passes through Run, and the clock tests build rooms of their own with another line quality.
 */
using System.Numerics;
using Quorvane.RelayServer;
using Xunit;

namespace Quorvane.Relay.Tests;

public class DeliveryTests
{
    readonly TestRoom room = new();

    [Fact]
    public void While_the_message_switch_is_off_everything_waits_in_order()
    {
        var busy = room.Join("busy");
        var sender = room.Join("sender");
        room.Run(0.5);
        var host = (RecordingHost)busy.Objects!;
        // With &= the switch stays off once "Stop" has turned it off, whatever call comes next.
        host.Called = (method, _) => busy.IsMessageQueueRunning &= method != "Stop";

        // The switch is thrown inside the first call: the second is in the same batch and waits already.
        var soldier = sender.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        sender.Call(soldier, "Stop", CallKeeping.None);
        sender.Call(soldier, "Hit", CallKeeping.None);
        sender.LocalPlayer.SetCustomProperties(new PropertyTable { ["health"] = 20 });
        sender.Destroy(soldier);
        sender.LeaveRoom();
        // Twenty seconds of silence towards the game must not cost the connection. The departure
        // waits like the rest, so two players are still listed.
        room.Run(20);
        // 2001 is the first object of player 2. In the next test player 1 has 1001, and an object
        // of the room has 1.
        Assert.Equal(["+soldier 2001", "Stop() by 2"], host.Events);
        Assert.Equal(2, busy.Room!.Players.Count);
        Assert.True(busy.IsConnected);

        busy.IsMessageQueueRunning = true;
        // Emptied so that only what the switch releases is left. One hundredth of a second has to
        // be enough for all of it.
        room.Heard.Clear();
        room.Run(0.01);
        Assert.Equal(["+soldier 2001", "Stop() by 2", "Hit() by 2", "-soldier 2001"], host.Events);
        Assert.Equal(["busy: PlayerPropertiesChanged", "busy: PlayerLeft"], room.Heard);
    }

    [Fact]
    public void A_late_joiner_gets_objects_then_kept_calls_as_they_were_made()
    {
        var first = room.Join("first");
        var second = room.Join("second");
        var bomb = first.InstantiateRoomObject("bomb", Vector3.Zero, Quaternion.Identity, [42])!;
        var soldier = first.Instantiate("soldier", Vector3.One, Quaternion.Identity)!;
        room.Run(0.2);
        // Each client has its own object for a view, so the second player looks theirs up by the
        // id.
        second.Call(second.FindObject(bomb.ViewId)!, "Plant", CallKeeping.InRoom, new Vector3(1, 2, 3));
        second.Call(second.FindObject(soldier.ViewId)!, "Hit", CallKeeping.WithObject, second.LocalPlayer);
        second.Call(second.FindObject(soldier.ViewId)!, "Cough", CallKeeping.None);
        room.Run(1);
        first.Call(soldier, "Judge", CallKeeping.WithObject);
        double plantedAt = 0;
        // The calls were made on objects of others, so they stay when their sender leaves, and
        // still name player 2.
        second.LeaveRoom();
        room.Run(1);

        var late = room.Open("late");
        var host = (RecordingHost)late.Objects!;
        var fromMaster = new List<string>();
        // Set before joining, since the kept calls arrive with the room.
        host.Called = (method, info) =>
        {
            plantedAt = method == "Plant" ? info.Time : plantedAt;
            if (info.SenderWasMaster)
                fromMaster.Add(method);
        };
        room.RunUntil(() => late.IsConnected);
        late.JoinRoom(TestRoom.Name);
        room.Run(0.5);
        Assert.Equal(["+bomb 1", "+soldier 1001", "Plant(<1, 2, 3>) by 2, earlier", "Hit() by 2, earlier", "Judge() by 1, earlier"], host.Events);
        // Only "Judge" came from the first player, who was master when calling. The other two came
        // from player 2.
        Assert.Equal(["Judge"], fromMaster);
        Assert.Equal(42, late.FindObject(1)!.Data[0]);
        // The time is that of the call and not of its repetition: two full seconds of running lie
        // between, then connecting and another half second.
        Assert.InRange(late.ServerTime - plantedAt, 2, 4);

        // Takes the calls from the bomb but leaves the bomb. Destroying the soldier takes away its
        // kept calls as well, so the next to join sees a bomb and nothing else.
        first.RemoveKeptCalls(bomb);
        first.Destroy(soldier);
        room.Run(0.5);
        Assert.Equal(["+bomb 1"], ((RecordingHost)room.Join("later").Objects!).Events);
    }

    /// <summary>The rules of a game may depend on it, and the object may be gone when somebody hears of the call.</summary>
    [Fact]
    public void Each_call_tells_which_character_its_sender_had()
    {
        var first = room.Join("first");
        var second = room.Join("second");
        var bomb = first.InstantiateRoomObject("bomb", Vector3.Zero, Quaternion.Identity)!;
        room.Run(0.2);
        // An ordinary object is no character, so "Watch" is noted with an empty name.
        second.Instantiate("voice", Vector3.Zero, Quaternion.Identity);
        Call("Watch");
        var soldier = second.InstantiateCharacter("soldier", Vector3.Zero, Quaternion.Identity)!;
        Call("Plant");
        second.InstantiateCharacter("guard", Vector3.Zero, Quaternion.Identity);   // refused: nobody is two at once
        Call("Defuse");
        second.Destroy(soldier);
        room.Run(0.2);
        // With the soldier gone a new character is allowed, and the same call now names the guard.
        second.InstantiateCharacter("guard", Vector3.Zero, Quaternion.Identity);
        Call("Defuse");

        var late = room.Open("late");
        // Gathered by one who joins when the soldier no longer exists, so the character must have
        // been kept with each call.
        var characters = new List<string>();
        ((RecordingHost)late.Objects!).Called = (method, info) => characters.Add($"{method} {info.SenderCharacter}");
        room.RunUntil(() => late.IsConnected);
        late.JoinRoom(TestRoom.Name);
        room.Run(0.5);
        Assert.Equal(["Watch ", "Plant soldier", "Defuse soldier", "Defuse guard"], characters);

        void Call(string method)
        {
            second.Call(second.FindObject(bomb.ViewId)!, method, CallKeeping.InRoom);
            room.Run(0.2);
        }
    }

    [Fact]
    public void Large_states_arrive_whole_and_only_to_whom_their_group_concerns()
    {
        var sender = room.Join("sender");
        var friend = room.Join("friend");
        var enemy = room.Join("enemy");
        var voice = sender.Instantiate("voice", Vector3.Zero, Quaternion.Identity)!;
        ((RecordingHost)sender.Objects!).State = new byte[Limits.StreamBytes];
        voice.StreamEnabled = true;
        voice.Group = 45;
        // The second argument names groups to join, the first groups to leave, as further down.
        // The enemy does neither and must get nothing.
        friend.SetInterestGroups(null, [45]);
        room.Run(3);

        var received = ((RecordingHost)friend.Objects!).Streams;
        Assert.InRange(received.Count, 25, 45);   // 15 a second, of which a few were lost
        Assert.All(received, update => Assert.Equal(Limits.StreamBytes, update.Length));
        // States that overtake one another on the way must not be handed over out of order.
        Assert.Equal(received.Select(u => u.Time).Order(), received.Select(u => u.Time));
        Assert.Empty(((RecordingHost)enemy.Objects!).Streams);

        friend.SetInterestGroups([45], null);
        // Gives the wish time to reach the relay, and states already on their way time to arrive,
        // before the count is taken.
        room.Run(0.5);
        int before = received.Count;
        room.Run(1);
        Assert.Equal(before, received.Count);
    }

    [Fact]
    public void A_frame_in_which_only_states_come_and_go_allocates_nothing()
    {
        RelayClient[] clients = [room.Join("a"), room.Join("b"), room.Join("c")];
        // The lists get their full capacity beforehand, or the growth of the recording itself
        // would be measured.
        foreach (var client in clients)
        {
            ((RecordingHost)client.Objects!).State = new byte[250];
            ((RecordingHost)client.Objects!).Streams.EnsureCapacity(10_000);
            client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!.StreamEnabled = true;
        }

        // In the first ten seconds buffers may still grow. Only the ten after them are measured.
        room.Run(10);
        long before = room.AllocatedByClients;
        room.Run(10);
        Assert.InRange(room.AllocatedByClients - before, 0, 10_000);   // 1,000 frames; the line in memory grows its queues now and then
    }

    [Fact]
    public void Server_time_is_the_same_everywhere_and_never_runs_backwards()
    {
        var far = new TestRoom(quality: new LineQuality(0.03, 0.1, 0.1));
        RelayClient[] clients = [far.Join("a"), far.Join("b"), far.Join("c")];
        double[] last = new double[clients.Length];
        // The clocks get five seconds to settle before they are held to the narrow limits.
        far.Run(5);
        for (int frame = 0; frame < 2000; frame++)
        {
            far.Run(0.01);
            for (int i = 0; i < clients.Length; i++)
            {
                double now = clients[i].ServerTime;
                // The lower bound is the client's own last reading, so one step back fails. With
                // the next line each clock stays within 0.02 of the relay's, and two clients
                // differ by 0.04 at most.
                Assert.InRange(now, last[i], far.Rules.Now + 0.02);
                Assert.InRange(now, far.Rules.Now - 0.02, double.MaxValue);
                last[i] = now;
            }
        }
    }

    /// <summary>The relay's first answer comes late when it was lost on the way, and an estimate by it is worth little.</summary>
    [Fact]
    public void Over_a_bad_line_the_clock_is_right_after_a_second()
    {
        var bad = new TestRoom(quality: new LineQuality(0.05, 0.09, 0.2));
        // Thirty new clients, so that some are likely to meet the unlucky start, each held to 0.03
        // after 1.2 seconds. They have different names, as the relay limits how often one user may
        // come again.
        for (int i = 0; i < 30; i++)
        {
            RelayClient client = bad.Connect($"user{i}");
            bad.Run(1.2);
            Assert.InRange(client.ServerTime - bad.Rules.Now, -0.03, 0.03);
        }
    }
}
