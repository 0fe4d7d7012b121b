using System.Net.Sockets;
using Microsoft.Extensions.Logging;

namespace Quorvane.RpcSupport;

/// <summary>
/// One connection from its opening to its end, with everything that ends with it: queues, waiting calls, event listeners.
/// A new connection gets a new link, so nothing of an old one can come back to life.
/// </summary>
sealed class RpcLink(string server, Socket socket, Stream stream, TimeSpan heartbeatInterval, TimeProvider time, ILogger log)
{
    const long MostWaitingBytes = 64 << 20;

    readonly CancellationTokenSource ending = new();
    readonly PendingCalls calls = new();
    readonly FrameReader reader = new(stream, Frames.MaxLength);
    readonly FrameWriter writer = new(frame => stream.WriteAsync(frame), MostWaitingBytes);
    readonly PeriodicTimer heartbeat = new(heartbeatInterval, time);
    int state = (int)ConnectionState.Connected;
    bool complained;

    public ConnectionState State => (ConnectionState)Volatile.Read(ref state);

    public EventDispatcher Events { get; } = new(log);

    /// <summary>Complete when no loop of this link runs any longer, an event handler included.</summary>
    public Task Finished { get; private set; } = Task.CompletedTask;

    public void Start() => Finished = Task.WhenAll(Run(writer.Watch), Run(Receive), Run(Events.Run), Run(StayAlive));

    public Task<Protobuf.RpcResponse> Send(Protobuf.RpcRequest request)
    {
        ReadOnlyMemory<byte> frame = Frames.Encode(request);
        if (frame.Length > Frames.MaxRequestLength)
            throw new ArgumentException($"{request.Service}.{request.Method} would send {frame.Length} bytes; {Frames.MaxRequestLength} are allowed.");

        Task<Protobuf.RpcResponse> answer = calls.Add(request.Id);
        if (!writer.TryAdd(frame))
            Fail(new IOException("the server no longer reads"));
        return answer;
    }

    public void Forget(string requestId) => calls.Remove(requestId);

    /// <returns>False when the link had ended already.</returns>
    public bool Close() => End(ConnectionState.Disconnected);

    async Task Run(Func<CancellationToken, Task> loop)
    {
        await Task.Yield();
        try
        {
            await loop(ending.Token);
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }

    void Fail(Exception error)
    {
        if (End(ConnectionState.ConnectionFailed))
            log.LogWarning("The connection to {Server} is lost: {Reason}", server, error.Message);
    }

    bool End(ConnectionState reason)
    {
        if (Interlocked.CompareExchange(ref state, (int)reason, (int)ConnectionState.Connected) != (int)ConnectionState.Connected)
            return false;

        // Calls first: an event handler may wait for one of them, and the link isn't finished before the handler is.
        calls.Close();
        ending.Cancel();
        heartbeat.Dispose();
        stream.Dispose();
        socket.Dispose();
        return true;
    }

    async Task Receive(CancellationToken cancellation)
    {
        while (await reader.Read(cancellation) is { } payload)
        {
            if (Frames.IsMessage(payload))
                Handle(payload);
        }

        throw new IOException("the server closed it");
    }

    void Handle(ReadOnlyMemory<byte> payload)
    {
        Protobuf.ServerMessage message;
        try
        {
            message = Messages.ParseFrom(payload.Span);
        }
        catch (Google.Protobuf.InvalidProtocolBufferException error)
        {
            Complain(error.Message);
            return;
        }

        if (message.Response is { Id: "", Exception.Code: Frames.ReplacedCode })
            Fail(new IOException("the player has signed in somewhere else"));
        else if (message.Response is { } response)
            calls.Answer(response);
        else if (message.Event is { } raised)
            Events.Enqueue(raised);
        else
            Complain("It holds neither an answer nor an event.");
    }

    /// <summary>The frames around a bad one are still good. Only the first is worth a line, or a bad server fills the log.</summary>
    void Complain(string reason)
    {
        log.Log(complained ? LogLevel.Debug : LogLevel.Error, "{Server} sent a message that can't be read: {Reason}", server, reason);
        complained = true;
    }

    /// <summary>Asks for a sign of life at every interval and ends the link when none came since the last one.</summary>
    async Task StayAlive(CancellationToken cancellation)
    {
        long readBefore = -1;
        while (await heartbeat.WaitForNextTickAsync(cancellation))
        {
            // After the whole computer slept, the answer may have arrived without having been read.
            if (reader.BytesRead == readBefore && socket.Available == 0)
                throw new TimeoutException($"the server was silent for {heartbeatInterval.TotalSeconds:0.#} s");

            readBefore = reader.BytesRead;
            writer.TryAdd(Frames.Heartbeat);
        }
    }

    static readonly Google.Protobuf.MessageParser<Protobuf.ServerMessage> Messages = Protobuf.ServerMessage.Parser.WithDiscardUnknownFields(true);
}
