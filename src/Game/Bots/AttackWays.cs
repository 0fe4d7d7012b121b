using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Where attackers gather before a bomb site, out of its sight: some on the shortest way there, the others on one that comes from elsewhere. Whoever
/// guards a site can't look both ways, and those who came one after the other fell one after the other.
/// </summary>
/// <param name="Other">The same as <paramref name="Shortest"/> where there is only one way.</param>
public sealed record AttackWays(ImmutableArray<Vector3> Shortest, ImmutableArray<Vector3> Other)
{
    /// <summary>From the site, in metres along the way, and from each other.</summary>
    const float NearestGathering = 12, BetweenPlaces = 3.5f;
    const int Places = 3;

    /// <summary>The other way keeps so far from the shortest one, except around its ends, in metres, and is longer by no more than this.</summary>
    const float BetweenWays = 3, AroundEnds = 10, MostDetour = 45;

    internal static AttackWays Find(LevelWays ways, Vector3 start, Vector3 site)
    {
        WalkMap map = ways.Map;
        int from = map.Nearest(start), goal = map.Nearest(site);
        int[] steps = ways.StepsTo(goal);
        var shortest = new List<Vector3>();
        for (int place = from; place >= 0; place = steps[place])
            shortest.Add(map.Places[place]);
        ImmutableArray<Vector3> first = FindGathering(shortest, site);
        return new AttackWays(first, FindOther(map, from, goal, shortest) is { } other ? FindGathering(other, site) : first);
    }

    static List<Vector3>? FindOther(WalkMap map, int from, int goal, List<Vector3> shortest)
    {
        Vector3 start = map.Places[from], site = map.Places[goal];
        Vector3[] middle = [.. shortest.Where(place => Vector3.Distance(place, start) > AroundEnds && Vector3.Distance(place, site) > AroundEnds)];
        bool[] isClosed = [.. map.Places.Select(place => Array.Exists(middle, taken => Vector3.Distance(taken, place) < BetweenWays))];
        float[] metres = map.Distances([goal], place => isClosed[place]);
        if (metres[from] > LengthOf(shortest) + MostDetour)
            return null;
        var way = new List<Vector3> { start };
        for (int place = from; place != goal;)
        {
            int next = map.NeighboursOf(place).MinBy(other => metres[other]);
            if (metres[next] >= metres[place])
                return null;   // a step that can only be jumped down
            way.Add(map.Places[next]);
            place = next;
        }

        return way;
    }

    static float LengthOf(List<Vector3> way) => way.Zip(way.Skip(1), Vector3.Distance).Sum();

    /// <summary>Back from the site, the first places of a way from which it isn't seen.</summary>
    static ImmutableArray<Vector3> FindGathering(List<Vector3> way, Vector3 site)
    {
        var places = new List<Vector3>();
        float metres = 0;
        for (int i = way.Count - 2; i >= 0 && places.Count < Places; i--)
        {
            metres += Vector3.Distance(way[i], way[i + 1]);
            if (metres >= NearestGathering && (places.Count > 0 ? Vector3.Distance(places[^1], way[i]) >= BetweenPlaces : !LevelWays.IsInSight(way[i], site)))
                places.Add(way[i]);
        }

        return places.Count > 0 ? [.. places] : [way[0]];
    }
}
