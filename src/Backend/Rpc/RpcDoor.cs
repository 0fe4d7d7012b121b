using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Doors;
using Quorvane.Backend.Web;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;

namespace Quorvane.Backend.Rpc;

/// <summary>
/// Where clients of the services connect. It knows the wire and nothing of the game: the rules come as handlers.
/// <code>
/// door.HandleBeforeSignIn("HandshakeRemoteService", "handshake", (RpcClient client, string ticket) => client.SignIn(accounts.Redeem(ticket)));
/// door.Handle("ChatRemoteService", "sendFriendMsg", (RpcClient client, string friendId, string text) => chat.Send(client.PlayerId, friendId, text));
/// door.Push([friendId], "MessagesRemoteEventListener", "onMsgFromFriend", [message]);
/// </code>
/// A handler takes the client (if it wants it) and the arguments, and returns the result, a task of it, or nothing. Handlers of
/// different clients run side by side. Those of one client start in the order of its requests, each once the one before has
/// returned; while a returned task waits, the next ones go on. To refuse, it throws a <see cref="RefusedException"/> or
/// <see cref="RpcException"/>; any other exception is logged and answered with 500. Arguments that can't be read, nulls where the
/// handler allows none and undeclared enumeration numbers never reach it: they are answered with 400.
/// </summary>
public sealed class RpcDoor(RpcDoorSettings settings, ILogger log, TimeProvider? clock = null) : IAsyncDisposable
{
    /// <summary>What most requests need by far. The longest takes a few milliseconds to look at.</summary>
    const int MostBytes = 128 << 10;

    readonly TimeProvider time = clock ?? TimeProvider.System;

    readonly Dictionary<(string Service, string Method), RpcMethod> methods = [];
    readonly ConcurrentDictionary<Type, ParameterWriter> writers = new();
    readonly ConcurrentDictionary<Socket, IPAddress> connections = new();
    readonly OnlineClients<RpcClient> players = new(settings.MaxConnections);
    readonly List<TcpListener> listeners = [];
    readonly ConcurrentDictionary<DoorClient, Task> clients = new();
    volatile bool closed;

    /// <summary>
    /// A player's connection ended, and their last request with it. They may be back already: ask <see cref="IsOnline"/>.
    /// </summary>
    public event Action<string>? PlayerLeft;

    public RpcDoorSettings Settings { get; } = settings;

    /// <summary>Gets those who speak HTTP on the same port. Null turns them away as noise.</summary>
    internal WebDoor? Web { get; set; }

    internal Complaints Complaints { get; } = new(log, clock ?? TimeProvider.System);

    internal bool IsClosed => closed;

    /// <summary>The port in use, once started.</summary>
    public int Port { get; private set; }

    /// <summary>For players who have signed in; others are refused with 401. Register everything before <see cref="Start"/>.</summary>
    /// <param name="mostBytes">Of a whole request. Longer ones are refused with 400 before anybody looks into them.</param>
    public void Handle(string service, string method, Delegate handler, int mostBytes = MostBytes) =>
        methods.Add((service, method), new RpcMethod(handler, needsSignIn: true, mostBytes));

    public void HandleBeforeSignIn(string service, string method, Delegate handler) =>
        methods.Add((service, method), new RpcMethod(handler, needsSignIn: false, MostBytes));

    /// <exception cref="SocketException">The port is taken.</exception>
    public void Start()
    {
        bool otherMachines = Settings.Certificate is not null;
        Port = Listen(otherMachines ? IPAddress.Any : IPAddress.Loopback, Settings.Port);
        try
        {
            Listen(otherMachines ? IPAddress.IPv6Any : IPAddress.IPv6Loopback, Port);
        }
        catch (SocketException error) when (error.SocketErrorCode != SocketError.AddressAlreadyInUse || Settings.Port == 0)
        {
            log.LogInformation("The services answer over IPv4 only: {Reason}", error.Message);
        }

        // On the pool, not in the frames of a game that starts its own server.
        foreach (TcpListener listener in listeners)
            _ = Task.Run(() => Accept(listener));
    }

    public bool IsOnline(string playerId) => Find(playerId) is not null;

    /// <summary>The connection over which a player is online; null when they are not.</summary>
    public RpcClient? Find(string playerId) => players.Find(playerId);

    /// <summary>Sends an event to those of the players who are online. It arrives before the answer to the request that is being carried out.</summary>
    public void Push(IReadOnlyCollection<string> playerIds, string listener, string name, object?[] values)
    {
        ReadOnlyMemory<byte> frame = default;
        foreach (string playerId in playerIds)
        {
            if (Find(playerId) is not { } client)
                continue;
            if (frame.IsEmpty)
            {
                var message = new EventResponse { Listener = listener, Event = name };
                message.Params.AddRange(values.Select(Write));
                frame = Frames.Encode(new ServerMessage { Event = message });
            }

            client.Send(frame);
        }
    }

