/*
 * Checks the queue through which work reaches a world's main thread, and that waiting on the
 * world's clock follows its steps and not real time.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Worlds;

public class MainThreadTests
{
    [Fact]
    public void One_drain_runs_only_what_was_queued_when_it_began()
    {
        using var test = new TestWorld();
        int runs = 0;
        void Again()
        {
            runs++;
            // If a drain also ran what is queued during it, this would never end.
            test.World.MainThread.Post(Again);
        }

        test.World.MainThread.Post(Again);
        test.Step();
        Assert.Equal(2, runs);   // a frame has two drains
    }

    [Fact]
    public async Task Work_of_other_threads_runs_with_the_world_current_and_delays_follow_its_clock()
    {
        using var test = new TestWorld();
        World world = test.World;
        Task sent = Task.Run(() => world.MainThread.Send(_ => Assert.Same(world, World.Current), null));
        // Send waits until a step has run its work, so the world must be stepped before the task
        // is awaited.
        while (!sent.IsCompleted)
            test.Step();
        await sent;

        double start = world.Clock.RealSeconds;
        double slept = 0;
        async Task Sleep()
        {
            await Task.Delay(TimeSpan.FromSeconds(2), world.Clock);
            slept = world.Clock.RealSeconds - start;
            Assert.Same(world, World.Current);
        }

        Task sleep = Sleep();
        // 200 frames are 3.3 s, enough for the delay of 2 s.
        test.Step(200, 1f / 60f);
        await sleep;
        Assert.InRange(slept, 2, 2.04);
    }
}
