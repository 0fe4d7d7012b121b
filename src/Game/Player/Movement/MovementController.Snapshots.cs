using System.Runtime.InteropServices;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>What travels: the owner's state and events out, and in on the others' clients.</summary>
public sealed partial class MovementController
{
    /// <summary>After a gap in the stream, events older than this are not repeated. In seconds.</summary>
    const float MaxReplayWindow = 0.5f;

    const int MaxPendingSamples = 10;

    readonly MovementSnapshot snapshot = new();
    readonly List<MovementSample> outgoingSamples = new(MovementSnapshot.SampleLimit);
    readonly List<MovementSample> pendingSamples = [];
    MovementSample[]? lastSampleArray;
    float lastSnapshotTime;
    bool isPlayedBack;

    public MovementSnapshot GetSnapshot()
    {
        snapshot.Position = Data.Position;
        snapshot.Velocity = Data.Velocity;
        snapshot.EulerAngles = ModelTransform.LocalAngles;
        snapshot.StateType = stateMachine.CurrentState.Id;
        snapshot.StateEnterTime = stateMachine.CurrentState.EnterTime;
        snapshot.Samples = outgoingSamples.Count == 0 ? [] : [.. outgoingSamples];
        outgoingSamples.Clear();
        return snapshot;
    }

    public void SetSnapshot(MovementSnapshot received)
    {
        Data.Position = received.Position;
        Data.VelocityOverride = received.Velocity;
        if (!occlusion.IsInitialized || occlusion.IsVisible)
            ModelTransform.LocalAngles = received.EulerAngles;
        Transform.Position = received.Position;

        // Copies take the capsule of a state, but its events come with the samples.
        isPlayedBack = true;
        if (stateMachine.CurrentState.Id != received.StateType)
            stateMachine.ChangeState(received.StateType);
        isPlayedBack = false;
        stateMachine.CurrentState.EnterTime = received.StateEnterTime;

        QueueRemoteSamples(received.Samples);
        ReplaySamples(received.Time, received.Time - lastSnapshotTime);
        lastSnapshotTime = received.Time;
    }

    internal void RaiseCrouched() => Raise(new MovementSample(MovementEventKind.Crouched, Clock, 0));

    internal void RaiseJumped() => Raise(new MovementSample(MovementEventKind.Jumped, Clock, 0));

    internal void RaiseLanded(float airTime) => Raise(new MovementSample(MovementEventKind.Landed, Clock, airTime));

    internal void RaiseStoodUp() => Raise(new MovementSample(MovementEventKind.StoodUp, Clock, 0));

    void Raise(MovementSample sample)
    {
        if (isPlayedBack)
            return;
        Tell(sample);

        // While nothing is sent, only the latest are worth keeping.
        if (outgoingSamples.Count == MovementSnapshot.SampleLimit)
            outgoingSamples.RemoveAt(0);
        outgoingSamples.Add(sample);
    }

    void Tell(MovementSample sample)
    {
        foreach (MovementEventListener listener in listeners)
        {
            switch (sample.Kind)
            {
                case MovementEventKind.Crouched: listener.OnCrouched(); break;
                case MovementEventKind.Jumped: listener.OnJumped(); break;
                case MovementEventKind.Landed: listener.OnLanded(sample.Value); break;
                case MovementEventKind.StoodUp: listener.OnStoodUp(); break;
            }
        }
    }

    /// <summary>States played back between two received snapshots share the later one's array: it counts once.</summary>
    void QueueRemoteSamples(MovementSample[] samples)
    {
        if (samples == lastSampleArray)
            return;
        lastSampleArray = samples;
        pendingSamples.AddRange(samples);
        if (pendingSamples.Count > MaxPendingSamples)
            pendingSamples.RemoveRange(0, pendingSamples.Count - MaxPendingSamples);
    }

    /// <summary>Repeats what happened up to a time, and forgets what is older than the window.</summary>
    void ReplaySamples(float time, float gap)
    {
        float start = time - Math.Clamp(gap, 0, MaxReplayWindow);
        int kept = 0;
        Span<MovementSample> samples = CollectionsMarshal.AsSpan(pendingSamples);
        foreach (MovementSample sample in samples)
        {
            if (sample.Time > time)
                samples[kept++] = sample;
            else if (sample.Time > start)
                Tell(sample);
        }

        if (kept < pendingSamples.Count)
            pendingSamples.RemoveRange(kept, pendingSamples.Count - kept);
    }

    void ForgetSamples()
    {
        lastSnapshotTime = 0;
        lastSampleArray = null;
        pendingSamples.Clear();
        outgoingSamples.Clear();
    }
}
