using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>The remote services that turn credentials into a ticket and a ticket into a signed-in connection.</summary>
sealed class SignInServices(RpcConnection connection)
{
    readonly GoogleAuthRemoteService google = new(connection);
    readonly GameCenterAuthRemoteService gameCenter = new(connection);
    readonly FacebookAuthRemoteService facebook = new(connection);
    readonly TestAuthRemoteService test = new(connection);

    public HandshakeRemoteService Handshake { get; } = new(connection);

    public VornRemoteService Vorn { get; } = new(connection);

    /// <summary>Asks the service that fits the credentials for a ticket.</summary>
    public Task<string?> Authenticate(Credentials credentials, string gameId, string gameVersion, Platform platform)
    {
        Protobuf.Platform sent = EnumConverter<Protobuf.Platform, Platform>.ToMessage(platform);
        return credentials switch
        {
            GoogleCredentials own => google.Auth(gameId, gameVersion, sent, own.AuthCode),
            GameCenterCredentials own => gameCenter.Auth(
                gameId, gameVersion, sent, own.PlayerId, own.BundleId, own.PublicKeyUrl, own.Signature, own.Salt, own.Timestamp, own.PlayerName),
            FacebookCredentials own => facebook.Auth(gameId, gameVersion, sent, own.Token),
            TokenCredentials own => test.Auth(gameId, gameVersion, sent, own.Token),
            _ => throw new VornException($"The services know no sign-in with {credentials.GetType().Name}."),
        };
    }
}
