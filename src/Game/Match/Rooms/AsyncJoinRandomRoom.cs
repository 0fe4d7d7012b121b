using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Enters any room that matches, or a new one if the caller wants that.</summary>
public sealed class AsyncJoinRandomRoom : AsyncOperation<AsyncJoinRandomRoom>
{
    bool keepMessageQueueRunning;
    bool isCreated;

    /// <param name="isMessageQueueRunning">False lets the room's messages wait until the caller switches them on.</param>
    public Task JoinRandomRoom(
        PropertyTable? expectedCustomRoomProperties,
        byte expectedMaxPlayers,
        MatchingMode matchingType,
        TypedLobby typedLobby,
        string? sqlLobbyFilter,
        string[]? expectedUsers,
        bool isMessageQueueRunning)
    {
        keepMessageQueueRunning = isMessageQueueRunning;
        if (!Client.JoinRandomRoom(expectedCustomRoomProperties, expectedMaxPlayers, matchingType, typedLobby, sqlLobbyFilter, expectedUsers))
            Refuse("Joining a random room was refused");
        return Finish();
    }

    /// <summary>The relay decides in one go, so players who search at the same time meet in one room.</summary>
    /// <returns>Whether the room is new.</returns>
    public async Task<bool> JoinRandomOrCreateRoom(
        byte expectedMaxPlayers, string? sqlLobbyFilter, string newRoomName, RoomOptions newRoomOptions, TypedLobby typedLobby, string[]? expectedUsers, bool isMessageQueueRunning)
    {
        keepMessageQueueRunning = isMessageQueueRunning;
        if (!Client.JoinRandomOrCreateRoom(expectedMaxPlayers, sqlLobbyFilter, newRoomName, newRoomOptions, typedLobby, expectedUsers))
            Refuse("Joining or creating a room was refused");
        await Finish();
        return isCreated;
    }

    public override void OnCreatedRoom() => isCreated = true;

    public override void OnJoinedRoom()
    {
        Client.IsMessageQueueRunning = keepMessageQueueRunning;
        Succeed();
    }

    public override void OnJoinRoomFailed(short code, string message) => Fail(new JoinRoomFailedException(code, message));

    public override void OnJoinRandomRoomFailed(short code, string message) => Fail(new JoinRoomFailedException(code, message));
}
