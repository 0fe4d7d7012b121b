using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Enters any room that matches.</summary>
public sealed class AsyncJoinRandomRoom : AsyncOperation<AsyncJoinRandomRoom>
{
    bool keepMessageQueueRunning;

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

    public override void OnJoinedRoom()
    {
        Client.IsMessageQueueRunning = keepMessageQueueRunning;
        Succeed();
    }

    public override void OnJoinRoomFailed(short code, string message) => Fail(new JoinRoomFailedException(code, message));

    public override void OnJoinRandomRoomFailed(short code, string message) => Fail(new JoinRoomFailedException(code, message));
}
