/*
 * Drives a real RpcConnection over loopback while each test plays the server by hand. Connect
 * makes a connection and Open joins it to a ScriptedLink, through which the test reads requests
 * and writes answers, events or raw bytes. EchoRemoteService makes the calls and NumberListener
 * records pushed events. Timeouts and heartbeats are stepped with a ManualClock, while Until waits
 * for work on other threads. The connections of a test share one log, so its line count covers
 * them all.
 */
using System.Collections.Concurrent;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;
using Quorvane.Services.Tests.Support;
using Xunit;

namespace Quorvane.Services.Tests.Rpc;

public sealed class RpcConnectionTests : IDisposable
{
    readonly RecordingLog log = new();
    readonly ScriptedServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public async Task A_thousand_calls_at_once_each_get_their_own_answer_whatever_the_order()
    {
        (RpcConnection connection, ScriptedLink link) = await Connect();
        var echo = new EchoRemoteService(connection);

        // Task.Run puts the calls on pool threads, so they also race each other to be sent and
        // arrive in no fixed order.
        Task<int>[] calls = [.. Enumerable.Range(0, 1000).Select(i => Task.Run(() => echo.Number(i)))];
        var requests = new List<RpcRequest>();
        while (requests.Count < calls.Length)
            requests.Add(await link.ReadRequest());
        // Answers go back in another order than the requests came. Since each one echoes its own
        // parameter, call i ends with i only if answers are matched by id.
        new Random(5).Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(requests));
        foreach (RpcRequest request in requests)
            await link.Answer(request, request.Params[0]);

