namespace Quorvane.Vorn;

/// <summary>The result of the platform's identity verification.</summary>
public sealed record GameCenterCredentials : Credentials
{
    /// <exception cref="ArgumentNullException">One of the texts is null or empty.</exception>
    public GameCenterCredentials(
        string playerId, string bundleId, string publicKeyUrl, byte[] signature, long timestamp, byte[] salt, string playerName)
    {
        PlayerId = Filled(playerId, nameof(playerId));
        BundleId = Filled(bundleId, nameof(bundleId));
        PublicKeyUrl = Filled(publicKeyUrl, nameof(publicKeyUrl));
        PlayerName = Filled(playerName, nameof(playerName));
        Signature = signature;
        Timestamp = timestamp;
        Salt = salt;
    }

    public string PlayerId { get; }
    public string BundleId { get; }
    public string PublicKeyUrl { get; }
    public byte[] Signature { get; }
    public long Timestamp { get; }
    public byte[] Salt { get; }
    public string PlayerName { get; }

    static string Filled(string text, string parameter) =>
        string.IsNullOrEmpty(text) ? throw new ArgumentNullException(parameter) : text;
}
