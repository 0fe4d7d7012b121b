using System.Threading.Channels;

namespace Quorvane.RpcSupport;

/// <summary>Sends frames one after another. Any thread may add one; none of them waits for the line.</summary>
public sealed class FrameWriter(Stream stream, long maxWaitingBytes)
{
    readonly Channel<ReadOnlyMemory<byte>> queue = Channel.CreateUnbounded<ReadOnlyMemory<byte>>(new UnboundedChannelOptions { SingleReader = true });
    long waitingBytes;

    /// <returns>False when so much is waiting that the other side must have stopped reading.</returns>
    public bool TryAdd(ReadOnlyMemory<byte> frame)
    {
        if (Interlocked.Add(ref waitingBytes, frame.Length) <= maxWaitingBytes)
            return queue.Writer.TryWrite(frame);

        Interlocked.Add(ref waitingBytes, -frame.Length);
        return false;
    }

    /// <summary>Ends <see cref="Run"/> once everything that was added is sent.</summary>
    public void Complete() => queue.Writer.TryComplete();

    public async Task Run(CancellationToken cancellation)
    {
        await foreach (ReadOnlyMemory<byte> frame in queue.Reader.ReadAllAsync(cancellation))
        {
            await stream.WriteAsync(frame, cancellation);
            Interlocked.Add(ref waitingBytes, -frame.Length);
        }
    }
}
