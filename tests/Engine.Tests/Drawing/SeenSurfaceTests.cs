/*
 * Compares looks into a surface of many triangles with the same looks at each triangle by itself.
 * Both must agree on whether something is met, how far away and in which colour. Triangles, eyes
 * and directions come from one seeded Random, so the order of the calls to Point decides what is
 * tested.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class SeenSurfaceTests
{
    /// <summary>Also where there are fewer triangles than a leaf of the tree holds, and none.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(600)]
    public void A_look_meets_the_nearest_of_all_triangles(int count)
    {
        var random = new Random(5);
        ModelMesh[] triangles = [.. Enumerable.Range(1, count).Select(i => Triangle(Point(10), (uint)i | 0xFF000000))];
        SeenSurface[] each = [.. triangles.Select(static t => new SeenSurface([t]))];
        var all = new SeenSurface(triangles);
        int met = 0;
        for (int look = 0; look < 500; look++)
        {
            // Each tenth look goes straight up, so that directions with two zero parts are tried
            // as well.
            Vector3 from = Point(14), way = look % 10 == 0 ? Vector3.UnitY : Vector3.Normalize(Point(1));
            float nearest = 12;
            bool isExpected = false;
            Color expected = default;
            foreach (SeenSurface one in each)
            {
                // The reach shrinks with each hit, so a later triangle counts only when it is
                // nearer, and the last hit is the nearest.
                if (one.TrySee(from, way, ref nearest, out Color color))
                    (isExpected, expected) = (true, color);
            }

            float reach = 12;
            Assert.Equal(isExpected, all.TrySee(from, way, ref reach, out Color seen));
            Assert.Equal((nearest, expected), (reach, seen));
            Assert.Equal(isExpected, all.Hides(from, way, 12));
            met += isExpected ? 1 : 0;
        }

        // With 600 triangles more than 100 of the 500 looks must meet one: if all of them missed,
        // agreement would say little.
        Assert.Equal(count > 100, met > 100);

        // Each part lies between -reach and reach: 0.75 with a reach of 10 gives 5.
        Vector3 Point(float reach) => (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(0.5f)) * 2 * reach;

        ModelMesh Triangle(Vector3 at, uint color) => new("Triangle", [at + Point(4), at + Point(4), at + Point(4)], [0, 1, 2]) { Colors = [color, color, color] };
    }
}
