/*
 * Follows routines through their waits and through the ways they can end. A routine is an iterator
 * that a component starts; it runs to its first yield at once, and the steps of the TestWorld
 * carry it on from there. The tests record progress in a log or a counter, which shows in which
 * order the parts ran and whether the finally blocks were reached.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Routines;

public class RoutineTests
{
    [Fact]
    public void A_routine_starts_at_once_and_goes_on_when_what_it_waits_for_is_there()
    {
        using var test = new TestWorld();
        var log = new List<string>();
        var component = new SceneObject("actor").Add(new Idle());
        var task = new TaskCompletionSource();

        IEnumerator<Wait> Inner()
        {
            log.Add("inner");
            yield return Wait.Frame;
            log.Add("inner end");
        }

        IEnumerator<Wait> Steps()
        {
            log.Add("first");
            yield return Wait.Frame;
            log.Add($"frame {test.World.Clock.Frame}");
            // The inner routine starts within the same frame, and when it ends, the outer one goes
            // on without a further wait.
            yield return Wait.For(Inner());
            log.Add("after inner");
            // The wait can end only with a frame, so the time logged is a multiple of 0.02.
            yield return Wait.Seconds(0.05f);
            log.Add($"{test.World.Clock.Time:0.00}");
            yield return Wait.For(task.Task);
            log.Add("end");
        }

        Routine routine = component.StartRoutine(Steps());
        Assert.Equal(["first"], log);
        test.Step(6, 0.02f);
        Assert.Equal(["first", "frame 1", "inner", "inner end", "after inner", "0.08"], log);
        // The six steps before have left the routine waiting here; even with the task done it
        // takes a step to go on.
        task.SetResult();
        test.Step(1);
        Assert.True(routine.IsDone);
        Assert.Equal("end", log[^1]);
    }

    [Fact]
    public async Task Its_objects_end_or_a_stop_ends_it_for_good_and_awaiters_hear_how()
    {
        using var test = new TestWorld();
        int tidied = 0;
        var component = new SceneObject("actor").Add(new Idle());

        IEnumerator<Wait> Endless()
        {
            try
            {
                while (true)
                    yield return Wait.Frame;
            }
            finally
            {
                tidied++;
            }
        }

        IEnumerator<Wait> StopsItself()
        {
            yield return Wait.Frame;
            component.StopRoutines();
            tidied += 10;   // the running step finishes
            yield return Wait.Frame;
            tidied += 100;
        }

        IEnumerator<Wait> Fails()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("tripped");
        }

        Routine endless = component.StartRoutine(Endless());
        Routine failing = component.StartRoutine(Fails());
        // Taken before the failure, so it is the waiting task itself that has to pass on the
        // exception.
        Task failure = failing.Task;
        test.Step();
        await Assert.ThrowsAsync<InvalidOperationException>(() => failure);
        Assert.Equal(1, test.Log.TakeErrors("tripped"));

        component.StartRoutine(StopsItself());
        test.Step(3);
        // The failure left the endless routine running, and the stop then ended it: 1 from its
        // finally block and 10 from the step in progress. The 100 would show that the stopped
        // routine went on.
        Assert.Equal(11, tidied);
        await Assert.ThrowsAsync<TaskCanceledException>(() => endless.Task);

        component.StartRoutine(Endless());
        component.Owner.Active = false;
        // Switching the owner off ends the routine right away, without a step.
        Assert.Equal(12, tidied);
        Assert.Throws<InvalidOperationException>(() => component.StartRoutine(Endless()));
    }

    sealed class Idle : Component;
}
