/*
 * Keeps the room's living objects and the calls that late joiners still get, and passes on stream
 * datagrams. Creating and calling check the message, then the sender's rights and share, then
 * write the shared body, copy what is kept and announce it. What is kept is charged to the
 * sender's KeptShare and credited back when the object is destroyed or the call forgotten, so both
 * sides must stay balanced. The handlers return false for a malformed message, but true with a
 * refusal text for a sound one that is not allowed.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer;

sealed partial class Room
{
    /// <summary>A match needs one: the player's body.</summary>
    const int MaxObjectsOfMember = 16;

    /// <summary>How far a client's clock may be ahead.</summary>
    const double MaxClockErrorSeconds = 1;

    /// <summary>
    /// In order of creation, which Describe follows for newcomers. The dictionary below indexes the
    /// same objects, so both change together.
    /// </summary>
    readonly List<RoomObject> objects = [];
    readonly Dictionary<int, RoomObject> objectsById = [];
    readonly List<KeptCall> keptCalls = [];
    readonly Dictionary<string, KeptShare> shares = [];
    int lastRoomObject;

    /// <summary>Passes a state update on as it is, to everybody who wants its group.</summary>
    /// <returns>False when no client of ours could have sent it.</returns>
    public bool ForwardStream(Member sender, ReadOnlySpan<byte> datagram, ref WireReader reader, double now)
    {
        int viewId = (int)reader.UInt();
        byte group = reader.Byte();
        double time = reader.Double();
        byte part = reader.Byte();
        if (reader.Failed || !StreamAssembler.IsValid(part, reader.Left))
            return false;

        // Object, owner and time may have been right when it was sent.
        if (!Owns(sender, viewId) || !objectsById.TryGetValue(viewId, out var streamed) || time < streamed.LastStreamTime || time > now + MaxClockErrorSeconds)
            return true;
        // An equal time passes, an older one does not. That is why the clock is limited above: at
        // now = 250 a time of 251 is taken and 252 dropped, for once stored here it would make the
        // correct updates after it look old.
        streamed.LastStreamTime = time;
        foreach (var member in members)
        {
            // A held place has no session and gets nothing. Group 0 reaches all others, any other
            // group only those who have enabled it through OnSetGroups.
            if (member != sender && member.Session is { } session && (group == 0 || member.Groups[group]))
                session.Link.Send(datagram, reliable: false);
        }

        return true;
    }

    /// <summary>
    /// Owner 0 is the room, for which the current master acts. If actor 3 is the master, it owns
    /// the ids of 0 and 3 but not those of 5.
    /// </summary>
    bool Owns(Member member, int viewId)
    {
        int owner = RelayObject.OwnerActorOf(viewId);
        return owner == 0 ? IsMaster(member) : owner == member.ActorNumber;
    }

    bool OnCreateObject(Member sender, uint writeId, ref WireReader reader, double now, out string? refusal)
    {
        refusal = null;
        // Marked before the id, so that the raw bytes passed on hold the whole request. Position
        // and rotation are read only to see that the message is complete.
        int start = reader.Position;
        int viewId = (int)reader.UInt();
        bool isCharacter = reader.Bool();
        string template = reader.Text(Limits.NameBytes);
        reader.Vector();
        reader.Rotation();
        WireValue.SkipAll(ref reader);
        if (!reader.IsComplete || viewId <= 0 || viewId % RelayObject.IdsPerActor == 0)
            return false;
        // The order counts: MayGrow notes each refusal in the share, and more than 100 end the
        // connection, so it is asked only after the rights are clear. It looks at the bytes held
        // so far: at 262,143 one more message is taken whole, and the next is refused.
        if (!Owns(sender, viewId))
            refusal = "Only the master client creates objects of the room, and everybody only their own.";
        else if (objectsById.ContainsKey(viewId))
            refusal = $"There is an object {viewId} already.";
        else if (isCharacter && (RelayObject.OwnerActorOf(viewId) == 0 || sender.Character != null))
            refusal = "A player has one character, and the room none.";
        else if (!sender.Kept.MayGrow())
            refusal = "The room keeps too much of yours already.";
        else if (RelayObject.OwnerActorOf(viewId) != 0 && objects.Count(o => RelayObject.OwnerActorOf(o.ViewId) == sender.ActorNumber) >= MaxObjectsOfMember)
            refusal = $"A player has at most {MaxObjectsOfMember} objects.";
        if (refusal != null)
            return true;

        // Calls that the room still keeps under this id were meant for an earlier object.
        ForgetCalls(viewId, CallKeeping.InRoom);
        if (RelayObject.OwnerActorOf(viewId) == 0)
            lastRoomObject = viewId;
        BodyFrom(sender, now).UInt(writeId).Raw(reader.Since(start));
        var created = new RoomObject(sender, viewId, isCharacter ? template : null, body.Written.ToArray());
        sender.Kept.Bytes += created.Creation.Length;
        objects.Add(created);
        objectsById.Add(viewId, created);
        // Set after the body is written, so a character's own creation still carries an empty
        // character name. Other objects leave the value as it is.
        sender.Character = created.Character ?? sender.Character;
        Announce(ServerMessage.ObjectCreated);
        return true;
    }

    bool OnDestroyObject(Member sender, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        int viewId = (int)reader.UInt();
        if (!reader.IsComplete)
            return false;
        if (!Owns(sender, viewId))
            refusal = "Only its owner destroys an object.";
        else if (objectsById.TryGetValue(viewId, out var destroyed))
            Destroy(destroyed);
        return true;
    }

    void Destroy(RoomObject destroyed)
    {
        objects.Remove(destroyed);
        objectsById.Remove(destroyed.ViewId);
        // Goes to the creator, not the owner: a room object stays on the account of whoever was
        // master when it was made, even after they have left.
        destroyed.Creator.Kept.Bytes -= destroyed.Creation.Length;
        if (destroyed.Character != null)
            destroyed.Creator.Character = null;
        ForgetCalls(destroyed.ViewId, CallKeeping.WithObject);
        Body().UInt((uint)destroyed.ViewId);
        Announce(ServerMessage.ObjectDestroyed);
    }

    /// <summary>
    /// Ownership is not asked: a member may call on any living object. A call that should be kept
    /// but finds the share full is not delivered either.
    /// </summary>
    bool OnCall(Member sender, ref WireReader reader, double now, out string? refusal)
    {
        refusal = null;
        int viewId = (int)reader.UInt();
        var keeping = (CallKeeping)reader.Byte();
        // Behind the id and the keeping, so the keeping is not passed on to the clients.
        int start = reader.Position;
        reader.Text(Limits.NameBytes);
        WireValue.SkipAll(ref reader);
        if (!reader.IsComplete || keeping > CallKeeping.InRoom)
            return false;
        if (keeping != CallKeeping.None && !sender.Kept.MayGrow())
        {
            refusal = "The room keeps too many of your calls already.";
            return true;
        }

        // The object may have gone while the call was under way.
        if (!objectsById.ContainsKey(viewId))
            return true;
        BodyFrom(sender, now).UInt((uint)viewId).Raw(reader.Since(start));
        if (keeping != CallKeeping.None)
        {
            keptCalls.Add(new KeptCall(sender, viewId, keeping, body.Written.ToArray()));
            sender.Kept.Bytes += body.Length;
        }

        Announce(ServerMessage.Call);
        return true;
    }

    bool OnRemoveKeptCalls(Member sender, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        int viewId = (int)reader.UInt();
        if (!reader.IsComplete)
            return false;
        if (IsMaster(sender))
            ForgetCalls(viewId, CallKeeping.InRoom);
        else
            refusal = "Only the master client clears kept calls.";
        return true;
    }

    /// <summary>Who did it when, with which right, and as whom. Those who join later can't work that out any more.</summary>
    WireWriter BodyFrom(Member sender, double now) =>
        Body().Double(now).UInt((uint)sender.ActorNumber).Bool(IsMaster(sender)).Text(sender.Character ?? "");

    /// <summary>
    /// Matches one keeping exactly: Destroy drops the calls kept with the object, while those kept
    /// in the room outlive it until the master clears them or the id is used again. The predicate
    /// also gives the bytes back, so each call must be tested just once, as RemoveAll does.
    /// </summary>
    void ForgetCalls(int viewId, CallKeeping keeping) => keptCalls.RemoveAll(call =>
    {
        bool goes = call.ViewId == viewId && call.Keeping == keeping;
        if (goes)
            call.Sender.Kept.Bytes -= call.Message.Length;
        return goes;
    });
}
