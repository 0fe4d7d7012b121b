/*
 * Drives one relay client through random play and notes broken expectations in Complaints. Step,
 * called once a frame, mends a cut line when due, receives, then either comes back from a lost
 * connection or acts, and sends last. Client callbacks lead from connecting into the shared room;
 * the IObjectHost methods take in calls and state updates and check them. wantsBack ties this
 * together: it decides whether ComeBack tries for the old place and whether JoinedRoom counts a
 * rejoin.
 */
using System.Numerics;
using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>
/// Somebody who does at random what players, their games and their lines do: joins, calls, writes, creates, destroys, loads a level for
/// seconds, leaves, loses the line, comes back, crashes.
/// </summary>
sealed class SimulatedUser : IObjectHost
{
    const string RoomName = "room";

    readonly MemoryRelay relay;
    readonly TimeProvider time;
    readonly Random random;
    readonly ILogger logger;
    readonly string name;
    readonly byte[] update = new byte[Limits.StreamBytes];

    MemoryLine line;
    /// <summary>
    /// The message switch stays off until this time; 0 lets the next Step turn it on.
    /// </summary>
    double busyUntil;
    double mendAt = double.PositiveInfinity;
    /// <summary>
    /// Part of the UserId, so raising it makes the user somebody else to the relay.
    /// </summary>
    int lives;
    /// <summary>
    /// Actor number from the last entry; a rejoin must bring the same one.
    /// </summary>
    int expectedNumber;
    bool wantsBack;

    public SimulatedUser(MemoryRelay relay, TimeProvider time, int seed, string name, ILogger logger)
    {
        this.relay = relay;
        this.time = time;
        this.name = name;
        this.logger = logger;
        random = new Random(seed);
        line = relay.CreateLine();
        Client = Start();
    }

    public RelayClient Client { get; private set; }

    /// <summary>Calls since the user entered last, replayed ones left out.</summary>
    public List<(int Id, int Sender, double Time)> Calls { get; } = [];

    /// <summary>Broken promises. The first one ends the simulation.</summary>
    public List<string> Complaints { get; } = [];

    public int StreamsRead { get; private set; }

    public int Rejoins { get; private set; }

    /// <summary>One frame.</summary>
    public void Step(double now, bool isActive)
    {
        if (now >= mendAt)
        {
            line.Mend();
            mendAt = double.PositiveInfinity;
        }

        // Comes before Receive, so that calls may arrive in the same frame in which the pause
        // ends.
        if (now >= busyUntil)
            Client.IsMessageQueueRunning = true;
        Client.Receive();
        if (Client.ConnectionState == ConnectionState.Disconnected)
            ComeBack();
        else if (isActive && Client.InRoom)
            Act(now);
        Client.Send();
    }

    /// <summary>Whatever was under way must come to an end now.</summary>
    public void Settle()
    {
        busyUntil = 0;
        line.Mend();
    }

    /// <summary>
    /// Each object gets a fresh instance, so if Return finds the flag already off, the same
    /// instance was given back twice.
    /// </summary>
    object? IObjectHost.Take(RelayObject created) => new SimulatedObject { IsOut = true };

    void IObjectHost.Return(RelayObject destroyed)
    {
        var instance = (SimulatedObject)destroyed.Instance!;
        Check(instance.IsOut, $"{destroyed} went back to the pool twice");
        instance.IsOut = false;
    }

    bool IObjectHost.Call(string method, object?[] arguments, MessageInfo info)
    {
        var target = (SimulatedObject)info.Object.Instance!;
        if (method != "Clear")
        {
            // Replayed calls change the state as well, since a newcomer must build from them what
            // the others already have.
            target.Apply((CallKeeping)(byte)arguments[0]!, (int)arguments[1]!);
        }
        else if (info.Sender is { IsMasterClient: true })
        {
            // A master who has just been replaced could not clear the kept calls either.
            target.Clear();
        }

        // Replays end here, because Calls is compared with what other users got live.
        if (info.IsReplay)
            return true;
        Check(Client.IsMessageQueueRunning, "a call came while the message switch was off");
        Check(Calls.Count == 0 || Calls[^1].Time <= info.Time, "server time went backwards");
        Calls.Add(((int)arguments[1]!, info.SenderActorNumber, info.Time));
        return true;
    }

