using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

/// <summary>Nothing else may run beside it: it counts when the whole program's memory is cleared up.</summary>
[CollectionDefinition(nameof(GarbageRoundsTests), DisableParallelization = true)]
[Collection(nameof(GarbageRoundsTests))]
public class GarbageRoundsTests
{
    readonly Seconds time = new();

    /// <summary>What a fight had taken in some seconds was looked through in one go, and a frame took 30 ms for it.</summary>
    [Fact]
    public void Memory_is_cleared_up_before_the_runtime_does_so()
    {
        var rounds = new GarbageRounds(time);
        GC.Collect();
        rounds.Step();
        int before = GC.CollectionCount(1);
        for (int megabyte = 0; megabyte < 3 && GC.CollectionCount(1) == before; megabyte++)
        {
            for (int i = 0; i < 1000; i++)
                GC.KeepAlive(new byte[1000]);
            time.Now += 0.3;   // rounds keep a distance, and the first one may just have been
            rounds.Step();
        }

        Assert.True(GC.CollectionCount(1) > before);
    }

    /// <summary>A round looked through all of memory itself, and a frame waited for it.</summary>
    [Fact]
    public void After_loading_all_of_memory_is_looked_through_beside_the_game()
    {
        var rounds = new GarbageRounds(time);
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
            time.Now += 0.3;
            rounds.Step();
        }

        GC.KeepAlive(loaded);
        Assert.Equal((before + 1, waitedFor), (GC.CollectionCount(GC.MaxGeneration), GC.GetGCMemoryInfo(GCKind.FullBlocking).Index));
    }

    /// <summary>Its thread ended itself after 20 seconds without work, and the next look halted the game for 40 ms.</summary>
    [Fact]
    public void All_of_memory_is_looked_through_every_few_seconds_though_nothing_was_taken()
    {
        GC.Collect();   // first waits for the end of a look that may have begun before: until then, there is no other
        var rounds = new GarbageRounds(time);
        var looks = new List<double>();
        for (; time.Now < 60; time.Now++)
        {
            int before = GC.CollectionCount(GC.MaxGeneration);
            long last = LastWhole();
            rounds.Step();
            if (GC.CollectionCount(GC.MaxGeneration) == before)
                continue;
            looks.Add(time.Now);
            Assert.True(SpinWait.SpinUntil(() => LastWhole() != last, TimeSpan.FromSeconds(30)), "A look at all of memory has not ended.");
        }

        Assert.InRange(looks.Zip(looks.Skip(1), static (one, next) => next - one).Max(), 5, 19);

        static long LastWhole() => Math.Max(GC.GetGCMemoryInfo(GCKind.Background).Index, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);
    }

    /// <summary>A match leaves holes in old memory. To close them, the runtime turned a round into the whole, and a frame took 40 ms and more.</summary>
    [Fact]
    public void Memory_that_lies_in_pieces_halts_nobody()
    {
        const int rounds = 400, dying = 4000;
        _ = new GarbageRounds(time);   // says how the runtime may halt the game
        var random = new WorldRandom(1);
        object?[] kept = new object?[400_000];
        for (int i = 0; i < kept.Length; i++)
            kept[i] = new byte[random.Range(100, 900)];
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
        long before = GC.GetGCMemoryInfo(GCKind.FullBlocking).Index;
        for (int round = 0; round < rounds; round++)
        {
            for (int i = 0; i < dying; i++)
                kept[random.Range(0, kept.Length)] = i % 3 == 0 ? new byte[random.Range(100, 1900)] : null;
            if (round % 20 == 0)
                kept[0] = new byte[3_700_000];   // the picture of a death
            GC.Collect(1, GCCollectionMode.Forced, blocking: false);
            Thread.Sleep(4);
        }

        GC.KeepAlive(kept);
        Assert.Equal(before, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);
    }

    sealed class Seconds : TimeProvider
    {
        public double Now { get; set; }

        public override long GetTimestamp() => (long)(Now * TimestampFrequency);
    }
}
