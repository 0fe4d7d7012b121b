using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

public sealed partial class RelayClient
{
    static readonly TimeSpan ConnectLimit = TimeSpan.FromSeconds(8);
    static readonly TimeSpan RequestLimit = TimeSpan.FromSeconds(10);
    static readonly TimeSpan GoodbyeLimit = TimeSpan.FromSeconds(1);

    /// <summary>Time is asked for in quick succession at first, then only to follow the clocks' drift and the ping.</summary>
    static readonly TimeSpan FirstTimeRequests = TimeSpan.FromSeconds(0.1);
    static readonly TimeSpan LaterTimeRequests = TimeSpan.FromSeconds(1);
    const uint QuickTimeRequests = 8;

    string appId = "";
    string gameVersion = "";
    int serverPort;
    bool rejoinOnWelcome;
    bool saidGoodbye;
    long stateSince;
    uint timeRequests;

    /// <summary>When the last requests left; several may be under way at once.</summary>
    readonly long[] timeRequestedAt = new long[16];

    /// <summary>
    /// Begins to connect. Ends with <see cref="RelayCallback.ConnectedToMaster"/>, or with <see cref="RelayCallback.ConnectFailed"/> and
    /// <see cref="RelayCallback.Disconnected"/>.
    /// </summary>
    /// <returns>False unless the client is disconnected.</returns>
    public bool Connect(string address, int port, string applicationId, string version)
    {
        if (ConnectionState != ConnectionState.Disconnected)
            return false;
        WriteHello(applicationId, version);
        ForgetRoom();
        appId = applicationId;
        gameVersion = version;
        ServerAddress = address;
        serverPort = port;
        rejoinOnWelcome = false;
        Open();
        return true;
    }

    /// <summary>
    /// Goes back to the place that the last room holds, over a new connection. Ends with <see cref="RelayCallback.JoinedRoom"/>,
    /// <see cref="RelayCallback.JoinRoomFailed"/> or <see cref="RelayCallback.ConnectFailed"/>.
    /// </summary>
    /// <returns>False unless the client is disconnected, was in a room before, and the user has not gone on from somewhere else.</returns>
    public bool ReconnectAndRejoin()
    {
        if (ConnectionState != ConnectionState.Disconnected || Room == null || placeKey.Length == 0)
            return false;
        rejoinOnWelcome = true;
        Open();
        return true;
    }

    /// <summary>
    /// Ends the connection after everything that was sent before, <see cref="LeaveRoom"/> for instance. Otherwise the room holds the place.
    /// Ends with <see cref="RelayCallback.Disconnected"/>.
    /// </summary>
    public void Disconnect()
    {
        if (ConnectionState is ConnectionState.Disconnected or ConnectionState.Disconnecting)
            return;
        if (IsConnected)
        {
            // Nobody wants the place any more that this client is just being given.
            if (request is RoomRequest.Create or RoomRequest.Join or RoomRequest.JoinRandom)
            {
                Post(Begin(ClientMessage.LeaveRoom));
                request = RoomRequest.None;
            }

            Post(Begin(ClientMessage.Goodbye));
            outbox.Flush();
            transport.Flush();
        }
        else
        {
            transport.Disconnect();
        }

        waiting.Clear();
        saidGoodbye = IsConnected;
        Enter(ConnectionState.Disconnecting);
    }

    void ITransportListener.OnConnected()
    {
        if (ConnectionState != ConnectionState.Connecting)
            return;
        Enter(ConnectionState.Initializing);
        Raise(RelayCallback.ConnectedToRelay, null);
        Post(WriteHello(appId, gameVersion));
        outbox.Flush();
        transport.Flush();
    }

    WireWriter WriteHello(string applicationId, string version) => Begin(ClientMessage.Hello)
        .Byte(Limits.ProtocolVersion)
        .Text(applicationId, Limits.NameBytes)
        .Text(version, Limits.NameBytes)
        .Text(UserId, Limits.NameBytes)
        .Text(Ticket, Limits.TextBytes);

    void ITransportListener.OnDisconnected(DisconnectCause cause) => Close(cause);

