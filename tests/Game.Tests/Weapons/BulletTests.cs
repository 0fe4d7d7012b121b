using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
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

    /// <summary>Two players, one behind the other. A body takes 15 of a bullet's power, and with it as much of the damage behind it.</summary>
    [Theory]
    [InlineData(120, new[] { 100, 87 })]
    [InlineData(15, new[] { 100 })]
    [InlineData(0, new[] { 100 })]
    public void A_bullet_hurts_the_first_in_its_way_with_all_it_has(int power, int[] hurt)
    {
        using var room = new PlayersInRoom(3);
        PlayerController shooter = room.Join(0, Team.Tr);
        PlayerController[] targets = [room.Join(1, Team.Ct), room.Join(2, Team.Ct)];
        room.RunUntil(() => targets.All(t => room.Copy(0, t) != null));
        room.Place(shooter, new Vector3(0, 0.05f, 0), 0);
        for (int i = 0; i < 2; i++)
            room.Place(targets[i], new Vector3(0, 0.05f, 4 + (2 * i)), 180);
        using World.Scope scope = room[0].Enter();
        Vector3 chest = room.Copy(0, targets[0])!.BipedMap!.RequireBone(BoneId.Spine2).Position;
        HitCastResult met = new HitCaster(room[0].Physics).CastHit(
            chest with { Z = 0.05f }, Vector3.UnitZ, new HitParameters(power, 50, 10, damage), shooter.HitController);
        Assert.Equal(hurt, met.BodyHits.Select(h => h.Hit.Damage));
        Assert.Equal(hurt.Select(d => d < 100), met.BodyHits.Select(h => h.Hit.Penetrated));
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
