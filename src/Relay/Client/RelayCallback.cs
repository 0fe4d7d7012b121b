namespace Quorvane.Relay;

/// <summary>
/// What the client tells its game. Each kind comes with an array of values, or with none. The numbers are fixed.
/// </summary>
public enum RelayCallback
{
    /// <summary>The line is open; <see cref="ConnectedToMaster"/> follows when the relay has let the user in.</summary>
    ConnectedToRelay = 0,
    LeftRoom = 1,

    /// <summary>[new master: <see cref="RelayPlayer"/>]</summary>
    MasterClientSwitched = 2,

    /// <summary>[code: <see cref="short"/>, message: <see cref="string"/>]</summary>
    CreateRoomFailed = 3,

    /// <summary>[code: <see cref="short"/>, message: <see cref="string"/>]</summary>
    JoinRoomFailed = 4,
    CreatedRoom = 5,
    JoinedLobby = 6,
    LeftLobby = 7,

    /// <summary>The last word of every connection, however it ended.</summary>
    Disconnected = 8,

    /// <summary>[<see cref="DisconnectCause"/>] An established connection broke.</summary>
    ConnectionLost = 9,

    /// <summary>[<see cref="DisconnectCause"/>]</summary>
    ConnectFailed = 10,
    RoomListUpdated = 11,
    JoinedRoom = 12,

    /// <summary>[<see cref="RelayPlayer"/>]</summary>
    PlayerEntered = 13,

    /// <summary>[<see cref="RelayPlayer"/>] They are out of the room's list already.</summary>
    PlayerLeft = 14,

    /// <summary>[code: <see cref="short"/>, message: <see cref="string"/>]</summary>
    JoinRandomRoomFailed = 15,
    ConnectedToMaster = 16,

    /// <summary>Never raised: streams go to the objects' host.</summary>
    StateStream = 17,

    /// <summary>[<see cref="MessageInfo"/>]</summary>
    ObjectInstantiated = 18,
    UserLimitReached = 19,

    /// <summary>[changed entries: <see cref="PropertyTable"/>]</summary>
    RoomPropertiesChanged = 20,

    /// <summary>[<see cref="RelayPlayer"/>, changed entries: <see cref="PropertyTable"/>]</summary>
    PlayerPropertiesChanged = 21,
    FriendListUpdated = 22,

    /// <summary>[message: <see cref="string"/>]</summary>
    AuthenticationFailed = 23,
    AuthenticationResponse = 24,
    WebCallResponse = 25,
    OwnershipRequested = 26,
    LobbyStatisticsUpdated = 27,

    /// <summary>[<see cref="RelayPlayer"/>] They lost the connection and the place is held, or they are back.</summary>
    PlayerActivityChanged = 28,
    OwnershipTransferred = 29,
}