    public async ValueTask DisposeAsync()
    {
        closed = true;
        foreach (TcpListener listener in listeners)
            listener.Dispose();
        foreach (DoorClient client in clients.Keys)
            client.Close();
        foreach (Socket stranger in connections.Keys)
            stranger.Dispose();
        await Task.WhenAll(clients.Values).ConfigureAwait(false);
    }

    internal RpcMethod Find(RpcRequest request, int length, RpcClient client)
    {
        bool known = methods.TryGetValue((request.Service, request.Method), out RpcMethod? method);
        if (client.SignedInAs is null && method is not { NeedsSignIn: false })
            throw new RpcError401();
        if (!known)
            throw new RpcError404();
        return length <= method!.MostBytes ? method : throw new RpcError400();
    }

    internal void Bind(RpcClient client, string playerId)
    {
        if (client.SignedInAs != playerId)
            Leave(client);
        if (players.Bind(client, playerId) is { } older)
            _ = older.Dismiss(Frames.Replaced);
    }

    internal void Leave(RpcClient client) => Report(players.Unbind(client));

    void Report(string? leaver)
    {
        try
        {
            if (leaver is not null)
                PlayerLeft?.Invoke(leaver);
        }
        catch (System.Exception error)
        {
            log.LogError(error, "The leaving of {Player} wasn't handled.", leaver);
        }
    }

    int Listen(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        listener.Start(backlog: 512);
        listeners.Add(listener);
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }

    async Task Accept(TcpListener listener)
    {
        while (!closed)
        {
            try
            {
                _ = Serve(await listener.AcceptSocketAsync());
            }
            catch (System.Exception error) when (!closed)
            {
                // Out of file handles, or a client that left at once. Others still come.
                Complaints.Add($"A connection couldn't be accepted: {error.Message}");
                await Task.Delay(100);
            }
            catch (System.Exception) when (closed)
            {
                return;
            }
        }
    }

    async Task Serve(Socket socket)
    {
        await Task.Yield();
        IPAddress? address = null;
        try
        {
            address = ((IPEndPoint)socket.RemoteEndPoint!).Address;
            IPAddress network = connections[socket] = Networks.Of(address);
            bool local = ServerLine.IsThisMachine(socket.RemoteEndPoint);
            if (connections.Count > Settings.MaxConnections || !local && connections.Values.Count(network.Equals) > Settings.MaxConnectionsPerAddress)
                throw new InvalidOperationException("too many connections");

            socket.NoDelay = true;
            Stream stream = new NetworkStream(socket);
            if (!local)
                stream = await Encrypt(stream);

            byte[] beginning = new byte[WebDoor.Beginning.Length];
            int length = await Look(stream, beginning);
            DoorClient client = Web is { } web && WebDoor.Beginning.SequenceEqual(beginning)
                ? web.Open(socket, stream)
                : new RpcClient(this, socket, stream, beginning.AsSpan(0, length), time, log);
            Task serving = client.Serve();
            clients[client] = serving;
            if (closed)
                client.Close();
            await serving;
            clients.TryRemove(client, out _);
        }
        catch (System.Exception error)
        {
            if (!closed)
                Complaints.Add($"A connection from {address} was refused: {error.Message}");
        }
        finally
        {
            socket.Dispose();
            connections.TryRemove(socket, out _);
        }
    }

    /// <returns>How many bytes came: fewer only from a line that has ended.</returns>
    async Task<int> Look(Stream stream, Memory<byte> beginning)
    {
        using var giveUp = new CancellationTokenSource(Settings.Silence, time);
        try
        {
            return await stream.ReadAtLeastAsync(beginning, beginning.Length, throwOnEndOfStream: false, giveUp.Token);
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"silent for {Settings.Silence.TotalSeconds:0} s");
        }
    }

    async Task<Stream> Encrypt(Stream plain)
    {
        using var giveUp = new CancellationTokenSource(Settings.TimeToEncrypt, time);
        var encrypted = new SslStream(plain);
        await encrypted.AuthenticateAsServerAsync(new SslServerAuthenticationOptions { ServerCertificate = Settings.Certificate }, giveUp.Token);
        return encrypted;
    }

    BinaryValue Write(object? value) => value is null
        ? new BinaryValue { IsNull = true }
        : writers.GetOrAdd(value.GetType(), ValueConverterFactory.CreateWriter).WriteValue(value);
}
