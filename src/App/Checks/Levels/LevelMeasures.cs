using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>
/// How a level plays, measured in its colliders as players and bullets meet them: how long ways are, who sees whom, and when.
/// </summary>
sealed class LevelMeasures
{
    /// <summary>Metres a second, running with a rifle.</summary>
    const float Speed = 4.6f;

    /// <summary>A longer way round is for surprises and is no attack.</summary>
    const float LongestAttack = 20;

    const float DeepestFall = 4;

    /// <summary>Metres between the places from which and to which people look.</summary>
    const float Apart = 1.4f;

    static readonly Vector3 Eyes = new(0, 1.6f, 0);
    static readonly Vector3 Chest = new(0, 1.35f, 0);

    readonly World world;
    readonly LevelFile level;
    readonly string[] modes;
    readonly WalkMap map;
    readonly IReadOnlyList<Vector3> places;
    readonly int[] lookouts;
    readonly Dictionary<string, int[]> starts;
    readonly Dictionary<string, float[]> seconds;

    LevelMeasures(World world, string name)
    {
        this.world = world;
        level = LevelFile.Read(name);
        modes = Data.DataFile.Read<LevelData>(LevelData.PathOf(name)).GameModes;
        SpawnZoneEntry[] openings = [.. level.SpawnZones.Where(z => z.Opening)];
        map = new WalkMap(world, FloorOf(openings[0]), DeepestFall);
        places = map.Places;
        lookouts = Spread();
        starts = openings.GroupBy(z => z.Team).ToDictionary(g => g.Key, g => g.SelectMany(Inside).ToArray());
        seconds = starts.ToDictionary(s => s.Key, s => SecondsFrom(s.Value));
    }

    /// <summary>Measures a level and compares it with what its modes ask for.</summary>
    public static IReadOnlyList<LevelMeasure> Take(string name)
    {
        using var world = new World(new WorldOptions { Name = name });
        using World.Scope scope = world.Enter();
        LevelObjects.Build(name, visible: false);
        world.Step(1 / 60f);
        var measures = new LevelMeasures(world, name);
        return
        [
            .. measures.Sides(), .. measures.Views(), .. measures.Sites(), .. measures.Returns(), measures.FirstLook(),
            .. ShotsAndSight.Measure(world, name, [.. measures.lookouts.Select(p => measures.places[p] + Eyes)]),
            .. measures.HasBomb ? [ThrownBombs.Measure(world, measures.places)] : Array.Empty<LevelMeasure>(),
        ];
    }

    /// <summary>The ground from above, as letters: a for what a side reaches within a second, b for two, and so on.</summary>
    public static string DrawMap(string name, string team)
    {
        using var world = new World(new WorldOptions { Name = name });
        using World.Scope scope = world.Enter();
        LevelObjects.Build(name, visible: false);
        world.Step(1 / 60f);
        var measures = new LevelMeasures(world, name);
        Bounds bounds = measures.level.Bounds.Box;
        int columns = (int)(bounds.Size.X / WalkMap.CellSize) + 1, rows = (int)(bounds.Size.Z / WalkMap.CellSize) + 1;
        char[][] map = [.. Enumerable.Range(0, rows).Select(_ => new string('#', columns).ToCharArray())];
        for (int i = 0; i < measures.places.Count; i++)
        {
            Vector3 place = (measures.places[i] - bounds.Least) / WalkMap.CellSize;
            float seconds = measures.seconds[team][i];
            map[rows - 1 - Math.Clamp((int)place.Z, 0, rows - 1)][Math.Clamp((int)place.X, 0, columns - 1)] = float.IsFinite(seconds) ? (char)('a' + (int)Math.Min(seconds, 25)) : '?';
        }

        return string.Join('\n', map.Select(row => new string(row)));
    }

    bool HasBomb => modes.Contains("Defuse");

    IEnumerable<LevelMeasure> Sides()
    {
        var (contact, ct, tr) = FirstContact();
        yield return new("first contact", contact, "s", HasBomb ? 8 : 3, HasBomb ? 12 : 6, $"Ct at {At(ct)}, Tr at {At(tr)}");
        var (safe, victim, shooter) = SafeTime();
        yield return new("starts are safe for", safe, "s", HasBomb ? 8 : 3, null, $"{At(victim)} is shot at from {At(shooter)}");
        float longest = seconds.Values.Max(s => s.Where(float.IsFinite).Max());
        int farthest = Array.IndexOf(seconds["Ct"], longest) is var i and >= 0 ? i : Array.IndexOf(seconds["Tr"], longest);
        yield return new("longest way", longest, "s", null, HasBomb ? 25 : 15, $"to {At(farthest)}");
        yield return new("ground", places.Count * WalkMap.CellSize * WalkMap.CellSize, "m²", null, null, "");
    }

