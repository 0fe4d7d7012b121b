using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Short messages that leave one at a time: the clock strikes once a lifetime, and each stroke takes the oldest. A burst of
/// messages thus stays readable. For lines that vanish exactly on time there is <see cref="TimedQueue{T}"/>.
/// </summary>
public sealed class TimedBatchRunner<T>
    where T : View
{
    readonly List<Entry> entries = [];   // what is shown, oldest first; then what is free
    readonly float lifetime;
    Routine? release;

    /// <param name="template">Copied beside itself, then hidden.</param>
    /// <param name="count">How many can be shown at once.</param>
    /// <param name="lifetime">Seconds for which each is shown at least, unless newer ones need its place.</param>
    public TimedBatchRunner(T template, int count, float lifetime)
    {
        ArgumentNullException.ThrowIfNull(template);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(count);
        this.lifetime = lifetime;
        for (int i = 0; i < count; i++)
            entries.Add(new Entry(template.Owner.Clone(template.Owner.Parent, active: false).GetRequiredComponent<T>()));
        template.Hide();
    }

    /// <summary>Called when the last message has gone.</summary>
    public Action? Completed { get; set; }

    public bool ShowsAny => entries[0].View.IsVisible;

    /// <summary>Shows the next message, below the others, for the caller to fill.</summary>
    public T Get()
    {
        Entry? free = entries.Find(e => !e.View.IsVisible);
        if (free == null)
        {
            free = entries[0];
            TakeBack(free);
        }

        free.ShownAt = free.View.World.Clock.Time;
        free.View.Show();
        if (release is not { IsDone: false })
            release = CoroutineRunner.Instance.StartRoutine(ReleaseOneByOne());
        return free.View;
    }

    /// <summary>Takes every message away at once.</summary>
    public void Clear()
    {
        while (entries[0].View.IsVisible)
            TakeBack(entries[0]);
        release?.Stop();
        release = null;
        Completed?.Invoke();
    }

    IEnumerator<Wait> ReleaseOneByOne()
    {
        while (true)
        {
            Entry oldest = entries[0];
            if (!oldest.View.Exists())
                yield break;
            if (oldest.View.IsVisible && oldest.View.World.Clock.Time - oldest.ShownAt >= lifetime)
                TakeBack(oldest);
            if (!entries[0].View.IsVisible)
                break;
            yield return Wait.Seconds(lifetime);
        }

        release = null;
        Completed?.Invoke();
    }

    void TakeBack(Entry entry)
    {
        entries.Remove(entry);
        entries.Add(entry);
        entry.View.Hide();
        entry.View.Owner.SiblingIndex = int.MaxValue;
    }

    sealed class Entry(T view)
    {
        public T View => view;

        public double ShownAt { get; set; }
    }
}
