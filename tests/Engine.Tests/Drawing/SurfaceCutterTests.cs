using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class SurfaceCutterTests
{
    /// <summary>Marks of bullets in painted pictures were nearly black: there was one on the wall, and one on each coat of paint.</summary>
    [Theory]
    [InlineData]
    [InlineData(-0.0045f)]
    [InlineData(-0.0045f, -0.006f)]
    public void A_mark_beside_paint_is_whole_and_there_only_once(params float[] coats)
    {
        ModelMesh[] surface = [Sheet(-5, 5, 0), .. coats.Select(static (z, i) => Sheet(0.02f * i, 5, z))];
        List<Vector3> found = new SurfaceCutter().Cut(surface, Vector3.Zero, Vector3.UnitX * 0.1f, Vector3.UnitY * 0.1f);

        float area = found.Chunk(3).Sum(static corners => Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Length() / 2);
        Assert.Equal(0.04f, area, 0.0001f);
        Assert.All(found, corner => Assert.Equal(coats.Append(0).Min(), corner.Z, 0.0001f));
    }

    static ModelMesh Sheet(float left, float right, float z) =>
        new("Sheet", [new(left, -5, z), new(left, 5, z), new(right, 5, z), new(right, -5, z)], [0, 1, 2, 0, 2, 3]);
}
