using System.Numerics;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public sealed class RadarProjectionTests
{
    /// <param name="turn">Of the mark, counter-clockwise; none for a place within the window.</param>
    [Theory]
    [InlineData(0, 0, 9, 0f, 9f, null)]
    [InlineData(90, 9, 0, 0f, 9f, null)]     // who looks to the right has the right above
    [InlineData(90, 0, 9, -9f, 0f, null)]
    [InlineData(0, 0, 10, 0f, 10f, 0f)]      // as far away as the rim
    [InlineData(0, 40, 0, 10f, 0f, -90f)]
    [InlineData(0, -40, 0, -10f, 0f, 90f)]
    public void Marks_stand_as_the_player_looks_and_never_beyond_the_rim(float yaw, float x, float z, float right, float up, float? turn)
    {
        var projection = new RadarProjection(new Vector3(100, 5, 100), yaw, UnitsPerMetre: 1, Radius: 10);
        Assert.Equal(turn == null, projection.TryPlace(new Vector3(100 + x, 0, 100 + z), out Vector2 point));
        Assert.True(Vector2.Distance(new Vector2(right, up), point) < 0.001f, $"The mark stands at {point}.");
        if (turn is { } expected)
            Assert.Equal(expected, RadarProjection.TurnTowards(point), 3);
    }
}
