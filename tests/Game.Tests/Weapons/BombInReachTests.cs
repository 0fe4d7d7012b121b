using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class BombInReachTests
{
    /// <summary>The round was over for the attackers: it lay on the closed well of Frostwick, farther away than anybody reaches.</summary>
    [Fact]
    public void A_bomb_that_is_thrown_at_the_well_can_be_fetched()
    {
        const int count = 100;
        const float reach = 1, jump = 0.9f, cell = WalkMap.CellSize / 2;
        Vector3 well = new(0, 0, 6);
        using var world = new World();
        using World.Scope scope = world.Enter();
        Layers.SetUp(world.Physics);
        LevelObjects.Build("village", visible: false);
        var pool = new WeaponDropPool(
            [WeaponResources.LoadParameters(WeaponId.Bomb)], 1, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), new SceneObject("Drops"));
        var map = new WalkMap(world, new SpawnPointSelector().Pick(Team.Ct).Position);
        Vector3[] around = [.. map.Places.Where(place => Vector3.Distance(place, well) < 4.5f)];
        var random = new WorldRandom(1);
        var drops = new List<WeaponDropController>();
        for (int i = 0; i < count; i++)
        {
            Vector3 from = around[random.Range(0, around.Length)] + new Vector3(0, 1.4f, 0);
            Vector3 way = Vector3.Normalize(well + new Vector3(random.Range(-0.5f, 0.5f), random.Range(1.2f, 2.4f), random.Range(-0.5f, 0.5f)) - from);
            WeaponDropController drop = pool.GetFromPool(WeaponId.Bomb);
            drop.Launch(i, new WeaponDropState(0, drop.WeaponId, 0, from, new Vector3(0, i * 40, 0), way, 1, 0, 0));
            drops.Add(drop);
        }

        for (int frame = 0; frame < 60 * 6; frame++)
            world.Step(1 / 60f);

        string[] lost = [.. drops.Select(static drop => drop.Transform.Position).Where(bomb => !map.Places.Any(place => IsInReach(bomb - place))).Select(static bomb => $"{bomb}")];
        Assert.True(lost.Length == 0, $"{lost.Length} of {count} are out of reach: {string.Join("; ", lost)}");

        static bool IsInReach(Vector3 way) =>
            new Vector2(way.X, way.Z).Length() - cell is var aside && Math.Max(way.Y - jump, 0) is var above && (aside * aside) + (above * above) < reach * reach;
    }
}
