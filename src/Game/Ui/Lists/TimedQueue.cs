using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Shows lines that vanish by themselves, the oldest first, as the log of a match does. When all are in use, the oldest
/// makes room.
/// </summary>
public class TimedQueue<T>
    where T : Component
{
    readonly List<Entry> entries = [];   // what is shown, oldest first; then what is free
    readonly float lifetime;
    readonly Component owner;
    Routine? release;

    /// <param name="count">How many can be shown at once.</param>
    /// <param name="template">Copied beside itself, then hidden.</param>
    /// <param name="lifetime">Seconds for which each is shown.</param>
    /// <param name="owner">The queue ends with it. It may be hidden: lines come and vanish all the same.</param>
    public TimedQueue(int count, T template, float lifetime, Component owner)
    {
        ArgumentNullException.ThrowIfNull(template);
        ArgumentNullException.ThrowIfNull(owner);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(count);
        this.lifetime = lifetime;
        this.owner = owner;
        for (int i = 0; i < count; i++)
            entries.Add(new Entry(template.Owner.Clone(template.Owner.Parent, active: false).GetRequiredComponent<T>()));
        Hide(template);
    }

    /// <summary>Raised when the last line has vanished.</summary>
    public event Action? Emptied;

    /// <summary>Shows the next line, below the others, for the caller to fill.</summary>
    public T Take()
    {
        Entry? free = entries.Find(e => !IsShown(e.Item));
        if (free == null)
        {
            free = entries[0];
            Release(free);
        }

        Show(free.Item);
        free.ShownAt = owner.World.Clock.Time;

        if (release is not { IsDone: false })
            release = CoroutineRunner.Instance.StartRoutine(ReleaseWhenDue());
        return free.Item;
    }

    protected virtual bool IsShown(T item) => item.Owner.Active;

    protected virtual void Show(T item) => item.Owner.Active = true;

    protected virtual void Hide(T item) => item.Owner.Active = false;

    IEnumerator<Wait> ReleaseWhenDue()
    {
        while (owner.Exists())
        {
            double now = owner.World.Clock.Time;
            while (IsShown(entries[0].Item) && now - entries[0].ShownAt >= lifetime)
                Release(entries[0]);
            if (!IsShown(entries[0].Item))
                break;
            yield return Wait.Seconds((float)(lifetime - (now - entries[0].ShownAt)));
        }

        release = null;
        if (owner.Exists())
            Emptied?.Invoke();
    }

    void Release(Entry entry)
    {
        entries.Remove(entry);
        entries.Add(entry);
        Hide(entry.Item);
        entry.Item.Owner.SiblingIndex = int.MaxValue;
    }

    sealed class Entry(T item)
    {
        public T Item => item;

        public double ShownAt { get; set; }
    }
}
