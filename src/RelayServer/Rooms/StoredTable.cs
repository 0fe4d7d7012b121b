using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>A table that never grows beyond what fits into one message.</summary>
sealed class StoredTable
{
    /// <summary>
    /// Bytes that each entry takes in a message. Measuring the whole table at each write would be dear when it is
    /// near its limit.
    /// </summary>
    readonly Dictionary<object, int> sizes = [];
    int size;

    public PropertyTable Entries { get; } = [];

    /// <param name="scratch">For measuring; it loses what it holds.</param>
    /// <returns>False when the table would grow too large; it is unchanged then.</returns>
    public bool TryApply(PropertyTable changes, WireWriter scratch)
    {
        int[] newSizes = new int[changes.Count];
        int newSize = size;
        int i = 0;
        foreach (var (key, value) in changes)
        {
            newSizes[i] = SizeOf(key, value, scratch);
            newSize += newSizes[i++] - sizes.GetValueOrDefault(key);
        }

        if (newSize > Limits.TableBytes)
            return false;
        size = newSize;
        i = 0;
        foreach (object key in changes.Keys)
        {
            if (newSizes[i] > 0)
                sizes[key] = newSizes[i];
            else
                sizes.Remove(key);
            i++;
        }

        Entries.Apply(changes);
        return true;
    }

    static int SizeOf(object key, object? value, WireWriter scratch)
    {
        if (value == null)
            return 0;
        scratch.Clear();
        WireValue.WriteEntry(scratch, key, value);
        return scratch.Length;
    }
}
