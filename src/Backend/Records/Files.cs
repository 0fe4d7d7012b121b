/*
 * Keeps files in the store by player and name, read singly or all together. Writing under an
 * existing name replaces the content. A write is measured after it was made but inside the same
 * change, so the limits hold only if an exception undoes that change.
 */
namespace Quorvane.Backend;

/// <summary>Named files that the game keeps for a player, such as their settings.</summary>
public sealed class Files(Store store)
{
    const int MostLettersOfName = 200;
    const int MostFiles = 200;
    const int MostBytesOfPlayer = 4 << 20;

    public IReadOnlyDictionary<string, byte[]> All(string playerId) => store.Read(data => data.All(
        "select name, content from files where player = ?1",
        row => KeyValuePair.Create(row.GetString(0), row.GetFieldValue<byte[]>(1)), playerId).ToDictionary());

    /// <exception cref="RefusedException">There is no such file.</exception>
    public byte[] Read(string playerId, string name) => store.Read(data => Demand.Found(data.First(
        "select content from files where player = ?1 and name = ?2", row => row.GetFieldValue<byte[]>(0), playerId, name)));

    public Task Write(string playerId, string name, byte[] content) => store.Change(transaction =>
    {
        Demand.Text(name, MostLettersOfName);
        transaction.Data.Run("insert into files values (?1, ?2, ?3) on conflict do update set content = ?3", playerId, name, content);
        // Counting after the insert leaves replaced content out: a player with 200 files may
        // overwrite one, while a 201st is refused. The row just written also keeps the sum from
        // being null.
        var (files, bytes) = transaction.Data.First(
            "select count(*), sum(length(content)) from files where player = ?1", row => (row.GetInt32(0), row.GetInt64(1)), playerId);
        Demand.That(files <= MostFiles && bytes <= MostBytesOfPlayer, Refusal.Invalid);
    });

    public Task Delete(string playerId, string name) =>
        store.Change(transaction => transaction.Data.Run("delete from files where player = ?1 and name = ?2", playerId, name));
}
