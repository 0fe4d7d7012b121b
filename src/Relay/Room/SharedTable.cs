namespace Quorvane.Relay;

/// <summary>
/// A table that several clients write, as this client sees it. Own writes show at once. Until the relay has answered them, their entries
/// hide what others wrote to the same keys, so that counting up twice in a row adds two.
/// </summary>
sealed class SharedTable
{
    readonly Dictionary<object, OwnWrite> unanswered = [];
    readonly HashSet<object> known = [];

    public PropertyTable Entries { get; } = [];

    public PropertyTable Reserved { get; } = [];

    /// <summary>Shows an own write before the relay has seen it.</summary>
    public void Write(uint writeId, PropertyTable changes)
    {
        foreach (var (key, value) in changes)
        {
            unanswered[key] = new OwnWrite(writeId, GetConfirmed(key));
            Set(key, value);
        }
    }

    /// <summary>Takes over an update of the room. For the echo of an own write, its id is given.</summary>
    /// <returns>The entries that listeners must hear of.</returns>
    public PropertyTable Receive(uint ownWriteId, PropertyTable changes)
    {
        var heard = new PropertyTable();
        foreach (var (key, value) in changes)
        {
            if (value == null)
                known.Remove(key);
            else
                known.Add(key);

            if (unanswered.TryGetValue(key, out var own))
            {
                if (own.WriteId != ownWriteId)
                {
                    unanswered[key] = own with { Confirmed = value };
                    continue;
                }

                unanswered.Remove(key);
            }

            if (ownWriteId != 0 && WireValue.AreSame(Get(key), value))
                continue;
            Set(key, value);
            heard[key] = value;
        }

        return heard;
    }

    /// <summary>Takes back an own write that the relay refused.</summary>
    /// <returns>The entries that got their old values again.</returns>
    public PropertyTable TakeBack(uint writeId)
    {
        var heard = new PropertyTable();
        foreach (var (key, own) in unanswered)
        {
            if (own.WriteId == writeId)
                heard[key] = own.Confirmed;
        }

        foreach (var (key, value) in heard)
        {
            unanswered.Remove(key);
            Set(key, value);
        }

        return heard;
    }

    /// <summary>Takes over the whole table as the relay has it. Entries that only this client ever had stay.</summary>
    public void Reset(PropertyTable current)
    {
        foreach (var (key, own) in unanswered)
            Set(key, own.Confirmed);
        unanswered.Clear();
        foreach (object key in known)
        {
            if (!current.ContainsKey(key))
                Set(key, null);
        }

        known.Clear();
        known.UnionWith(current.Keys);
        foreach (var (key, value) in current)
            Set(key, value);
    }

    public void Clear()
    {
        unanswered.Clear();
        known.Clear();
        Entries.Clear();
    }

    /// <summary>The value that the relay has, as far as this client has heard.</summary>
    public object? GetConfirmed(object key) => unanswered.TryGetValue(key, out var own) ? own.Confirmed : Get(key);

    public void Set(object key, object? value) => TableOf(key).Apply(key, value);

    object? Get(object key) => TableOf(key).GetValueOrDefault(key);

    PropertyTable TableOf(object key) => key is >= PropertyTable.FirstReservedKey ? Reserved : Entries;

    /// <param name="Confirmed">What the relay has under the key, as far as this client has heard.</param>
    readonly record struct OwnWrite(uint WriteId, object? Confirmed);
}
