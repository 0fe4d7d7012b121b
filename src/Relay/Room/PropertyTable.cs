namespace Quorvane.Relay;

/// <summary>
/// Entries of a room or a player. Keys are text, int or byte; values keep their type: bool, byte, int, float, double, text, vector,
/// arrays of these, and further tables. An empty value in an update removes its key.
/// </summary>
public sealed class PropertyTable : Dictionary<object, object?>
{
    /// <summary>Byte keys from here on belong to the relay itself.</summary>
    public const byte FirstReservedKey = 250;

    public PropertyTable()
    {
    }

    public PropertyTable(PropertyTable other)
        : base(other)
    {
    }

    /// <summary>Takes over one entry of an update.</summary>
    public void Apply(object key, object? value)
    {
        if (value == null)
            Remove(key);
        else
            this[key] = value;
    }

    /// <summary>Takes over every entry of an update.</summary>
    public void Apply(PropertyTable update)
    {
        foreach (var (key, value) in update)
            Apply(key, value);
    }
}
