/*
 * Checks that VornCallback keeps calling its handlers when one throws, removes itself during the
 * call or is added twice.
 */
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Services.Tests.Client;

public sealed class VornCallbackTests
{
    [Fact]
    public void One_bad_handler_costs_the_others_nothing()
    {
        var log = new RecordingLog();
        var callback = new VornCallback<int>(log);
        var heard = new List<int>();
        void Once(int value)
        {
            heard.Add(value);
            callback.Remove(Once);
        }

        callback.Add(Once);
        callback.Add(_ => throw new InvalidOperationException("broken"));
        callback.Add(heard.Add);
        callback.Add(heard.Add);
        callback.Invoke(1);
        callback.Invoke(2);

        // Once gives the first 1 and is gone; heard.Add, though added twice, gives one 1 and one
        // 2. The throwing handler fails, and is logged, in both rounds.
        Assert.Equal([1, 1, 2], heard);
        Assert.Equal(3, log.Lines.Count);
        Assert.Contains("broken", log.Lines.Last(), StringComparison.Ordinal);
    }
}
