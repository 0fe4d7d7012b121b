using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

/// <summary>
/// One user's connection to the relay, with a copy of the room that the user is in. The game calls <see cref="Receive"/> at the beginning of a frame,
/// which is where every callback comes from, and <see cref="Send"/> at its end. All methods belong to the thread that does so.
/// </summary>
public sealed partial class RelayClient : IDisposable, ITransportListener
{
    readonly ITransport transport;
    readonly TimeProvider time;
    readonly ILogger logger;
    readonly ServerClock clock;
    readonly Batch outbox;
    readonly WireWriter scratch = new();
    readonly MessageQueue waiting = new();

    uint lastWriteId;

    public RelayClient(ITransport transport, TimeProvider time, ILogger logger)
    {
        this.transport = transport;
        this.time = time;
        this.logger = logger;
        clock = new ServerClock(time);
        outbox = new Batch(message => transport.Send(message, reliable: true));
        LocalPlayer = new RelayPlayer(this, -1, isLocal: true);
    }

    /// <summary>Hears everything that <see cref="RelayCallback"/> lists.</summary>
    public Action<RelayCallback, object?[]?>? Callback { get; set; }

    /// <summary>The game's pool and components. Without one, objects are only numbers.</summary>
    public IObjectHost? Objects { get; set; }

    /// <summary>
    /// Takes what <see cref="Callback"/> and <see cref="Objects"/> have thrown, each time in an exception that tells where. It stops
    /// none of the room's messages unless this action throws it again, as tests do. Without an action it is logged.
    /// </summary>
    public Action<Exception>? HandlerFailed { get; set; }

    /// <summary>The user id, to be set before <see cref="Connect"/>. A relay with a key accepts it only with a <see cref="Ticket"/> that names it.</summary>
    public string UserId { get; set; } = "";

    /// <summary>Handed out by the back end at login.</summary>
    public string Ticket { get; set; } = "";

    /// <summary>The nick name that others see. Setting it in a room tells them.</summary>
    public string PlayerName
    {
        get => LocalPlayer.NickName;
        set
        {
            if (value.Length == 0 || value == PlayerName)
                return;
            if (value.Length > Limits.NameBytes)
                throw new ArgumentException($"A player's name of {value.Length} letters is too long: {Limits.NameBytes} is the limit.");
            if (InRoom)
                SetPlayerProperties(LocalPlayer, new PropertyTable { [RelayPlayer.NickNameKey] = value });
            else
                LocalPlayer.Shared.Set(RelayPlayer.NickNameKey, value);
        }
    }

    public ConnectionState ConnectionState { get; private set; }

    /// <summary>The relay has let this user in.</summary>
    public bool IsConnected => ConnectionState == ConnectionState.Connected;

    public bool InLobby { get; private set; }

    /// <summary>The client is connected and a member of <see cref="Room"/>.</summary>
    public bool InRoom { get; private set; }

    /// <summary>The room, also while a broken connection is being mended. None after leaving, and once the client connects anew.</summary>
    public RelayRoom? Room { get; private set; }

    /// <summary>This client's player, in a room or not.</summary>
    public RelayPlayer LocalPlayer { get; }

    public bool IsMasterClient => InRoom && Room!.MasterClientId == LocalPlayer.ActorNumber;

    /// <summary>Where the last connection was opened to, also when it has ended.</summary>
    public string ServerAddress { get; private set; } = "";

    public ServerKind Server => Room != null ? ServerKind.GameServer : ServerKind.MasterServer;

    /// <summary>Round trip to the relay in milliseconds.</summary>
    public int Ping => clock.RoundTripMilliseconds;

    /// <summary>Users connected to this relay, as it said last.</summary>
    public int PlayersOnline { get; private set; }

    /// <summary>Seconds; the same on every client within a few milliseconds, and never running backwards.</summary>
    public double ServerTime => clock.Now;

    /// <summary>State updates of each own object in a second.</summary>
    public int StreamRate { get; set; } = 15;

    /// <summary>
    /// While false, everything that comes from the room waits in its order. Answers to this client's own requests and news of its
    /// connection are still delivered. It works from inside a callback: the next message waits already.
    /// </summary>
    public bool IsMessageQueueRunning { get; set; } = true;

    /// <summary>Delivers what has come since the last frame.</summary>
    public void Receive()
    {
        DeliverWaiting();
        transport.Poll(this);
        DeliverWaiting();
        CheckTimeouts();
    }

    /// <summary>Writes the states that are due and sends what this frame made.</summary>
    public void Send()
    {
        if (!IsConnected)
            return;
        WriteStreams();
        AskTime();
        outbox.Flush();
        transport.Flush();
    }

    public void Dispose()
    {
        waiting.Clear();
        transport.Dispose();
    }

    void Raise(RelayCallback kind, params object?[]? values)
    {
        try
        {
            Callback?.Invoke(kind, values);
        }
        catch (Exception e)
        {
            TellFailure($"A handler of the relay's callback {kind} failed.", e);
        }
    }

    void TellFailure(string what, Exception cause)
    {
        if (HandlerFailed is { } take)
            take(new InvalidOperationException(what, cause));
        else
            logger.LogError(cause, "{What}", what);
    }

    /// <summary>Begins a message. <see cref="Post"/> sends it.</summary>
    WireWriter Begin(ClientMessage kind)
    {
        scratch.Clear();
        return scratch.Byte((byte)kind);
    }

    /// <summary>Begins a message that the relay may refuse. Its answer names the id.</summary>
    WireWriter BeginWrite(ClientMessage kind) => Begin(kind).UInt(++lastWriteId);

    void Post(WireWriter message)
    {
        if (message.Length > Limits.MessageBytes)
            throw new ArgumentException($"A relay message of {message.Length} bytes is too large: {Limits.MessageBytes} is the limit. Send less at once.");
        outbox.Add(message.Written);
    }
}
