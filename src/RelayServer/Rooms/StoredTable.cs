using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>A table that never grows beyond what fits into one message.</summary>
sealed class StoredTable
{
    /// <summary>Never less than the table's true size: what updates replaced still counts, until the limit makes it worth measuring.</summary>
    int size;

    public PropertyTable Entries { get; } = [];

    /// <param name="bytes">Size of the update.</param>
    /// <returns>False when the table would grow too large; it is unchanged then.</returns>
    public bool TryApply(PropertyTable changes, int bytes)
    {
        int newSize = size + bytes;
        if (newSize > Limits.TableBytes)
        {
            var merged = new PropertyTable(Entries);
            merged.Apply(changes);
            var measure = new WireWriter();
            WireValue.WriteTable(measure, merged);
            newSize = measure.Length;
            if (newSize > Limits.TableBytes)
                return false;
        }

        size = newSize;
        Entries.Apply(changes);
        return true;
    }
}
