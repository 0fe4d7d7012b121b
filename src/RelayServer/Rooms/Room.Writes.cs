/*
 * Carries out what a member asks of the room. Handle reads the write id, picks a handler by the
 * message's kind and sends a refusal back to the sender. A handler first reads its message to the
 * end and returns false if it is malformed; only then does it look at rights, and a forbidden
 * request returns true with a refusal text. Accepted changes are stored first and announced after,
 * except for groups, which only ForwardStream uses.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>What members ask the room to change, and whether they may.</summary>
sealed partial class Room
{
    /// <summary>Checks a player's table for entries that only the relay writes, and for those that clients keep for themselves.</summary>
    public static bool IsSoundPlayerTable(PropertyTable table)
    {
        foreach (var (key, value) in table)
        {
            // The nickname has a test of its own in place of the one for reserved and local keys:
            // it must be a string of limited length, so null fails. Entering a room and later
            // writes both come through here.
            if (key is RelayPlayer.NickNameKey ? value is not string { Length: <= Limits.NameBytes } : key is >= PropertyTable.FirstReservedKey || PropertyTable.IsLocal(key))
                return false;
        }

        return true;
    }

    /// <returns>False when no client of ours could have sent it.</returns>
    public bool Handle(Member sender, ClientMessage kind, ref WireReader reader, double now)
    {
        // A call shows nowhere before it comes back, so there is nothing to take back and no id.
        uint writeId = kind == ClientMessage.Call ? 0 : reader.UInt();
        string? refusal = null;
        // A kind without a case counts as malformed. The two options share a handler, which gets
        // the room's field by reference and writes straight to it.
        bool isSound = kind switch
        {
            ClientMessage.Call => OnCall(sender, ref reader, now, out refusal),
            ClientMessage.CreateObject => OnCreateObject(sender, writeId, ref reader, now, out refusal),
            ClientMessage.DestroyObject => OnDestroyObject(sender, ref reader, out refusal),
            ClientMessage.SetRoomProperties => OnSetRoomProperties(sender, writeId, ref reader, out refusal),
            ClientMessage.SetPlayerProperties => OnSetPlayerProperties(sender, writeId, ref reader, out refusal),
            ClientMessage.SetRoomOpen => OnSetOption(sender, ref isOpen, ref reader, out refusal),
            ClientMessage.SetRoomVisible => OnSetOption(sender, ref isVisible, ref reader, out refusal),
            ClientMessage.ClearExpectedUsers => OnClearExpectedUsers(sender, ref reader, out refusal),
            ClientMessage.RemoveKeptCalls => OnRemoveKeptCalls(sender, ref reader, out refusal),
            ClientMessage.RemovePlayer => OnRemovePlayer(sender, ref reader, out refusal),
            ClientMessage.SetGroups => OnSetGroups(sender, ref reader),
            _ => false,
        };
        // The write id tells the client which write was refused; for a call it is 0. A malformed
        // message gets no answer here.
        if (isSound && refusal != null && sender.Session != null)
        {
            message.Clear();
            server.Post(sender.Session, message.Byte((byte)ServerMessage.WriteRefused).UInt(writeId).Text(refusal).Written);
        }

        return isSound;
    }

    bool IsMaster(Member member) => member.ActorNumber == masterActorNumber;

    bool OnSetRoomProperties(Member sender, uint writeId, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        int start = reader.Position;
        var changes = WireValue.ReadTable(ref reader);
        if (!reader.IsComplete)
            return false;
        var raw = reader.Since(start);
        // TryApply tests and writes in one step, so it must stay last in the chain. Any check
        // after it could refuse a change that has already been made.
        if (!IsMaster(sender))
            refusal = "Only the master client writes the room's properties.";
        else if (!properties.TryApply(changes, message))
            refusal = "The room's properties would grow too large.";
        if (refusal != null)
            return true;
        Body().UInt((uint)sender.ActorNumber).UInt(writeId).Raw(raw);
        Announce(ServerMessage.RoomProperties);
        return true;
    }

    bool OnSetPlayerProperties(Member sender, uint writeId, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        int actorNumber = (int)reader.UInt();
        int start = reader.Position;
        var changes = WireValue.ReadTable(ref reader);
        if (!reader.IsComplete || !IsSoundPlayerTable(changes))
            return false;
        var raw = reader.Since(start);
        var written = members.Find(m => m.ActorNumber == actorNumber);
        // Of another player the master may write only the MVP count, and only alone: with a second
        // entry beside it the whole table is refused. A player whose place is held is still found
        // here.
        if (written == null)
            refusal = "The player has left.";
        else if (written != sender && !(IsMaster(sender) && changes.Count == 1 && changes.ContainsKey(RelayPlayer.MvpCountKey)))
            refusal = "Only the player writes their own properties.";
        else if (!written.Properties.TryApply(changes, message))
            refusal = "The player's properties would grow too large.";
        if (refusal != null)
            return true;
        // Update writes the same message with 0 for the sender and the write id. A change to the
        // order of these fields must be made there too.
        Body().UInt((uint)sender.ActorNumber).UInt(writeId).UInt((uint)actorNumber).Raw(raw);
        Announce(ServerMessage.PlayerProperties);
        return true;
    }

    bool OnSetOption(Member sender, ref bool option, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        bool value = reader.Bool();
        if (!reader.IsComplete)
            return false;
        if (!IsMaster(sender))
        {
            refusal = "Only the master client changes the room's options.";
        }
        else if (value != option)
        {
            // Stored before the announcement, because WriteOptions reads the fields that this
            // reference points to.
            option = value;
            AnnounceOptions();
        }

        return true;
    }

    bool OnClearExpectedUsers(Member sender, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        string[] known = reader.Texts(Limits.ExpectedUsers, Limits.NameBytes);
        if (!reader.IsComplete)
            return false;
        // The master names the users it knows of, and the list is cleared only if that is still
        // the whole set, in whatever order. If the room expects A and B but the master names only
        // A, it is refused, and B's place is not lost unnoticed. Two empty lists match but
        // announce nothing.
        if (!IsMaster(sender))
        {
            refusal = "Only the master client clears the expected users.";
        }
        else if (!expectedUsers.SetEquals(known))
        {
            refusal = "Others are expected by now.";
        }
        else if (known.Length > 0)
        {
            expectedUsers.Clear();
            AnnounceOptions();
        }

        return true;
    }

    bool OnRemovePlayer(Member sender, ref WireReader reader, out string? refusal)
    {
        refusal = null;
        int actorNumber = (int)reader.UInt();
        if (!reader.IsComplete)
            return false;
        // Naming oneself or somebody who has already left does nothing and is not refused.
        // RemovePlayer detaches the session from the room before closing it, so that the place is
        // not held as after a lost connection.
        if (!IsMaster(sender))
            refusal = "Only the master client removes players.";
        else if (actorNumber != sender.ActorNumber && members.Find(m => m.ActorNumber == actorNumber) is { } removed)
            RemovePlayer(removed);
        return true;
    }

    bool OnSetGroups(Member sender, ref WireReader reader)
    {
        var disable = reader.Bytes(byte.MaxValue + 1);
        var enable = reader.Bytes(byte.MaxValue + 1);
        if (!reader.IsComplete)
            return false;
        // Disabling comes first, so a group named in both lists ends up enabled. Each byte is a
        // valid index, as Groups has 256 bits. Groups in neither list stay as they are.
        foreach (byte group in disable)
            sender.Groups[group] = false;
        foreach (byte group in enable)
            sender.Groups[group] = true;
        return true;
    }
}
