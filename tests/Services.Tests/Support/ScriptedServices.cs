/*
 * Plays the services server in tests. Listen accepts connections and starts Serve for each one;
 * Serve reads frames and hands each request to Respond, which records it, looks up the answer
 * scripted for its method and sends the response. Push sends events through the same Send. The
 * connection accepted last is kept in a field, and whatever is sent goes there, even the answer to
 * a call that came over an earlier one.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;

namespace Quorvane.Services.Tests.Support;

/// <summary>
/// A services server that answers as the test says, over a real connection with real messages. Without a script a call
/// gets an empty answer of its type, so a sign-in succeeds with an empty account.
/// </summary>
sealed class ScriptedServices : IAsyncDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    /// <summary>
    /// One answer per method: a later Answer for the same name replaces the earlier one, also in
    /// the middle of a test and for the defaults set in the constructor.
    /// </summary>
    readonly ConcurrentDictionary<string, Func<RemoteCall, Task<object?>>> answers = new();
    readonly ConcurrentQueue<RemoteCall> calls = new();
    /// <summary>
    /// Responses and pushed events are sent from several tasks at once; one writer at a time keeps
    /// their frames from mixing.
    /// </summary>
    readonly SemaphoreSlim sending = new(1);
    volatile TcpClient? client;

    public ScriptedServices()
    {
        listener.Start();
        Answer("auth", "ticket");
        Answer("getPlayer", new Vorn.Protobuf.Player { Id = "me", Name = "Me", Status = new Vorn.Protobuf.PlayerStatus() });
        _ = Listen();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Answer(string method, object? result) => Answer(method, _ => result);

    public void Answer(string method, Func<RemoteCall, object?> answer) =>
        Answer(method, call => Task.FromResult(answer(call)));

    /// <summary>An <see cref="RpcException"/> becomes a refusal with its code.</summary>
    public void Answer(string method, Func<RemoteCall, Task<object?>> answer) => answers[method] = answer;

    public RemoteCall[] Calls(string method) => [.. calls.Where(call => call.Method == method)];

    /// <summary>
    /// Needs a client that has connected, as there is nothing to send on before.
    /// </summary>
    public Task Push(string listenerName, string eventName, params object?[] arguments)
    {
        var message = new EventResponse { Listener = listenerName, Event = eventName };
        message.Params.AddRange(arguments.Select(Write));
        return Send(new ServerMessage { Event = message });
    }

    /// <summary>Ends the connection like a network that breaks.</summary>
    public void Drop() => client?.Dispose();

    public ValueTask DisposeAsync()
    {
        // The listener closes first, so a client that notices the drop cannot connect again.
        // Closing it also makes the pending accept throw, which ends Listen.
        listener.Dispose();
        Drop();
        return ValueTask.CompletedTask;
    }

    async Task Listen()
    {
        try
        {
            while (true)
            {
                TcpClient accepted = await listener.AcceptTcpClientAsync();
                client = accepted;
                _ = Serve(accepted);
            }
        }
        catch (System.Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    async Task Serve(TcpClient accepted)
    {
        try
        {
            var reader = new FrameReader(accepted.GetStream(), Frames.MaxLength);
            while (await reader.Read(CancellationToken.None) is { } payload)
            {
                // The response is not awaited, so a call whose scripted task is held back by the
                // test does not keep later calls from being served.
                if (Frames.IsMessage(payload))
                    _ = Respond(new RemoteCall(RpcRequest.Parser.ParseFrom(payload.Span)));
            }
        }
        catch (System.Exception error) when (error is IOException or ObjectDisposedException)
        {
            // The client left, or the test dropped it.
        }
    }

    async Task Respond(RemoteCall call)
    {
        // Recorded before the answer is worked out, so a test can see in Calls that a call has
        // arrived while its answer is still pending.
        calls.Enqueue(call);
        var response = new RpcResponse { Id = call.Request.Id };
        try
        {
            // A method without a script gets a value with nothing set, whereas a script that
            // returns null gets one marked IsNull.
            response.Result = answers.TryGetValue(call.Method, out Func<RemoteCall, Task<object?>>? answer)
                ? Write(await answer(call))
                : new BinaryValue();
        }
        catch (RpcException refusal)
        {
            response.Exception = new RpcSupport.Protobuf.Exception { Code = refusal.Code, Detail = refusal.Detail };
        }

        await Send(new ServerMessage { Response = response });
    }

    async Task Send(ServerMessage message)
    {
        await sending.WaitAsync();
        try
        {
            // GetStream throws InvalidOperationException when the socket is no longer connected,
            // which counts as a client that left.
            await client!.GetStream().WriteAsync(Frames.Encode(message));
        }
        catch (System.Exception error) when (error is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The client left, or the test dropped it.
        }
        finally
        {
            sending.Release();
        }
    }

    /// <summary>
    /// The writer is chosen by the runtime type of the value, so a script must return the very type
    /// that the call is declared to give, such as an array of messages for a list.
    /// </summary>
    static BinaryValue Write(object? value) => value is null
        ? new BinaryValue { IsNull = true }
        : ValueConverterFactory.CreateWriter(value.GetType()).WriteValue(value);
}
