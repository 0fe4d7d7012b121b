/*
 * Runs a routine's first step inside the call that starts it, and lets later passes step those
 * whose wait is over. Stopping only marks a routine as done; the entry stays listed until the
 * outermost pass sweeps it out, so indexes hold while steps start, stop or resume others.
 */
namespace Quorvane.Engine;

/// <summary>The routines of a world, resumed in the order in which they were started.</summary>
sealed class RoutineList(World world)
{
    readonly List<Routine> routines = [];
    bool isResuming;

    public Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        if (!owner.Exists() || !owner.Owner.ActiveInHierarchy)
            throw new InvalidOperationException($"{owner} can't start a routine: its object is inactive or destroyed.");

        var routine = new Routine(owner, steps);
        routines.Add(routine);
        // Listed before it steps, so a stop call from within its first step finds it. It may be
        // done already on return.
        routine.Step(world.Clock);
        return routine;
    }

    public void Resume()
    {
        bool isOutermost = !isResuming;
        isResuming = true;
        int finished = 0;

        // Routines that start meanwhile have taken their first step already.
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            Routine routine = routines[i];
            if (!routine.IsDone && !routine.Owner.IsDestroyed && IsDue(routine))
                routine.Step(world.Clock);
            if (routine.IsDone)
                finished++;
        }

        if (!isOutermost)
            return;
        isResuming = false;
        if (finished > 0)
            routines.RemoveAll(static r => r.IsDone);
    }

    public void StopAllOf(Component owner)
    {
        // By index, because the clean-up blocks that a stop runs may start routines and so
        // lengthen the list.
        for (int i = 0; i < routines.Count; i++)
        {
            if (routines[i].Owner == owner)
                routines[i].Stop();
        }
    }

    public void StopAllOf(SceneObject owner)
    {
        for (int i = 0; i < routines.Count; i++)
        {
            if (routines[i].Owner.Owner == owner)
                routines[i].Stop();
        }
    }

    bool IsDue(Routine routine)
    {
        try
        {
            return routine.IsDue(world.Clock);
        }
        catch (Exception e)
        {
            // The condition that it waited for threw.
            routine.Owner.Report("A routine's condition", e);
            // Failure stays null here, so an awaited task is cancelled; the running pass then
            // counts the routine as finished.
            routine.Stop();
            return false;
        }
    }
}
