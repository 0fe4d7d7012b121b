using System.Buffers.Binary;

namespace Quorvane.RpcSupport;

/// <summary>Cuts a stream into frames. Its memory follows what really arrived, not what a length claims.</summary>
public sealed class FrameReader
{
    const int SmallBuffer = 4096;

    readonly Stream stream;
    byte[] buffer = new byte[SmallBuffer];
    int start;
    int end;
    long bytesRead;

    /// <param name="beginning">A few bytes that were read from the stream already.</param>
    public FrameReader(Stream stream, int maxLength, ReadOnlySpan<byte> beginning = default)
    {
        this.stream = stream;
        MaxLength = maxLength;
        beginning.CopyTo(buffer);
        end = beginning.Length;
    }

    public int MaxLength { get; set; }

    /// <summary>Grows with every byte, so that a long frame is a sign of life before it is complete. Any thread may look.</summary>
    public long BytesRead => Interlocked.Read(ref bytesRead);

    /// <returns>The payload, valid until the next call; null when the stream ended after a complete frame.</returns>
    /// <exception cref="InvalidDataException">The length is negative or above <see cref="MaxLength"/>.</exception>
    /// <exception cref="EndOfStreamException">The stream ended inside a frame.</exception>
    public async ValueTask<ReadOnlyMemory<byte>?> Read(CancellationToken cancellation)
    {
        if (start == end)
        {
            start = end = 0;
            if (buffer.Length > SmallBuffer)
                buffer = new byte[SmallBuffer];
            if (!await ReadMore(cancellation))
                return null;
        }

        await Gather(Frames.PrefixLength, cancellation);
        int length = BinaryPrimitives.ReadInt32BigEndian(buffer.AsSpan(start));
        if (length < 0 || length > MaxLength)
            throw new InvalidDataException($"A frame claims {length} bytes; {MaxLength} are allowed.");

        start += Frames.PrefixLength;
        await Gather(length, cancellation);
        ReadOnlyMemory<byte> payload = buffer.AsMemory(start, length);
        start += length;
        return payload;
    }

    async ValueTask Gather(int count, CancellationToken cancellation)
    {
        while (end - start < count)
        {
            if (!await ReadMore(cancellation))
                throw new EndOfStreamException("The stream ended inside a frame.");
        }
    }

    async ValueTask<bool> ReadMore(CancellationToken cancellation)
    {
        if (end == buffer.Length)
            MakeRoom();
        int read = await stream.ReadAsync(buffer.AsMemory(end), cancellation);
        end += read;
        Interlocked.Add(ref bytesRead, read);
        return read > 0;
    }

    void MakeRoom()
    {
        byte[] target = start > buffer.Length / 2 ? buffer : new byte[buffer.Length * 2];
        buffer.AsSpan(start, end - start).CopyTo(target);
        buffer = target;
        end -= start;
        start = 0;
    }
}
