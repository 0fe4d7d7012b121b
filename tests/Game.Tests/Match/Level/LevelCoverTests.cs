/*
 * Checks LevelCover against the guns themselves. For a level, random lines between places of its
 * WalkMap are judged by LevelCover.Stops and then shot with a HitCaster. A line along which the
 * bullet arrives must not be one that the cover stops. The reverse is no failure: a wall may stop
 * the bullet where the cover lets it pass, and the last check merely wants enough covered lines.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Level;

public sealed class LevelCoverTests
{
    const int Shots = 10000;

    public static TheoryData<string> Levels => [.. LevelObjects.Names];

    /// <summary>Hits through a level's houses are refused. A box that reached out of its house would take real ones from honest players.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void No_gun_shoots_through_the_cover_that_hits_are_checked_by(string name)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelObjects.Build(name, visible: false);
        world.Step(1 / 60f);
        LevelCover cover = world.FindComponent<LevelCover>()!;
        SpawnZone start = world.FindComponent<SpawnZone>()!;
        IReadOnlyList<Vector3> places = new WalkMap(world, start.Transform.Position - new Vector3(0, start.Transform.Scale.Y / 2, 0)).Places;
        // The gun with the most PenetrationPower gets furthest through walls, so it is the hardest
        // trial for the cover.
        GunParameters gun = WeaponResources.AllWeaponIds.Select(WeaponResources.LoadParameters).OfType<GunParameters>().MaxBy(static gun => gun.PenetrationPower)!;
        var bullet = new HitParameters(gun.PenetrationPower, gun.ArmorPenetration, gun.Impulse, gun.Damage);
        var caster = new HitCaster(world.Physics);
        // The fixed seed makes a failure come back with the same lines.
        var random = new Random(1);
        int stopped = 0, arrived = 0;
        for (int i = 0; i < Shots; i++)
        {
            Vector3 eye = AnyPlace() + new Vector3(0, 1 + (random.NextSingle() * 0.7f), 0);
            Vector3 victim = AnyPlace() + new Vector3(0, 0.1f + (random.NextSingle() * 1.6f), 0);
            float way = Vector3.Distance(eye, victim);
            // Ways under a metre are left out of both counts, though the last check still measures
            // against all Shots.
            if (way < 1)
                continue;
            bool isStopped = cover.Stops(eye, victim);
            stopped += isStopped ? 1 : 0;
            // An end point nearer than the victim means that something stopped the bullet on its
            // way.
            if (Vector3.Distance(eye, caster.CastHit(eye, victim - eye, bullet, null).EndPoint) < way)
                continue;
            arrived++;
            Assert.False(isStopped, $"A shot from {eye} reaches {victim}, but would not count.");
        }

        // Without this the test would also pass if no shot arrived and nothing was compared.
        Assert.True(arrived > 100, $"Only {arrived} shots have reached anything.");
        Assert.True(stopped > Shots / 3, $"Only {stopped} of {Shots} ways are covered: anybody could be hit from anywhere.");

        // Beside the map's own places: from these, lines run exactly along the edges of houses, as no real shot does.
        Vector3 AnyPlace() => places[random.Next(places.Count)] + new Vector3(random.NextSingle() * 0.2f, 0, random.NextSingle() * 0.2f);
    }
}