    bool IObjectHost.WriteStream(RelayObject owned, out ReadOnlySpan<byte> written)
    {
        int length = random.Next(4) == 0 ? random.Next(Limits.StreamBytes + 1) : random.Next(300);
        // Each byte holds the length modulo 256, so 300 bytes are all 44, and ReadStream can work
        // out the same from what it gets. The span lies in update, which the next WriteStream
        // overwrites.
        update.AsSpan(0, length).Fill((byte)length);
        written = update.AsSpan(0, length);
        return true;
    }

    void IObjectHost.ReadStream(RelayObject changed, ReadOnlySpan<byte> read, double at)
    {
        // If only 200 of 300 bytes came, their value 44 would not match 200 and the check would
        // fail. An empty update passes.
        Check(!read.ContainsAnyExcept((byte)read.Length), $"a state update of {read.Length} bytes came in pieces");
        Check(!changed.IsMine, "an own state update came back");
        StreamsRead++;
    }

    RelayClient Start()
    {
        var client = new RelayClient(line, time, logger) { UserId = $"{name}.{lives}", PlayerName = name, Objects = this };
        // The callback is bound to this client and not to the Client property, which is set only
        // after Start returns.
        client.Callback = (kind, values) => OnCallback(client, kind, values);
        client.Connect("memory", RelayServerOptions.DefaultPort, "", "1");
        return client;
    }

    void ComeBack()
    {
        // wantsBack stays true when the attempt starts, so that JoinedRoom can check the number
        // and count the rejoin.
        if (wantsBack && Client.ReconnectAndRejoin())
            return;
        wantsBack = false;   // there is no place to go back to: the user had left the room just before
        Client.Connect("memory", RelayServerOptions.DefaultPort, "", "1");
    }

    void OnCallback(RelayClient client, RelayCallback kind, object?[]? values)
    {
        switch (kind)
        {
            case RelayCallback.ConnectedToMaster:
                var options = new RoomOptions { MaxPlayers = 20, PublishUserId = true, PlayerTimeToLiveMilliseconds = 10_000 };
                client.JoinOrCreateRoom(RoomName, options, TypedLobby.Default);
                break;
            case RelayCallback.JoinedRoom:
                Calls.Clear();
                if (wantsBack)
                {
                    Rejoins++;
                    Check(client.LocalPlayer.ActorNumber == expectedNumber, "the place had another number after a rejoin");
                }

                wantsBack = false;
                expectedNumber = client.LocalPlayer.ActorNumber;
                // Picks group 1 or 2, while Act gives its objects groups 0 to 2.
                client.SetInterestGroups(null, [(byte)random.Next(1, 3)]);
                break;
            case RelayCallback.JoinRoomFailed:
                // The place is gone, or an old one of this user is still held: they come as somebody else.
                wantsBack = false;
                client.UserId = $"{name}.{++lives}";
                // A later Step finds the client disconnected, and ComeBack connects it under the
                // new UserId.
                client.Disconnect();
                break;
            case RelayCallback.ConnectionLost:
                // Four times in five they try for their old place; otherwise they connect anew.
                wantsBack = random.Next(5) > 0;
                break;
            case RelayCallback.PlayerLeft:
                Check(!client.Room!.Players.Contains((RelayPlayer)values![0]!), "a player who left was still in the list");
                break;
        }
    }

