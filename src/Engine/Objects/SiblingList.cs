namespace Quorvane.Engine;

/// <summary>
/// Objects side by side, in order. A span of them stays as it was while objects come, go and change places: one that is looped over
/// may take them away.
/// </summary>
sealed class SiblingList
{
    SceneObject[] items = [];

    /// <summary>Somebody may still read the array, so that what lies in it must stay where it is.</summary>
    bool isRead;

    public int Count { get; private set; }

    /// <summary>Holds objects that were destroyed together and leave together; see <see cref="RemoveGone"/>.</summary>
    public bool HasGone { get; set; }

    public SceneObject this[int index] => items[index];

    public ReadOnlySpan<SceneObject> Read()
    {
        isRead = true;
        return items.AsSpan(0, Count);
    }

    public int IndexOf(SceneObject item) => Array.IndexOf(items, item, 0, Count);

    public void Add(SceneObject item)
    {
        // Readers don't look behind what was the end for them.
        if (Count == items.Length)
            MoveTo(Math.Max(4, Count * 2));
        items[Count++] = item;
    }

    /// <summary>Gives one of them another place. A number outside of the list goes to the nearer end.</summary>
    public void Move(SceneObject item, int index)
    {
        int old = IndexOf(item);
        index = Math.Clamp(index, 0, Count - 1);
        if (old == index)
            return;
        KeepForReaders();
        if (old < index)
            Array.Copy(items, old + 1, items, old, index - old);
        else
            Array.Copy(items, index, items, index + 1, old - index);
        items[index] = item;
    }

    public void Remove(SceneObject item)
    {
        // Most go soon after they came.
        int index = Count == 0 ? -1 : Array.LastIndexOf(items, item, Count - 1, Count);
        if (index < 0)
            return;
        KeepForReaders();
        Count--;
        Array.Copy(items, index + 1, items, index, Count - index);
        items[Count] = null!;
    }

    /// <summary>Takes out all that were destroyed, in one go.</summary>
    public void RemoveGone()
    {
        HasGone = false;
        KeepForReaders();
        int kept = 0;
        for (int i = 0; i < Count; i++)
        {
            if (!items[i].WasRemoved)
                items[kept++] = items[i];
        }

        Array.Clear(items, kept, Count - kept);
        Count = kept;
    }

    /// <summary>What changes the places of others happens in a new array if the old one may still be read.</summary>
    void KeepForReaders()
    {
        if (isRead)
            MoveTo(items.Length);
    }

    void MoveTo(int room)
    {
        var moved = new SceneObject[room];
        items.AsSpan(0, Count).CopyTo(moved);
        items = moved;
        isRead = false;
    }
}
