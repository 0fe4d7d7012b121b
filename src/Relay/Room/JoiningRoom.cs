namespace Quorvane.Relay;

/// <summary>A room as the relay describes it to somebody who enters. Its members follow one by one.</summary>
sealed class JoiningRoom
{
    const int PlaceKeyBytes = 32;

    public JoiningRoom(ref WireReader reader)
    {
        IsCreated = reader.Bool();
        Name = reader.Text(Limits.NameBytes);
        ActorNumber = (int)reader.UInt();
        MasterClientId = (int)reader.UInt();
        LastRoomObject = (int)reader.UInt();
        Sequence = reader.UInt();
        PlaceKey = reader.Bytes(PlaceKeyBytes).ToArray();
        Word = reader.Text(Limits.TextBytes);
        Options = new CurrentRoomOptions(ref reader);
        Properties = WireValue.ReadTable(ref reader);
    }

    public bool IsCreated { get; }

    public string Name { get; }

    /// <summary>This client's number.</summary>
    public int ActorNumber { get; }

    public int MasterClientId { get; }

    /// <summary>View id that the room's newest object had. Should this client become the master, it goes on from there.</summary>
    public int LastRoomObject { get; }

    /// <summary>Running number of the room's last message before the client came.</summary>
    public uint Sequence { get; }

    /// <summary>Only who shows it may take the place again.</summary>
    public byte[] PlaceKey { get; }

    /// <summary>See <see cref="RelayRoom.Word"/>.</summary>
    public string Word { get; }

    public CurrentRoomOptions Options { get; }

    public PropertyTable Properties { get; }

    public List<JoiningMember> Members { get; } = [];
}
