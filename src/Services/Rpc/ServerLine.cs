using System.Net;
using System.Net.Security;
using System.Net.Sockets;

namespace Quorvane.RpcSupport;

/// <summary>Opens lines to a server: plain ones within this machine, encrypted ones to all others.</summary>
public static class ServerLine
{
    /// <param name="check">Judges the certificate of an encrypted line; null leaves that to the system.</param>
    /// <returns>A stream that closes the socket with it.</returns>
    /// <exception cref="SocketException">Nobody answers there.</exception>
    public static async Task<(Socket Socket, Stream Stream)> Open(string host, int port, RemoteCertificateValidationCallback? check, CancellationToken cancellation)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(host, port, cancellation).ConfigureAwait(false);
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

    /// <summary>Passwords and tickets leave this machine only encrypted. The server decides by the same rule.</summary>
    public static bool IsThisMachine(EndPoint? other) => other is IPEndPoint { Address: var address }
        && IPAddress.IsLoopback(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address);
}