        Assert.Equal(Enumerable.Range(0, 1000), await Until.Done(Task.WhenAll(calls)));
    }

    [Fact]
    public async Task Calls_end_as_the_server_answers_them()
    {
        (RpcConnection connection, ScriptedLink link) = await Connect();
        var echo = new EchoRemoteService(connection);

        Task<Vorn.Protobuf.Player?> none = echo.Player(null);
        RpcRequest request = await link.ReadRequest();
        Assert.Equal(("EchoRemoteService", "player", true), (request.Service, request.Method, request.Params.Single().IsNull));
        await link.Answer(request, new BinaryValue { IsNull = true });
        Assert.Null(await Until.Done(none));

        Task refused = echo.Nothing();
        // Code 404 surfaces as its own exception type, with Detail carried over.
        await link.Write(new ServerMessage { Response = new RpcResponse { Id = (await link.ReadRequest()).Id, Exception = new() { Code = 404, Detail = 7 } } });
        Assert.Equal(7, (await Assert.ThrowsAsync<RpcError404>(() => Until.Done(refused))).Detail);

        Task unknown = echo.Nothing();
        await link.Write(new ServerMessage { Response = new RpcResponse { Id = (await link.ReadRequest()).Id, Exception = new() } });
        // ThrowsAsync wants the exact type, so an error without a code must be a plain
        // RpcException with code 0, not one of its subclasses.
        Assert.Equal(0, (await Assert.ThrowsAsync<RpcException>(() => Until.Done(unknown))).Code);

        Task<int> empty = echo.Number(1);
        // An answer given no value is an error for a method that returns int, not a silent 0.
        await link.Answer(await link.ReadRequest());
        await Assert.ThrowsAsync<InvalidDataException>(() => Until.Done(empty));
    }

    [Fact]
    public async Task A_call_that_gets_no_answer_times_out_and_one_can_be_given_up()
    {
        var clock = new ManualClock();
        (RpcConnection connection, ScriptedLink link) = await Connect(clock);
        connection.RequestTimeoutMs = 5000;
        using var giveUp = new CancellationTokenSource();
        var echo = new EchoRemoteService(connection);

        Task late = echo.Nothing();
        Task givenUp = echo.Nothing(giveUp.Token);
        // Both requests are read before the clock moves, which proves that the calls are under
        // way. A call that began after Advance would start its five seconds too late and never
        // time out.
        await link.ReadRequest();
        await link.ReadRequest();
        await giveUp.CancelAsync();
        // ThrowsAny also accepts subclasses such as TaskCanceledException.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => Until.Done(givenUp));
        clock.Advance(TimeSpan.FromSeconds(5));

        var error = await Assert.ThrowsAsync<RpcTimeoutException>(() => Until.Done(late));
        Assert.Contains("EchoRemoteService.nothing", error.Message, StringComparison.Ordinal);
        // A timeout ends the one call and leaves the connection up.
        Assert.True(connection.IsConnected);
    }

    [Fact]
    public async Task A_server_that_falls_silent_is_noticed_once_within_20_seconds()
    {
        var clock = new ManualClock();
        (RpcConnection connection, ScriptedLink link) = await Connect(clock);
        int losses = 0;
        connection.ConnectionFailedEvent += () => Interlocked.Increment(ref losses);

        // Three rounds with a server that is alive: every ten seconds the client sends a
        // heartbeat, a four-byte length of 1 and then the byte 1, and gets the same back. Thirty
        // seconds pass without a loss because each reply starts the silence anew.
        for (int i = 0; i < 3; i++)
        {
            clock.Advance(TimeSpan.FromSeconds(10));
            Assert.Equal([0, 0, 0, 1, 1], await link.Read(5));
            await link.Write("00 00 00 01 01");
            // Sent after the sign of life, so once it is answered that has been read too.
            Task call = new EchoRemoteService(connection).Nothing();
            await link.Answer(await link.ReadRequest());
            await Until.Done(call);
        }

        // From here nothing is sent back. The first ten silent seconds bring one more heartbeat
        // and the connection holds; the next ten make it twenty and end it.
        clock.Advance(TimeSpan.FromSeconds(10));
        await link.Read(5);
        Assert.True(connection.IsConnected);
        clock.Advance(TimeSpan.FromSeconds(10));
        await Until.True(() => losses > 0, "the loss is noticed");
        // Another minute must not report the loss again, so the event count and the log both stay
        // at one.
        clock.Advance(TimeSpan.FromSeconds(60));

        Assert.Equal(ConnectionState.ConnectionFailed, connection.State);
        Assert.Equal(1, losses);
        Assert.Single(log.Lines);
    }

    [Fact]
    public async Task A_quick_reconnect_leaves_no_caller_waiting()
    {
        // How the fifty calls fall around the loss differs from run to run, so the race is
        // repeated.
        for (int round = 0; round < 20; round++)
        {
            (RpcConnection connection, ScriptedLink link) = await Connect();
            var echo = new EchoRemoteService(connection);
            Task<int>[] calls = [.. Enumerable.Range(0, 50).Select(i => Task.Run(() => echo.Number(i)))];
            // This request is never answered, so at least one call is in flight when the link
            // goes. That is why a faulted call can be demanded below.
            await link.ReadRequest();
            link.Dispose();
            await Until.True(() => !connection.IsConnected, "the loss is seen");

            // Calls that came late for the old connection go out over the new one.
            _ = AnswerAll(await Open(connection));
            // ContinueWith swallows how each call ended, so WhenAll reports only that none is left
            // hanging, whether it failed or was answered over the new link.
            Task ended = Task.WhenAll(calls.Select(call => call.ContinueWith(_ => { }, TaskScheduler.Default)));
            await Until.Done(ended);

            Assert.Contains(calls, call => call.IsFaulted);
            Assert.All(calls.Where(call => call.IsFaulted), call => Assert.IsType<RpcConnectionException>(call.Exception!.InnerException));
            Assert.Equal(7, await Until.Done(echo.Number(7)));
        }
    }

    [Fact]
    public async Task Events_wait_while_delivery_is_paused_and_then_come_in_order()
    {
        (RpcConnection connection, ScriptedLink link) = await Connect();
        var listener = new NumberListener();
        connection.DispatchEvents = false;
        for (int i = 0; i < 100; i++)
            await link.Write(Number(i));
        // This call is answered on the same link after the hundred events, so its end shows that
        // they have been read and are being held back, not still on their way.
        Task call = new EchoRemoteService(connection).Nothing();
        await link.Answer(await link.ReadRequest());
        await Until.Done(call);

        // The listener registers after the events arrived and still gets them, so they must be
        // matched to listeners on delivery, not on arrival.
        connection.RegisterListener(listener);
        Assert.Empty(listener.Received);
        connection.DispatchEvents = true;

        await Until.True(() => listener.Received.Count == 100, "all events came");
        Assert.Equal(Enumerable.Range(0, 100), listener.Received);
    }

    [Fact]
    public async Task A_bad_event_is_logged_and_the_next_one_comes()
    {
        (RpcConnection connection, ScriptedLink link) = await Connect();
        var listener = new NumberListener();
        connection.RegisterListener(listener);

        // The bad events lack their parameter, carry null for an int, make the listener throw, or
        // name a listener that isn't registered.
        await link.Write(new ServerMessage { Event = new EventResponse { Listener = "NumberListener", Event = "onNumber" } });
        await link.Write(new ServerMessage { Event = new EventResponse { Listener = "NumberListener", Event = "onNumber", Params = { new BinaryValue { IsNull = true } } } });
        await link.Write(Number(NumberListener.Unlucky));
        await link.Write(new ServerMessage { Event = new EventResponse { Listener = "Other", Event = "onNumber" } });
        await link.Write(Number(1));

        // Events come in order, so once the good one, sent last, has arrived, the bad ones have
        // been dealt with.
        await Until.True(() => !listener.Received.IsEmpty, "the good event came");
        Assert.Equal([1], listener.Received);
        // Four events fail to reach the queue, but three log lines are expected.
        Assert.Equal(3, log.Lines.Count);
    }

    [Fact]
    public async Task No_bytes_of_a_server_do_more_than_end_the_connection_with_one_line()
    {
        var random = new Random(11);
        byte[] valid = Frames.Encode(Number(5)).ToArray();
        // One connection serves all rounds, so each round also proves that the end of the previous
        // one left it able to connect again.
        var connection = new RpcConnection(log);
        for (int round = 0; round < 200; round++)
        {
            ScriptedLink link = await Open(connection);
            // Taken anew in each round, because the log keeps growing over all of them.
            int linesBefore = log.Lines.Count;
            Task<int> call = new EchoRemoteService(connection).Number(1);
            await link.ReadRequest();

            byte[] garbage = Garbage.Make(random, valid);
            await link.Write(garbage);
            // Closing the link ends the connection even where the garbage happens to be readable
            // or stops in the middle of a frame.
            link.Dispose();

            await Assert.ThrowsAsync<RpcConnectionException>(() => Until.Done(call));
            await Until.True(() => !connection.IsConnected, "the connection ended");
            await Until.True(() => log.Lines.Count > linesBefore, "a line tells why");
            // One for a frame that can't be read, one for the end.
            Assert.InRange(log.Lines.Count - linesBefore, 1, 2);
        }
    }

    [Fact]
    public async Task A_port_where_nobody_listens_is_an_error_with_its_address()
    {
        // The server held this port until now, so after Dispose nobody should listen there.
        // Dispose runs again when the test ends and has to bear the second call.
        int port = server.Port;
        server.Dispose();
        var connection = new RpcConnection(log);

        var error = await Assert.ThrowsAsync<RpcConnectionException>(() => connection.Connect("127.0.0.1", port));

        Assert.Contains($"127.0.0.1:{port}", error.Message, StringComparison.Ordinal);
        Assert.Equal(ConnectionState.ConnectionFailed, connection.State);
        await Assert.ThrowsAsync<RpcConnectionException>(() => new EchoRemoteService(connection).Nothing());
    }

    async Task<(RpcConnection Connection, ScriptedLink Link)> Connect(TimeProvider? clock = null)
    {
        var connection = new RpcConnection(log, clock);
        return (connection, await Open(connection));
    }

    async Task<ScriptedLink> Open(RpcConnection connection)
    {
        // Connect runs while the server accepts and is awaited afterwards, so a failure still
        // surfaces here and the returned link belongs to an established connection.
        Task connecting = connection.Connect("127.0.0.1", server.Port);
        ScriptedLink link = await server.Accept();
        await Until.Done(connecting);
        return link;
    }

    /// <summary>
    /// Echoes the first parameter of each request until the link ends or a read times out. It
    /// serves only methods with a parameter, since Params[0] throws on an empty list.
    /// </summary>
    static async Task AnswerAll(ScriptedLink link)
    {
        try
        {
            while (true)
            {
                RpcRequest request = await link.ReadRequest();
                await link.Answer(request, request.Params[0]);
            }
        }
        catch (System.Exception error) when (error is IOException or ObjectDisposedException or TimeoutException)
        {
            // The test closed the link.
        }
    }

    /// <summary>
    /// Builds the event a server would push. Its two names must match the attributes on
    /// INumberListener, or the event finds no listener.
    /// </summary>
    static ServerMessage Number(int number) => new()
    {
        Event = new EventResponse { Listener = "NumberListener", Event = "onNumber", Params = { ValueConverterFactory.CreateWriter(typeof(int)).WriteValue(number) } },
    };

    [RemoteEventListener("NumberListener")]
    interface INumberListener
    {
        [Event("onNumber")]
        void OnNumber(int number);
    }

    sealed class NumberListener : INumberListener
    {
        public const int Unlucky = -13;

        /// <summary>
        /// Concurrent because the test polls it while events are being delivered.
        /// </summary>
        public ConcurrentQueue<int> Received { get; } = new();

        public void OnNumber(int number)
        {
            // Throws before the number is queued, so Unlucky never shows up in Received.
            if (number == Unlucky)
                throw new InvalidOperationException("unlucky");
            Received.Enqueue(number);
        }
    }
}
