using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// Measures how much a client sends. Bursts are fine: a line that was blocked delivers seconds at once. What no game sends for long is a flood.
/// </summary>
struct FloodGuard(double now)
{
    const double MessagesPerSecond = 1000;

    /// <summary>Searching all rooms and describing one are the dearest things that a client can ask for. Ours asks again when it has its answer.</summary>
    const int MessagesForEntry = 250;
    const double BytesPerSecond = 256 * 1024;
    const double BurstSeconds = 6;

    double messages = MessagesPerSecond * BurstSeconds;
    double bytes = BytesPerSecond * BurstSeconds;
    double last = now;

    /// <returns>False when it has been too much.</returns>
    public bool Allow(double now, ClientMessage kind, int messageBytes)
    {
        int weight = kind is >= ClientMessage.CreateRoom and <= ClientMessage.Rejoin ? MessagesForEntry : 1;
        double passed = now - last;
        last = now;
        messages = Math.Min(MessagesPerSecond * BurstSeconds, messages + MessagesPerSecond * passed) - weight;
        bytes = Math.Min(BytesPerSecond * BurstSeconds, bytes + BytesPerSecond * passed) - messageBytes;
        return messages >= 0 && bytes >= 0;
    }
}
