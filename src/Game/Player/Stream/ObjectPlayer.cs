using System.Runtime.InteropServices;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Plays back the states that an object's owner has sent, a little late and smoothed. The clock is the owner's, as the
/// newest state tells it.
/// </summary>
public abstract class ObjectPlayer<T> : Component
    where T : Snapshot
{
    const int Capacity = 100;

    readonly List<T> snapshots = new(Capacity + 1);
    double lastReceiveTime = -1;
    float lastSnapshotTime = -1;

    public PlaybackClockSettings Settings { get; init; } = new();

    /// <summary>The owner's time now, as far as this client can tell.</summary>
    public float PlaybackTime { get; private set; } = -1;

    public ReadOnlySpan<T> Snapshots => CollectionsMarshal.AsSpan(snapshots);

    protected abstract Interpolator<T> Interpolator { get; }

    public override void Update(float seconds) => PlayNow();

    public void AddSnapshot(T snapshot)
    {
        lastSnapshotTime = snapshot.Time;
        lastReceiveTime = World.Clock.Time;
        snapshots.Add(snapshot);
        if (snapshots.Count > Capacity)
            snapshots.RemoveAt(0);
    }

    /// <summary>A state that was shown long ago, to be filled anew. Null if there is none: the clock may jump back a little.</summary>
    public T? TakeOld()
    {
        if (snapshots.Count < 2 || snapshots[1].Time > lastSnapshotTime - Settings.Delay - (2 * Settings.SnapThreshold))
            return null;
        T old = snapshots[0];
        snapshots.RemoveAt(0);
        return old;
    }

    public void Clear()
    {
        snapshots.Clear();
        lastSnapshotTime = 0;
        PlaybackTime = 0;
    }

    /// <summary>Shows where the object is now.</summary>
    public void PlayNow()
    {
        UpdatePlaybackClock();
        Play(PlaybackTime);
    }

    /// <returns>False when nothing is known of that time yet.</returns>
    public bool Play(float time)
    {
        float shown = time - Settings.Delay;
        int index = FindIndex(shown);
        if (index < 0)
            return false;
        T from = snapshots[index];
        if (index == snapshots.Count - 1)
        {
            SetSnapshot(Interpolator.Continue(from, shown - from.Time));
            return true;
        }

        T to = snapshots[index + 1];
        SetSnapshot(Interpolator.Interpolate(from, to, (shown - from.Time) / (to.Time - from.Time)));
        return true;
    }

    /// <summary>What was received and is not shown yet.</summary>
    protected ReadOnlySpan<T> ComingSnapshots => Snapshots[(FindIndex(PlaybackTime - Settings.Delay) + 1)..];

    /// <summary>Shows a state. The object is used again for the next one.</summary>
    protected abstract void SetSnapshot(T snapshot);

    void UpdatePlaybackClock()
    {
        float frameTime = World.Clock.FrameTime;
        float target = lastSnapshotTime + (float)(World.Clock.Time - lastReceiveTime);
        PlaybackTime += frameTime;
        float error = target - PlaybackTime;
        float size = MathF.Abs(error);
        if (size > Settings.SnapThreshold)
            PlaybackTime = target;
        else if (size > Settings.DeadZone)
            PlaybackTime += MathF.CopySign(Math.Min(Settings.CorrectionSpeed * frameTime, size - Settings.DeadZone), error);
        else
            PlaybackTime += error * Math.Min(Settings.DriftRate * frameTime, 1);
    }

    /// <summary>The last state before a time, or −1 when all are later.</summary>
    int FindIndex(float time)
    {
        if (snapshots.Count == 0 || time < snapshots[0].Time)
            return -1;
        if (time >= snapshots[^1].Time)
            return snapshots.Count - 1;
        for (int i = snapshots.Count - 2; i >= 0; i--)
        {
            if (snapshots[i].Time <= time && time < snapshots[i + 1].Time)
                return i;
        }

        return -1;
    }
}
