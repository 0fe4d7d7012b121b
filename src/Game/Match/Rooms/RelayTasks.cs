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

    public static Task LeaveRoom(CancellationToken cancellation = default) => AsyncLeaveRoom.Create(cancellation).LeaveRoom();

    public static Task ReconnectAndRejoin(bool isMessageQueueRunning, CancellationToken cancellation = default) =>
        AsyncReconnectAndRejoin.Create(cancellation).ReconnectAndRejoin(isMessageQueueRunning);
}
