/*
 * Turns requests to create, find, join, retake or leave a room into changes of the room table and
 * of the links between session, user and member. The handlers that read a message read all of it
 * before they act and return false only when it is malformed; a refusal by the rules is answered
 * and returns true. A new place goes through Create or Join to Admit, and a held one through
 * OnRejoin or TakeBack to Resume. Both paths end in Enter, which sets the links and has the room
 * describe itself. Rooms are keyed by scope and name, so a session meets only rooms of its own
 * application and game version.
 */
using System.Security.Cryptography;
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>The ways into a room and out of it.</summary>
public sealed partial class RoomServer
{
    /// <summary>
    /// Admit issues keys of this length and OnRejoin reads as many bytes, so changing it changes
    /// the layout of the Rejoin message.
    /// </summary>
    const int PlaceKeyBytes = 16;

    bool OnCreateRoom(Session session, ref WireReader reader)
    {
        var entry = new EntryRequest(ref reader);
        string name = reader.Text(Limits.NameBytes);
        var setup = new RoomSetup(ref reader);
        if (!reader.IsComplete || !entry.IsSound)
            return false;
        if (session.Room != null)
            return RefuseSecondRoom(session);
        if (rooms.ContainsKey(new RoomKey(session.Scope, name)))
            return RefuseTakenName(session, name);
        return Create(session, name, setup, entry);
    }

    bool OnJoinRoom(Session session, ref WireReader reader)
    {
        var entry = new EntryRequest(ref reader);
        string name = reader.Text(Limits.NameBytes);
        // The optional setup decides what a missing room means: with it the room is created,
        // without it the request is refused. It is ignored when the room exists.
        var setup = reader.Bool() ? new RoomSetup(ref reader) : null;
        if (!reader.IsComplete || !entry.IsSound)
            return false;
        if (session.Room != null)
            return RefuseSecondRoom(session);
        if (rooms.TryGetValue(new RoomKey(session.Scope, name), out var room))
            return Join(session, room, entry);
        return setup != null
            ? Create(session, name, setup, entry)
            : Refuse(session, RoomErrorCode.GameDoesNotExist, $"There is no room named \"{name}\".");
    }

    /// <summary>
    /// Collects the rooms that would take the user, then picks one by the matching mode. Random
    /// matching takes two bytes from NewSecret modulo the number of finds as an index into the
    /// finds ordered by room number: a draw of 7 among 3 rooms gives index 1.
    /// </summary>
    bool OnJoinRandomRoom(Session session, ref WireReader reader)
    {
        var entry = new EntryRequest(ref reader);
        var lobby = ReadLobby(ref reader);
        byte maxPlayers = reader.Byte();
        var matching = (MatchingMode)reader.Byte();
        string filterText = reader.Text(Limits.TextBytes);
        var expected = WireValue.ReadTable(ref reader);
        bool creates = reader.Bool();
        string newName = creates ? reader.Text(Limits.NameBytes) : "";
        var setup = creates ? new RoomSetup(ref reader) : null;
        if (!reader.IsComplete || !entry.IsSound || matching > MatchingMode.RandomMatching)
            return false;
        if (session.Room != null)
            return RefuseSecondRoom(session);
        if (!RoomFilter.TryParse(filterText, out var filter, out string error))
            return Refuse(session, RoomErrorCode.InvalidOperation, error);

        // A maximum of 0 accepts rooms of any size. WhyNot is asked too, so a full or closed match
        // cannot be chosen while another would admit the user and everybody they expect.
        var found = rooms.Values.Where(room =>
            room.Key.Scope == session.Scope
            && room.IsFoundIn(lobby)
            && (maxPlayers == 0 || room.MaxPlayers == maxPlayers)
            && expected.All(entry => WireValue.AreSame(room.Searchable(entry.Key), entry.Value))
            && filter.Matches(room.Searchable)
            && room.WhyNot(session.UserId, entry.ExpectedUsers) == RoomErrorCode.Ok).ToArray();
        // With nothing found, the setup sent along serves as the fallback. Its name is checked
        // here because the search went by properties and says nothing about whether the name is
        // taken.
        if (found.Length == 0)
        {
            return setup == null ? Refuse(session, RoomErrorCode.NoRandomMatchFound, "No room matches.")
                : rooms.ContainsKey(new RoomKey(session.Scope, newName)) ? RefuseTakenName(session, newName)
                : Create(session, newName, setup, entry);
        }

        // The dictionary keeps no order, so equals are told apart by the order of creation.
        var chosen = matching switch
        {
            MatchingMode.FillRoom => found.OrderByDescending(r => r.Places).ThenBy(r => r.Number).First(),
            MatchingMode.SerialMatching => found.OrderBy(r => r.LastJoin).ThenBy(r => r.Number).First(),
            _ => found.OrderBy(r => r.Number).ElementAt(BitConverter.ToUInt16(NewSecret(2)) % found.Length),
        };
        return Join(session, chosen, entry);
    }

