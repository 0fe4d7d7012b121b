using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Tells when feet touch the ground. Where legs are seen, the steps fall in time with them; where not, they follow from the
/// speed alone. The two feet are half a double step apart.
/// </summary>
sealed class FootstepTracer(FootstepTraceParameters parameters, List<FootstepListener> listeners)
{
    SyncPhase sync;
    bool isTracing;
    float startCycle;
    float previousCycle;
    float deadzoneStart;
    float traceStart;
    float phaseA;
    float phaseB;

    enum SyncPhase
    {
        NotStated,
        Starting,
        InProgress,
        InDeadzone,
    }

    /// <summary>Place in the double step, from 0 to 1, or null while nobody walks.</summary>
    public float? Phase => isTracing ? phaseA : null;

    /// <summary>Seconds since the walk began.</summary>
    public float WalkSeconds(float now) => now - traceStart;

    public void Reset()
    {
        sync = SyncPhase.NotStated;
        isTracing = false;
        phaseA = phaseB = 0;
    }

    /// <summary>Steps that follow from the speed.</summary>
    public void Trace(Curve rate, float speed, float now, float seconds)
    {
        if (!isTracing)
        {
            if (speed <= parameters.MinSpeed)
                return;
            isTracing = true;
            traceStart = now;
            phaseA = 0;
            phaseB = 0.5f;
        }

        Advance(rate.Evaluate(speed) * seconds);
        isTracing = speed >= parameters.MinSpeed;
    }

    /// <summary>Steps of legs that are seen.</summary>
    /// <param name="cycle">Where the legs are in their double step, from 0 to 1.</param>
    public void TraceSynced(float cycle, float speed, float now, float seconds)
    {
        Follow(cycle, speed, now);
        if (sync is SyncPhase.NotStated or SyncPhase.Starting)
        {
            phaseA = phaseB = 0;
            return;
        }

        float step = parameters.SyncedStepRate.Evaluate(speed) * seconds;
        if (sync == SyncPhase.InProgress)
        {
            float behind = cycle - (phaseA + step);
            step += MathF.CopySign(Math.Min(MathF.Abs(behind), parameters.CatchUpRate * seconds), behind);
        }

        Advance(step);
    }

    void Advance(float step)
    {
        phaseA += step;
        phaseB += step;
        if (phaseA > 1)
        {
            phaseA--;
            foreach (FootstepListener listener in listeners)
                listener.OnFootstepA();
        }

        if (phaseB > 1)
        {
            phaseB--;
            foreach (FootstepListener listener in listeners)
                listener.OnFootstepB();
        }
    }

    void Follow(float cycle, float speed, float now)
    {
        if (speed < parameters.MinSpeed)
        {
            sync = SyncPhase.NotStated;
            return;
        }

        switch (sync)
        {
            case SyncPhase.NotStated:
                sync = SyncPhase.Starting;
                startCycle = cycle;
                break;
            case SyncPhase.Starting:
                bool hasBegun = cycle > startCycle;
                sync = hasBegun ? SyncPhase.InProgress : SyncPhase.InDeadzone;
                deadzoneStart = now;
                previousCycle = phaseA = hasBegun ? cycle : 0;
                phaseB = phaseA < 0.5f ? phaseA + 0.5f : phaseA - 0.5f;
                break;
            case SyncPhase.InProgress:
                if (cycle < previousCycle)
                {
                    sync = SyncPhase.InDeadzone;
                    deadzoneStart = now;
                }

                previousCycle = cycle;
                break;
            case SyncPhase.InDeadzone when now - deadzoneStart > parameters.DeadzoneDuration:
                sync = SyncPhase.InProgress;
                previousCycle = cycle;
                break;
        }
    }
}
