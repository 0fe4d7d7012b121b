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
        ModelMesh[] cells = Assets.Load<BakedLevel>(level).Cells;
        string file = AssetFolder.PathOf(LevelSight.PathOf(level));
        LookAround(cells, places).Write(file, cells);
        return new FileInfo(file).Length;
    }

    internal static LevelSight LookAround(ModelMesh[] cells, IEnumerable<Vector3> places)
    {
        Vector3[] eyes = [.. places.Where(Looks)];
        var (sides, surfaces) = SurfacesOf(cells);
        var (cubes, cubesOfEyes) = CubesAround(eyes, cells.Length);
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
                {
                    lock (cubes[cube])
                    {
                        foreach (int surface in seen)
                            Set(cubes[cube].SeenSides, sides[surface]);
                        for (int i = 0; i < seenCubes.Length; i++)
                            cubes[cube].SeenCubes[i] |= seenCubes[i];
                    }
                }

                return own;
            },
            static _ => { });
        return new LevelSight(cubes);
    }

    /// <summary>Every second one, as on a chessboard: the others' neighbours speak for them.</summary>
    static bool Looks(Vector3 eye)
    {
        Vector3 steps = eye / LevelSight.EyesApart;
        return (((int)MathF.Floor(steps.X) + (int)MathF.Floor(steps.Y) + (int)MathF.Floor(steps.Z)) & 1) == 0;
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
    static (LevelSight.Cube[] Cubes, int[][] CubesOfEyes) CubesAround(Vector3[] eyes, int cells)
    {
        var places = new SortedDictionary<(int X, int Y, int Z), ulong>();
        foreach (var (cube, eye) in eyes.SelectMany(Around))
            places[cube] = places.GetValueOrDefault(cube) | (1UL << eye);
        var numbers = places.Keys.Select((place, i) => (place, i)).ToDictionary(p => p.place, p => p.i);
        return (
            [.. places.Select(p => new LevelSight.Cube(p.Key, p.Value, new byte[LevelSight.RowLength(cells * GpuLevel.Ways)], new byte[LevelSight.RowLength(places.Count)]))],
            [.. eyes.Select(eye => Around(eye).Select(p => numbers[p.Cube]).Distinct().ToArray())]);
    }

    static IEnumerable<((int X, int Y, int Z) Cube, int Eye)> Around(Vector3 eye)
    {
        for (int i = 0; i < 27; i++)
            yield return LevelSight.Locate(eye + (new Vector3((i % 3) - 1, (i / 3 % 3) - 1, (i / 9) - 1) * LevelSight.EyesApart));
    }

    /// <summary>What is drawn or left out together: the triangles of a cell that face one way.</summary>
    static (int[] Sides, Panorama.Surface[] Surfaces) SurfacesOf(ModelMesh[] cells)
    {
        var sides = cells.SelectMany(TrianglesOf).ToLookup(t => t.Side, t => t.Triangle);
        return (
            [.. sides.Select(s => s.Key)],
            [.. sides.Select(s => new Panorama.Surface([.. s], Bounds.Around([.. s.SelectMany(t => new[] { t.A, t.B, t.C })])))]);
    }

    static IEnumerable<(int Side, Panorama.Triangle Triangle)> TrianglesOf(ModelMesh cell, int number)
    {
        for (int i = 0; i < cell.Indices.Length; i += 3)
        {
            Vector3 a = cell.Positions[cell.Indices[i]], b = cell.Positions[cell.Indices[i + 1]], c = cell.Positions[cell.Indices[i + 2]];
            Vector3 normal = Vector3.Cross(b - a, c - a);
            if (normal != Vector3.Zero)
                yield return ((number * GpuLevel.Ways) + GpuLevel.WayOf(normal), new Panorama.Triangle(a, b, c, Vector3.Normalize(normal)));
        }
    }
}
