/*
 * Lets single clients flood, overfill or mislead the relay, and checks that only they pay for it.
 * Most tests play in a TestRoom, where time passes through Run and RunUntil. Its Heard list holds
 * what clients were told, as "name: callback", and the Events of a RecordingHost hold the objects
 * and calls that one client saw. Two tests need no relay and feed bytes straight to the wire
 * readers.
 */
using System.Numerics;
using Quorvane.RelayServer;
using Xunit;

namespace Quorvane.Relay.Tests;

/// <summary>What one member does must not reach the evening of the others.</summary>
public class DefenceTests
{
    readonly TestRoom room = new(new RelayServerOptions { TicketKey = [1, 2, 3] });

    [Fact]
    public void Who_floods_is_kept_out_for_a_minute_and_leaves_no_place_behind()
    {
        var other = room.Join("other");
        var flooding = room.Join("flooding");
        var target = other.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        room.Run(0.2);
        // Ten calls of 2000 bytes in each hundredth of a second make about 2 MB a second. The loop
        // ends as soon as the relay has cut the line.
        for (int i = 0; i < 2000 && flooding.IsConnected; i++)
        {
            flooding.Call(target, "Spam", CallKeeping.None, new byte[2000]);
            if (i % 10 == 0)
                room.Run(0.01);
        }

        Assert.Contains("flooding: ConnectionLost", room.Heard);
        room.Run(0.5);
        Assert.Single(other.Room!.Players);
        other.Call(target, "Hit", CallKeeping.None);
        room.Run(0.5);
        Assert.Equal("Hit() by 1", ((RecordingHost)other.Objects!).Events[^1]);

        // Within the minute the same name is turned away. After the 60 seconds below it is let in
        // again.
        var again = room.Open("flooding");
        room.RunUntil(() => again.ConnectionState == ConnectionState.Disconnected);
        Assert.Equal("flooding: Disconnected", room.Heard[^1]);
        room.Run(60);
        room.Connect("flooding");
    }

    [Fact]
    public void Coming_back_again_and_again_refills_no_allowance()
    {
        for (int i = 0; i < 30 && !room.Heard.Contains("restless: ConnectFailed"); i++)
        {
            // The name stays the same while the client is new each time, so an allowance counted
            // for each connection would always be full.
            var client = room.Open("restless");
            room.RunUntil(() => client.IsConnected || client.ConnectionState == ConnectionState.Disconnected);
        }

        Assert.Contains("restless: ConnectFailed", room.Heard);
    }

    [Fact]
    public void A_table_counts_with_what_it_began_with_and_without_what_was_replaced()
    {
        var client = room.Connect("client");
        // Set before there is a room, and leaving 1000 bytes free. The 2000 bytes of "more" go
        // over that only if this first table was counted.
        client.LocalPlayer.SetCustomProperties(new PropertyTable { ["picture"] = new byte[Limits.TableBytes - 1000] });
        client.CreateRoom(TestRoom.Name, new RoomOptions(), TypedLobby.Default);
        room.RunUntil(() => client.InRoom);
        Write("more", 2000);
        Assert.DoesNotContain("more", client.LocalPlayer.CustomProperties.Keys);
        // The sizes run 900, 899, 898, 897, 896. Each fits into the free 1000 bytes, but two
        // together do not, so what is replaced must be taken off.
        for (int i = 0; i < 5; i++)
            Write("kit", 900 - i);
        // Shrinking the picture gives its place back, and the write refused before now succeeds.
        Write("picture", 10);
        Write("more", 2000);
        Assert.Equal(["kit", "more", "picture"], client.LocalPlayer.CustomProperties.Keys.Cast<string>().Order());

        void Write(string key, int bytes)
        {
            client.LocalPlayer.SetCustomProperties(new PropertyTable { [key] = new byte[bytes] });
            room.Run(0.5);
        }
    }

