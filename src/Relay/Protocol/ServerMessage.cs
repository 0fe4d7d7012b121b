namespace Quorvane.Relay;

/// <summary>
/// First byte of what the relay sends. From <see cref="PlayerEntered"/> on, messages belong to the room: they carry its running number
/// and wait while the client's message switch is off.
/// </summary>
public enum ServerMessage : byte
{
    Welcome = 1,
    LobbyJoined = 2,
    RequestFailed = 3,

    /// <summary>The room as it is, except for its members, objects and kept calls, which follow.</summary>
    RoomState = 4,
    RoomMember = 5,

    /// <summary>The client is in the room. Objects and kept calls follow as messages of the room.</summary>
    RoomJoined = 6,
    RoomLeft = 7,

    /// <summary>A write was refused and must be taken back.</summary>
    WriteRefused = 8,

    PlayerEntered = 20,
    PlayerLeft = 21,
    PlayerActivity = 22,
    MasterChanged = 23,
    RoomProperties = 24,
    PlayerProperties = 25,
    RoomOptions = 26,
    ObjectCreated = 27,
    ObjectDestroyed = 28,
    Call = 29,

    /// <summary>Unreliable. The same bytes as <see cref="ClientMessage.Stream"/>: the relay passes them on as they are.</summary>
    Stream = 40,

    /// <summary>Unreliable.</summary>
    TimeReply = 41,
}
