/*
 * Plays twenty matches in a row with one player and compares what is left after them: the number
 * of relay listeners and the memory in use.
 */
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>Nothing else may run beside these tests: they count the memory of the whole program.</summary>
[CollectionDefinition(nameof(MatchMemoryTests), DisableParallelization = true)]
[Collection(nameof(MatchMemoryTests))]
public sealed class MatchMemoryTests
{
    [Fact]
    public void Twenty_matches_in_a_row_leave_nothing_behind()
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        var listeners = new List<int>();
        var memory = new List<long>();
        for (int match = 0; match < 20; match++)
        {
            player.EnterAndPlay();
            player.Leave();
            worlds.Run(0.5);
            listeners.Add(player.In(static () => RelayNetworkExtension.Listeners.Count));
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
        }

        Assert.Equal(20, player.Exits.Count);
        // Measured from the second match, so that what the first one registers once and for all
        // does not count.
        Assert.Equal(listeners[1], listeners[^1]);
        // From the fifth match to the twentieth, fifteen matches may together add less than 4 MB,
        // about 270 KB each.
        Assert.True(memory[^1] - memory[4] < 4_000_000, $"Memory after each match, in MB: {string.Join(", ", memory.Select(static m => m / 1_000_000))}");
    }
}
