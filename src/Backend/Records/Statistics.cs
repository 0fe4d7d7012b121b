using Microsoft.Extensions.Logging;

namespace Quorvane.Backend;

public sealed record Statistic(StatisticData Definition, double Value);

/// <summary>What is counted for each player. Clients send new values, not differences.</summary>
public sealed class Statistics(Store store, StatisticsData definitions, TimeProvider time, ILogger log)
{
    /// <summary>Enough for all of them, and for those of other versions.</summary>
    const int MostAtOnce = 2000;

    /// <summary>Counting means reading what all players have.</summary>
    static readonly TimeSpan TimeBetweenCounts = TimeSpan.FromMinutes(5);

    readonly StatisticData[] all = [.. definitions.All];
    readonly Dictionary<string, StatisticData> byName = definitions.All.ToDictionary(statistic => statistic.Name);

    /// <summary>One object, since several players ask at once: each finds the old count or the new one, never half of both.</summary>
    Count? counted;

    /// <summary>Every statistic, also those at 0.</summary>
    public IReadOnlyList<Statistic> Of(string playerId) => store.Read(data =>
    {
        Demand.That(data.Any("select 1 from accounts where id = ?1", playerId), Refusal.Unknown);
        Dictionary<string, double> values = data.All(
            "select name, value from statistics where player = ?1", row => KeyValuePair.Create(row.GetString(0), row.GetDouble(1)), playerId).ToDictionary();
        return Array.ConvertAll(all, statistic => new Statistic(statistic, values.GetValueOrDefault(statistic.Name)));
    });

    /// <summary>All players together, as of some minutes ago at most: counters added up, and the mean of everything else.</summary>
    /// <param name="kind">Null for all.</param>
    public IReadOnlyList<Statistic> OfEverybody(StatisticKind? kind) => store.Read(data =>
    {
        Demand.That(kind is null || Enum.IsDefined(kind.Value), Refusal.Invalid);
        if (counted is not { } known || time.GetElapsedTime(known.Time) > TimeBetweenCounts)
        {
            var values = data.All("select name, sum(value), avg(value) from statistics group by name",
                row => KeyValuePair.Create(row.GetString(0), (Sum: row.GetDouble(1), Mean: row.GetDouble(2)))).ToDictionary();
            known = new Count(time.GetTimestamp(), Array.ConvertAll(all, statistic => new Statistic(statistic, Together(statistic, values.GetValueOrDefault(statistic.Name)))));
            counted = known;
        }

        return Array.FindAll(known.Totals, statistic => kind is null || statistic.Definition.Kind == kind);

        // Clients read counters as 32 bits.
        static double Together(StatisticData statistic, (double Sum, double Mean) values) =>
            statistic.Kind == StatisticKind.Int ? Math.Clamp(values.Sum, int.MinValue, int.MaxValue) : values.Mean;
    });

    /// <summary>Names that the game doesn't count are left out: their players' other values must still arrive.</summary>
    public Task Keep(string playerId, IReadOnlyDictionary<string, double> values) => store.Change(transaction =>
    {
        Demand.That(values.Count <= MostAtOnce, Refusal.Invalid);
        var unknown = new List<string>();
        foreach (var (name, value) in values)
        {
            if (byName.GetValueOrDefault(name) is not { OfServer: false } definition)
            {
                unknown.Add(name);
                continue;
            }

            Demand.That(double.IsFinite(value) && (definition.Kind != StatisticKind.Int || value == (int)value), Refusal.Invalid);
            transaction.Data.Run("insert into statistics values (?1, ?2, ?3) on conflict do update set value = ?3", playerId, name, value);
        }

        if (unknown.Count > 0)
        {
            log.LogWarning("{Player} stores {Count} statistics that clients don't count, such as \"{Name}\".",
                playerId, unknown.Count, unknown[0].Length <= 60 ? unknown[0] : unknown[0][..60]);
        }
    });

    /// <summary>Sets what clients count back to 0.</summary>
    public Task Reset(string playerId) => store.Change(transaction =>
    {
        foreach (StatisticData statistic in all.Where(statistic => !statistic.OfServer))
            transaction.Data.Run("delete from statistics where player = ?1 and name = ?2", playerId, statistic.Name);
    });

    sealed record Count(long Time, Statistic[] Totals);
}
