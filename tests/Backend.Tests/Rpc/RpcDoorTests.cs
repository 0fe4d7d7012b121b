/*
 * Tests an RpcDoor through real sockets: signing in, answers and error codes, pushed events,
 * limits, timeouts, broken input and encryption. Open starts a door with a few small handlers and
 * records who leaves it, Connect makes a client connection, and TestRemoteService calls the
 * handlers over that connection. A connection has to send a handshake before the other handlers
 * will serve it. What happens on the other side of a connection is seen only after a while, so the
 * tests poll for it with Until, and those about waiting times move a ManualClock instead of
 * sleeping.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using Google.Protobuf;
using Quorvane.Backend.Rpc;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Backend.Tests.Rpc;

public sealed class RpcDoorTests : IAsyncLifetime
{
    readonly RecordingLog log = new();
    readonly RecordingLog clientLog = new();
    /// <summary>
    /// Filled by Open and closed in DisposeAsync. One test closes its first door itself, so closing
    /// a door twice has to be harmless.
    /// </summary>
    readonly List<RpcDoor> doors = [];
    /// <summary>
    /// The ids of the players that PlayerLeft has reported, in that order. It is a concurrent queue
    /// because a door may add to it while a test is polling it.
    /// </summary>
    readonly ConcurrentQueue<string> left = new();

    public ValueTask InitializeAsync() => ValueTask.CompletedTask;

    public async ValueTask DisposeAsync()
    {
        foreach (RpcDoor door in doors)
            await door.DisposeAsync();
    }

    [Fact]
    public async Task Calls_reach_their_handlers_and_come_back_with_results_or_codes()
    {
        RpcDoor door = Open();
        var test = new TestRemoteService(await Connect(door));

        // Before the handshake a method that doesn't exist gets the same 401 as one that does. The
        // 404 appears only after signing in.
        await Assert.ThrowsAsync<RpcError401>(() => test.Half(8));
        await Assert.ThrowsAsync<RpcError401>(() => test.Missing());
        await test.Handshake("anna");

        Assert.Equal(4, await test.Half(8));
        Assert.Equal(["anna", "Friend"], await test.Describe(RelationshipStatus.Friend));
        await Assert.ThrowsAsync<RpcError404>(() => test.Missing());
        // No status has the number 99. The handler has no check for that and would return "99" as
        // text, so the 400 comes from the door before the handler runs.
        await Assert.ThrowsAsync<RpcError400>(() => test.Describe((RelationshipStatus)99));
        await Assert.ThrowsAsync<RpcError400>(() => test.Handshake(null!));
        // An error that a handler throws on purpose keeps its code and its detail on the way to
        // the client.
        Assert.Equal(9, (await Assert.ThrowsAsync<RpcError5005>(() => test.Half(-1))).Detail);
        // None of the refusals so far is worth a line in the log. The unexpected exception behind
        // Half(0) is: the client gets a plain 500 and the log gets one line.
        Assert.Empty(log.Lines);
        await Assert.ThrowsAsync<RpcError500>(() => test.Half(0));
        Assert.Single(log.Lines);
    }

    [Fact]
    public async Task Two_doors_never_share_a_port()
    {
        RpcDoor door = Open();
        // Not made by Open, which would start it at once: here the start itself has to fail.
        await using var second = new RpcDoor(new RpcDoorSettings { Port = door.Port }, log);

        var error = Assert.Throws<SocketException>(second.Start);

        Assert.Equal(SocketError.AddressAlreadyInUse, error.SocketErrorCode);
    }

    [Fact]
    public async Task What_a_request_pushes_arrives_before_its_answer()
    {
        RpcDoor door = Open();
        RpcConnection connection = await Connect(door);
        var test = new TestRemoteService(connection);
        var listener = new GreetingListener();
        connection.RegisterListener(listener);
        await test.Handshake("anna");

        for (int i = 1; i <= 100; i++)
        {
            await test.Greet("anna");
            // The event's thread may be a moment behind, but the event itself was there first.
            await Until.Done(connection.CatchUpWithEvents());
            // Exactly i: a lost event would make it smaller, a doubled one larger.
            Assert.Equal(i, listener.Greetings);
        }
    }

    [Fact]
    public async Task A_newer_connection_of_a_player_replaces_the_older()
    {
        RpcDoor door = Open();
        RpcConnection first = await Connect(door);
        await new TestRemoteService(first).Handshake("anna");
        RpcConnection second = await Connect(door);
        await new TestRemoteService(second).Handshake("anna");

        await Until.True(() => !first.IsConnected, "the first connection is closed");
        await Until.True(() => clientLog.Lines.Any(line => line.Contains("signed in somewhere else", StringComparison.Ordinal)), "it hears why");
        Assert.True(door.IsOnline("anna"));
        Assert.Equal(2, await new TestRemoteService(second).Half(4));
        // Being replaced is not leaving, for anna is still online through the second connection.
        // Only when that one ends is she reported, and just once.
        Assert.Empty(left);

        await second.Disconnect();
        await Until.True(() => !left.IsEmpty, "the leaving is noticed");
        Assert.Equal(["anna"], left);
        Assert.False(door.IsOnline("anna"));
    }

    [Fact]
    public async Task A_client_that_falls_silent_or_never_signs_in_is_let_go()
    {
        var clock = new ManualClock();
        RpcDoor door = Open(clock: clock);
        RpcConnection anna = await Connect(door);
        await new TestRemoteService(anna).Handshake("anna");

        // Twenty seconds without a sign from her are still tolerated. After that the clock goes on
        // in steps of five seconds until the door reports her as gone.
        clock.Advance(TimeSpan.FromSeconds(20));
        Assert.True(door.IsOnline("anna"));
        await Until.True(
            () =>
            {
                clock.Advance(TimeSpan.FromSeconds(5));
                return !left.IsEmpty;
            },
            "anna has left");
        Assert.Contains("silent", Assert.Single(log.Lines), StringComparison.Ordinal);

        RpcConnection stranger = await Connect(door);
        // The stranger sends a call at each step, so it is not silence that ends this connection
        // but the missing handshake.
        await Until.True(
            () =>
            {
                Assert.True(SocketCanSend(stranger));
                clock.Advance(TimeSpan.FromSeconds(1));
                return !stranger.IsConnected;
            },
            "the stranger is let go");

        static bool SocketCanSend(RpcConnection connection)
        {
            // Nobody waits for this call. Reading its exception in the continuation marks it as
            // observed, as the call fails either with 401 or with the end of the connection.
            _ = new TestRemoteService(connection).Missing().ContinueWith(call => call.Exception, TaskScheduler.Default);
            return true;
        }
    }

    [Fact]
    public async Task No_bytes_of_a_client_do_more_than_end_its_own_connection_with_one_line()
    {
        RpcDoor door = Open();
        var good = new TestRemoteService(await Connect(door));
        await good.Handshake("anna");
        var random = new Random(3);
        // A well-formed handshake, handed to Garbage.Make together with the random numbers as
        // material for the broken messages.
        byte[] valid = Frames.Encode(new RpcRequest
        {
            Id = "1", Service = "TestRemoteService", Method = "handshake", Params = { new BinaryValue { Value = ByteString.CopyFrom(10, 1, 97) } },
        }).ToArray();

        for (int round = 0; round < 300; round++)
        {
            int linesBefore = log.Lines.Count;
            using var client = new TcpClient();
            await client.ConnectAsync(IPAddress.Loopback, door.Port);
            byte[] garbage = Garbage.Make(random, valid);
            NetworkStream stream = client.GetStream();
            try
            {
                await stream.WriteAsync(garbage);
                // Ends only the sending direction. The door sees that nothing more will come,
                // while its answers can still be read until a read returns 0 bytes.
                client.Client.Shutdown(SocketShutdown.Send);
                byte[] answers = new byte[4096];
                while (await Until.Done(stream.ReadAsync(answers).AsTask()) > 0)
                {
                    // Refusals and signs of life; the end of them is the end of the connection.
                }
            }
            catch (IOException)
            {
                // Closed while it was still being written to.
            }

            // The rounds run one after another, so a new line belongs to the connection of this
            // round.
            Assert.InRange(log.Lines.Count - linesBefore, 0, 1);
        }

        // The player who signed in before the 300 broken connections is still served.
        Assert.Equal(4, await good.Half(8));
    }

    [Fact]
    public async Task Long_messages_are_taken_only_from_players_and_where_they_belong()
    {
        RpcDoor door = Open();
        var test = new TestRemoteService(await Connect(door));

        // Before signing in, a message of this length costs the whole connection, not just an
        // error code, so the test needs a new one afterwards.
        await Assert.ThrowsAsync<RpcConnectionException>(() => test.Handshake(new string('x', 100_000)));

        test = new TestRemoteService(await Connect(door));
        await test.Handshake("anna");
        Assert.Equal(1_000_000, await test.Length(new string('x', 1_000_000)));
        // The handler of "length" was registered with mostBytes of 2,000,000. One million
        // characters fit; three million are refused with a code, and the connection has already
        // shown that it takes long messages from a player.
        await Assert.ThrowsAsync<RpcError400>(() => test.Length(new string('x', 3_000_000)));
    }

    [Fact]
    public async Task Who_has_asked_too_much_waits_on_a_new_connection_too()
    {
        TimeSpan soon = TimeSpan.FromHours(1);   // all other waits take days
        var clock = new ManualClock();
        // One request per second with a burst of 30 is soon used up, as the clock stands still.
        // The long silence keeps the door from dropping anyone while the test moves the clock.
        RpcDoor door = Open(new RpcDoorSettings { Port = 0, RequestsPerSecond = 1, RequestBurst = 30, Silence = TimeSpan.FromDays(40) }, clock);
        var test = new TestRemoteService(await Connect(door));
        await test.Handshake("anna");
        Task<int> call = test.Half(4);
        // Counts the answered calls. At most 30 may be answered; the next one has to wait, which
        // ends the loop.
        for (int asked = 1; await IsAnswered(call); asked++)
        {
            Assert.InRange(asked, 1, 30);
            call = test.Half(4);
        }

        test = new TestRemoteService(await Connect(door));
        await test.Handshake("anna");
        // The call left waiting on the old connection is also a wait on this clock. As long as it
        // is there, IsAnswered would take it for the wait of the new call.
        await Until.True(() => !clock.IsAwaited(soon), "the old connection has ended");
        call = test.Half(4);
        // A new connection brings no new allowance for the same player.
        Assert.False(await IsAnswered(call));
        await Until.True(
            () =>
            {
                clock.Advance(TimeSpan.FromSeconds(1));
                return call.IsCompleted;
            },
            "the allowance is back");
        Assert.Equal(2, await call);

        // A request that has to wait does so by the clock.
        async Task<bool> IsAnswered(Task call)
        {
            // Returns as soon as either outcome is certain, so a call that has to wait is
            // recognised without letting real time pass.
            await Until.True(() => call.IsCompleted || clock.IsAwaited(soon), "an answer, or a wait for it");
            return call.IsCompletedSuccessfully;
        }
    }

    [Fact]
    public async Task Other_machines_get_an_encrypted_line_to_the_server_they_know()
    {
        // A connection through such an address counts as one from another machine, though both
        // ends are here. Without one the test is skipped.
        IPAddress? address = NetworkInterface.GetAllNetworkInterfaces()
            .SelectMany(card => card.GetIPProperties().UnicastAddresses)
            .Select(own => own.Address)
            .FirstOrDefault(own => own.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(own));
        Assert.SkipWhen(address is null, "This machine has no address but loopback.");
        string host = address!.ToString();
        DirectoryInfo folder = Directory.CreateTempSubdirectory("door");
        string certificateFile = Path.Join(folder.FullName, "server.pfx");
        var known = new KnownServers(Path.Join(folder.FullName, "known-servers"), clientLog);

        RpcDoor door = Open(new RpcDoorSettings { Port = 0, Certificate = ServerCertificate.LoadOrCreate(certificateFile) });
        // The first contact with a host and port is accepted and its certificate remembered.
        // Without a check, as in the next call, the server's own certificate is not accepted.
        await ConnectSecurely(known.CheckOf);
        await Assert.ThrowsAsync<RpcConnectionException>(() => ConnectSecurely(null));
        int port = door.Port;

        // Another server on the same machine, with a certificate of its own.
        File.Delete(certificateFile);
        door = Open(new RpcDoorSettings { Port = 0, Certificate = ServerCertificate.LoadOrCreate(certificateFile) });
        // The new door has another port, so it counts as a server not met before. The second
        // connection then meets the certificate remembered from the first.
        await ConnectSecurely(known.CheckOf);
        await ConnectSecurely(known.CheckOf);

        // The first one seems to be back, but isn't.
        await doors[0].DisposeAsync();
        // The old port with the new certificate: what is remembered for this host and port no
        // longer matches, so the connection is refused.
        door = Open(new RpcDoorSettings { Port = port, Certificate = ServerCertificate.LoadOrCreate(certificateFile) });
        await Assert.ThrowsAsync<RpcConnectionException>(() => ConnectSecurely(known.CheckOf));
        // After such a refusal FindTrust returns an action that accepts the new certificate. Once
        // that is done there is nothing left to accept, and it returns null.
        known.FindTrust(host, port)!();   // its player knows that it was set up anew
        await ConnectSecurely(known.CheckOf);
        Assert.Null(known.FindTrust(host, port));
        folder.Delete(recursive: true);

        async Task ConnectSecurely(Func<string, int, RemoteCertificateValidationCallback>? check)
        {
            var connection = new RpcConnection(clientLog) { CertificateCheck = check };
            // Uses the variable of the test, so it goes to whichever door was opened last.
            await connection.Connect(host, door.Port);
            var test = new TestRemoteService(connection);
            await test.Handshake("anna");
            Assert.Equal(4, await test.Half(8));
        }
    }

    /// <summary>
    /// Starts a door that DisposeAsync will close. With port 0 the system picks a free port, which
    /// door.Port then tells, so tests don't get in each other's way. The handlers are registered
    /// before the start, so that no client finds them missing.
    /// </summary>
    RpcDoor Open(RpcDoorSettings? settings = null, TimeProvider? clock = null)
    {
        var door = new RpcDoor(settings ?? new RpcDoorSettings { Port = 0 }, log, clock);
        doors.Add(door);
        door.PlayerLeft += left.Enqueue;
        // The ticket is taken as the player's id without any check, so tests sign in under a name
        // of their choice.
        door.HandleBeforeSignIn("TestRemoteService", "handshake", (RpcClient client, string ticket) => client.SignIn(ticket));
        // One handler for three outcomes: a negative number is refused with a known error, 0 fails
        // unexpectedly, and any other number is halved.
        door.Handle("TestRemoteService", "half", (int number) => number switch
        {
            < 0 => throw new RpcError5005 { Detail = 9 },
            0 => throw new InvalidOperationException("a fault of the server"),
            _ => Task.FromResult(number / 2),
        });
        door.Handle("TestRemoteService", "describe", (RpcClient client, RelationshipStatus status) => new[] { client.PlayerId, status.ToString() });
        door.Handle("TestRemoteService", "length", (string text) => text.Length, mostBytes: 2_000_000);
        // Pushes before it returns, which is what the test about the order of events and answers
        // relies on.
        door.Handle("TestRemoteService", "greet", (string playerId) => door.Push([playerId], "GreetingListener", "onGreeting", []));
        door.Start();
        return door;
    }

    /// <summary>
    /// Only connects. The caller still has to send the handshake.
    /// </summary>
    async Task<RpcConnection> Connect(RpcDoor door)
    {
        var connection = new RpcConnection(clientLog);
        await connection.Connect("localhost", door.Port);
        return connection;
    }

    /// <summary>
    /// The client's side of the handlers in Open. Service and method names have to match those
    /// registered there, except "missing", which has no handler on purpose.
    /// </summary>
    [RemoteService("TestRemoteService")]
    sealed class TestRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
    {
        [RemoteMethod("handshake")]
        public Task Handshake(string ticket) => Invoke([ticket], default);

        [RemoteMethod("half")]
        public Task<int> Half(int number) => Invoke<int>([number], default);

        [RemoteMethod("describe")]
        public Task<string[]> Describe(RelationshipStatus status) => Invoke<string[]>([status], default);

        [RemoteMethod("length")]
        public Task<int> Length(string text) => Invoke<int>([text], default);

        [RemoteMethod("greet")]
        public Task Greet(string playerId) => Invoke([playerId], default);

        [RemoteMethod("missing")]
        public Task Missing() => Invoke([], default);
    }

    /// <summary>
    /// Counts events that arrive on another thread than the one the test reads from, hence the
    /// interlocked increment and the volatile read.
    /// </summary>
    [RemoteEventListener("GreetingListener")]
    sealed class GreetingListener
    {
        int greetings;

        public int Greetings => Volatile.Read(ref greetings);

        [Event("onGreeting")]
        public void OnGreeting() => Interlocked.Increment(ref greetings);
    }
}
