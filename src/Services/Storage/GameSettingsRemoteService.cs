using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Settings of the game that the server decides.</summary>
[RemoteService("GameSettingsRemoteService")]
public sealed class GameSettingsRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("getGameSettings")]
    public Task<Protobuf.GameSetting[]> GetGameSettings(CancellationToken cancellation = default) =>
        Invoke<Protobuf.GameSetting[]>([], cancellation);
}
