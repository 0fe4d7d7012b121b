/*
 * Forwards calls about the signed-in player to the server through the base class's Invoke, with
 * the remote name given by each method's attribute. No call names a player, so none of them can be
 * aimed at somebody else's record. Calls that return a plain Task bring nothing back, which is why
 * PlayerService updates its own copy once they succeed.
 */
using Quorvane.RpcSupport;

namespace Quorvane.Vorn.Player;

/// <summary>The signed-in player's own record on the server.</summary>
[RemoteService("PlayerRemoteService")]
public sealed class PlayerRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("setPlayerName")]
    public Task SetPlayerName(string name, CancellationToken cancellation = default) =>
        Invoke([name], cancellation);

    /// <summary>
    /// Takes no status, since the method itself stands for online, as setAwayStatus does for away.
    /// </summary>
    [RemoteMethod("setOnlineStatus")]
    public Task SetOnlineStatus(CancellationToken cancellation = default) =>
        Invoke([], cancellation);

    [RemoteMethod("getPlayer")]
    public Task<Protobuf.Player> GetPlayer(CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player>([], cancellation);

    /// <summary>Returns the new picture's id.</summary>
    [RemoteMethod("setPlayerAvatar")]
    public Task<string> SetPlayerAvatar(byte[] image, CancellationToken cancellation = default) =>
        Invoke<string>([image], cancellation);

    [RemoteMethod("setPlayerFirebaseToken")]
    public Task SetPlayerFirebaseToken(string token, CancellationToken cancellation = default) =>
        Invoke([token], cancellation);

    [RemoteMethod("setAwayStatus")]
    public Task SetAwayStatus(CancellationToken cancellation = default) =>
        Invoke([], cancellation);
}
