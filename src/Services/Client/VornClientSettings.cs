using System.Net.Security;

namespace Quorvane.Vorn;

public sealed record VornClientSettings
{
    public required string GameId { get; init; }
    public string GameVersion { get; init; } = "";
    public Platform Platform { get; init; }

    /// <summary>Where pictures of players are kept between starts.</summary>
    public string CacheDirectory { get; init; } = Path.GetTempPath();

    /// <summary>Judges the certificate of a server on another machine; without it the system's trusted authorities do.</summary>
    public RemoteCertificateValidationCallback? CertificateCheck { get; init; }
}
