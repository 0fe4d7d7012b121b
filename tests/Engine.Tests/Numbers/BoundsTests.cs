using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class BoundsTests
{
    [Theory]
    [InlineData(-1, 0.5f, 0.5f, 3, 0, 0, true)]          // right through
    [InlineData(-1, 0.5f, 0.5f, 1.5f, 0, 0, true)]       // ends inside
    [InlineData(0.5f, 0.5f, 0.5f, 0.1f, 0, 0, true)]     // never leaves
    [InlineData(-1, 0.5f, 0.5f, 0.9f, 0, 0, false)]      // ends before it
    [InlineData(-1, 0.5f, 0.5f, -3, 0, 0, false)]        // away from it
    [InlineData(-1, 1.5f, 0.5f, 3, 0, 0, false)]         // past it
    [InlineData(-1, 0.2f, 0.5f, 3, 3, 0, false)]        // across its corner, outside
    [InlineData(-1, 0, 0, 3, 0, 0, true)]                // along an edge
    public void A_line_crosses_a_box(float x, float y, float z, float wayX, float wayY, float wayZ, bool isCrossed) =>
        Assert.Equal(isCrossed, new Bounds(Vector3.Zero, Vector3.One).IsCrossed(new(x, y, z), new(wayX, wayY, wayZ)));
}
