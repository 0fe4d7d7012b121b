/*
 * Starts connecting and returns the task from Finish, whose outcome the relay's callbacks report
 * through Succeed or Fail.
 */
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Connects to a relay.</summary>
public sealed class AsyncConnect : AsyncOperation<AsyncConnect>
{
    public Task Connect(string masterServerAddress, int port, string appId, string gameVersion)
    {
        if (!Client.Connect(masterServerAddress, port, appId, gameVersion))
            Refuse("Connecting was refused");
        return Finish();
    }

    public override void OnConnectedToMaster() => Succeed();

    /// <summary>
    /// Entering a lobby counts as connected just as reaching the master server does.
    /// </summary>
    public override void OnJoinedLobby() => Succeed();

    public override void OnConnectFailed(DisconnectCause cause) => Fail(new DisconnectedException(cause));
}
