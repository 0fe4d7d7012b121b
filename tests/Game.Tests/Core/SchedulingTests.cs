/*
 * Tests the bridge between .NET tasks and the engine's frames. The first test queues work from a
 * thread pool thread onto SchedulerHost.FrameScheduler while the test thread steps the world,
 * changes the scene and provokes errors. The second wraps engine routines in tasks through
 * CoroutineAwaiter and follows how they finish. Both load "Next room", whose Thrower fails on
 * Start, to show that such a failure disturbs neither.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove2;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class SchedulingTests
{
    static SchedulingTests() => Scenes.Register("Next room", static _ => new SceneObject("Door").Add(new Thrower()));

    /// <summary>Results from many threads, a change of scene and failures in between: nothing gets lost or out of order.</summary>
    [Fact]
    public async Task Results_from_other_threads_arrive_in_order_across_a_change_of_scene()
    {
        using var test = new TestWorld();
        SchedulerHost.Initialize();
        int mainThread = SchedulerHost.MainThreadId;
        var arrived = new List<int>();
        MainThreadTaskScheduler scheduler = SchedulerHost.FrameScheduler;
        var failing = new SafeEvent<int>();
        failing.AddListener(_ => throw new InvalidOperationException("listener"));
        LogException log = LogException.Instance;

        Task work = Task.Run(async () =>
        {
            for (int i = 0; i < 1000; i++)
            {
                // The loop variable is shared by all lambdas of the loop, so each task needs its
                // own copy.
                int number = i;
                Task task = new(() =>
                {
                    // If this fails, the number is not added. The list has no lock and relies on
                    // being touched by this one thread.
                    Assert.Equal(mainThread, Environment.CurrentManagedThreadId);
                    arrived.Add(number);
                });
                task.Start(scheduler);
                // Waiting after every 50th task spreads the work over many frames, so the scene
                // changes while tasks are still coming.
                if (i % 50 == 0)
                    await task;
            }

            log.Enqueue(new InvalidOperationException("from afar"));
        });

        long start = TimeProvider.System.GetTimestamp();
        // Tasks run only while the world is stepped, so this thread must keep stepping and may not
        // block on work.
        for (int frame = 0; arrived.Count < 1000 || !work.IsCompleted; frame++)
        {
            Assert.True(TimeProvider.System.GetElapsedTime(start).TotalSeconds < 60, $"Only {arrived.Count} arrived.");
            if (frame == 5)
            {
                test.World.Scenes.Load("Next room");
                failing.Invoke(1);
            }

            test.Step();
            Thread.Yield();
        }

        // Already finished here; awaiting it brings out an exception from the worker.
        await work;
        Assert.Equal(Enumerable.Range(0, 1000), arrived);
        _ = LogException.Instance;   // the old one went with its scene, its queue did not
        test.Step(2);
        foreach (string failure in new[] { "listener", "from afar", "thrown" })
            Assert.Equal(1, test.Log.TakeErrors($"InvalidOperationException: {failure}"));
    }

    [Fact]
    public void A_task_awaits_a_routine_and_gets_its_failure()
    {
        using var test = new TestWorld();
        Task good = Await(Wait3());
        Task bad = Await(Fails());
        // Ends has no wait, so its task must be complete without any step.
        Task atOnce = Await(Ends());
        Assert.True(atOnce.IsCompletedSuccessfully);
        test.Step(2);
        // After two steps Fails is past its single frame and has thrown, while Wait3 still has a
        // frame to go.
        Assert.True(bad.IsFaulted && !good.IsCompleted);
        test.World.Scenes.Load("Next room");
        test.Step(2);
        // The routine went on through the change of scene.
        Assert.True(good.IsCompletedSuccessfully);
        // The failure reaches the log as well as the task.
        Assert.Equal(1, test.Log.TakeErrors("stumbled"));
        Assert.Equal(1, test.Log.TakeErrors("thrown"));

        static async Task Await(IEnumerator<Wait> routine) => await CoroutineAwaiter.AwaitRoutine(routine);
    }

    static IEnumerator<Wait> Wait3()
    {
        for (int i = 0; i < 3; i++)
            yield return Wait.Frame;
    }

    static IEnumerator<Wait> Fails()
    {
        yield return Wait.Frame;
        throw new InvalidOperationException("stumbled");
    }

    static IEnumerator<Wait> Ends()
    {
        yield break;
    }

    sealed class Thrower : Component
    {
        public override void Start() => throw new InvalidOperationException("thrown");
    }
}
