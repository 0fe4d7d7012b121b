/*
 * Spins one RouletteBand a hundred times at three frame rates, with the winner becoming known at a
 * random moment, and checks where and when it stops and that no visible entry is swapped.
 */
using Quorvane.Zandrove.Inventory;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu.Inventory;

public sealed class RouletteBandTests
{
    const int InSight = 3;

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void The_marker_stands_on_what_was_won_and_nothing_changes_in_sight(int framesPerSecond)
    {
        // The seed is the frame rate, so a failing case repeats with the same numbers.
        var random = new Random(framesPerSecond);
        var band = new RouletteBand<string>();
        for (int opened = 0; opened < 100; opened++)
        {
            string winner = $"winner {opened}";
            double answer = 0.05 + (random.NextDouble() * 9.95);
            band.Spin(NewStrip("a"), 5 + random.NextSingle());
            Dictionary<int, string> seen = [];
            double seconds = 0;
            // The largest value lets the first step pass, as there is no earlier one to compare it
            // with.
            double lastWay = double.MaxValue;
            for (; band.IsRunning; seconds += 1.0 / framesPerSecond)
            {
                if (!band.IsStopping && seconds >= answer)
                    band.StopAt(NewStrip("b"), winner, InSight);
                double before = band.Place;
                band.Step(1f / framesPerSecond);
                AssertNothingChanged(band, seen);

                // It never speeds up, not even when it begins to stop.
                Assert.True(band.Place - before <= lastWay + 1e-3);
                lastWay = band.Place - before;
            }

            Assert.Equal(winner, band[band.Middle]);
            // Less than half an entry off, so the marker never stands on a border between two.
            Assert.InRange(band.Place - band.Middle, -0.4, 0.4);
            // The time is counted from the answer, so a late answer may not shorten the stop.
            Assert.InRange(seconds - answer, 4.8, 6.3);
        }
    }

    static void AssertNothingChanged(RouletteBand<string> band, Dictionary<int, string> seen)
    {
        // With the middle at 10, entries 7 to 13 are compared and those up to 6 forgotten.
        foreach (int gone in seen.Keys.Where(index => index < band.Middle - InSight).ToArray())
            seen.Remove(gone);
        // An index that is new in sight is stored and compared with itself; from then on it has to
        // keep that value.
        for (int i = band.Middle - InSight; i <= band.Middle + InSight; i++)
            Assert.Equal(band[i], seen.TryGetValue(i, out string? before) ? before : seen[i] = band[i]);
    }

    static string[] NewStrip(string name) => [.. Enumerable.Range(0, 25).Select(i => $"{name}{i}")];
}
