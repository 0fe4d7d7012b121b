using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Quorvane.Relay;

/// <summary>
/// The proof that somebody signed in as the user they claim to be. The back end signs it, the relay checks it; both have the key, and no
/// client has. Form: expiry in Unix seconds, a dot, and the signature of that and the user id. The other way round, the relay signs in which
/// room a user is.
/// </summary>
public static class RelayTicket
{
    const string Entry = "relay";
    const string Place = "room";

    public static string Sign(string userId, DateTimeOffset expires, ReadOnlySpan<byte> key) => Sign(Entry, userId, expires, key);

    /// <returns><see cref="DisconnectCause.None"/> when the ticket is good for this user now.</returns>
    public static DisconnectCause Check(string ticket, string userId, ReadOnlySpan<byte> key, DateTimeOffset now) =>
        userId.Length == 0 ? DisconnectCause.InvalidAuthentication : Check(Entry, ticket, userId, key, now);

    /// <summary>The relay's word that a user is in a room.</summary>
    public static string SignPlace(string userId, string room, DateTimeOffset expires, ReadOnlySpan<byte> key) => Sign(Place, Describe(userId, room), expires, key);

    public static bool IsPlace(string word, string userId, string room, ReadOnlySpan<byte> key, DateTimeOffset now) =>
        Check(Place, word, Describe(userId, room), key, now) == DisconnectCause.None;

    /// <summary>No name can run into the other.</summary>
    static string Describe(string userId, string room) => $"{userId.Length}\n{userId}\n{room}";

    static string Sign(string kind, string what, DateTimeOffset expires, ReadOnlySpan<byte> key)
    {
        string expiry = expires.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        return $"{expiry}.{Signature(kind, expiry, what, key)}";
    }

    static DisconnectCause Check(string kind, string ticket, string what, ReadOnlySpan<byte> key, DateTimeOffset now)
    {
        int dot = ticket.IndexOf('.', StringComparison.Ordinal);
        if (dot < 0 || !long.TryParse(ticket.AsSpan(0, dot), NumberStyles.None, CultureInfo.InvariantCulture, out long expiry))
            return DisconnectCause.InvalidAuthentication;
        string expected = Signature(kind, ticket[..dot], what, key);
        if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(ticket[(dot + 1)..])))
            return DisconnectCause.InvalidAuthentication;
        return expiry >= now.ToUnixTimeSeconds() ? DisconnectCause.None : DisconnectCause.AuthenticationTicketExpired;
    }

    static string Signature(string kind, string expiry, string what, ReadOnlySpan<byte> key) =>
        Base64Url.EncodeToString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{kind}\n{expiry}\n{what}")));
}
