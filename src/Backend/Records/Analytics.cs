/*
 * Appends each batch of reports to the analytics table in one store change, charged to the
 * player's allowance entry by entry, and then trims the table by id.
 */
namespace Quorvane.Backend;

public sealed record AnalyticsEntry(string Name, string Detail, int Value, bool Flag);

/// <summary>What games report about their use. The oldest reports make room for new ones.</summary>
public sealed class Analytics(Store store, Rates rates)
{
    const int MostAtOnce = 100;
    const int MostLetters = 500;
    const int MostKept = 1_000_000;

    /// <summary>
    /// The highest id, not the rows present: trimmed reports still count, and an empty table gives
    /// 0.
    /// </summary>
    public long Count => store.Read(data => data.Number("select coalesce(max(id), 0) from analytics"));

    public Task Keep(string playerId, IReadOnlyCollection<AnalyticsEntry> entries) => store.Change(transaction =>
    {
        Demand.That(entries.Count <= MostAtOnce, Refusal.Invalid);
        rates.Spend(playerId, Deed.Report, entries.Count);
        foreach (AnalyticsEntry entry in entries)
        {
            Demand.Text(entry.Name, MostLetters, least: 0);
            Demand.Text(entry.Detail, MostLetters, least: 0);
            transaction.Data.Run("insert into analytics (player, time, name, detail, value, flag) values (?1, ?2, ?3, ?4, ?5, ?6)",
                playerId, transaction.Now, entry.Name, entry.Detail, entry.Value, entry.Flag);
        }

        // With 1,000,005 as the highest id, ids up to 5 go. The newest row stays, so the next
        // maximum holds.
        transaction.Data.Run("delete from analytics where id <= (select max(id) from analytics) - ?1", MostKept);
    });
}