    IEnumerable<LevelMeasure> Views()
    {
        int[] seenFrom = new int[lookouts.Length];
        float longest = 0;
        (int From, int To) ends = default;
        for (int a = 0; a < lookouts.Length; a++)
        {
            // Who sees somebody is seen by them, but for a few that crouching would hide.
            for (int b = a + 1; b < lookouts.Length; b++)
            {
                if (!Sees(lookouts[a], lookouts[b]))
                    continue;
                seenFrom[a]++;
                seenFrom[b]++;
                float length = Vector3.Distance(places[lookouts[a]], places[lookouts[b]]);
                if (length > longest)
                    (longest, ends) = (length, (lookouts[a], lookouts[b]));
            }
        }

        int most = Array.IndexOf(seenFrom, seenFrom.Max());
        yield return new("most exposed place, seen from", 100f * seenFrom[most] / lookouts.Length, "%", null, 35, At(lookouts[most]));
        yield return new("a place is seen from", 100f * (float)seenFrom.Average() / lookouts.Length, "%", null, null, "");
        yield return new("longest view", longest, "m", null, 45, $"{At(ends.From)} to {At(ends.To)}");
        string[] blocked = [.. level.SightLines.Where(l => !IsClear(l.From + Eyes, l.To + Chest)).Select(l => l.Name)];
        yield return new("blocked sight lines", blocked.Length, "", null, 0, string.Join("; ", blocked));
    }

    IEnumerable<LevelMeasure> Sites()
    {
        if (HasBomb)
            yield return new("bomb sites", level.BombSites.Count(s => s.Site is "A" or "B"), "", 2, 2, "");
        foreach (BombSiteEntry site in level.BombSites)
        {
            int[] area = [.. Inside(site)];
            int middle = map.Nearest(FloorOf(site));
            float ct = area.Min(p => seconds["Ct"][p]), tr = area.Min(p => seconds["Tr"][p]);
            float last = level.SpawnZones.Where(z => z.Opening && z.Team == "Ct").Max(z => SecondsFrom(Inside(z)) is var s ? area.Min(p => s[p]) : 0);
            yield return new($"defenders ahead at {site.Site}", tr - ct, "s", 3, 5, $"{ct:0.0} and {tr:0.0} s");
            yield return new($"the last defender ahead at {site.Site}", tr - last, "s", 1, null, "");
            yield return new($"{site.Site} is seen from", 100f * lookouts.Count(p => Sees(p, middle)) / lookouts.Length, "%", null, null, "");
            yield return Ways(site, middle);
        }
    }

    /// <summary>Ways of attack, of which two must never be seen from one place.</summary>
    LevelMeasure Ways(BombSiteEntry site, int middle)
    {
        WayEntry[] ways = [.. level.Ways.Where(w => w.Site == site.Site)];
        var gaps = ways.Select(w => Inside(w).ToHashSet()).ToArray();
        string subject = $"ways to attack {site.Site}";
        int empty = Array.FindIndex(gaps, g => g.Count == 0);
        if (empty >= 0)
            return new(subject, 0, "", 3, null, $"nobody can stand in the way \"{ways[empty].Name}\"");
        if (float.IsFinite(SecondsFrom(starts["Tr"], p => gaps.Any(g => g.Contains(p)))[middle]))
            return new(subject, 0, "", 3, null, "with all ways closed there is still one in: it is missing in the level's file, or one is drawn too narrow");

        var attacks = new List<(string Name, HashSet<int> Watchers)>();
        var times = new List<string>();
        for (int i = 0; i < ways.Length; i++)
        {
            bool IsElsewhere(int place) => gaps.Any(g => g != gaps[i] && g.Contains(place));
            float time = SecondsFrom(starts["Tr"], IsElsewhere)[middle];
            times.Add($"{ways[i].Name} {time:0.0} s (Ct {SecondsFrom(starts["Ct"], IsElsewhere)[middle]:0.0})");
            if (time < LongestAttack)
                attacks.Add((ways[i].Name, [.. lookouts.Where(p => gaps[i].Any(g => Sees(p, g)))]));
        }

        bool isParted = attacks.Exists(a => attacks.Exists(b => !a.Watchers.Overlaps(b.Watchers)));
        return new(subject, isParted ? attacks.Count : 1, "", 3, null, string.Join(", ", times) + (isParted ? "" : "; one place watches any two of them"));
    }

    /// <summary>Where players come back while the others fight.</summary>
    IEnumerable<LevelMeasure> Returns()
    {
        SpawnZoneEntry[] zones = [.. level.SpawnZones.Where(z => z.IsFor("Deathmatch"))];
        int[][] ct = [.. zones.Where(z => z.Team == "Ct").Select(z => Inside(z).ToArray())];
        int[][] tr = [.. zones.Where(z => z.Team == "Tr").Select(z => Inside(z).ToArray())];
        if (ct.Length == 0 || tr.Length == 0)
        {
            yield return new("starts of deathmatch", 0, "", 1, null, "each side needs some");
            yield break;
        }

        yield return new("returning sides are apart", ct.Min(z => SecondsFrom(z) is var s ? tr.SelectMany(t => t).Min(p => s[p]) : 0), "s", HasBomb ? 4 : 3, null, "");
        string[] inView =
        [
            .. from a in ct
               from b in tr
               where a.Any(p => b.Any(q => Sees(p, q)))
               select $"{At(a[0])} and {At(b[0])}",
        ];
        yield return new("returning sides in view", inView.Length, "", null, 0, string.Join("; ", inView));
    }

