namespace Quorvane.Zandrove.Match;

/// <summary>What this client has told the room that it sees. Who goes out of sight only for a moment, at the edge of a wall, was never lost.</summary>
sealed class SightReports
{
    /// <summary>Seconds.</summary>
    const double Patience = 0.2;

    /// <summary>When each went out of sight; none for those in it.</summary>
    readonly Dictionary<int, double?> reported = [];
    readonly List<int> lost = [];

    /// <returns>True if that is news for the room.</returns>
    public bool See(int id)
    {
        bool isNews = !reported.ContainsKey(id);
        reported[id] = null;
        return isNews;
    }

    public void LoseSight(int id, double now)
    {
        if (reported.ContainsKey(id))
            reported[id] = now;
    }

    /// <summary>Each is told once. The same list every time.</summary>
    public List<int> TakeLost(double now)
    {
        lost.Clear();
        foreach (var (id, since) in reported)
        {
            if (since + Patience <= now)
                lost.Add(id);
        }

        foreach (int id in lost)
            reported.Remove(id);
        return lost;
    }

    public void Remove(int id) => reported.Remove(id);

    public void Clear() => reported.Clear();
}
