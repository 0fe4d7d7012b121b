using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Ends the connection. The room holds this player's place for a while.</summary>
public sealed class AsyncDisconnect : AsyncOperation<AsyncDisconnect>
{
    public Task Disconnect()
    {
        if (Client.ConnectionState == ConnectionState.Disconnected)
        {
            Succeed();
        }
        else
        {
            Client.IsMessageQueueRunning = true;
            Client.Disconnect();
        }

        return Finish();
    }

    public override void OnDisconnected() => Succeed();

    public override void OnConnectionLost(DisconnectCause cause)
    {
        // Then it has ended as well; the callback for that follows.
    }
}
