using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class DropsInLevelsTests
{
    public static TheoryData<string> Levels => [.. LevelObjects.Names];

    /// <summary>Guns of all shapes, thrown all over a level, stay above its floors and come to rest on their sides: some stood on their grips.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void Thrown_guns_lie_on_the_floors(string level)
    {
        const int count = 60;
        using var world = new World();
        using World.Scope scope = world.Enter();
        Layers.SetUp(world.Physics);
        LevelObjects.Build(level, visible: false);
        WeaponParameters[] guns = [.. WeaponResources.LoadAllWeaponParameters().OfType<GunParameters>()];
        var pool = new WeaponDropPool(guns, 1, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), new SceneObject("Drops"));
        var map = new WalkMap(world, new SpawnPointSelector().Pick(Team.Ct).Position);
        var random = new WorldRandom(1);
        var drops = new List<(WeaponDropController Drop, Vector3 From)>();
        for (int i = 0; i < count; i++)
        {
            Vector3 from = map.Places[random.Range(0, map.Places.Count)];
            WeaponDropController drop = pool.GetFromPool(guns[i % guns.Length].Id);
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(random.Range(-60f, 60f), random.Range(0f, 360f)));
            drop.Launch(i, new WeaponDropState(0, drop.WeaponId, 0, from + new Vector3(0, 1.3f, 0), new Vector3(0, i * 40, 0), way, 1, 0, 0));
            drops.Add((drop, from));
        }

        for (int frame = 0; frame < 60 * 6; frame++)
            world.Step(1 / 60f);

        string[] sunk = [.. drops.Where(d => map.Places[map.Nearest(d.Drop.Transform.Position)].Y > d.Drop.Transform.Position.Y + 0.3f)
            .Select(d => $"{d.Drop.WeaponId} from {d.From} at {d.Drop.Transform.Position}")];
        Assert.True(sunk.Length == 0, $"{sunk.Length} of {count} sank: {string.Join("; ", sunk)}");
        int restless = drops.Count(d => !d.Drop.Owner.Get<RigidBody>()!.IsAsleep);
        Assert.True(restless <= 3, $"{restless} of {count} still move.");
        int standing = drops.Count(d => MathF.Abs(d.Drop.Transform.Direction(Vector3.UnitX).Y) < 0.7f);
        Assert.True(standing <= 3, $"{standing} of {count} stand, more than lean against steps.");
    }
}
