/*
 * Checks that the task from FrameWriter.Finish waits for queued frames and still ends when the
 * line breaks. Each test passes a send callback that hangs on a TaskCompletionSource, so the test
 * decides when and how a send ends.
 */
using Quorvane.RpcSupport;
using Quorvane.Services.Tests.Support;
using Xunit;

namespace Quorvane.Services.Tests.Rpc;

public sealed class FrameWriterTests
{
    /// <summary>Whoever closes a line after a last word must wait for it: it may stand behind others.</summary>
    [Fact]
    public async Task The_last_frame_has_left_when_the_writer_has_finished()
    {
        var line = new TaskCompletionSource();
        var sent = new List<int>();
        var writer = new FrameWriter(
            async frame =>
            {
                await line.Task;
                sent.Add(frame.Length);
            },
            100);
        writer.TryAdd(new byte[1]);
        writer.TryAdd(new byte[2]);

        Task finished = writer.Finish();
        // No send can end before line does, so Finish must still be waiting here.
        Assert.False(finished.IsCompleted);
        line.SetResult();
        await Until.Done(finished);

        Assert.Equal([1, 2], sent);
        Assert.True(writer.Finish().IsCompleted);
    }

    [Fact]
    public async Task A_broken_line_keeps_nobody_waiting()
    {
        var line = new TaskCompletionSource();
        var writer = new FrameWriter(_ => new ValueTask(line.Task), 100);
        writer.TryAdd(new byte[1]);

        Task finished = writer.Finish();
        line.SetException(new IOException("closed"));

        await Until.Done(finished);
        // After the failure, another frame must neither throw nor leave a later Finish hanging.
        writer.TryAdd(new byte[1]);
        await Until.Done(writer.Finish());
    }
}
