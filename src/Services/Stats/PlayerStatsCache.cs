using Quorvane.Vorn.Protobuf;

namespace Quorvane.Vorn;

/// <summary>
/// The statistics of one player, and what changed since they were last stored. Any thread may use it: a store runs on
/// a worker while the match goes on changing them. A new one is empty until it is loaded.
/// </summary>
public sealed class PlayerStatsCache
{
    readonly Lock changing = new();
    readonly OrderedDictionary<string, StatUpdate> changes = [];
    Dictionary<string, Stat> stats = [];

    public int Count
    {
        get
        {
            lock (changing)
                return stats.Count;
        }
    }

    public bool HasChanges
    {
        get
        {
            lock (changing)
                return changes.Count > 0;
        }
    }

    /// <summary>Takes the server's values, and puts the changes that it hasn't got yet on top of them.</summary>
    /// <returns>Changed statistics that the server no longer has. Their changes are dropped.</returns>
    public string[] Load(StatsSnapshot snapshot)
    {
        ArgumentNullException.ThrowIfNull(snapshot);
        lock (changing)
        {
            stats = [];
            foreach (Stat stat in snapshot.Stats)
                stats[stat.Name] = stat;

            string[] dropped = [.. changes.Keys.Where(name => !stats.ContainsKey(name))];
            foreach (string name in dropped)
                changes.Remove(name);
            foreach (StatUpdate change in changes.Values)
                Show(stats[change.Name], change);
            return dropped;
        }
    }

    /// <exception cref="StatsException">There is no such statistic, or its type is none of these.</exception>
    public Stat GetStat(string name, params StatType[] allowed)
    {
        lock (changing)
        {
            if (!stats.TryGetValue(name, out Stat? stat))
                throw new StatsException($"There is no statistic '{name}'.");
            if (!allowed.Contains(stat.Type))
                throw new StatsException($"The statistic '{name}' is of the type {stat.Type}, not {string.Join(" or ", allowed)}.");
            return stat;
        }
    }

    public int GetInt(string name) => GetStat(name, StatType.Int).IntValue;

    public void SetInt(string name, int value) =>
        Change(name, StatType.Int, _ => new StatUpdate { Name = name, IntValue = value });

    /// <summary>Adds 1.</summary>
    public void Increment(string name) =>
        Change(name, StatType.Int, stat => new StatUpdate { Name = name, IntValue = unchecked(stat.IntValue + 1) });

    public float GetFloat(string name) => GetStat(name, StatType.Float, StatType.Avgrate).FloatValue;

    public void SetFloat(string name, float value) =>
        Change(name, StatType.Float, _ => new StatUpdate { Name = name, FloatValue = value });

    /// <summary>Works a sample into a running average. It weighs as much as it fills of the statistic's window.</summary>
    /// <param name="duration">How long the sample lasted, in the unit of the window.</param>
    /// <exception cref="StatsException">The result is no number, as without a window. The average stays as it was.</exception>
    public void UpdateAvgRate(string name, float value, double duration) => Change(name, StatType.Avgrate, stat =>
    {
        double old = stat.FloatValue;
        double outgoing = old * duration / stat.Window;
        double incoming = value * duration / stat.Window;
        return new StatUpdate { Name = name, FloatValue = (float)(incoming + (old - outgoing)) };
    });

    /// <summary>The newest value of everything that changed, in the order of the first changes.</summary>
    public StatUpdate[] GetChanges()
    {
        lock (changing)
            return [.. changes.Values];
    }

    /// <summary>Forgets changes that are stored. What changed again since then stays for the next store.</summary>
    public void ClearChanges(IEnumerable<StatUpdate> stored)
    {
        lock (changing)
        {
            foreach (StatUpdate change in stored)
            {
                if (changes.TryGetValue(change.Name, out StatUpdate? latest) && ReferenceEquals(latest, change))
                    changes.Remove(change.Name);
            }
        }
    }

    public void ClearChanges()
    {
        lock (changing)
            changes.Clear();
    }

    void Change(string name, StatType type, Func<Stat, StatUpdate> update)
    {
        lock (changing)
        {
            Stat stat = GetStat(name, type);
            StatUpdate change = update(stat);
            if (!float.IsFinite(change.FloatValue))   // the server would refuse everything that is stored together with it
                throw new StatsException($"The statistic '{name}' can't become {change.FloatValue}; its window is {stat.Window}.");
            Show(stat, change);
            changes[name] = change;
        }
    }

    static void Show(Stat stat, StatUpdate change)
    {
        if (stat.Type == StatType.Int)
            stat.IntValue = change.IntValue;
        else
            stat.FloatValue = change.FloatValue;
    }
}
