namespace Quorvane.Relay;

/// <summary>First byte of what a client sends.</summary>
public enum ClientMessage : byte
{
    Hello = 1,
    JoinLobby = 2,
    CreateRoom = 3,
    JoinRoom = 4,
    JoinRandomRoom = 5,
    Rejoin = 6,
    LeaveRoom = 7,

    /// <summary>Goes without leaving the room: the place is held.</summary>
    Goodbye = 8,

    Call = 20,
    CreateObject = 21,
    DestroyObject = 22,
    SetRoomProperties = 23,
    SetPlayerProperties = 24,
    SetRoomOpen = 25,
    SetRoomVisible = 26,

    /// <summary>Gives up the places that are kept for expected users, if the list is still the one that this message holds.</summary>
    ClearExpectedUsers = 27,
    RemoveKeptCalls = 28,
    RemovePlayer = 29,
    SetGroups = 30,

    /// <summary>Unreliable.</summary>
    Stream = 40,

    /// <summary>Unreliable.</summary>
    TimeRequest = 41,
}
