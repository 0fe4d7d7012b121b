using System.Net.Security;

namespace Quorvane.Vorn;

public sealed record VornClientSettings
{
    public required string GameId { get; init; }
    public string GameVersion { get; init; } = "";
    public Platform Platform { get; init; }

    /// <summary>Where pictures of players are kept between starts.</summary>
    public string CacheDirectory { get; init; } = Path.GetTempPath();

    /// <inheritdoc cref="RpcSupport.RpcConnection.CertificateCheck"/>
    public Func<string, int, RemoteCertificateValidationCallback>? CertificateCheck { get; init; }
}
