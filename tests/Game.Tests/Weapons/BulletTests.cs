using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class BulletTests
{
    static readonly Damage damage = new() { HeadDamage = 100, ChestAndArmsDamage = 100, StomachDamage = 100, LegsDamage = 100 };

    /// <summary>A rifle's bullet has a power of 120. Behind the boards stands a wall of concrete that nothing passes.</summary>
    [Theory]
    [InlineData(SurfaceType.Glass, 120, 1, true)]
    [InlineData(SurfaceType.Cardboard, 120, 1, true)]
    [InlineData(SurfaceType.ThinWood, 120, 2, true)]
    [InlineData(SurfaceType.Wood, 120, 2, true)]
    [InlineData(SurfaceType.Plaster, 120, 2, true)]
    [InlineData(SurfaceType.Tile, 120, 2, true)]
    [InlineData(SurfaceType.ThinMetal, 120, 2, true)]
    [InlineData(SurfaceType.Brick, 120, 1, false)]
    [InlineData(SurfaceType.Metal, 120, 1, false)]
    [InlineData(SurfaceType.Concrete, 120, 1, false)]
    [InlineData(SurfaceType.ThinWood, 15, 1, false)]
    [InlineData(SurfaceType.Glass, 0, 1, false)]
    public void Bullets_leave_holes_on_both_sides_of_what_they_pass(SurfaceType board, int power, int holes, bool reachesWall)
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        Vector3 place = ShootingRange.PlaceOf(board);
        HitCastResult met = new HitCaster(test.World.Physics).CastHit(place with { Z = 0 }, Vector3.UnitZ, new HitParameters(power, 50, 10, damage), null);

        SurfaceHit[] marks = [.. met.SurfaceHits.Where(h => h.Type == board && h.Point.Z < 20)];
        Assert.Equal(holes, marks.Length);
        Assert.Equal(-Vector3.UnitZ, marks[0].Normal);
        if (holes == 2)
        {
            Assert.Equal(Vector3.UnitZ, marks[1].Normal);
            Assert.Equal(ShootingRange.Boards.First(b => b.Surface == board).Thickness, marks[1].Point.Z - marks[0].Point.Z, 3);
        }

        Assert.Equal(reachesWall, met.EndPoint.Z > 20);
        Assert.True(met.EndPoint.Z < 24, "Nothing gets through the wall.");
    }

    [Fact]
    public void A_bullet_into_the_air_goes_on_for_ever()
    {
        using var test = new TestWorld();
        HitCastResult met = new HitCaster(test.World.Physics).CastHit(Vector3.Zero, new Vector3(0, 2, 0), new HitParameters(10, 50, 10, damage), null);
        Assert.Empty(met.SurfaceHits);
        Assert.Equal(new Vector3(0, 1000, 0), met.EndPoint);
    }
}
