namespace Quorvane.RpcSupport;

/// <summary>
/// Sends frames one after another. Any thread may add one and none waits for the line: on a free line the frame leaves
/// from the adding thread at once, which saves two changes of threads in every call.
/// </summary>
/// <param name="write">Is called again only when it has ended.</param>
/// <param name="maxWaitingBytes">What may wait for the other side.</param>
public sealed class FrameWriter(Func<ReadOnlyMemory<byte>, ValueTask> write, long maxWaitingBytes)
{
    readonly Lock changing = new();
    readonly Queue<ReadOnlyMemory<byte>> waiting = new();
    readonly TaskCompletionSource failure = new(TaskCreationOptions.RunContinuationsAsynchronously);
    TaskCompletionSource? emptied;
    long waitingBytes;
    bool isWriting;

    /// <param name="leavesLater">The adding thread has other things to do: another one sends the frame.</param>
    /// <returns>False when so much is waiting that the other side must have stopped reading.</returns>
    public bool TryAdd(ReadOnlyMemory<byte> frame, bool leavesLater = false)
    {
        lock (changing)
        {
            if (waitingBytes + frame.Length > maxWaitingBytes)
                return false;

            waitingBytes += frame.Length;
            waiting.Enqueue(frame);
            if (isWriting)
                return true;
            isWriting = true;
        }

        _ = leavesLater ? Task.Run(WriteWaiting) : WriteWaiting();
        return true;
    }

    /// <summary>Waits until it is cancelled, and throws when the line no longer takes anything.</summary>
    public Task Watch(CancellationToken cancellation) => failure.Task.WaitAsync(cancellation);

    /// <summary>Waits until everything that was added has left, or can't any more.</summary>
    public Task Finish()
    {
        lock (changing)
        {
            if (!isWriting || failure.Task.IsCompleted)
                return Task.CompletedTask;
            emptied ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            return emptied.Task;
        }
    }

    async Task WriteWaiting()
    {
        try
        {
            while (TryTake(out ReadOnlyMemory<byte> frame))
                await write(frame);
        }
        catch (Exception error)
        {
            lock (changing)
            {
                failure.TrySetException(error);
                _ = failure.Task.Exception;   // seen: nobody watches any more once the other side has gone
                emptied?.TrySetResult();
            }
        }
    }

    bool TryTake(out ReadOnlyMemory<byte> frame)
    {
        lock (changing)
        {
            isWriting = waiting.TryDequeue(out frame);
            waitingBytes -= frame.Length;
            if (!isWriting)
            {
                emptied?.TrySetResult();
                emptied = null;
            }

            return isWriting;
        }
    }
}
