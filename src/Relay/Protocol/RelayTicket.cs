using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Quorvane.Relay;

/// <summary>
/// The proof that somebody signed in as the user they claim to be. The back end signs it, the relay checks it; both have the key, and no
/// client has. Form: expiry in Unix seconds, a dot, and the signature of that and the user id.
/// </summary>
public static class RelayTicket
{
    public static string Sign(string userId, DateTimeOffset expires, ReadOnlySpan<byte> key)
    {
        string expiry = expires.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        return $"{expiry}.{Signature(expiry, userId, key)}";
    }

    /// <returns><see cref="DisconnectCause.None"/> when the ticket is good for this user now.</returns>
    public static DisconnectCause Check(string ticket, string userId, ReadOnlySpan<byte> key, DateTimeOffset now)
    {
        int dot = ticket.IndexOf('.', StringComparison.Ordinal);
        if (userId.Length == 0 || dot < 0 || !long.TryParse(ticket.AsSpan(0, dot), NumberStyles.None, CultureInfo.InvariantCulture, out long expiry))
            return DisconnectCause.InvalidAuthentication;
        string expected = Signature(ticket[..dot], userId, key);
        if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(ticket[(dot + 1)..])))
            return DisconnectCause.InvalidAuthentication;
        return expiry >= now.ToUnixTimeSeconds() ? DisconnectCause.None : DisconnectCause.AuthenticationTicketExpired;
    }

    static string Signature(string expiry, string userId, ReadOnlySpan<byte> key) =>
        Base64Url.EncodeToString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"relay\n{expiry}\n{userId}")));
}
