using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// The ways of a whole level, found once for all worlds of the process. For each goal it knows the next step from everywhere, so that
/// whoever is pushed aside needs no new search.
/// </summary>
public sealed class LevelWays
{
    const float MetresBetweenSpots = 5;

    /// <summary>Ways keep off walls where there is room: so many metres, if it costs no more than this part of the way.</summary>
    const float CostOfWall = 0.3f, RoomToWalk = 2, CostOfNarrowness = 1.2f;

    const float RoomToPass = 0.7f;

    /// <summary>Spots lie so far from walls where they can, in metres: who stands nearer sees half a picture.</summary>
    const float RoomToStand = 1.2f;

    /// <summary>Few enough that whoever goes about them soon sees the others who do.</summary>
    const int SpotsInMiddle = 8;

    const float EyeHeight = 1.6f;
    const float ChestHeight = 1.2f, HipHeight = 0.8f;

    /// <summary>Who watches a nearer corner sees nothing but the wall. And nothing is farther than a fight.</summary>
    const float NearestView = 3;
    const float FarthestView = 32;

    /// <summary>Where a wall is nearer, the picture shows nothing else.</summary>
    const float OpenPicture = 4.5f;

    /// <summary>Who sees an enemy no earlier has no time to aim.</summary>
    const float OpenView = 8;

    /// <summary>Places of the way from one look to the next.</summary>
    const int PlacesBetweenLooks = 3;

    const int DirectionsOfAPlace = 8;
    const int MostStepsAhead = 16;

    /// <summary>From beside a wall, corners are cut with so many steps at most: the way leads to the middle of the lane first.</summary>
    const int StepsAlongWall = 5;

    /// <summary>So far ahead somebody looks who walks, in metres.</summary>
    const float FarthestLook = 18;

    [SharedByWorlds("Levels never change, so their ways don't either.")]
    static readonly ConcurrentDictionary<string, Lazy<Task<LevelWays>>> Found = new();

    readonly int[][] comingFrom;

    /// <summary>From each place to the nearest one beside a wall or an edge, in metres.</summary>
    readonly float[] rooms;
    readonly ConcurrentDictionary<int, int[]> stepsTo = new();
    readonly FrozenSet<int> spotsThatSeeCt;
    readonly FrozenSet<int> spotsThatSeeTr;

    LevelWays(WalkMap map, Vector3 ctStart, Vector3 trStart, IEnumerable<Vector3> bombSites)
    {
        Map = map;
        comingFrom = FindOrigins(map);
        rooms = map.Distances(Enumerable.Range(0, map.Places.Count).Where(place => map.NeighboursOf(place).Count < DirectionsOfAPlace));
        Spots = [.. FindSpots()];
        (CtStart, TrStart) = (ctStart, trStart);
        Middle = FindMiddle(map.Nearest(trStart), map.Nearest(ctStart));
        spotsThatSeeCt = FindOpenSpots(ctStart);
        spotsThatSeeTr = FindOpenSpots(trStart);
        MiddleSpots = [.. Spots.OrderBy(spot => Vector3.Distance(map.Places[spot], Middle)).Take(SpotsInMiddle)];
        Vector3[] sites = [.. bombSites];
        Attacks = [.. sites.Select(site => AttackWays.Find(this, trStart, site))];
        Returns = [.. sites.Select(site => AttackWays.Find(this, ctStart, site))];
    }

    public WalkMap Map { get; }

    /// <summary>Places all over the level, some metres apart: where somebody may want to go, or hide.</summary>
    public ImmutableArray<int> Spots { get; }

    public Vector3 CtStart { get; }

    public Vector3 TrStart { get; }

    /// <summary>Halfway between the sides' starts, where players meet.</summary>
    public Vector3 Middle { get; }

    /// <summary>On each bomb site, in their order in the level.</summary>
    public ImmutableArray<AttackWays> Attacks { get; }

    /// <summary>The same for defenders who take a site back.</summary>
    public ImmutableArray<AttackWays> Returns { get; }

    /// <summary>Those around the middle.</summary>
    public ImmutableArray<int> MiddleSpots { get; }

    /// <param name="background">Looks for them, which takes a moment.</param>
    public static Task<LevelWays> Of(string level, Background background) =>
        Found.GetOrAdd(level, _ => new Lazy<Task<LevelWays>>(() => background.Run(() => Explore(level)))).Value;

    /// <summary>After a match. Each goal takes 65 KB, and bots have hundreds of them.</summary>
    public static void ForgetGoals()
    {
        foreach (Lazy<Task<LevelWays>> ways in Found.Values)
        {
            if (ways is { IsValueCreated: true, Value: { IsCompletedSuccessfully: true, Result: var known } })
                known.stepsTo.Clear();
        }
    }