    /// <summary>Hits and new lives are kept calls too: no one player may fill the place for those of the others, also by coming again.</summary>
    [Fact]
    public void Who_fills_the_room_with_kept_calls_takes_no_place_from_the_others()
    {
        var other = room.Join("other");
        var greedy = room.Join("greedy");
        var soldier = other.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        room.Run(0.2);
        int kept = 0;
        for (int life = 0; life < 3 && greedy.InRoom; life++)
        {
            for (int i = 0; i < 30; i++)
            {
                // One call a second keeps clear of the flood limit, so that only the room for kept
                // calls can run out. Each life offers 30 times 20,000 bytes.
                greedy.Call(soldier, "Keep", CallKeeping.InRoom, new byte[20_000]);
                room.Run(1);
            }

            // Events is never cleared, so this counts over all lives so far.
            kept = ((RecordingHost)other.Objects!).Events.Count(e => e.StartsWith("Keep", StringComparison.Ordinal));
            greedy.LeaveRoom();
            room.RunUntil(() => !greedy.InRoom);
            greedy.JoinRoom(TestRoom.Name);
            room.RunUntil(() => greedy.InRoom);
        }

        // Of 90 calls offered, 10 to 14 came through, that is 200,000 to 280,000 bytes. Had each
        // life been given new room, there would be about three times as many.
        Assert.InRange(kept, 10, 14);
        other.Call(soldier, "Hit", CallKeeping.WithObject);
        room.Run(0.5);
        Assert.Equal("Hit() by 1", ((RecordingHost)other.Objects!).Events[^1]);

        // Small calls, 20 a second: whoever goes on after the place is used up loses the
        // connection in the end.
        for (int i = 0; i < 200 && greedy.InRoom; i++)
        {
            greedy.Call(soldier, "Keep", CallKeeping.InRoom, 1);
            room.Run(0.05);
        }

        Assert.Contains("greedy: ConnectionLost", room.Heard);
        Assert.True(other.InRoom);
        var late = room.Join("late");
        // The late player gets the soldier and the kept calls, hence more events than kept. The
        // calls have outlived the one who made them.
        room.RunUntil(() => ((RecordingHost)late.Objects!).Events.Count > kept);
    }

    [Fact]
    public void Nobody_chooses_how_much_the_others_log()
    {
        var client = room.Join("client");
        var sender = room.Join("sender");
        var soldier = client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        room.Run(0.5);
        // Joining may have logged something, and only the lines about unknown calls are to be
        // counted.
        room.Log.Clear();
        for (int i = 0; i < 150; i++)
            sender.Call(soldier, "Unknown", CallKeeping.None, i);
        room.Run(1);
        Assert.Equal(2 * 3, room.Log.Count);   // each of the two hears of the 1st, the 10th and the 100th
    }

    [Fact]
    public void The_relay_lets_pass_exactly_those_arguments_that_clients_can_read()
    {
        // The fixed seed gives the same damage in each run, so a failure can be repeated.
        var random = new Random(1);
        var writer = new WireWriter();
        // Many kinds of value, also nested, so that both ways through the bytes meet them.
        WireValue.WriteAll(writer, [null, true, (byte)1, 2, 3f, 4.0, "five", Vector3.One, new byte[3], new[] { true }, new[] { 1 }, new[] { 2f }, new[] { 3.0 },
            new[] { "a", "b" }, new[] { Vector3.One }, new object[] { 1, new PropertyTable { [1] = "one", ["two"] = new object[] { 2 } } }]);
        byte[] sound = writer.Written.ToArray();
        int readable = 0;
        for (int i = 0; i < 50_000; i++)
        {
            byte[] damaged = [.. sound];
            // None to three bytes are overwritten. Half of the new values are below 20, where they
            // more often pass for the mark of a kind, as 9 does for a table, and lead the readers
            // astray.
            for (int changes = random.Next(4); changes > 0; changes--)
                damaged[random.Next(damaged.Length)] = (byte)random.Next(random.Next(2) == 0 ? 20 : 256);
            var read = new WireReader(damaged);
            var skipped = new WireReader(damaged);
            WireValue.ReadAll(ref read, static _ => null);
            WireValue.SkipAll(ref skipped);
            // ReadAll builds the values and SkipAll only steps over them. If they disagreed, the
            // relay would pass on what clients cannot read, or refuse what they can.
            Assert.True(read.IsComplete == skipped.IsComplete, Convert.ToHexString(damaged));
            readable += read.IsComplete ? 1 : 0;
        }

        // Guards the test itself. About a quarter of the rounds, 12,500, change nothing and stay
        // readable, and enough of the others must break.
        Assert.InRange(readable, 10_000, 45_000);
    }

