namespace Quorvane.Zandrove.Relay;

/// <summary>Enters a room by its name.</summary>
public sealed class AsyncJoinRoom : AsyncOperation<AsyncJoinRoom>
{
    bool keepMessageQueueRunning;

    /// <param name="isMessageQueueRunning">False lets the room's messages wait until the caller switches them on.</param>
    public Task JoinRoom(string roomName, string[]? expectedUsers, bool isMessageQueueRunning)
    {
        keepMessageQueueRunning = isMessageQueueRunning;
        if (!Client.JoinRoom(roomName, expectedUsers))
            Refuse("Joining a room was refused");
        return Finish();
    }

    public override void OnJoinedRoom()
    {
        Client.IsMessageQueueRunning = keepMessageQueueRunning;
        Succeed();
    }

    public override void OnJoinRoomFailed(short code, string message) => Fail(new JoinRoomFailedException(code, message));
}