    /// <summary>The next place on the way to a goal, for each place; −1 at the goal, and where no way leads there.</summary>
    public int[] StepsTo(int goal) => stepsTo.TryGetValue(goal, out int[]? steps) ? steps : stepsTo.GetOrAdd(goal, FindStepsTo(goal));

    /// <summary>How long the way to a goal is.</summary>
    public float MetresTo(int goal, Vector3 position)
    {
        int[] steps = StepsTo(goal);
        float metres = 0;
        int place = Map.Nearest(position);
        for (int next = steps[place]; next >= 0; next = steps[place])
        {
            metres += Vector3.Distance(Map.Places[place], Map.Places[next]);
            place = next;
        }

        return metres;
    }

    /// <summary>
    /// Whether whoever comes from a side's start is seen from a spot while there is still time to aim, and sees more there than a hat behind a hedge: both
    /// emptied their magazines into leaves.
    /// </summary>
    public bool Overlooks(int spot, Team side) => (side == Team.Ct ? spotsThatSeeCt : spotsThatSeeTr).Contains(spot);

    /// <summary>Where somebody who comes from another place will be seen first. On the ground.</summary>
    /// <param name="origin">Name few different ones: each costs a search.</param>
    /// <returns>Null if they will suddenly stand there, or if there is nothing to see but a wall.</returns>
    public Vector3? FindView(Vector3 position, Vector3 origin)
    {
        int[] steps = StepsTo(Map.Nearest(origin));
        Vector3? last = null, before = null;
        int count = 0;
        for (int place = Map.Nearest(position); place >= 0; place = steps[place])
        {
            Vector3 point = Map.Places[place];
            if (count++ % PlacesBetweenLooks != 0 || Vector3.Distance(point, position) < NearestView)
                continue;
            if (Vector3.Distance(point, position) > FarthestView || !IsInSight(position, point))
                break;
            (before, last) = (last, point);
        }

        // The last place in sight may show mostly the corner behind which it lies, and the one before it the wall beside a door.
        float free = FindFreeMetres(position, last), freeBefore = FindFreeMetres(position, before);
        return Math.Max(free, freeBefore) < OpenPicture ? null : free > freeBefore ? last : before;
    }

    /// <summary>Whether somebody who stands in one place sees the chest of somebody in another.</summary>
    /// <param name="height">Or what else, in metres above the ground.</param>
    public static bool IsInSight(Vector3 from, Vector3 place, float height = ChestHeight) =>
        !World.Current.Physics.CastLine(from + new Vector3(0, EyeHeight, 0), place + new Vector3(0, height, 0), out _, (int)Layers.BulletMask);

    /// <summary>The spot that lies nearest.</summary>
    public int SpotAt(Vector3 position)
    {
        int best = Spots[0];
        foreach (int spot in Spots)
        {
            if (Vector3.DistanceSquared(Map.Places[spot], position) < Vector3.DistanceSquared(Map.Places[best], position))
                best = spot;
        }

        return best;
    }

    /// <summary>How far somebody can follow a way in a straight line: so corners are cut as people cut them.</summary>
    /// <returns>A place on the way, or −1 where it ends.</returns>
    public int LookAhead(int place, int[] steps)
    {
        int farthest = steps[place];
        int next = farthest;
        float room = rooms[place];
        for (int i = 0; i < (room < WalkMap.CellSize ? StepsAlongWall : MostStepsAhead) && next >= 0 && IsStraight(place, next, room); i++)
        {
            farthest = next;
            room = Math.Min(room, rooms[next]);
            next = steps[next];
        }

        return farthest;
    }

    /// <summary>What somebody looks at who follows a way: the farthest of its places that they see.</summary>
    public Vector3 FindOutlook(int place, int[] steps)
    {
        Vector3 position = Map.Places[place], seen = position;
        int count = 0;
        for (int next = steps[place]; next >= 0; next = steps[next])
        {
            if (++count % PlacesBetweenLooks != 0)
                continue;
            if (Vector3.Distance(Map.Places[next], position) > FarthestLook || !IsInSight(position, Map.Places[next]))
                break;
            seen = Map.Places[next];
        }

        return seen;
    }

    /// <summary>Whether somebody can pass there without a wall beside their eyes, or has no more room at another place.</summary>
    public bool HasRoomToPass(int place, int other) => rooms[place] >= Math.Min(rooms[other], RoomToPass);

    /// <summary>The place on the ground to which somebody comes straight on, or null if something is in the way.</summary>
    public Vector3? FindStraight(Vector3 from, Vector3 to) =>
        Map.Find(from) is >= 0 and var start && Map.Find(to) is >= 0 and var end && IsStraight(start, end) ? Map.Places[end] : null;

