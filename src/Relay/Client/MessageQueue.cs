using System.Buffers;

namespace Quorvane.Relay;

/// <summary>Room messages that wait while the game is busy, in their order.</summary>
sealed class MessageQueue
{
    /// <summary>State updates are worthless a moment later, so a long wait keeps only the newest of them.</summary>
    const int MaxStreams = 1024;

    readonly Queue<Waiting> messages = new();
    int streams;

    public int Count => messages.Count;

    public void Add(ReadOnlySpan<byte> message, bool isStream)
    {
        if (isStream && ++streams > MaxStreams)
            DropOlderStreams();

        byte[] copy = ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(copy);
        messages.Enqueue(new Waiting(copy, message.Length, isStream));
    }

    /// <summary>The first message. It must go back by <see cref="Release"/>.</summary>
    public Waiting Take()
    {
        var first = messages.Dequeue();
        if (first.IsStream)
            streams--;
        return first;
    }

    public static void Release(Waiting message) => ArrayPool<byte>.Shared.Return(message.Buffer);

    public void Clear()
    {
        while (messages.Count > 0)
            Release(Take());
    }

    void DropOlderStreams()
    {
        int drop = MaxStreams / 2;
        for (int i = messages.Count; i > 0; i--)
        {
            var message = messages.Dequeue();
            if (message.IsStream && drop > 0)
            {
                drop--;
                streams--;
                Release(message);
            }
            else
            {
                messages.Enqueue(message);
            }
        }
    }

    public readonly record struct Waiting(byte[] Buffer, int Length, bool IsStream)
    {
        public ReadOnlySpan<byte> Message => Buffer.AsSpan(0, Length);
    }
}
