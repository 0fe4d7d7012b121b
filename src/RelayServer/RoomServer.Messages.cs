/*
 * Decodes client messages, whose first byte is the kind, and passes them to the room, to the entry
 * handlers or to OnHello. Until a Hello has been accepted, datagrams are ignored and any other
 * reliable message counts as malformed. OnHello weighs version, capacity, ticket and flood limits,
 * then ties the session to a User. Reliable handlers report a malformed message by returning
 * false, while HandleUnreliable cuts the session off itself. Replies with contents are built in
 * the shared scratch writer, so each must be cleared, filled and sent before the next one is
 * begun.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer;

public sealed partial class RoomServer
{
    /// <summary>Fits into <see cref="Limits.TextBytes"/> in every language.</summary>
    const int MaxRefusalLetters = Limits.TextBytes / 3;

    void HandleUnreliable(Session session, ReadOnlySpan<byte> message)
    {
        // Stray datagrams of a session that has just begun or ended are nobody's fault.
        if (!session.IsWelcome || message.IsEmpty)
            return;
        var reader = new WireReader(message[1..]);
        bool isSound = true;
        switch ((ClientMessage)message[0])
        {
            case ClientMessage.Stream:
                // Without a room the stream is dropped and still counts as sound, since it may
                // have been under way when the member left.
                isSound = session.Room?.ForwardStream(session.Member!, message, ref reader, Now) ?? true;
                break;
            case ClientMessage.TimeRequest:
                scratch.Clear();
                // The client's own number goes back with the server's time, so a reply can be
                // matched to its request. It is read while the reply is being written, which is
                // why completeness is tested only afterwards, before sending.
                scratch.Byte((byte)ServerMessage.TimeReply).UInt(reader.UInt()).Double(Now).UInt((uint)users);
                isSound = reader.IsComplete;
                if (isSound)
                    session.Link.Send(scratch.Written, reliable: false);
                break;
            default:
                isSound = false;
                break;
        }

        if (!isSound)
            CutOff(session, "it sent a datagram that cannot be read");
    }

    /// <returns>False when no client of ours could have sent it.</returns>
    bool HandleReliable(Session session, ReadOnlySpan<byte> message)
    {
        // The message must not be empty, because its first byte is read without a check.
        var kind = (ClientMessage)message[0];
        var reader = new WireReader(message[1..]);
        if (!session.IsWelcome)
            return kind == ClientMessage.Hello && OnHello(session, ref reader);

        switch (kind)
        {
            case ClientMessage.JoinLobby:
                // The lobby is read only to test the message's form; nothing of it is kept.
                ReadLobby(ref reader);
                return reader.IsComplete && Answer(session, ServerMessage.LobbyJoined);
            // This case must stand before the four entry cases, which handle the same kinds when
            // the backlog is small enough. It returns true because the session has been dealt with
            // and the message itself was not malformed.
            case >= ClientMessage.CreateRoom and <= ClientMessage.Rejoin when session.Link.Backlog > MaxBacklogAtEntry:
                CutOff(session, "it asks for a room and does not read the last one");
                return true;
            case ClientMessage.CreateRoom:
                return OnCreateRoom(session, ref reader);
            case ClientMessage.JoinRoom:
                return OnJoinRoom(session, ref reader);
            case ClientMessage.JoinRandomRoom:
                return OnJoinRandomRoom(session, ref reader);
            case ClientMessage.Rejoin:
                return OnRejoin(session, ref reader);
            case ClientMessage.LeaveRoom:
                return reader.IsComplete && OnLeaveRoom(session);
            case ClientMessage.Goodbye:
                Close(session, DisconnectCause.None);
                return true;

            // A removed or expired member may have sent this before they heard of it.
            case >= ClientMessage.Call and <= ClientMessage.SetGroups:
                return session.Room?.Handle(session.Member!, kind, ref reader, Now) ?? true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Without a key no ticket can be checked, so everybody is a guest.
    /// </summary>
    bool AdmitsGuests => options.TicketKey == null || options.AdmitsGuests;

    bool OnHello(Session session, ref WireReader reader)
    {
        byte version = reader.Byte();
        string application = reader.Text(Limits.NameBytes);
        string gameVersion = reader.Text(Limits.NameBytes);
        string userId = reader.Text(Limits.NameBytes);
        string ticket = reader.Text(Limits.TextBytes);
        if (!reader.IsComplete)
            return false;

        // Eight random bytes give an ID of 16 hexadecimal digits.
        if (userId.Length == 0 && AdmitsGuests)
            userId = Convert.ToHexStringLower(NewSecret(8));
        var doubt = options.TicketKey == null ? DisconnectCause.InvalidAuthentication : RelayTicket.Check(ticket, userId, options.TicketKey, time.GetUtcNow());
        bool isProven = doubt == DisconnectCause.None;
        // The first cause that applies wins. With a key set, an expired ticket is refused for the
        // ticket's own cause, but if guests are admitted the same user gets in unproven, with
        // HasTicket false.
        var refusal = version != Limits.ProtocolVersion ? DisconnectCause.InvalidRegion
            : users >= options.MaxUsers ? DisconnectCause.DisconnectByServerUserLimit
            : AdmitsGuests ? DisconnectCause.None
            : doubt;
        if (refusal != DisconnectCause.None)
        {
            Close(session, refusal);
            return true;
        }

        // A proven user keeps one flood guard across connections, so reconnecting does not reset
        // it. A guest's new User takes a copy of the session's guard and counts on from there.
        var user = isProven ? Know(userId) : new User(userId, Now) { Flood = session.User.Flood };
        // A Hello costs one entry out of 12, refilled at one a second: from a full allowance, 12
        // at the same moment leave 0 and pass, and the 13th leaves -1 and starts the refusal time.
        // Attempts during that time are not counted, so they do not prolong it.
        if (Now >= user.RefusedUntil && !user.Flood.Allow(Now, ClientMessage.Hello, 0, 0))
            user.RefusedUntil = Now + RefusalSeconds;
        if (Now < user.RefusedUntil)
        {
            Close(session, DisconnectCause.DisconnectByServerLogic);
            return true;
        }

        if (user.Session is { } older)
            Close(older, DisconnectCause.DisconnectByNewerConnection);
        user.Connect(session);
        session.User = user;
        session.HasTicket = isProven;
        // The line break keeps the two parts apart: "ab" with "c" does not become the same scope
        // as "a" with "bc".
        session.Scope = $"{application}\n{gameVersion}";
        session.IsWelcome = true;
        // Counted before the welcome is written, so the number sent includes the newcomer.
        users++;
        scratch.Clear();
        Post(session, scratch.Byte((byte)ServerMessage.Welcome).Text(userId).Double(Now).UInt((uint)users).Written);
        return true;
    }

    /// <summary>
    /// Keeps one User per proven ID, so that its flood guard, refusal time and last room outlive a
    /// single connection.
    /// </summary>
    User Know(string userId)
    {
        if (!knownUsers.TryGetValue(userId, out var user))
            knownUsers.Add(userId, user = new User(userId, Now));
        return user;
    }

    bool Answer(Session session, ServerMessage kind)
    {
        Post(session, [(byte)kind]);
        return true;
    }

    /// <param name="message">What it quotes may be as long as the user made it; only the beginning is sent.</param>
    bool Refuse(Session session, RoomErrorCode code, string message)
    {
        if (message.Length > MaxRefusalLetters)
            message = message[..MaxRefusalLetters];
        scratch.Clear();
        Post(session, scratch.Byte((byte)ServerMessage.RequestFailed).Int((int)code).Text(message).Written);
        return true;
    }

    /// <summary>
    /// Arguments are evaluated from left to right, so the name is read before the type, as they lie
    /// in the message.
    /// </summary>
    static TypedLobby ReadLobby(ref WireReader reader) => new(reader.Text(Limits.NameBytes), (LobbyType)reader.Byte());
}
