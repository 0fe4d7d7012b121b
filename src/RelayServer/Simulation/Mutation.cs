/*
 * Produces damaged messages to try on a receiver: copies a random message of the corpus into one
 * shared buffer, damages it there one to four times, and mostly wraps the result in a batch. Next
 * rolls the wrapping and the reliable flag, then gets the bytes from Damage. The corpus must hold
 * at least one message. Choices come from the given Random, so its seed decides the sequence.
 */
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>Damages messages the way a broken or hostile peer would.</summary>
sealed class Mutation(Random random, IReadOnlyList<byte[]> corpus)
{
    readonly byte[] buffer = new byte[4096];
    readonly WireWriter batch = new();

    /// <summary>Mostly a damaged message in a sound batch, so that the damage gets past the first check; sometimes without one.</summary>
    /// <returns>Valid until the next call.</returns>
    public ReadOnlySpan<byte> Next(out bool isReliable)
    {
        // Of eight rolls, 0 and 1 go out raw and unreliable, 2 raw and reliable, and 3 to 7
        // reliable in a batch.
        int way = random.Next(8);
        isReliable = way > 1;
        var damaged = Damage();
        if (way <= 2)
            return damaged;
        batch.Clear();
        return batch.Bytes(damaged).Written;
    }

    ReadOnlySpan<byte> Damage()
    {
        byte[] original = corpus[random.Next(corpus.Count)];
        int length = Math.Min(original.Length, buffer.Length);
        original.AsSpan(0, length).CopyTo(buffer);
        // Counting down to zero inclusive gives one to four changes; a cut at position 0 empties
        // the message and ends the loop early.
        for (int changes = random.Next(4); changes >= 0 && length > 0; changes--)
        {
            int at = random.Next(length);
            switch (random.Next(6))
            {
                case 0:
                    buffer[at] ^= (byte)(1 << random.Next(8));
                    break;
                case 1:
                    buffer[at] = (byte)random.Next(256);
                    break;
                case 2:
                    buffer[at] = random.Next(2) == 0 ? (byte)0xFF : (byte)0;
                    break;
                case 3:
                    length = at;
                    break;
                case 4:
                    byte[] other = corpus[random.Next(corpus.Count)];
                    int from = random.Next(other.Length);
                    int count = Math.Min(other.Length - from, buffer.Length - at);
                    other.AsSpan(from, count).CopyTo(buffer.AsSpan(at));
                    // With length 10, at 8 and 5 bytes copied, the message grows to 13; count
                    // keeps it within the buffer.
                    length = Math.Max(length, at + count);
                    break;
                default:
                    random.NextBytes(buffer.AsSpan(at, Math.Min(8, length - at)));
                    break;
            }
        }

        return buffer.AsSpan(0, length);
    }
}
