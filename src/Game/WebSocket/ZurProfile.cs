namespace Quorvane.Zandrove.Websocket;

/// <summary>What the server has told of the player, or of itself: the last word on each thing.</summary>
public sealed class ZurProfile
{
    FoxieMessage values = [];

    public bool IsLoaded { get; private set; }

    /// <summary>Goes down through tables, as in <c>"Inventory/items"</c>. Null when something on the way is missing.</summary>
    public object? Get(string path)
    {
        object? reached = values;
        foreach (string key in path.Split('/'))
        {
            if (reached is not FoxieMessage table || !table.TryGetValue(key, out reached))
                return null;
        }

        return reached;
    }

    public string GetText(string path) => Get(path) as string ?? "";

    /// <summary>0 when there is none.</summary>
    public long GetNumber(string path) => Get(path) switch
    {
        long number => number,
        int number => number,
        _ => 0,
    };

    public IEnumerable<string> GetRecords(string path) => (Get(path) as List<object?> ?? []).OfType<string>();

    /// <summary>Replaces everything.</summary>
    public void Set(FoxieMessage message)
    {
        values = message;
        IsLoaded = true;
    }

    /// <summary>As before the first log-in.</summary>
    public void Clear()
    {
        values = [];
        IsLoaded = false;
    }

    public void Put(string key, object? value) => values[key] = value;

    /// <summary>Replaces what the message has, and leaves the rest.</summary>
    public void Merge(FoxieMessage message)
    {
        foreach (var (key, value) in message)
            values[key] = value;
    }
}
