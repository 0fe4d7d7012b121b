/*
 * Gives a test direct control of a loopback connection. ScriptedServer listens, and Accept returns
 * a ScriptedLink, through which the test reads requests and writes replies itself, as raw bytes,
 * hex or whole messages. Nothing is answered unasked, and waiting for a connection or for bytes
 * ends in a timeout from Until.
 */
using System.Net;
using System.Net.Sockets;
using Quorvane.RpcSupport.Protobuf;

namespace Quorvane.Services.Tests.Support;

/// <summary>A server that does exactly what a test tells it, down to the byte.</summary>
public sealed class ScriptedServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, so tests can run side by side; Port tells which
    /// one it was.
    /// </summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    public ScriptedServer() => listener.Start();

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public async Task<ScriptedLink> Accept() => new(await Until.Done(listener.AcceptTcpClientAsync()));

    public void Dispose() => listener.Dispose();
}

/// <summary>The server's end of one connection.</summary>
public sealed class ScriptedLink(TcpClient client) : IDisposable
{
    readonly NetworkStream stream = client.GetStream();

    public async Task<byte[]> Read(int count)
    {
        byte[] bytes = new byte[count];
        await Until.Done(stream.ReadExactlyAsync(bytes).AsTask());
        return bytes;
    }

    public async Task<RpcRequest> ReadRequest()
    {
        byte[] prefix = await Read(4);
        // The length comes highest byte first: 0, 0, 1, 4 announces 260 bytes.
        int length = prefix[0] << 24 | prefix[1] << 16 | prefix[2] << 8 | prefix[3];
        return RpcRequest.Parser.ParseFrom(await Read(length));
    }

    public async Task Write(byte[] bytes) => await stream.WriteAsync(bytes);

    public Task Write(string hex) => Write(Convert.FromHexString(hex.Replace(" ", "", StringComparison.Ordinal)));

    public Task Write(ServerMessage message) => Write(Quorvane.RpcSupport.Frames.Encode(message).ToArray());

    /// <summary>
    /// The response carries the id of the request, which is what ties the two together.
    /// </summary>
    public Task Answer(RpcRequest request, BinaryValue? result = null) =>
        Write(new ServerMessage { Response = new RpcResponse { Id = request.Id, Result = result } });

    public void Dispose() => client.Dispose();
}
