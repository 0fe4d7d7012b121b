using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Finds out what can be seen from where in a level, once it is built: eyes half a metre apart look around everywhere.</summary>
public static class SightBaker
{
    /// <summary>The eye whose half metre a point lies in.</summary>
    public static Vector3 EyeAt(Vector3 point)
    {
        Vector3 steps = point / LevelSight.EyesApart;
        return new Vector3(MathF.Floor(steps.X) + 0.5f, MathF.Floor(steps.Y) + 0.5f, MathF.Floor(steps.Z) + 0.5f) * LevelSight.EyesApart;
    }

    /// <summary>Writes the file with which the level is read from then on.</summary>
    /// <param name="level">The path of its level.json.</param>
    /// <param name="places">All places to which eyes get, each from <see cref="EyeAt"/>.</param>
    /// <returns>The file's length.</returns>
    public static long Bake(string level, IEnumerable<Vector3> places)
    {
        LevelTriangles triangles = Assets.Load<BakedLevel>(level).Triangles;
        string file = AssetFolder.PathOf(LevelSight.PathOf(level));
        LookAround(triangles, places).Write(file, triangles);
        return new FileInfo(file).Length;
    }

    internal static LevelSight LookAround(LevelTriangles triangles, IEnumerable<Vector3> places)
    {
        Vector3[] eyes = [.. places];
        Panorama.Surface[] surfaces = [.. Enumerable.Range(0, triangles.SideCount).Select(side => SurfaceOf(triangles, side)).Where(s => s.Triangles.Length > 0)];
        var (cubes, cubesOfEyes) = CubesAround(eyes, triangles.Count);
        Parallel.For(
            0,
            eyes.Length,
            () => (new Panorama(surfaces), new byte[LevelSight.RowLength(cubes.Length)]),
            (eye, _, own) =>
            {
                var (panorama, seenCubes) = own;
                IReadOnlyList<int> seen = panorama.Look(eyes[eye]);
                FindCubes(panorama, seenCubes, eyes, cubesOfEyes);
                foreach (int cube in cubesOfEyes[eye])
                    Tell(cubes[cube], seen, seenCubes);
                return own;
            },
            static _ => { });
        (Vector3 Place, int[] Cubes)[] corners = CornersOf(eyes, cubesOfEyes);
        Parallel.For(
            0,
            corners.Length,
            () => new Panorama(surfaces),
            (corner, _, panorama) =>
            {
                IReadOnlyList<int> seen = panorama.Look(corners[corner].Place);
                foreach (int cube in corners[corner].Cubes)
                    Tell(cubes[cube], seen, []);
                return panorama;
            },
            static _ => { });
        int[][] neighbours = NeighboursOf(triangles);
        Parallel.ForEach(cubes, cube => AddWhatTouches(cube.Triangles, neighbours));
        return new LevelSight(triangles.Count, cubes);
    }

    /// <summary>
    /// What a slit shows, nobody sees from a step aside: somebody also looks from all corners of each eye's place, for the cubes that it speaks for.
    /// Up to eight eyes share a corner, and one look.
    /// </summary>
    static (Vector3 Place, int[] Cubes)[] CornersOf(Vector3[] eyes, int[][] cubesOfEyes)
    {
        var corners = new Dictionary<Vector3, HashSet<int>>();
        for (int eye = 0; eye < eyes.Length; eye++)
        {
            for (int corner = 0; corner < 8; corner++)
            {
                var aside = new Vector3((corner & 1) - 0.5f, ((corner >> 1) & 1) - 0.5f, (corner >> 2) - 0.5f);
                Vector3 place = eyes[eye] + (aside * LevelSight.EyesApart);
                if (!corners.TryGetValue(place, out HashSet<int>? cubes))
                    corners.Add(place, cubes = []);
                cubes.UnionWith(cubesOfEyes[eye]);
            }
        }

        return [.. corners.Select(c => (c.Key, c.Value.ToArray()))];
    }

    static void Tell(LevelSight.Cube cube, IReadOnlyList<int> seenTriangles, ReadOnlySpan<byte> seenCubes)
    {
        lock (cube)
        {
            foreach (int triangle in seenTriangles)
                cube.Triangles.Add(triangle);
            for (int i = 0; i < seenCubes.Length; i++)
                cube.SeenCubes[i] |= seenCubes[i];
        }
    }

