/*
 * Writes the shared properties and options of the room and its players, and takes in what the
 * relay says of such writes. A property write in a room goes out under a new write id and shows in
 * the local copy at once. The relay's news then passes through Receive, and the game hears only of
 * the entries that this returns. A refusal carries just the write id, so OnWriteRefused looks for
 * it in the room, the players and the pending objects.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

public sealed partial class RelayClient
{
    /// <summary>Puts a player out of the room. They cannot come back. Master client only.</summary>
    public bool RemovePlayer(RelayPlayer player)
    {
        if (!IsMasterClient)
            return false;
        Post(BeginWrite(ClientMessage.RemovePlayer).UInt((uint)player.ActorNumber));
        return true;
    }

    internal bool SetRoomProperties(PropertyTable changes)
    {
        if (!IsMasterClient)
            return false;
        var message = BeginWrite(ClientMessage.SetRoomProperties);
        WireValue.WriteTable(message, changes);
        Post(message);
        // Post throws on a message that is too large, so the local copy changes only after it.
        // Raise comes last because its handler may write again and so advance lastWriteId.
        Room!.Shared.Write(lastWriteId, changes);
        Raise(RelayCallback.RoomPropertiesChanged, changes);
        return true;
    }

    internal bool SetPlayerProperties(RelayPlayer player, PropertyTable changes)
    {
        if (player.IsLocal && Room == null)
        {
            // They go along with the request that enters a room.
            foreach (var (key, value) in changes)
                player.Shared.Set(key, value);
            return true;
        }

        // On another player the master may write MvpCountKey and nothing else. A table with that
        // key and a second one is turned down whole.
        bool mayWrite = player.IsLocal || (IsMasterClient && changes.Count == 1 && changes.ContainsKey(RelayPlayer.MvpCountKey));
        if (!InRoom || !mayWrite)
            return false;
        var shared = changes.WithoutLocal();
        // The relational pattern matches only numbers of the constant's own type, so text keys
        // pass. A reserved key throws here, before anything is sent or stored.
        foreach (object key in shared.Keys)
        {
            if (key is >= PropertyTable.FirstReservedKey and not RelayPlayer.NickNameKey)
                throw new ArgumentException($"Only the relay writes under the byte key {key}; take one below {PropertyTable.FirstReservedKey}.");
        }

        var message = BeginWrite(ClientMessage.SetPlayerProperties).UInt((uint)player.ActorNumber);
        WireValue.WriteTable(message, shared);
        Post(message);
        player.Shared.Write(lastWriteId, shared);
        foreach (var (key, value) in changes)
        {
            if (PropertyTable.IsLocal(key))
                player.Shared.Set(key, value);
        }

        Raise(RelayCallback.PlayerPropertiesChanged, player, changes);
        return true;
    }

    internal bool SetRoomOption(ClientMessage option, bool value)
    {
        if (!IsMasterClient)
            return false;
        Post(BeginWrite(option).Bool(value));
        return true;
    }

    internal bool ClearExpectedUsers(IReadOnlyCollection<string> known)
    {
        if (!IsMasterClient)
            return false;
        Post(BeginWrite(ClientMessage.ClearExpectedUsers).Texts(known, Limits.ExpectedUsers, Limits.NameBytes));
        return true;
    }

    void OnRoomProperties(ref WireReader reader)
    {
        uint ownWriteId = ReadOwnWriteId(ref reader);
        var changes = WireValue.ReadTable(ref reader);
        if (reader.Failed)
            return;
        var heard = Room!.Shared.Receive(ownWriteId, changes);
        if (heard.Count > 0)
            Raise(RelayCallback.RoomPropertiesChanged, heard);
    }

    void OnPlayerProperties(ref WireReader reader)
    {
        uint ownWriteId = ReadOwnWriteId(ref reader);
        var player = Room!.GetPlayer((int)reader.UInt());
        var changes = WireValue.ReadTable(ref reader);
        if (reader.Failed || player == null)
            return;
        var heard = player.Shared.Receive(ownWriteId, changes);
        if (heard.Count > 0)
            Raise(RelayCallback.PlayerPropertiesChanged, player, heard);
    }

    /// <summary>The id that this client gave the write, or 0 for one of somebody else.</summary>
    uint ReadOwnWriteId(ref WireReader reader)
    {
        // Each client counts its own write ids, so two clients can use the same number. For actor
        // 3, author 3 with id 7 gives 7, and author 5 with id 7 gives 0.
        int author = (int)reader.UInt();
        uint writeId = reader.UInt();
        return author == LocalPlayer.ActorNumber ? writeId : 0;
    }

    void OnWriteRefused(ref WireReader reader)
    {
        uint writeId = reader.UInt();
        string message = reader.Text(Limits.TextBytes);
        if (reader.Failed || !InRoom)
            return;
        logger.LogWarning("The relay refused a write: {Message}", message);

        var entries = Room!.Shared.TakeBack(writeId);
        if (entries.Count > 0)
            Raise(RelayCallback.RoomPropertiesChanged, entries);
        // Handlers run inside this loop; the copy keeps it valid if one of them changes the list
        // of players.
        foreach (var player in Room.Players.ToArray())
        {
            entries = player.Shared.TakeBack(writeId);
            if (entries.Count > 0)
                Raise(RelayCallback.PlayerPropertiesChanged, player, entries);
        }

        // Answered objects have a WriteId of 0, so IsPending keeps an id of 0 from matching one of
        // them.
        if (objects.Find(o => o.IsPending && o.WriteId == writeId) is { } created)
            Return(created);
    }
}