    void Open()
    {
        outbox.Clear();
        timeRequests = 0;
        transport.Connect(ServerAddress, serverPort);
        Enter(ConnectionState.Connecting);
    }

    void Enter(ConnectionState state)
    {
        ConnectionState = state;
        stateSince = time.GetTimestamp();
    }

    /// <summary>The connection is over, whoever ended it.</summary>
    void Close(DisconnectCause cause)
    {
        var before = ConnectionState;
        if (before == ConnectionState.Disconnected)
            return;
        transport.Disconnect();
        Enter(ConnectionState.Disconnected);
        outbox.Clear();
        if (before == ConnectionState.Disconnecting && request == RoomRequest.Leave)
            ForgetRoom();   // the goodbye may overtake the answer
        request = RoomRequest.None;
        InLobby = false;
        InRoom = false;
        if (cause == DisconnectCause.DisconnectByNewerConnection)
            placeKey = [];
        if (before == ConnectionState.Connected)
            Raise(RelayCallback.ConnectionLost, cause);
        else if (before != ConnectionState.Disconnecting)
            RaiseConnectFailed(cause);
        Raise(RelayCallback.Disconnected, null);
    }

    void RaiseConnectFailed(DisconnectCause cause)
    {
        if (cause is DisconnectCause.DisconnectByServerUserLimit or DisconnectCause.MaxCcuReached)
            Raise(RelayCallback.UserLimitReached, null);
        if (cause is DisconnectCause.InvalidAuthentication or DisconnectCause.AuthenticationTicketExpired)
            Raise(RelayCallback.AuthenticationFailed, cause.ToString());
        Raise(RelayCallback.ConnectFailed, cause);
    }

    void CheckTimeouts()
    {
        var inState = time.GetElapsedTime(stateSince);
        switch (ConnectionState)
        {
            case ConnectionState.Connecting or ConnectionState.Initializing when inState > ConnectLimit:
                Close(DisconnectCause.ExceptionOnConnect);
                break;
            case ConnectionState.Disconnecting when !saidGoodbye || inState > GoodbyeLimit:
                Close(DisconnectCause.None);
                break;
            case ConnectionState.Connected when request != RoomRequest.None && time.GetElapsedTime(requestSince) > RequestLimit:
                logger.LogWarning("The relay did not answer {Request} for {Seconds} s; the connection is given up.", request, RequestLimit.TotalSeconds);
                Close(DisconnectCause.DisconnectByClientTimeout);
                break;
        }
    }

    void OnWelcome(ref WireReader reader, long arrivedAt)
    {
        string userId = reader.Text(Limits.NameBytes);
        double serverTime = reader.Double();
        int online = (int)reader.UInt();
        if (reader.Failed || ConnectionState != ConnectionState.Initializing)
            return;
        UserId = userId;
        LocalPlayer.UserId = userId;
        PlayersOnline = online;
        if (!rejoinOnWelcome || clock.IsOfOtherClock(stateSince, serverTime, arrivedAt))
            clock.Reset();
        clock.Add(stateSince, serverTime, arrivedAt);
        Enter(ConnectionState.Connected);
        if (rejoinOnWelcome)
            RequestRejoin();
        else
            Raise(RelayCallback.ConnectedToMaster, null);
    }

    void AskTime()
    {
        var interval = timeRequests < QuickTimeRequests ? FirstTimeRequests : LaterTimeRequests;
        if (timeRequests > 0 && time.GetElapsedTime(TimeRequestedAt(timeRequests)) < interval)
            return;
        TimeRequestedAt(++timeRequests) = time.GetTimestamp();
        transport.Send(Begin(ClientMessage.TimeRequest).UInt(timeRequests).Written, reliable: false);
    }

    void OnTimeReply(ref WireReader reader, long arrivedAt)
    {
        uint answered = reader.UInt();
        double serverTime = reader.Double();
        int online = (int)reader.UInt();
        if (!reader.IsComplete || answered > timeRequests || timeRequests - answered >= timeRequestedAt.Length)
            return;
        PlayersOnline = online;
        clock.Add(TimeRequestedAt(answered), serverTime, arrivedAt);
    }

    ref long TimeRequestedAt(uint number) => ref timeRequestedAt[number % timeRequestedAt.Length];
}
