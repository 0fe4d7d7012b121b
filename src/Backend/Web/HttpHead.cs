using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Quorvane.Backend.Web;

/// <summary>What stands before the body of a request, as far as the door needs it.</summary>
sealed class HttpHead
{
    const int MostBytes = 8 << 10;

    /// <summary>Every server of this kind adds it to the client's key, which proves that it understood the request.</summary>
    const string HandshakeSuffix = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";

    static readonly byte[] End = "\r\n\r\n"u8.ToArray();

    readonly Dictionary<string, string> fields = new(StringComparer.OrdinalIgnoreCase);

    HttpHead(string text)
    {
        string[] lines = text.Split("\r\n");
        Path = lines[0].Split(' ')[0];
        foreach (string line in lines.Skip(1))
        {
            int colon = line.IndexOf(':', StringComparison.Ordinal);
            if (colon > 0)
                fields[line[..colon]] = line[(colon + 1)..].Trim();
        }
    }

    public string Path { get; }

    /// <summary>Browsers name the page that asks. The game has none, so whoever names one is a page that the player happens to visit.</summary>
    public bool IsFromWebPage => fields.ContainsKey("Origin");

    /// <summary>The answer to a client's wish for a socket; null when it has none.</summary>
    [SuppressMessage("Security", "CA5350", Justification = "The protocol asks for it, and it protects nothing.")]
    public string? SocketAccept => fields.GetValueOrDefault("Sec-WebSocket-Key") is { } key
        && string.Equals(fields.GetValueOrDefault("Upgrade"), "websocket", StringComparison.OrdinalIgnoreCase)
            ? Convert.ToBase64String(SHA1.HashData(Encoding.ASCII.GetBytes(key + HandshakeSuffix)))
            : null;

    /// <summary>Reads on after the method.</summary>
    /// <exception cref="InvalidDataException">It is too long, or the line ended in it.</exception>
    public static async Task<HttpHead> Read(Stream stream, CancellationToken cancellation)
    {
        byte[] buffer = new byte[MostBytes];
        int length = 0;
        while (!buffer.AsSpan(0, length).EndsWith(End))
        {
            int read = await stream.ReadAsync(buffer.AsMemory(length), cancellation);
            if (read == 0)
                throw new InvalidDataException(length == MostBytes ? "the request's head is too long" : "the request ended in its head");
            length += read;
        }

        return new HttpHead(Encoding.ASCII.GetString(buffer, 0, length - End.Length));
    }
}
