namespace Quorvane.Relay;

/// <summary>
/// First byte of what the relay sends. From <see cref="PlayerEntered"/> on, messages belong to the room: they carry its running number
/// and wait while the client's message switch is off.
/// </summary>
public enum ServerMessage : byte
{
    Welcome = 1,
    Unwelcome = 2,
    LobbyJoined = 3,
    RequestFailed = 4,

    /// <summary>The room as it is, except for its members, objects and kept calls, which follow.</summary>
    RoomState = 5,
    RoomMember = 6,

    /// <summary>The client is in the room. Objects and kept calls follow as messages of the room.</summary>
    RoomJoined = 7,
    RoomLeft = 8,

    /// <summary>A write was refused and must be taken back.</summary>
    WriteRefused = 9,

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

    /// <summary>Unreliable.</summary>
    Stream = 40,

    /// <summary>Unreliable.</summary>
    TimeReply = 41,
}