    void Act(double now)
    {
        // One roll a frame: 60 of 1500 means a call in 4% of the frames, about two a second at 20
        // ms. Rolls from 163 on do nothing. Cases are tried in order, so a roll of 140 while there
        // are no objects fails both guards and lands in the case below 157.
        switch (random.Next(1500))
        {
            case < 60:
                CallSomething();
                break;
            case < 90:
                WriteOwnProperties();
                break;
            case < 110:
                Client.Room!.SetCustomProperties(RandomTable());
                break;
            case < 130:
                if (Client.Instantiate("own", new Vector3(random.Next(9)), Quaternion.Identity, [random.Next(), name]) is { } own)
                {
                    own.StreamEnabled = random.Next(4) == 0;
                    own.Group = (byte)random.Next(3);
                }

                break;
            case < 135:
                Client.InstantiateRoomObject("room", Vector3.Zero, Quaternion.Identity);
                break;
            case < 150 when Client.AllObjects.Count > 0:
                Client.Destroy(Client.AllObjects[random.Next(Client.AllObjects.Count)]);
                break;
            case < 154 when Client.AllObjects.Count > 0:
                var cleared = Client.AllObjects[random.Next(Client.AllObjects.Count)];
                // Clear goes out only if the kept calls were removed. It carries a byte and a
                // number like Add, because Call reads the second argument of both.
                if (Client.RemoveKeptCalls(cleared))
                    Client.Call(cleared, "Clear", CallKeeping.None, (byte)0, random.Next());
                break;
            case < 157:
                Client.IsMessageQueueRunning = false;
                busyUntil = now + random.NextDouble() * 6;
                break;
            case < 159:
                line.Cut();
                // Up to 12 s, longer than the 10 s set as the players' time to live in the room
                // options, so a cut can outlast the place.
                mendAt = now + random.NextDouble() * 12;
                break;
            case 159:
                Client.LeaveRoom();
                break;
            case 160:
                // A disconnect on purpose with the wish to return, so ComeBack tries a rejoin
                // first.
                wantsBack = true;
                Client.Disconnect();
                break;
            case 161:
                Crash();
                break;
            case 162 when random.Next(3) == 0:
                Client.RemovePlayer(Client.Room!.Players[random.Next(Client.Room.Players.Count)]);
                break;
        }
    }

    void CallSomething()
    {
        if (Client.AllObjects.Count == 0)
            return;
        var keeping = (CallKeeping)random.Next(3);
        // The keeping also travels as an argument, because the receiver's Apply picks the state to
        // change by it. The random number is both the value for that state and the Id in Calls.
        Client.Call(Client.AllObjects[random.Next(Client.AllObjects.Count)], "Add", keeping, (byte)keeping, random.Next());
    }

    void WriteOwnProperties()
    {
        var changes = RandomTable();
        if (!Client.LocalPlayer.SetCustomProperties(changes))
            return;
        // A null in the table must read back as null, which GetValueOrDefault also gives for a key
        // that is gone.
        foreach (var (key, value) in changes)
            Check(WireValue.AreSame(Client.LocalPlayer.CustomProperties.GetValueOrDefault(key), value), "an own write did not show at once");
    }

    PropertyTable RandomTable()
    {
        var table = new PropertyTable();
        // One to three writes to six possible keys; a key drawn twice keeps the later value. With
        // so few keys, users often overwrite each other's room properties.
        for (int i = random.Next(1, 4); i > 0; i--)
        {
            table[$"key{random.Next(6)}"] = random.Next(6) switch
            {
                0 => null,
                1 => (byte)random.Next(256),
                2 => random.NextDouble(),
                3 => new PropertyTable { [random.Next()] = "nested", [(byte)7] = true },
                4 => new int[random.Next(4)],
                _ => random.Next(),
            };
        }

        return table;
    }

    void Crash()
    {
        // The pause, the mending time and the calls belong to the old life and are reset. Start
        // comes last, as it reads the new line and the raised lives.
        line.Crash();
        line = relay.CreateLine();
        lives++;
        wantsBack = false;
        busyUntil = 0;
        mendAt = double.PositiveInfinity;
        Calls.Clear();
        Client = Start();
    }

    void Check(bool isKept, string complaint)
    {
        if (!isKept)
            Complaints.Add($"{name}: {complaint}");
    }
}
