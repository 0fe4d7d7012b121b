using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>
/// The relay's requests as tasks, one at a time. They fail with a <see cref="RoomOperationException"/>, or with an
/// <see cref="OperationCanceledException"/> when the caller gives up; a request that is under way then still takes its course, so
/// disconnect after it.
/// </summary>
public static class RelayTasks
{
    public static Task Connect(string masterServerAddress, int port, string appId, string gameVersion, CancellationToken cancellation = default) =>
        AsyncConnect.Create(cancellation).Connect(masterServerAddress, port, appId, gameVersion);

    public static Task Disconnect() => AsyncDisconnect.Create().Disconnect();

    public static Task CreateRoom(string roomName, RoomOptions roomOptions, TypedLobby typedLobby, string[]? expectedUsers, CancellationToken cancellation = default) =>
        AsyncCreateRoom.Create(cancellation).CreateRoom(roomName, roomOptions, typedLobby, expectedUsers);

    public static Task JoinRoom(string roomName, string[]? expectedUsers, bool isMessageQueueRunning, CancellationToken cancellation = default) =>
        AsyncJoinRoom.Create(cancellation).JoinRoom(roomName, expectedUsers, isMessageQueueRunning);

    public static Task JoinRandomRoom(
        PropertyTable? expectedCustomRoomProperties,
        byte expectedMaxPlayers,
        MatchingMode matchingType,
        TypedLobby typedLobby,
        string? sqlLobbyFilter,
        string[]? expectedUsers,
        bool isMessageQueueRunning,
        CancellationToken cancellation = default) =>
        AsyncJoinRandomRoom.Create(cancellation).JoinRandomRoom(
            expectedCustomRoomProperties, expectedMaxPlayers, matchingType, typedLobby, sqlLobbyFilter, expectedUsers, isMessageQueueRunning);

    /// <returns>Whether the room is new.</returns>
    public static Task<bool> JoinRandomOrCreateRoom(
        byte expectedMaxPlayers,
        string? sqlLobbyFilter,
        string newRoomName,
        RoomOptions newRoomOptions,
        TypedLobby typedLobby,
        string[]? expectedUsers,
        bool isMessageQueueRunning,
        CancellationToken cancellation = default) =>
        AsyncJoinRandomRoom.Create(cancellation).JoinRandomOrCreateRoom(
            expectedMaxPlayers, sqlLobbyFilter, newRoomName, newRoomOptions, typedLobby, expectedUsers, isMessageQueueRunning);

    /// <summary>Gives up the place in the room, if there is one, and ends the connection. Otherwise the place would be held for a while.</summary>
    public static Task LeaveAndDisconnect()
    {
        RelayNetwork.Client.LeaveRoom();   // the relay reads it before the goodbye
        return Disconnect();
    }

    public static Task LeaveRoom(CancellationToken cancellation = default) => AsyncLeaveRoom.Create(cancellation).LeaveRoom();

    public static Task ReconnectAndRejoin(bool isMessageQueueRunning, CancellationToken cancellation = default) =>
        AsyncReconnectAndRejoin.Create(cancellation).ReconnectAndRejoin(isMessageQueueRunning);
}