    [Fact]
    public void What_the_relay_would_take_for_an_attack_is_never_sent()
    {
        var client = room.Join("client");
        var soldier = client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        // Ends as the number 1 inside nine arrays, one in another.
        object nested = 1;
        for (int i = 0; i < 9; i++)
            nested = new object[] { nested };
        string longName = new('n', Limits.NameBytes + 1);

        Refuses(() => client.Call(soldier, longName, CallKeeping.None));
        Refuses(() => client.Call(soldier, "Deep", CallKeeping.None, nested));
        Refuses(() => client.Call(soldier, "Long", CallKeeping.None, new int[5000]));
        Refuses(() => client.Instantiate(longName, Vector3.Zero, Quaternion.Identity));
        Refuses(() => client.Room!.SetCustomProperties(new PropertyTable { ["winner"] = client.LocalPlayer }));
        Refuses(() => client.LocalPlayer.SetCustomProperties(new PropertyTable { [(byte)253] = "somebody else" }));
        Refuses(() => client.PlayerName = longName);
        // Joining and creating are tried from outside a room, so that nothing but the argument can
        // be the reason for a refusal.
        client.LeaveRoom();
        room.RunUntil(() => !client.InRoom);
        Refuses(() => client.JoinRoom(longName));
        Refuses(() => client.JoinRoom("room", new string[Limits.ExpectedUsers + 1]));
        Refuses(() => client.JoinRandomRoom(null, 0, MatchingMode.FillRoom, TypedLobby.Default, new string(' ', Limits.TextBytes + 1)));
        Refuses(() => client.CreateRoom("room", new RoomOptions { CustomRoomProperties = new PropertyTable { ["a"] = new byte[Limits.TableBytes] } }, TypedLobby.Default));
        // The relay still answers, so nothing refused above has cost the client its connection.
        Assert.Equal(RoomErrorCode.Ok, room.Ask(client, c => c.CreateRoom("another", new RoomOptions(), TypedLobby.Default)));

        // Assert.Throws wants exactly this type, so a class derived from ArgumentException would
        // fail the test.
        static void Refuses(Action send) => Assert.Throws<ArgumentException>(send);
    }

    [Fact]
    public void Small_messages_that_come_in_one_piece_count_one_by_one()
    {
        var flooding = room.Join("flooding");
        var soldier = flooding.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        // No time passes between the calls, so they leave together. Counted by the piece they
        // would be few, counted singly they are 4000, and the relay must end the connection.
        for (int i = 0; i < 4000; i++)
            flooding.Call(soldier, "", CallKeeping.None);
        room.RunUntil(() => !flooding.IsConnected);
    }

    [Fact]
    public void Tables_as_keys_of_tables_are_refused_before_they_fill_the_stack()
    {
        byte[] message = new byte[Limits.MessageBytes];
        // Each pair opens a table inside the key of the one before, so the depth is half of
        // MessageBytes. A reader that followed it down could overflow the stack, which ends the
        // whole process in .NET and not just the test.
        for (int i = 0; i < message.Length; i += 2)
            (message[i], message[i + 1]) = (1, 9);   // one entry, whose key is a table
        var reader = new WireReader(message);
        WireValue.ReadTable(ref reader);
        Assert.True(reader.Failed);
    }
}
