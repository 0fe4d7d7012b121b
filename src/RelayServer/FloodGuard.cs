namespace Quorvane.RelayServer;

/// <summary>
/// Measures how much a client sends. Bursts are fine: a line that was blocked delivers seconds at once. What no game sends for long is a flood.
/// </summary>
struct FloodGuard(double now)
{
    const double MessagesPerSecond = 500;
    const double BytesPerSecond = 256 * 1024;
    const double BurstSeconds = 6;

    double messages = MessagesPerSecond * BurstSeconds;
    double bytes = BytesPerSecond * BurstSeconds;
    double last = now;

    /// <returns>False when it has been too much.</returns>
    public bool Allow(double now, int messageBytes)
    {
        double passed = now - last;
        last = now;
        messages = Math.Min(MessagesPerSecond * BurstSeconds, messages + MessagesPerSecond * passed) - 1;
        bytes = Math.Min(BytesPerSecond * BurstSeconds, bytes + BytesPerSecond * passed) - messageBytes;
        return messages >= 0 && bytes >= 0;
    }
}
