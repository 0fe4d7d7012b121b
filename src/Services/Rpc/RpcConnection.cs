using System.Net.Security;
using Microsoft.Extensions.Logging;

namespace Quorvane.RpcSupport;

/// <summary>
/// The client's connection to the services: calls out, answers and events in, and a heartbeat that notices a dead line.
/// It can be opened again after it ended but never does so by itself. All members may be used from any thread.
/// Event handlers and the notices below run on threads of the pool and must not wait for <see cref="Connect"/> or <see cref="Disconnect"/>.
/// </summary>
public sealed class RpcConnection(ILogger log, TimeProvider? clock = null)
{
    readonly TimeProvider time = clock ?? TimeProvider.System;
    readonly SemaphoreSlim opening = new(1, 1);
    readonly EventDispatcher nowhere = new(log);
    ConnectionState stateWithoutLink = ConnectionState.Disconnected;
    volatile RpcLink? link;

    /// <summary>A connected link was found dead. Raised once for each loss, after its last event handler has ended.</summary>
    public event Action? ConnectionFailedEvent;

    public event Action? DisconnectedEvent;

    public int ConnectTimeoutMs { get; init; } = 10_000;

    public int RequestTimeoutMs { get; set; } = 10_000;

    /// <summary>How often a sign of life is asked for, and how long the server may then stay silent. Counts from the next connect.</summary>
    public int HeartbeatIntervalMs { get; set; } = 10_000;

    /// <summary>
    /// Judges the certificate of a server on another machine, given its host and port; without it the system's trusted authorities do.
    /// </summary>
    public Func<string, int, RemoteCertificateValidationCallback>? CertificateCheck { get; init; }

    public RpcExceptionRegistry ExceptionRegistry { get; } = new();

    public ConnectionState State => link?.State ?? stateWithoutLink;

    public bool IsConnected => State == ConnectionState.Connected;

    /// <summary>While false, events wait. Every connect begins with true.</summary>
    public bool DispatchEvents
    {
        get => !Events.Paused;
        set => Events.Paused = !value;
    }

    /// <summary>The listeners of the current link: each connect begins without any.</summary>
    EventDispatcher Events => link?.Events ?? nowhere;

    /// <summary>Does nothing when it is connected.</summary>
    /// <exception cref="RpcConnectionException">The host can't be reached in time, or its certificate isn't trusted.</exception>
    public async Task Connect(string host, int port)
    {
        await opening.WaitAsync();
        try
        {
            if (IsConnected)
                return;

            await (link?.Finished ?? Task.CompletedTask);
            link = await Open(host, port);
            link.Start();
            _ = ReportLoss(link);
        }
        catch (Exception error)
        {
            stateWithoutLink = ConnectionState.ConnectionFailed;
            link = null;
            throw new RpcConnectionException($"{host}:{port} can't be reached: {error.Message}", error);
        }
        finally
        {
            opening.Release();
        }
    }

    /// <summary>Calls that wait fail with <see cref="RpcConnectionException"/>. Does nothing when it isn't connected.</summary>
    public async Task Disconnect()
    {
        await opening.WaitAsync();
        try
        {
            if (link is not { } current || !current.Close())
                return;
            await current.Finished;
        }
        finally
        {
            opening.Release();
        }

        Raise(DisconnectedEvent);
    }

    /// <summary>Sends a request and waits for its answer without holding a thread.</summary>
    /// <exception cref="RpcConnectionException">There is no connection, or it ended first.</exception>
    /// <exception cref="RpcTimeoutException">No answer came within <see cref="RequestTimeoutMs"/>.</exception>
    /// <exception cref="OperationCanceledException">The caller gave up. The request may be carried out all the same.</exception>
    public async Task<Protobuf.RpcResponse> Call(Protobuf.RpcRequest request, CancellationToken cancellation = default)
    {
        RpcLink current = link ?? throw new RpcConnectionException();
        int timeout = RequestTimeoutMs;
        try
        {
            return await current.Send(request).WaitAsync(TimeSpan.FromMilliseconds(timeout), time, cancellation);
        }
        catch (TimeoutException)
        {
            throw new RpcTimeoutException($"{request.Service}.{request.Method} got no answer within {timeout} ms.");
        }
        finally
        {
            current.Forget(request.Id);
        }
    }

    /// <summary>Gives an object the events that its [RemoteEventListener] names, until the connection ends.</summary>
    public void RegisterListener(object listener) => Events.Register(listener);

    public void UnregisterListener(object listener) => Events.Unregister(listener);

    /// <summary>
    /// Completes when all events that came before are handled. After an answer these are the ones that the server sent
    /// first. Don't block an event handler with it.
    /// </summary>
    public Task CatchUpWithEvents() => link?.Events.CatchUp() ?? Task.CompletedTask;

    async Task<RpcLink> Open(string host, int port)
    {
        using var giveUp = new CancellationTokenSource(TimeSpan.FromMilliseconds(ConnectTimeoutMs), time);
        try
        {
            var (socket, stream) = await ServerLine.Open(host, port, CertificateCheck?.Invoke(host, port), giveUp.Token);
            return new RpcLink($"{host}:{port}", socket, stream, TimeSpan.FromMilliseconds(HeartbeatIntervalMs), time, log);
        }
        catch (OperationCanceledException) when (giveUp.IsCancellationRequested)
        {
            throw new TimeoutException($"no answer within {ConnectTimeoutMs} ms");
        }
    }

    async Task ReportLoss(RpcLink ended)
    {
        await ended.Finished;
        if (ended.State == ConnectionState.ConnectionFailed)
            Raise(ConnectionFailedEvent);
    }

    void Raise(Action? notice)
    {
        try
        {
            notice?.Invoke();
        }
        catch (Exception error)
        {
            log.LogError(error, "A handler of a connection notice failed.");
        }
    }
}
