using System.Net.Sockets;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Doors;
using Quorvane.Backend.Rpc;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>
/// The second door: JSON messages over a web socket, on the port of the first. It knows the wire and nothing of the game: the rules come as
/// handlers. A handler takes the client and the request and returns the answer's entries, or null for none. Handlers of one client start in
/// the order of its messages, each once the one before has returned; while a returned task waits, the next ones go on. To refuse, a handler
/// throws a <see cref="RefusedException"/>; any other exception is logged and answered with 500.
/// </summary>
public sealed class WebDoor
{
    readonly Dictionary<string, Func<WebClient, FoxieMessage, Task<FoxieMessage?>>> handlers = [];
    readonly OnlineClients<WebClient> players;
    readonly RpcDoor port;
    readonly ILogger log;
    readonly TimeProvider time;
    readonly BrokenLines brokenLines;

    public WebDoor(RpcDoor port, ILogger log, TimeProvider? clock = null)
    {
        this.port = port;
        this.log = log;
        time = clock ?? TimeProvider.System;
        brokenLines = new BrokenLines(time);
        players = new OnlineClients<WebClient>(port.Settings.MaxConnections);
        port.Web = this;
    }

    /// <summary>A player has closed the game, or their line broke and they didn't come back. They may be here again: ask <see cref="IsHere"/>.</summary>
    public event Action<string>? PlayerLeft;

    /// <summary>How requests of HTTP begin here. No message of the other door does.</summary>
    internal static ReadOnlySpan<byte> Beginning => "GET "u8;

    /// <summary>Judges the first message of a client, and calls <see cref="WebClient.SignIn"/>, or returns why not.</summary>
    internal Func<WebClient, FoxieMessage, Task<ServerErrorCode?>> LogIn { get; set; } = (_, _) => Task.FromResult<ServerErrorCode?>(ServerErrorCode.WrongNameOrPassword);

    /// <summary>Finds a player's picture by its id. Pictures are files that anybody may load who knows the id.</summary>
    internal Func<string, byte[]?> FindPicture { get; set; } = _ => null;

    /// <summary>Whether the player is in a match.</summary>
    internal Func<string, bool> IsPlaying { get; set; } = _ => false;

    internal ILogger Log => log;

    internal RpcDoorSettings Settings => port.Settings;

    internal Complaints Complaints => port.Complaints;

    /// <summary>Register everything before the port opens.</summary>
    public void Handle(string type, Func<WebClient, FoxieMessage, Task<FoxieMessage?>> handler) => handlers.Add(type, handler);

    /// <summary>Messages reach the player.</summary>
    public bool IsOnline(string playerId) => players.Find(playerId) is not null;

    /// <summary>Also for a while after the line broke.</summary>
    public bool IsHere(string playerId) => IsOnline(playerId) || brokenLines.IsAwaited(playerId);

    /// <summary>Sends a message to those of the players who are online here. It arrives before the answer to the request that is being carried out.</summary>
    public void Push(IReadOnlyCollection<string> playerIds, FoxieMessage message)
    {
        byte[]? json = null;
        foreach (string playerId in playerIds)
            players.Find(playerId)?.Push(json ??= message.ToJson());
    }

    /// <summary>The server ends soon. Players read that in place of a lost connection, and go on once it is back.</summary>
    public void AnnounceEnd()
    {
        byte[] json = new FoxieMessage(FoxieTypes.Announcement) { ["minutes"] = 0 }.ToJson();
        foreach (WebClient client in players.All())
            client.Push(json);
    }

    internal WebClient Open(Socket socket, Stream stream) => new(this, socket, stream, time, log);

    internal void Bind(WebClient client, string playerId)
    {
        players.Bind(client, playerId)?.Refuse(ServerErrorCode.Replaced);
        brokenLines.Forget(playerId);
    }

    /// <param name="saidGoodbye">The game closed the line itself.</param>
    internal async Task Leave(WebClient client, bool saidGoodbye)
    {
        try
        {
            if (players.Unbind(client) is not { } leaver)
                return;
            if (saidGoodbye || port.IsClosed)
                brokenLines.Forget(leaver);
            else if (!await brokenLines.Await(leaver, IsPlaying(leaver)) || port.IsClosed)
                return;
            PlayerLeft?.Invoke(leaver);
        }
        catch (Exception error)
        {
            log.LogError(error, "The leaving of {Player} wasn't handled.", client.SignedInAs);
        }
    }

    internal Task<FoxieMessage?> Answer(WebClient client, FoxieMessage request) => request.Type is { } type && handlers.TryGetValue(type, out var handler)
        ? handler(client, request)
        : throw new RefusedException(Refusal.NotOffered);
}
