/*
 * Hands each call on to the line it wraps, and adds up messages and their bytes in Send. The sums
 * only grow, so the traffic of a stretch of time is the difference between two readings.
 */
using Quorvane.Relay;

namespace Quorvane.Zandrove.App.Bench.Voice;

/// <summary>A client's line that counts what the client sends.</summary>
sealed class CountingLine(ITransport line) : ITransport
{
    public long SentBytes { get; private set; }

    public int SentMessages { get; private set; }

    public void Connect(string address, int port) => line.Connect(address, port);

    public void Send(ReadOnlySpan<byte> message, bool reliable)
    {
        // Counts the message alone, without datagram headers, and whether or not it arrives.
        SentBytes += message.Length;
        SentMessages++;
        line.Send(message, reliable);
    }

    public void Flush() => line.Flush();

    public void Poll(ITransportListener listener) => line.Poll(listener);

    public void Disconnect() => line.Disconnect();

    public void Dispose() => line.Dispose();
}
