using System.Net;
using System.Net.Security;
using System.Net.Sockets;

namespace Quorvane.RpcSupport;

/// <summary>Opens lines to a server: plain ones within this machine, encrypted ones to all others.</summary>
public static class ServerLine
{
    static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(0.4);

    /// <param name="check">Judges the certificate of an encrypted line; null leaves that to the system.</param>
    /// <returns>A stream that closes the socket with it.</returns>
    /// <exception cref="SocketException">Nobody answers there.</exception>
    public static async Task<(Socket Socket, Stream Stream)> Open(string host, int port, RemoteCertificateValidationCallback? check, CancellationToken cancellation)
    {
        IPAddress[] addresses = await Dns.GetHostAddressesAsync(host, cancellation).ConfigureAwait(false);
        Socket socket = await Connect(addresses, port, cancellation).ConfigureAwait(false);
        try
        {
            var stream = new NetworkStream(socket, ownsSocket: true);
            if (IsThisMachine(socket.RemoteEndPoint))
                return (socket, stream);
            var encrypted = new SslStream(stream);
            await encrypted.AuthenticateAsClientAsync(
                new SslClientAuthenticationOptions { TargetHost = host, RemoteCertificateValidationCallback = check }, cancellation).ConfigureAwait(false);
            return (socket, encrypted);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>
    /// A home's router often lets players in over IPv4 alone, and drops what comes over IPv6 without a word. So an address that keeps silent
    /// doesn't hold up the next one: the first that answers is taken.
    /// </summary>
    /// <exception cref="SocketException">All of them refuse.</exception>
    internal static async Task<Socket> Connect(IReadOnlyCollection<IPAddress> addresses, int port, CancellationToken cancellation)
    {
        using var answered = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        var waiting = new Queue<IPAddress>(addresses);
        var tries = new List<Task<Socket>>();
        while (true)
        {
            if (waiting.TryDequeue(out IPAddress? next))
                tries.Add(Connect(next, port, answered.Token));
            Task<Task<Socket>> ending = Task.WhenAny(tries);
            if (waiting.Count > 0 && await Task.WhenAny(ending, Task.Delay(TimeToAnswer, answered.Token)).ConfigureAwait(false) != ending)
                continue;
            Task<Socket> ended = await ending.ConfigureAwait(false);
            tries.Remove(ended);
            if (ended.IsCompletedSuccessfully)
            {
                await answered.CancelAsync().ConfigureAwait(false);
                foreach (Task<Socket> late in tries)
                    _ = late.ContinueWith(static late => late.Result.Dispose(), default, TaskContinuationOptions.OnlyOnRanToCompletion, TaskScheduler.Default);
                return ended.Result;
            }

            if (tries.Count == 0 && waiting.Count == 0)
                return await ended.ConfigureAwait(false);   // with its failure
            _ = ended.Exception;   // seen: another address may answer
        }
    }

    /// <summary>Passwords and tickets leave this machine only encrypted. The server decides by the same rule.</summary>
    public static bool IsThisMachine(EndPoint? other) => other is IPEndPoint { Address: var address }
        && IPAddress.IsLoopback(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address);

    static async Task<Socket> Connect(IPAddress address, int port, CancellationToken cancellation)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address, port, cancellation).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
