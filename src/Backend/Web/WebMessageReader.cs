using System.Net.WebSockets;
using System.Text;

namespace Quorvane.Backend.Web;

/// <summary>Puts the pieces of a socket's messages together. Its memory follows what really arrived.</summary>
sealed class WebMessageReader(WebSocket line)
{
    const int SmallBuffer = 4 << 10;

    byte[] buffer = new byte[SmallBuffer];

    /// <returns>One whole message; null when the client has closed the line.</returns>
    /// <exception cref="InvalidDataException">It is too long, or no text.</exception>
    public async Task<string?> Read(int mostBytes, CancellationToken cancellation)
    {
        int length = 0;
        while (true)
        {
            if (length == buffer.Length)
                Array.Resize(ref buffer, buffer.Length * 2);
            ValueWebSocketReceiveResult received = await line.ReceiveAsync(buffer.AsMemory(length), cancellation);
            length += received.Count;
            if (received.MessageType == WebSocketMessageType.Close)
                return null;
            if (received.MessageType != WebSocketMessageType.Text)
                throw new InvalidDataException("it sends no text");
            if (length > mostBytes)
                throw new InvalidDataException($"a message is longer than {mostBytes} bytes");
            if (received.EndOfMessage)
                break;
        }

        string text = Encoding.UTF8.GetString(buffer, 0, length);
        if (buffer.Length > SmallBuffer)
            buffer = new byte[SmallBuffer];
        return text;
    }
}
