/*
 * Carries a room's options between the wire and a RelayRoom: the constructor reads them, Write
 * sends them, and Apply copies them onto the room.
 */
namespace Quorvane.Relay;

/// <summary>What a running room's members see of its options.</summary>
public readonly struct CurrentRoomOptions
{
    public CurrentRoomOptions(ref WireReader reader)
    {
        // Reads in the order and types that Write uses; a change on one side alone misreads what
        // follows.
        IsOpen = reader.Bool();
        IsVisible = reader.Bool();
        IsPrivate = reader.Bool();
        MaxPlayers = reader.Byte();
        PlayerTimeToLiveMilliseconds = (int)reader.UInt();
        ExpectedUsers = reader.Texts(Limits.ExpectedUsers, Limits.NameBytes);
    }

    public bool IsOpen { get; init; }

    public bool IsVisible { get; init; }

    public bool IsPrivate { get; init; }

    public byte MaxPlayers { get; init; }

    public int PlayerTimeToLiveMilliseconds { get; init; }

    public IReadOnlyCollection<string> ExpectedUsers { get; init; }

    public void Write(WireWriter writer) => writer
        .Bool(IsOpen)
        .Bool(IsVisible)
        .Bool(IsPrivate)
        .Byte(MaxPlayers)
        .UInt((uint)PlayerTimeToLiveMilliseconds)
        .Texts(ExpectedUsers);

    internal void Apply(RelayRoom room)
    {
        room.IsOpen = IsOpen;
        room.IsVisible = IsVisible;
        room.IsPrivate = IsPrivate;
        room.MaxPlayers = MaxPlayers;
        room.PlayerTimeToLiveMilliseconds = PlayerTimeToLiveMilliseconds;
        // Copies the names into a new list, so the room does not share this collection. A default
        // struct holds null here, which the spread cannot take.
        room.ExpectedUsers = [.. ExpectedUsers];
    }
}
