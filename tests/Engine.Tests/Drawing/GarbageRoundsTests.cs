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

    /// <summary>A round looked through all of memory itself, and a frame waited for it.</summary>
    [Fact]
    public void After_loading_all_of_memory_is_looked_through_beside_the_game()
    {
        var rounds = new GarbageRounds();
        var loaded = new List<byte[]>();
        int before;
        do
        {
            GC.Collect();
            before = GC.CollectionCount(GC.MaxGeneration);
            for (int i = 0; i < 3000; i++)
                loaded.Add(new byte[40_000]);
        }
        while (GC.CollectionCount(GC.MaxGeneration) != before);   // the runtime was first, and has seen all that was loaded

        long waitedFor = GC.GetGCMemoryInfo(GCKind.FullBlocking).Index;
        for (int i = 0; i < 20 && GC.CollectionCount(GC.MaxGeneration) == before; i++)
        {
            rounds.Step();
            for (int garbage = 0; garbage < 3000; garbage++)
                GC.KeepAlive(new byte[1000]);
            Thread.Sleep(300);
            rounds.Step();
        }

        GC.KeepAlive(loaded);
        Assert.Equal((before + 1, waitedFor), (GC.CollectionCount(GC.MaxGeneration), GC.GetGCMemoryInfo(GCKind.FullBlocking).Index));
    }
}
