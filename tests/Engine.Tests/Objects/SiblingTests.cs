/*
 * Checks that a scene object's children can be looped over while the loop moves, destroys,
 * reorders or adds them, and that destroying very many at once stays cheap.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Objects;

public class SiblingTests
{
    [Fact]
    public void A_loop_over_children_meets_each_of_them_whatever_it_does_to_them()
    {
        using var test = new TestWorld();
        var parent = new SceneObject("parent");
        var other = new SceneObject("other");
        for (int i = 0; i < 6; i++)
            _ = new SceneObject($"{i}", parent);

        var met = new List<string>();
        foreach (SceneObject child in parent.Children)
        {
            met.Add(child.Name);
            // From 0 1 2 3 4 5 the list goes to 1 2 3 4 5, then 2 3 4 5, 3 4 5 2, 3 4 5 2 late and
            // 4 3 5 2 late. An index past either end is taken as that end, 2 isn't met again and
            // late isn't met at all.
            switch (child.Name)
            {
                case "0": child.SetParent(other); break;
                case "1": test.World.DestroyNow(child); break;
                case "2": child.SiblingIndex = 99; break;
                case "3": _ = new SceneObject("late", parent); break;
                case "4": child.SiblingIndex = -1; break;
            }
        }

        Assert.Equal(["0", "1", "2", "3", "4", "5"], met);
        Assert.Equal(["4", "3", "5", "2", "late"], Names(parent));
        Assert.Equal(["0"], Names(other));
    }

    [Fact]
    public void Thousands_are_destroyed_without_a_long_frame()
    {
        // Each used to move all behind it: 0.9 s of work for so many. Other tests' work is counted, too, so the best of some rounds tells.
        double least = double.MaxValue;
        for (int round = 0; round < 4 && least > 0.3; round++)
        {
            using var test = new TestWorld();
            var parent = new SceneObject("parent");
            for (int i = 0; i < 20_000; i++)
                _ = new SceneObject($"{i}", parent);
            foreach (SceneObject child in parent.Children)
            {
                if (child.Name != "7")
                    test.World.Destroy(child);
            }

            // Destroy leaves the removal to the end of the frame, so the step is what has to be
            // timed.
            TimeSpan start = Environment.CpuUsage.TotalTime;
            test.Step();
            least = Math.Min(least, (Environment.CpuUsage.TotalTime - start).TotalSeconds);
            Assert.Equal(["7"], Names(parent));
        }

        Assert.InRange(least, 0, 0.3);
    }

    static string[] Names(SceneObject parent) => [.. parent.Children.ToArray().Select(c => c.Name)];
}