    /// <summary>Who stands between two eyes sees a little more than both of them: what touches a triangle that is seen counts as seen, too.</summary>
    static void AddWhatTouches(SeenTriangles seen, int[][] neighbours)
    {
        var surely = new List<int>();
        for (int triangle = seen.Next(0, neighbours.Length); triangle < neighbours.Length; triangle = seen.Next(triangle + 1, neighbours.Length))
            surely.Add(triangle);
        foreach (int triangle in surely)
        {
            foreach (int neighbour in neighbours[triangle])
                seen.Add(neighbour);
        }
    }

    /// <summary>The triangles of the same side that a triangle touches.</summary>
    static int[][] NeighboursOf(LevelTriangles triangles)
    {
        var near = new Vector3(0.01f);
        int[][] neighbours = new int[triangles.Count][];
        Parallel.For(0, triangles.SideCount, side =>
        {
            var (first, end) = triangles.Side(side);
            Bounds[] boxes = [.. Enumerable.Range(first, end - first).Select(i => BoxAround(triangles[i]))];
            for (int i = 0; i < boxes.Length; i++)
            {
                var around = new Bounds(boxes[i].Least - near, boxes[i].Greatest + near);
                neighbours[first + i] = [.. Enumerable.Range(0, boxes.Length).Where(k => k != i && boxes[k].Touches(around)).Select(k => first + k)];
            }
        });
        return neighbours;

        static Bounds BoxAround((Vector3 A, Vector3 B, Vector3 C) t) => Bounds.Around([t.A, t.B, t.C]);
    }

    /// <summary>The cubes in which somebody would be seen.</summary>
    static void FindCubes(Panorama panorama, byte[] seen, Vector3[] eyes, int[][] cubesOfEyes)
    {
        Array.Clear(seen);
        for (int i = 0; i < eyes.Length; i++)
        {
            bool isNew = false;
            foreach (int cube in cubesOfEyes[i])
                isNew |= !LevelSight.IsSet(seen, cube);
            if (!isNew || !panorama.Sees(eyes[i]))
                continue;
            foreach (int cube in cubesOfEyes[i])
                Set(seen, cube);
        }
    }

    static void Set(byte[] bits, int number) => bits[number >> 3] |= (byte)(1 << (number & 7));

    /// <summary>
    /// Who leans on a wall or looks round a corner is between the eyes. So each one speaks for all places around it, and for all cubes that
    /// these lie in.
    /// </summary>
    static (LevelSight.Cube[] Cubes, int[][] CubesOfEyes) CubesAround(Vector3[] eyes, int triangles)
    {
        var places = new SortedDictionary<(int X, int Y, int Z), ulong>();
        foreach (var (cube, eye) in eyes.SelectMany(Around))
            places[cube] = places.GetValueOrDefault(cube) | (1UL << eye);
        var numbers = places.Keys.Select((place, i) => (place, i)).ToDictionary(p => p.place, p => p.i);
        return (
            [.. places.Select(p => new LevelSight.Cube(p.Key, p.Value, new SeenTriangles(triangles), new byte[LevelSight.RowLength(places.Count)]))],
            [.. eyes.Select(eye => Around(eye).Select(p => numbers[p.Cube]).Distinct().ToArray())]);
    }

    static IEnumerable<((int X, int Y, int Z) Cube, int Eye)> Around(Vector3 eye)
    {
        for (int i = 0; i < 27; i++)
            yield return LevelSight.Locate(eye + (new Vector3((i % 3) - 1, (i / 3 % 3) - 1, (i / 9) - 1) * LevelSight.EyesApart));
    }

    static Panorama.Surface SurfaceOf(LevelTriangles level, int side)
    {
        var (first, end) = level.Side(side);
        var triangles = new Panorama.Triangle[end - first];
        for (int i = 0; i < triangles.Length; i++)
        {
            var (a, b, c) = level[first + i];
            triangles[i] = new Panorama.Triangle(a, b, c, Vector3.Normalize(Vector3.Cross(b - a, c - a)));
        }

        return new Panorama.Surface(first, triangles, Bounds.Around([.. triangles.SelectMany(static t => new[] { t.A, t.B, t.C })]));
    }
}
