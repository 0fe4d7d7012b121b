using System.Buffers;

namespace Quorvane.RelayServer;

/// <summary>
/// One direction of a line in memory. As with reliable UDP, reliable messages come late but once and in order, and unreliable ones may be lost,
/// doubled or overtaken. Times are seconds.
/// </summary>
sealed class MemoryPipe(Random random, LineQuality quality)
{
    /// <summary>A lost reliable message is noticed and sent again after about a round trip.</summary>
    const double ResendSeconds = 0.02;

    readonly Queue<Packet> reliable = new();
    readonly PriorityQueue<Packet, (double Due, int Number)> unreliable = new();
    double notBefore;
    int number;

    /// <summary>Nothing comes through: what is unreliable is lost, the rest waits.</summary>
    public bool IsCut { get; private set; }

    public int Backlog => reliable.Count;

    /// <summary>When all reliable messages will have come through, unless the line is cut.</summary>
    public double LastReliableDue { get; private set; }

    /// <summary>When the next message is due; never, when there is none.</summary>
    public double NextDue
    {
        get
        {
            double due = unreliable.TryPeek(out var packet, out _) ? packet.Due : double.PositiveInfinity;
            return reliable.TryPeek(out packet) && !IsCut ? Math.Min(due, Math.Max(packet.Due, notBefore)) : due;
        }
    }

    public void Send(ReadOnlySpan<byte> message, bool isReliable, double now)
    {
        if (isReliable)
        {
            double due = now + Delay();
            while (random.NextDouble() < quality.Loss)
                due += ResendSeconds + 2 * Delay();
            LastReliableDue = Math.Max(due, LastReliableDue);
            reliable.Enqueue(new Packet(Copy(message), message.Length, true, LastReliableDue));
            return;
        }

        int copies = random.NextDouble() < quality.Doubled ? 2 : 1;
        for (int i = 0; i < copies; i++)
        {
            if (IsCut || random.NextDouble() < quality.Loss)
                continue;
            double due = now + Delay();
            unreliable.Enqueue(new Packet(Copy(message), message.Length, false, due), (due, ++number));
        }
    }

    /// <summary>Takes the message that is due first. It must go back by <see cref="Release"/>.</summary>
    public bool TryTake(double now, out Packet packet)
    {
        packet = default;
        if (NextDue > now)
            return false;
        bool isReliableFirst = !IsCut && reliable.TryPeek(out var first)
            && (!unreliable.TryPeek(out var other, out _) || Math.Max(first.Due, notBefore) <= other.Due);
        packet = isReliableFirst ? reliable.Dequeue() : unreliable.Dequeue();
        return true;
    }

    public static void Release(Packet packet) => ArrayPool<byte>.Shared.Return(packet.Buffer);

    public void Cut()
    {
        IsCut = true;
        while (unreliable.TryDequeue(out var lost, out _))
            Release(lost);
    }

    public void Mend(double now)
    {
        IsCut = false;
        notBefore = now + Delay();
        LastReliableDue = Math.Max(LastReliableDue, notBefore);
    }

    double Delay() => quality.MinDelaySeconds + random.NextDouble() * (quality.MaxDelaySeconds - quality.MinDelaySeconds);

    static byte[] Copy(ReadOnlySpan<byte> message)
    {
        byte[] copy = ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(copy);
        return copy;
    }

    public readonly record struct Packet(byte[] Buffer, int Length, bool IsReliable, double Due)
    {
        public ReadOnlySpan<byte> Message => Buffer.AsSpan(0, Length);
    }
}
