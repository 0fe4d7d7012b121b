using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// The relay's rules: who may enter, what may be written, in which order everybody hears of it. Messages and time come in, messages go out;
/// it knows no sockets and no threads. Its caller lets one call in at a time.
/// </summary>
public sealed partial class RoomServer
{
    /// <summary>Server time starts above 0, because a time of 0 means "never" to the game.</summary>
    const double FirstSecond = 100;

    const double HelloLimitSeconds = 5;

    /// <summary>How long a user is kept out who has flooded the relay. Not their address: in one household that is everybody's.</summary>
    const double RefusalSeconds = 60;

    /// <summary>
    /// Unconfirmed messages of a client that no longer reads. Waiting longer would only fill the memory. A newcomer gets all that a room keeps
    /// at once, in messages of about a kilobyte, and needs the time to read it.
    /// </summary>
    const int MaxBacklog = 6000;

    /// <summary>Who has so much to read is told of no further room.</summary>
    const int MaxBacklogAtEntry = 1000;

    /// <summary>Nobody stays in one room for longer.</summary>
    static readonly TimeSpan LongestStay = TimeSpan.FromHours(12);

    readonly RelayServerOptions options;
    readonly TimeProvider time;
    readonly Func<int, byte[]> newSecret;
    readonly ILogger logger;
    readonly long startedAt;
    readonly HashSet<Session> sessions = [];
    readonly Dictionary<RoomKey, Room> rooms = [];

    /// <summary>Those with tickets, also for a while after they have gone.</summary>
    readonly Dictionary<string, User> knownUsers = [];
    readonly List<Session> withMail = [];
    readonly WireWriter scratch = new();
    int users;
    int lastRoomNumber;

    /// <param name="newSecret">Gives as many random bytes as asked for.</param>
    public RoomServer(RelayServerOptions options, TimeProvider time, Func<int, byte[]> newSecret, ILogger logger)
    {
        this.options = options;
        this.time = time;
        this.newSecret = newSecret;
        this.logger = logger;
        startedAt = time.GetTimestamp();
    }

    /// <summary>Seconds; what every client's clock follows.</summary>
    public double Now => FirstSecond + time.GetElapsedTime(startedAt).TotalSeconds;

    public int Rooms => rooms.Count;

    /// <summary>A client has connected. It must say who it is within a few seconds.</summary>
    public Session Connect(IClientLink link)
    {
        var session = new Session(link, Now);
        sessions.Add(session);
        return session;
    }

    /// <summary>A client's line is gone. The room holds the place.</summary>
    public void Disconnected(Session session)
    {
        Forget(session);
        Flush();
    }

    /// <summary>Handles one transport message. What a client should not send ends its connection; nobody else notices.</summary>
    public void Receive(Session session, ReadOnlySpan<byte> message, bool reliable)
    {
        if (session.IsClosed)
            return;
        session.HeardAt = Now;
        if (!reliable)
        {
            if (session.User.Flood.Allow(Now, ClientMessage.Stream, message.Length, session.Room?.MemberCount ?? 0))
                HandleUnreliable(session, message);
            else
                CutOffForFlooding(session);
        }
        else
        {
            var batch = new WireReader(message);
            while (batch.Left > 0 && !session.IsClosed)
            {
                var single = batch.Bytes(Limits.MessageBytes);
                if (single.IsEmpty)
                    CutOff(session, "it sent a message that cannot be read");
                else if (!session.User.Flood.Allow(Now, (ClientMessage)single[0], single.Length, session.Room?.MemberCount ?? 0))
                    CutOffForFlooding(session);
                else if (!HandleReliable(session, single))
                    CutOff(session, "it sent a message that cannot be read");
                else if (session.Member?.Kept.IsAbused == true)
                    CutOffForFlooding(session);
            }
        }

        Flush();
    }

    /// <summary>Gives up places that were held long enough, and clients that say nothing or read nothing. To be called a few times a second.</summary>
    public void Tick()
    {
        double now = Now;
        foreach (var session in sessions.ToArray())
        {
            if (!session.IsWelcome && now - session.ConnectedAt > HelloLimitSeconds)
                CutOff(session, "it did not say who it is");
            else if (session.Link.Backlog > MaxBacklog)
                CutOff(session, "it does not confirm what it gets");
        }

        foreach (var room in rooms.Values.ToArray())
        {
            room.ExpirePlaces(now);
            room.UpdateMaster();
            DropIfEmpty(room);
        }

        foreach (var (id, user) in knownUsers)
        {
            if (user.IsForgotten(now))
                knownUsers.Remove(id);
        }

        Flush();
    }

    /// <summary>Tells every client that the relay closes.</summary>
    public void Close()
    {
        foreach (var session in sessions.ToArray())
            Close(session, DisconnectCause.DisconnectByServerLogic);
    }

    internal void Post(Session session, ReadOnlySpan<byte> message)
    {
        if (session.IsClosed)
            return;
        if (session.Outbox.IsEmpty)
            withMail.Add(session);
        session.Outbox.Add(message);
    }

    internal void Close(Session session, DisconnectCause cause)
    {
        if (session.IsClosed)
            return;
        session.Outbox.Flush();
        Forget(session);
        session.Link.Close(cause);
    }

    internal byte[] NewSecret(int length) => newSecret(length);

    /// <summary>With which a user proves to the services that they are in a room.</summary>
    internal string GiveWord(string userId, string room) =>
        options.TicketKey == null ? "" : RelayTicket.SignPlace(userId, room, time.GetUtcNow() + LongestStay, options.TicketKey);

    void CutOff(Session session, string reason)
    {
        if (session.IsClosed)
            return;

        // Users can be cut off only so often; those who never said who they are could fill the log.
        logger.Log(session.IsWelcome ? LogLevel.Warning : LogLevel.Debug, "Cut off {Session}: {Reason}.", session, reason);
        Close(session, DisconnectCause.DisconnectByServerLogic);
    }

    /// <summary>Who is cut off for this leaves no place behind, and does not come back at once.</summary>
    void CutOffForFlooding(Session session)
    {
        session.User.RefusedUntil = Now + RefusalSeconds;
        LeaveRoom(session);
        CutOff(session, "it floods the relay");
    }

    void Forget(Session session)
    {
        if (session.IsClosed)
            return;
        session.IsClosed = true;
        sessions.Remove(session);
        if (session.IsWelcome)
            users--;
        session.User.Disconnect(Now);
        if (session.Room is not { } room)
            return;
        room.Suspend(session.Member!, Now);
        session.Room = null;
        session.Member = null;
        DropIfEmpty(room);
    }

    void DropIfEmpty(Room room)
    {
        if (room.IsEmpty)
            rooms.Remove(room.Key);
    }

    void Flush()
    {
        foreach (var session in withMail)
        {
            if (!session.IsClosed)
                session.Outbox.Flush();
        }

        withMail.Clear();
    }
}
