namespace Quorvane.Relay;

/// <summary>
/// Collects reliable messages for one receiver. Each transport message holds one or more of them, each behind its length: a transport lets
/// only so many of its own messages be under way at once, and a room's replay consists of hundreds of small ones.
/// </summary>
public sealed class Batch(Batch.Sender send)
{
    readonly WireWriter pending = new(Limits.BatchBytes + 64);

    public delegate void Sender(ReadOnlySpan<byte> transportMessage);

    public bool IsEmpty => pending.Length == 0;

    public void Add(ReadOnlySpan<byte> message)
    {
        if (pending.Length > 0 && pending.Length + message.Length + 5 > Limits.BatchBytes)
            Flush();
        pending.Bytes(message);
    }

    public void Flush()
    {
        if (pending.Length == 0)
            return;
        send(pending.Written);
        pending.Clear();
    }

    public void Clear() => pending.Clear();
}
