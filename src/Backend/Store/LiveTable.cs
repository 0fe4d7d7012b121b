using System.Collections.Concurrent;

namespace Quorvane.Backend;

/// <summary>
/// What ends with the server, by its id. Any thread reads it; only transactions change it, and whatever one of them changed is put back
/// when the store can't keep its part.
/// </summary>
sealed class LiveTable<T>
    where T : class
{
    readonly ConcurrentDictionary<string, T> entries = new();

    public int Count => entries.Count;

    public IEnumerable<T> Values => entries.Select(entry => entry.Value);

    public T? Find(string id) => entries.GetValueOrDefault(id);

    /// <returns>The ids of all entries like that.</returns>
    public IReadOnlyCollection<string> Where(Func<T, bool> condition) => [.. entries.Where(entry => condition(entry.Value)).Select(entry => entry.Key)];

    /// <param name="entry">Null removes it.</param>
    public void Set(Transaction transaction, string id, T? entry)
    {
        T? before = Find(id);
        transaction.WhenTakenBack(() => Put(id, before));
        Put(id, entry);
    }

    void Put(string id, T? entry)
    {
        if (entry is null)
            entries.TryRemove(id, out _);
        else
            entries[id] = entry;
    }
}
