using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

/// <summary>Nothing else may run beside it: it counts when the whole program's memory is cleared up.</summary>
[CollectionDefinition(nameof(GarbageRoundsTests), DisableParallelization = true)]
[Collection(nameof(GarbageRoundsTests))]
public class GarbageRoundsTests
{
    /// <summary>What a fight had taken in some seconds was looked through in one go, and a frame took 30 ms for it.</summary>
    [Fact]
    public void Memory_is_cleared_up_before_the_runtime_does_so()
    {
        var rounds = new GarbageRounds();
        GC.Collect();
        rounds.Step();
        int before = GC.CollectionCount(1);
        for (int megabyte = 0; megabyte < 3 && GC.CollectionCount(1) == before; megabyte++)
        {
            for (int i = 0; i < 1000; i++)
                GC.KeepAlive(new byte[1000]);
            Thread.Sleep(300);   // rounds keep a distance, and the first one may just have been
            rounds.Step();
        }

        Assert.True(GC.CollectionCount(1) > before);
    }
}
