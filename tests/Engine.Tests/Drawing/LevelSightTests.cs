/*
 * Tests what can be seen from places in a level, as SightBaker finds it out beforehand and
 * LevelSight gives it back. A small level of four walls has answers that can be worked out by
 * hand: which walls are seen, whether a box may show, and whether a file fits its mesh. The last
 * two tests take a real level instead and count the bytes that looking around allocates on this
 * thread.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class LevelSightTests
{
    /// <summary>Before the wall, behind it, and beside it.</summary>
    static readonly Vector3 Before = new(0.25f, 1.75f, -4.25f), Behind = new(0.25f, 1.75f, 4.75f), Beside = new(12.25f, 1.75f, 4.75f);

    /// <summary>A wall that faces those before it, what it hides from them, what it doesn't, and what is seen through its back.</summary>
    readonly LevelTriangles level = new([Wall(0, 0, 10), Wall(0, 6, 2), Wall(12, 6, 2), Wall(0, -6, 2, isTurned: true)]);

    /// <summary>
    /// From Before, the wide wall at z = 0 covers the one at z = 6, but past its end at x = 5 the
    /// wall at x = 12 is still seen. From Behind, the wide wall turns its back: it is not seen
    /// itself, and the turned wall at z = -6 shows through it.
    /// </summary>
    [Fact]
    public void Walls_hide_what_is_behind_them_but_only_from_those_whom_they_face()
    {
        LevelSight sight = SightBaker.LookAround(level, [Before, Behind, Beside]);

        Assert.Equal([true, false, true, true], SeenFrom(sight, Before));
        Assert.Equal([false, true, true, true], SeenFrom(sight, Behind));
        // Nobody looked around up there, so there is no answer, which is not the same as seeing
        // nothing.
        Assert.Null(sight.From(new Vector3(0, 9, -4)));
    }

    [Fact]
    public void People_are_seen_beside_a_wall_and_where_nobody_looked_but_not_behind_it()
    {
        LevelSight sight = SightBaker.LookAround(level, [Before, Behind, Beside]);
        LevelSight.Cube eye = sight.From(Before)!;

        Assert.False(sight.MayShow(eye, Bounds.FromCentre(Behind, new Vector3(0.8f, 1.8f, 0.8f))));
        Assert.True(sight.MayShow(eye, Bounds.FromCentre(Beside, new Vector3(0.8f, 1.8f, 0.8f))));
        // No place near this box was looked from, so nothing is known of it, and the unknown has
        // to count as visible: otherwise people there would vanish.
        Assert.True(sight.MayShow(eye, Bounds.FromCentre(new Vector3(0, 9, 4), Vector3.One)));
    }

    [Fact]
    public void A_file_holds_only_for_the_mesh_that_it_was_made_of()
    {
        string file = Path.GetTempFileName();
        SightBaker.LookAround(level, [Before, Behind, Beside]).Write(file, level);

        // The whole file has to be read first, since the steps below overwrite it and then delete
        // it.
        Assert.Equal([true, false, true, true], SeenFrom(LevelSight.Read(file, level)!, Before));
        // One wall stands a tenth further away. The number of triangles is the same, so only the
        // places of the corners can give the change away.
        Assert.Null(LevelSight.Read(file, new LevelTriangles([Wall(0, 0, 10), Wall(0, 6, 2), Wall(12, 6, 2), Wall(0, -6.1f, 2, isTurned: true)])));
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^20]);
        Assert.Null(LevelSight.Read(file, level));
        File.WriteAllBytes(file, [.. Enumerable.Repeat((byte)0xFF, 200)]);
        Assert.Null(LevelSight.Read(file, level));
        File.Delete(file);
        Assert.Null(LevelSight.Read(file, level));
    }

    /// <summary>Bots play in the player's process, and each of them unpacked what it sees anew in every frame.</summary>
    [Fact]
    public void Two_who_look_at_one_level_from_their_places_leave_no_garbage()
    {
        BakedLevel square = BakedLevel.Read(AssetFolder.PathOf("levels/square/level.json"));
        // A grid of 20 by 20 eyes, two apart, from -20 to 18 on both axes; those for which the
        // level has no answer are left out.
        Vector3[] places = [.. Enumerable.Range(0, 400).Select(static i => new Vector3((i % 20) * 2 - 20, 1.6f, (i / 20) * 2 - 20)).Where(eye => square.Sight!.From(eye) != null)];
        Vector3[] eyes = [places[0], places[^1]];
        Occluders[] lookers = [new(), new()];
        // The first look may allocate what the lookers keep, so it happens before anything is
        // counted.
        Look();
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ => Garbage()));   // the runtime leaves some itself when it compiles a method anew

        long Garbage()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int frame = 0; frame < 100; frame++)
                Look();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        void Look()
        {
            for (int i = 0; i < lookers.Length; i++)
                lookers[i].Begin(square, eyes[i], default);
        }
    }

    /// <summary>A new place came with 10 kB of garbage, for each of ten players.</summary>
    [Fact]
    public void Who_walks_through_a_level_sees_all_from_each_place_and_leaves_hardly_any_garbage()
    {
        LevelSight sight = SightBaker.LookAround(level, [Before, Behind, Beside]);
        LevelSight.Cube? known = null;
        foreach (Vector3 place in (Vector3[])[Before, Behind, Before, Beside])
        {
            // Hands back the cube of the last place, and what comes out must equal a cube made
            // without one. Before comes twice, so that remains of Behind would be noticed.
            known = sight.From(place, known)!;
            Assert.Equal(sight.From(place)!.Triangles.Bytes, known.Triangles.Bytes);
            Assert.Equal(sight.From(place)!.SeenCubes, known.SeenCubes);
        }

        BakedLevel square = BakedLevel.Read(AssetFolder.PathOf("levels/square/level.json"));
        Vector3[] way = [.. Enumerable.Range(0, 400).Select(static i => new Vector3((i % 20) * 2 - 20, 1.6f, (i / 20) * 2 - 20)).Where(eye => square.Sight!.From(eye) != null)];
        known = square.Sight!.From(way[0]);
        long before = GC.GetAllocatedBytesForCurrentThread();
        foreach (Vector3 place in way)
            known = square.Sight.From(place, known);
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / way.Length, 0, 200);
    }

    /// <summary>
    /// Each wall has two triangles, in the order of the meshes. Wall 1 has 2 and 3: Next searches
    /// from 2 up to 4, and a result below 4 means that at least one of them is seen.
    /// </summary>
    bool[] SeenFrom(LevelSight sight, Vector3 eye) => [.. Enumerable.Range(0, 4).Select(wall => sight.From(eye)!.Triangles.Next(wall * 2, (wall + 1) * 2) < (wall + 1) * 2)];

    static ModelMesh Wall(float x, float z, float width, bool isTurned = false)
    {
        float left = x - (width / 2), right = x + (width / 2);
        // With the usual order of corners a wall faces towards negative z; the turned one swaps
        // two corners of each triangle and faces the other way.
        return new ModelMesh("Wall", [new(left, 0, z), new(left, 4, z), new(right, 4, z), new(right, 0, z)], isTurned ? [0, 2, 1, 0, 3, 2] : [0, 1, 2, 0, 2, 3]);
    }
}
