using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Where a player can walk in the loaded level, as a net of places half a metre apart. It is found by sweeping their capsule
/// from place to place, from one where they can stand.
/// </summary>
public sealed class WalkMap
{
    public const float CellSize = 0.5f;

    const float Radius = 0.32f;
    const float Height = 1.75f;

    /// <summary>A little less than the highest step that a player climbs.</summary>
    const float MostRise = 0.31f;

    readonly float mostDrop;

    /// <summary>The first place. All others lie in whole steps from it.</summary>
    readonly Vector3 origin;
    readonly List<Vector3> places = [];
    readonly List<List<int>> neighbours = [];
    readonly Dictionary<(int X, int Z, int Floor), int> numbers = [];

    /// <param name="world">Whose level it is.</param>
    /// <param name="start">A place to stand on.</param>
    /// <param name="mostDrop">Deeper places are reached by falling, and there may be no way back.</param>
    public WalkMap(World world, Vector3 start, float mostDrop = 0.5f)
    {
        Physics physics = world.Physics;   // not kept: the map outlives the world
        this.mostDrop = mostDrop;
        if (!FindGround(physics, start + new Vector3(0, 1, 0), 3, out Vector3 ground))
            throw new ArgumentException($"There is no ground at {start}.", nameof(start));
        origin = ground;
        Add(ground);
        for (int i = 0; i < places.Count; i++)
            Spread(physics, i);
    }

    public IReadOnlyList<Vector3> Places => places;

    /// <summary>Where somebody gets from a place with one step.</summary>
    public IReadOnlyList<int> NeighboursOf(int place) => neighbours[place];

    /// <summary>The place whose half metre a position lies in, at about the same height; or −1.</summary>
    public int Find(Vector3 position)
    {
        var (x, z, floor) = KeyOf(position);
        int best = -1;
        float nearest = CellSize;
        for (int f = floor - 1; f <= floor + 1; f++)
        {
            if (!numbers.TryGetValue((x, z, f), out int number) || MathF.Abs(places[number].Y - position.Y) >= nearest)
                continue;
            nearest = MathF.Abs(places[number].Y - position.Y);
            best = number;
        }

        return best;
    }

    /// <summary>The place that lies nearest.</summary>
    public int Nearest(Vector3 position)
    {
        int best = Math.Max(Find(position), 0);
        if (Vector3.DistanceSquared(places[best], position) < CellSize * CellSize / 2)
            return best;   // it lies under the feet
        for (int i = 0; i < places.Count; i++)
        {
            if (Vector3.DistanceSquared(places[i], position) < Vector3.DistanceSquared(places[best], position))
                best = i;
        }

        return best;
    }

    /// <summary>
    /// The shortest way to a place that fits, without the first place. Empty if there is none. Ways keep off walls where
    /// there is room.
    /// </summary>
    public List<int> FindWay(int from, Func<int, bool> isGoal)
    {
        var queue = new PriorityQueue<int, float>();
        float[] costs = new float[places.Count];
        int[] before = new int[places.Count];
        Array.Fill(costs, float.MaxValue);
        costs[from] = 0;
        before[from] = -1;
        queue.Enqueue(from, 0);
        while (queue.TryDequeue(out int place, out float cost))
        {
            if (cost > costs[place])
                continue;
            if (place != from && isGoal(place))
                return Trace(before, place);
            foreach (int next in neighbours[place])
            {
                float crowded = 1 + ((8 - neighbours[next].Count) * 0.3f);
                float whole = cost + (Vector3.Distance(places[place], places[next]) * crowded);
                if (whole >= costs[next])
                    continue;
                costs[next] = whole;
                before[next] = place;
                queue.Enqueue(next, whole);
            }
        }

        return [];
    }

    /// <summary>Metres from the nearest of some places to every place, or infinity. Nobody walks through closed ones.</summary>
    public float[] Distances(IEnumerable<int> from, Func<int, bool>? isClosed = null)
    {
        float[] distances = new float[places.Count];
        Array.Fill(distances, float.PositiveInfinity);
        var queue = new PriorityQueue<int, float>();
        foreach (int start in from)
        {
            distances[start] = 0;
            queue.Enqueue(start, 0);
        }

        while (queue.TryDequeue(out int place, out float distance))
        {
            if (distance > distances[place])
                continue;
            foreach (int next in neighbours[place])
            {
                if (isClosed?.Invoke(next) == true)
                    continue;
                Shorten(place, next);

                // Two steps at once, so that ways aren't bound to eight directions.
                foreach (int afterNext in neighbours[next])
                {
                    if (isClosed?.Invoke(afterNext) != true)
                        Shorten(place, afterNext);
                }
            }
        }

        return distances;

        void Shorten(int place, int next)
        {
            float whole = distances[place] + Vector3.Distance(places[place], places[next]);
            if (whole >= distances[next])
                return;
            distances[next] = whole;
            queue.Enqueue(next, whole);
        }
    }

    /// <summary>What the sweeps took for a way is none: a sloped kerb, for example.</summary>
    public void Close(int from, int to) => neighbours[from].Remove(to);

    static List<int> Trace(int[] before, int place)
    {
        var way = new List<int>();
        for (; before[place] >= 0; place = before[place])
            way.Add(place);
        way.Reverse();
        return way;
    }

    void Spread(Physics physics, int number)
    {
        Vector3 from = places[number];
        for (int x = -1; x <= 1; x++)
        {
            for (int z = -1; z <= 1; z++)
            {
                if ((x != 0 || z != 0) && TryStep(physics, from, new Vector3(x, 0, z) * CellSize, out Vector3 to))
                    neighbours[number].Add(Add(to));
            }
        }
    }

    bool TryStep(Physics physics, Vector3 from, Vector3 way, out Vector3 to)
    {
        to = default;
        Vector3 raised = from + new Vector3(0, MostRise + (Height / 2), 0);
        return !physics.CastCapsule(raised, Radius, Height, way, way.Length(), out _, (int)Layers.SolidMask)
            && FindGround(physics, from + way + new Vector3(0, MostRise, 0), MostRise + mostDrop, out to);
    }

    /// <summary>Lets a capsule down from a place until it stands.</summary>
    static bool FindGround(Physics physics, Vector3 feet, float depth, out Vector3 ground)
    {
        ground = default;
        if (!physics.CastCapsule(feet + new Vector3(0, Height / 2, 0), Radius, Height, -Vector3.UnitY, depth, out RayHit hit, (int)Layers.SolidMask))
            return false;
        ground = feet - new Vector3(0, hit.Distance, 0);
        return hit.Normal.Y > 0.7f;
    }

    (int X, int Z, int Floor) KeyOf(Vector3 place) =>
        ((int)MathF.Round((place.X - origin.X) / CellSize), (int)MathF.Round((place.Z - origin.Z) / CellSize), (int)MathF.Round(place.Y));

    int Add(Vector3 place)
    {
        var key = KeyOf(place);
        if (numbers.TryGetValue(key, out int number))
            return number;
        number = places.Count;
        numbers.Add(key, number);
        places.Add(place);
        neighbours.Add([]);
        return number;
    }
}
