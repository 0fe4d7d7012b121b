using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Gives a player further ways to sign in to the same account.</summary>
[RemoteService("AccountLinkRemoteService")]
public sealed class AccountLinkRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("createLinkTicket")]
    public Task<string?> CreateLinkTicket(CancellationToken cancellation = default) => Invoke<string?>([], cancellation);

    [RemoteMethod("linkAccount")]
    public Task LinkAccount(string linkTicket, CancellationToken cancellation = default) => Invoke([linkTicket], cancellation);

    [RemoteMethod("unlinkAccount")]
    public Task UnlinkAccount(string linkTicket, Protobuf.AccountType type, CancellationToken cancellation = default) =>
        Invoke([linkTicket, type], cancellation);

    [RemoteMethod("getPlayerByTicket")]
    public Task<Protobuf.Player?> GetPlayerByTicket(string linkTicket, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player?>([linkTicket], cancellation);
}