    /// <summary>What players see first in each life, wherever they appear.</summary>
    LevelMeasure FirstLook()
    {
        var root = new SceneObject("Starts");
        float shortest = float.PositiveInfinity;
        SpawnPoint worst = default;
        foreach (SpawnZoneEntry entry in level.SpawnZones)
        {
            SpawnZone zone = LevelObjects.AddSpawnZone(entry, root);
            for (int i = 0; i < 9; i++)
            {
                SpawnPoint start = zone.PointAt(((i % 3) + 0.5f) / 3, ((i / 3) + 0.5f) / 3);
                float view = Enumerable.Range(-3, 7).Average(turn => Depth(start, 10 * turn));
                if (view < shortest)
                    (shortest, worst) = (view, start);
            }
        }

        world.DestroyNow(root);
        return new("first look of a life", shortest, "m", 4, null, $"at {At(worst.Position)}");
    }

    /// <summary>Metres until a wall, some degrees beside where somebody looks.</summary>
    float Depth(SpawnPoint start, float degrees)
    {
        const float farEnough = 12;
        Vector3 way = Vector3.Transform(Vector3.UnitZ, start.Rotation * Rotations.FromAngles(0, degrees));
        return world.Physics.CastRay(start.Position + Eyes, way, farEnough, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : farEnough;
    }

    /// <summary>The earliest moment at which a player of each side can see each other.</summary>
    (float Seconds, int Ct, int Tr) FirstContact()
    {
        int[] ctPlaces = [.. lookouts.Where(p => float.IsFinite(seconds["Ct"][p])).OrderBy(p => seconds["Ct"][p])];
        int[] trPlaces = [.. lookouts.Where(p => float.IsFinite(seconds["Tr"][p])).OrderBy(p => seconds["Tr"][p])];
        var best = (Seconds: float.PositiveInfinity, Ct: 0, Tr: 0);
        foreach (int ct in ctPlaces)
        {
            foreach (int tr in trPlaces)
            {
                float time = MathF.Max(seconds["Ct"][ct], seconds["Tr"][tr]);
                if (time >= best.Seconds)
                    break;
                if (Sees(ct, tr) || Sees(tr, ct))
                    best = (time, ct, tr);
            }
        }

        return best;
    }

    /// <summary>How long nobody can be shot at where the match begins.</summary>
    (float Seconds, int Victim, int Shooter) SafeTime()
    {
        var best = (Seconds: float.PositiveInfinity, Victim: 0, Shooter: 0);
        foreach (var (own, others) in new[] { ("Ct", "Tr"), ("Tr", "Ct") })
        {
            foreach (int shooter in lookouts.Where(p => seconds[others][p] < best.Seconds).OrderBy(p => seconds[others][p]))
            {
                int victim = Array.FindIndex(starts[own], p => Sees(shooter, p));
                if (victim < 0)
                    continue;
                if (seconds[others][shooter] < best.Seconds)
                    best = (seconds[others][shooter], starts[own][victim], shooter);
                break;
            }
        }

        return best;
    }

    int[] Spread()
    {
        var chosen = new Dictionary<(int, int, int), int>();
        for (int i = 0; i < places.Count; i++)
            chosen.TryAdd(((int)MathF.Floor(places[i].X / Apart), (int)MathF.Floor(places[i].Z / Apart), (int)MathF.Round(places[i].Y / 2)), i);
        return [.. chosen.Values];
    }

    float[] SecondsFrom(IEnumerable<int> from, Func<int, bool>? isClosed = null) => Array.ConvertAll(map.Distances(from, isClosed), d => d / Speed);

    IEnumerable<int> Inside(LevelBounds zone)
    {
        // Places stand on the floor, at the lower edge of the zone.
        Vector3 half = zone.Size / 2;
        return Enumerable.Range(0, places.Count).Where(i => Vector3.Abs(places[i] - zone.Centre) is var d && d.X <= half.X && d.Z <= half.Z && d.Y <= half.Y + 0.3f);
    }

    static Vector3 FloorOf(LevelBounds zone) => zone.Centre - new Vector3(0, zone.Size.Y / 2, 0);

    bool Sees(int from, int to) => IsClear(places[from] + Eyes, places[to] + Chest);

    bool IsClear(Vector3 from, Vector3 to) => !world.Physics.CastLine(from, to, out _, (int)Layers.BulletMask);

    string At(int place) => At(places[place]);

    static string At(Vector3 place) => FormattableString.Invariant($"({place.X:0.0}, {place.Y:0.0}, {place.Z:0.0})");
}
