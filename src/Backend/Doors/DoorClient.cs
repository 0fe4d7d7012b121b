using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Rpc;

namespace Quorvane.Backend.Doors;

/// <summary>One connection of a client, whatever it speaks.</summary>
public abstract class DoorClient
{
    /// <summary>How many requests of one client may wait for the store at once. The next ones stay in the line, behind those of others.</summary>
    const int MostAtOnce = 4;

    static readonly TimeSpan TimeForLastRequests = TimeSpan.FromSeconds(10);

    readonly CancellationTokenSource ending = new();
    readonly SemaphoreSlim free = new(MostAtOnce, MostAtOnce);
    readonly Complaints complaints;
    readonly Socket socket;
    readonly Stream stream;
    int ended;

    private protected DoorClient(Socket socket, Stream stream, RpcDoorSettings settings, Complaints complaints, TimeProvider time)
    {
        this.socket = socket;
        this.stream = stream;
        this.complaints = complaints;
        Address = ((IPEndPoint)socket.RemoteEndPoint!).Address;
        Rate = new RequestRate(settings.RequestsPerSecond, settings.RequestBurst, time);
    }

    public IPAddress Address { get; }

    /// <summary>The player who signed in over this connection. Null only before that.</summary>
    public string? SignedInAs { get; internal set; }

    internal RequestRate Rate { get; set; }

    internal bool Ended => Volatile.Read(ref ended) != 0;

    /// <param name="reason">For the log; null when nothing is wrong.</param>
    public void Close(string? reason = null)
    {
        if (Interlocked.Exchange(ref ended, 1) != 0)
            return;

        if (reason is not null)
            complaints.Add($"The connection of {SignedInAs ?? "a stranger"} from {Address} was closed: {reason}.");
        ending.Cancel();
        stream.Dispose();
        socket.Dispose();
    }

    /// <summary>Runs until the connection has ended and its last request is carried out.</summary>
    internal abstract Task Serve();

    /// <summary>Waits until another request may begin.</summary>
    private protected Task BeginRequest(CancellationToken cancellation) => free.WaitAsync(cancellation);

    private protected void EndRequest() => free.Release();

    private protected async Task WaitForLastRequests(ILogger log)
    {
        using var giveUp = new CancellationTokenSource(TimeForLastRequests);
        try
        {
            for (int i = 0; i < MostAtOnce; i++)
                await free.WaitAsync(giveUp.Token);
        }
        catch (OperationCanceledException)
        {
            log.LogError("A request of {Player} hangs; the connection ended {Time} s ago.", SignedInAs ?? "a stranger", TimeForLastRequests.TotalSeconds);
        }
    }

    /// <summary>The connection ends with the first of its loops.</summary>
    private protected async Task Run(Func<CancellationToken, Task> loop)
    {
        await Task.Yield();
        try
        {
            await loop(ending.Token);
            Close();
        }
        catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException
            or IOException { InnerException: SocketException } or WebSocketException { WebSocketErrorCode: WebSocketError.ConnectionClosedPrematurely })
        {
            Close();
        }
        catch (Exception error)
        {
            Close(error.Message);
        }
    }
}
