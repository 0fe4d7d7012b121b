/*
 * Searches assemblies for static state that can change, which worlds running side by side would
 * share, and proves on planted fields that the search works.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Worlds;

public class StaticStateTests
{
    [Fact]
    public void Nothing_static_in_the_engine_can_change() => Assert.Empty(StaticState.FindIn(typeof(World).Assembly));

    [Fact]
    public void The_search_finds_what_it_should()
    {
        string[] found = [.. StaticState.FindIn(typeof(StaticStateTests).Assembly).Where(f => f.Contains(nameof(Planted), StringComparison.Ordinal))];
        Assert.Equal(["Counter", "Names", "Event"], found.Select(f => f[(f.LastIndexOf('.') + 1)..]));
    }

#pragma warning disable CA1823, CS0169, CS0067, CS0414, IDE0051, IDE0044, CA1805 // planted on purpose
    /// <summary>
    /// The constant, the string and the Slot must pass. Names is reported although it is readonly,
    /// because the list's content can change.
    /// </summary>
    static class Planted
    {
        const int Allowed = 1;
        static readonly string Text = "x";
        static readonly Slot<int> Slot = new();
        static int Counter;
        static readonly List<string> Names = [];
        static event Action? Event;
    }
#pragma warning restore
}
