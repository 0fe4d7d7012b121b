using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Connects again and takes back the place that the last room holds.</summary>
public sealed class AsyncReconnectAndRejoin : AsyncOperation<AsyncReconnectAndRejoin>
{
    bool keepMessageQueueRunning;

    /// <param name="isMessageQueueRunning">False lets the room's messages wait until the caller switches them on.</param>
    public Task ReconnectAndRejoin(bool isMessageQueueRunning)
    {
        keepMessageQueueRunning = isMessageQueueRunning;
        if (!Client.ReconnectAndRejoin())
            Fail(new RejoinFailedException());
        return Finish();
    }

    public override void OnJoinedRoom()
    {
        Client.IsMessageQueueRunning = keepMessageQueueRunning;
        Succeed();
    }

    public override void OnConnectFailed(DisconnectCause cause) => Fail(new DisconnectedException(cause));

    public override void OnJoinRoomFailed(short code, string message)
    {
        Log.Error($"The room refused to take this player back: {code}, {message}");
        Fail(new JoinRoomFailedException(code, message));
    }
}