    /// <summary>Whether somebody can walk from one place to another without a turn.</summary>
    /// <param name="leastRoom">Corners are cut no closer than this, in metres: whoever brushes past a wall sees little else.</param>
    public bool IsStraight(int from, int to, float leastRoom = 0)
    {
        Vector3 way = Map.Places[to] - Map.Places[from];
        int count = (int)MathF.Ceiling(new Vector2(way.X, way.Z).Length() / (WalkMap.CellSize * 0.8f));
        int last = from;
        for (int i = 1; i <= count; i++)
        {
            // Heights lie between those of the ends only on a ramp: on stairs each place has its own.
            Vector3 position = Map.Places[from] + (way * i / count);
            int place = i == count ? to : Map.Find(position with { Y = Map.Places[last].Y });
            if (place < 0 || (place != last && !IsNeighbour(last, place)) || rooms[place] < Math.Min(leastRoom, RoomToWalk))
                return false;
            last = place;
        }

        return true;
    }

    static LevelWays Explore(string level)
    {
        using var world = new World(new WorldOptions { Name = $"Ways of {level}" });
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level, visible: false);
        world.Step(1 / 60f);
        List<SpawnZone> starts = world.FindComponents<SpawnZone>();
        IEnumerable<Vector3> bombSites = world.FindComponents<BombSite>().Select(static site => site.ZoneBounds.Centre with { Y = site.ZoneBounds.Least.Y });
        return new LevelWays(new WalkMap(world, starts[0].Transform.Position), StartOf(Team.Ct), StartOf(Team.Tr), bombSites);

        Vector3 StartOf(Team side) => starts.First(zone => zone.Team == side).Transform.Position;
    }

    FrozenSet<int> FindOpenSpots(Vector3 origin) =>
        Spots.Where(spot => FindView(Map.Places[spot], origin) is { } view && Vector3.Distance(view, Map.Places[spot]) > OpenView && IsInSight(view, Map.Places[spot], HipHeight)).ToFrozenSet();

    /// <summary>How far somebody sees who looks to a place, and beyond it.</summary>
    static float FindFreeMetres(Vector3 position, Vector3? place)
    {
        if (place is not { } target)
            return 0;
        Vector3 way = Vector3.Normalize(target - position);
        return World.Current.Physics.CastRay(position + new Vector3(0, EyeHeight, 0), way, FarthestView, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : FarthestView;
    }

    Vector3 FindMiddle(int from, int to)
    {
        int[] steps = StepsTo(to);
        var way = new List<int>();
        for (int place = from; place >= 0; place = steps[place])
            way.Add(place);
        return Map.Places[way[way.Count / 2]];
    }

    bool IsNeighbour(int place, int other)
    {
        IReadOnlyList<int> neighbours = Map.NeighboursOf(place);
        for (int i = 0; i < neighbours.Count; i++)
        {
            if (neighbours[i] == other)
                return true;
        }

        return false;
    }

    int[] FindStepsTo(int goal)
    {
        int count = Map.Places.Count;
        int[] steps = new int[count];
        float[] costs = new float[count];
        Array.Fill(steps, -1);
        Array.Fill(costs, float.MaxValue);
        costs[goal] = 0;
        var queue = new PriorityQueue<int, float>();
        queue.Enqueue(goal, 0);
        while (queue.TryDequeue(out int place, out float cost))
        {
            if (cost > costs[place])
                continue;
            float crowded = 1 + ((DirectionsOfAPlace - Map.NeighboursOf(place).Count) * CostOfWall) + (CostOfNarrowness * Math.Max(0, 1 - (rooms[place] / RoomToWalk)));
            foreach (int before in comingFrom[place])
            {
                float whole = cost + (Vector3.Distance(Map.Places[place], Map.Places[before]) * crowded);
                if (whole >= costs[before])
                    continue;
                costs[before] = whole;
                steps[before] = place;
                queue.Enqueue(before, whole);
            }
        }

        return steps;
    }

    static int[][] FindOrigins(WalkMap map)
    {
        var origins = new List<int>[map.Places.Count];
        for (int place = 0; place < origins.Length; place++)
            origins[place] = [];
        for (int place = 0; place < origins.Length; place++)
        {
            foreach (int next in map.NeighboursOf(place))
                origins[next].Add(place);
        }

        return Array.ConvertAll(origins, static list => list.ToArray());
    }

    /// <summary>Only where there is room to stand freely.</summary>
    List<int> FindSpots()
    {
        var spots = new List<int> { 0 };
        foreach (float room in (ReadOnlySpan<float>)[RoomToStand, WalkMap.CellSize])
        {
            for (int place = 0; place < Map.Places.Count; place++)
            {
                if (rooms[place] >= room && spots.TrueForAll(spot => Vector3.Distance(Map.Places[spot], Map.Places[place]) >= MetresBetweenSpots))
                    spots.Add(place);
            }
        }

        return spots;
    }
}