    bool OnRejoin(Session session, ref WireReader reader)
    {
        string name = reader.Text(Limits.NameBytes);
        byte[] placeKey = reader.Bytes(PlaceKeyBytes).ToArray();
        if (!reader.IsComplete)
            return false;
        if (session.Room != null)
            return RefuseSecondRoom(session);
        if (!rooms.TryGetValue(new RoomKey(session.Scope, name), out var room))
            return Refuse(session, RoomErrorCode.GameDoesNotExist, $"The room \"{name}\" is gone.");
        if (room.IsRemoved(session.UserId))
            return Refuse(session, RoomErrorCode.JoinFailedFoundExcludedUserId, "You were removed from this room.");
        // A missing place and a wrong key get the same answer, and the comparison takes equally
        // long wherever equally long keys differ, so neither tells how close a key was.
        if (room.FindPlace(session.UserId) is not { } place || !CryptographicOperations.FixedTimeEquals(place.PlaceKey, placeKey))
            return Refuse(session, RoomErrorCode.JoinFailedWithRejoinerNotFound, "No place is held for you.");

        // The old line may be dead without the relay knowing it yet.
        if (place.Session is { } old)
        {
            // The old session is unlinked before it is closed. Otherwise a later LeaveRoom on it
            // would remove the place that the new session is about to take over.
            old.Room = null;
            old.Member = null;
            place.Session = null;
            Close(old, DisconnectCause.DisconnectByServerLogic);
        }

        room.Resume(place, session);
        Enter(session, room, place, isCreated: false);
        return true;
    }

    bool OnLeaveRoom(Session session)
    {
        LeaveRoom(session);
        // Leaving without being in a room is confirmed as well, so a repeated request does no
        // harm.
        return Answer(session, ServerMessage.RoomLeft);
    }

    void LeaveRoom(Session session)
    {
        if (session is not { Room: { } room, Member: { } member })
            return;
        // The links are cleared before the room removes the member, so the session already counts
        // as outside while the others are dealt with. User.Room stays as it is.
        session.Room = null;
        session.Member = null;
        room.Remove(member);
        DropIfEmpty(room);
    }

    bool RefuseTakenName(Session session, string name) =>
        Refuse(session, RoomErrorCode.GameIdAlreadyExists, $"A room named \"{name}\" exists already.");

    bool RefuseSecondRoom(Session session) => Refuse(session, RoomErrorCode.JoinFailedPeerAlreadyJoined, "You are in a room already.");

    /// <summary>
    /// Callers must have made sure that the name is free in this scope, since adding a second room
    /// under the same key throws.
    /// </summary>
    bool Create(Session session, string name, RoomSetup setup, EntryRequest entry)
    {
        // The number is used up even if the room is refused below. Gaps do not matter:
        // OnJoinRandomRoom needs only the order of creation.
        var room = new Room(this, new RoomKey(session.Scope, name), ++lastRoomNumber, setup);
        // The creator counts too: with two expected users, places for three are asked for. The
        // room is entered in the table only afterwards, so a refused one is never found.
        if (!room.HasPlacesFor([session.UserId, .. entry.ExpectedUsers]))
            return Refuse(session, RoomErrorCode.SlotError, "The room is too small for the expected users.");
        rooms.Add(room.Key, room);
        return Admit(session, room, entry, isCreated: true);
    }

    bool Join(Session session, Room room, EntryRequest entry)
    {
        // A ticket holder who still has a place here gets it back without the ordinary joining
        // rules being asked. An unproven user ID is not enough for that and goes on to WhyNot.
        if (session.HasTicket && room.FindPlace(session.UserId) is { } own)
            return TakeBack(session, room, own, entry);
        var refusal = room.WhyNot(session.UserId, entry.ExpectedUsers);
        if (refusal != RoomErrorCode.Ok)
            return Refuse(session, refusal, $"\"{room.Key.Name}\" cannot be joined: {refusal}.");
        return Admit(session, room, entry, isCreated: false);
    }

    /// <summary>After a crash of the game the player knows the room's name at most. The ticket proves whose place it is.</summary>
    bool TakeBack(Session session, Room room, Member place, EntryRequest entry)
    {
        // Both checks come before the expected users are recorded and the place is resumed, so a
        // refused request does not seat the session.
        if (!room.MayExpect(session.UserId, entry.ExpectedUsers))
            return Refuse(session, RoomErrorCode.SlotError, "The room is too small for the expected users.");
        if (!room.Update(place, entry.Properties))
            return Refuse(session, RoomErrorCode.InvalidOperation, "The player's properties would grow too large.");
        room.Expect(entry.ExpectedUsers);
        room.Resume(place, session);
        Enter(session, room, place, isCreated: false);
        return true;
    }

    bool Admit(Session session, Room room, EntryRequest entry, bool isCreated)
    {
        room.Expect(entry.ExpectedUsers);
        // The member gets a fresh key with the place. OnRejoin asks for it, which lets guests
        // without a ticket come back too.
        var member = room.Add(session, NewSecret(PlaceKeyBytes), entry.Properties, Now);
        Enter(session, room, member, isCreated);
        return true;
    }

    void Enter(Session session, Room room, Member member, bool isCreated)
    {
        // Nobody has places in two rooms.
        if (session.HasTicket && session.User.Room is { } last && last != room && last.FindPlace(session.UserId) is { } heldPlace)
        {
            // The place in the former room is given up only here, after the new entry has
            // succeeded, so a refused request leaves it to return to. Guests are left out: each
            // Hello gives them a new User, which remembers no earlier connection's room.
            last.Remove(heldPlace);
            DropIfEmpty(last);
        }

        // Unlike the session's links, this one survives LeaveRoom and belongs to the user, so a
        // later session of a ticket holder can still find the place left behind.
        session.User.Room = room;
        session.Room = room;
        session.Member = member;
        room.Describe(session, member, isCreated);
    }
}
