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

    /// <summary>The bomb lay on the letter of its site, and enemies on friends, just when it mattered.</summary>
    [Theory]
    [InlineData(30, 5, 30, 5)]     // the bomb in the middle of its site
    [InlineData(71, 0, 71, 0)]     // both are far away, at the rim
    [InlineData(30, 5, 34, 8)]
    [InlineData(5, 0, -2, 6)]      // in the midst of a fight
    public void Marks_that_would_hide_each_other_stand_side_by_side(float x, float y, float otherX, float otherY)
    {
        const float radius = 71;
        RadarMap.Placed[] marks = [At(x, y), At(otherX, otherY), At(-40, 20)];
        RadarMap.Spread(marks, own: default, radius);
        Assert.True(Vector2.Distance(marks[0].Shown, marks[1].Shown) > 11, $"{marks[0].Shown} and {marks[1].Shown} hide each other.");
        Assert.All(marks, static mark => Assert.True(Vector2.Distance(mark.Shown, mark.Point) < 10.01f && mark.Shown.Length() is > 9 and < radius + 0.01f, $"{mark.Shown} is too far from {mark.Point}."));
        Assert.Equal(marks[2].Point, marks[2].Shown);
    }

    /// <summary>Enemies who stood on a site hid its letter, when everybody wanted to know where they are.</summary>
    [Theory]
    [InlineData(30, 40, 0, -20, true)]
    [InlineData(30, 40, 33, 44, false)]
    [InlineData(0, 0, 33, 44, false)]      // the player stands there
    public void The_letter_of_a_site_goes_to_the_rim_while_somebody_is_in_its_way(float x, float y, float enemyX, float enemyY, bool stays)
    {
        const float radius = 71;
        Vector2 shown = RadarMap.FindRoom(new(x, y), own: default, [At(enemyX, enemyY)], room: 14, radius);
        Assert.Equal(stays ? MathF.Sqrt((x * x) + (y * y)) : radius, shown.Length(), 3);
        Assert.True(Vector2.Dot(shown, new(x, y)) >= 0.999f * shown.Length() * new Vector2(x, y).Length(), $"It went to {shown}, where its site isn't.");
    }

    /// <summary>Arrows to friends lay on the letter behind which they were.</summary>
    [Theory]
    [InlineData(0, 71)]
    [InlineData(-12, 70)]
    [InlineData(12, 70)]
    public void An_arrow_at_the_rim_leaves_a_letter_free(float x, float y)
    {
        Vector2 letter = new(0, 71), arrow = RadarMap.Beside(new(x, y), letter);
        Assert.True(Vector2.Distance(arrow, letter) > 17, $"The arrow stays at {arrow}.");
        Assert.Equal(71, arrow.Length(), 1);
        Assert.True(x * arrow.X >= 0, "It passed the letter.");
    }

    static RadarMap.Placed At(float x, float y) => new(null!, default, new Vector2(x, y), 0) { Shown = new Vector2(x, y) };
}
