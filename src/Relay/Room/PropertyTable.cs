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

    /// <summary>
    /// Text keys that begin with a dot name what a client keeps for itself, such as what it has worked out about a player. They never
    /// travel, and the relay takes none: otherwise players could change what others have worked out about them.
    /// </summary>
    public static bool IsLocal(object key) => key is string { Length: > 0 } text && text[0] == '.';

    /// <summary>A new table of the entries that travel.</summary>
    public PropertyTable WithoutLocal()
    {
        var shared = new PropertyTable();
        foreach (var (key, value) in this)
        {
            if (!IsLocal(key))
                shared.Add(key, value);
        }

        return shared;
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
