/*
 * Requests the leave, then waits until the client is back on the master server.
 */
namespace Quorvane.Zandrove.Relay;

/// <summary>Leaves the room for good. The connection stays.</summary>
public sealed class AsyncLeaveRoom : AsyncOperation<AsyncLeaveRoom>
{
    public Task LeaveRoom()
    {
        if (!Client.LeaveRoom())
        {
            // Without a room the goal is already reached, so Finish ends without waiting.
            if (Client.InRoom)
                Refuse("Leaving the room was refused");
            else
                Succeed();
        }

        return Finish();
    }

    public override void OnConnectedToMaster() => Succeed();
}
