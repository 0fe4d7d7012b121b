using Microsoft.Extensions.Logging;

namespace Quorvane.Backend;

public sealed record Statistic(StatisticData Definition, double Value);

/// <summary>What is counted for each player. Clients send new values, not differences.</summary>
public sealed class Statistics(Store store, StatisticsData definitions, ILogger log)
{
    /// <summary>Enough for all of them, and for those of other versions.</summary>
    const int MostAtOnce = 2000;

    readonly StatisticData[] all = [.. definitions.All];
    readonly Dictionary<string, StatisticData> byName = definitions.All.ToDictionary(statistic => statistic.Name);

    /// <summary>Every statistic, also those at 0.</summary>
    public IReadOnlyList<Statistic> Of(string playerId) => store.Read(data =>
    {
        Demand.That(data.Any("select 1 from accounts where id = ?1", playerId), Refusal.Unknown);
        Dictionary<string, double> values = data.All(
            "select name, value from statistics where player = ?1", row => KeyValuePair.Create(row.GetString(0), row.GetDouble(1)), playerId).ToDictionary();
        return Array.ConvertAll(all, statistic => new Statistic(statistic, values.GetValueOrDefault(statistic.Name)));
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
}
