using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Ragdolls;

public sealed class BodiesInLevelsTests
{
    /// <summary>On floors, stairs and roofs, behind closed doors too, thrown down hard.</summary>
    [Theory]
    [InlineData("square")]
    [InlineData("village")]
    [InlineData("observatory")]
    public void Nobody_falls_through_the_ground(string level)
    {
        const int bodies = 8;
        using var test = new TestWorld();
        LevelObjects.Build(level, visible: false);
        Layers.SetUp(test.World.Physics);
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        RagdollManager manager = RagdollManager.Instance;
        manager.CreatePools(ct, ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"), bodies);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        Assets.Load<Model>("models/characters/clips.glb").Clips["idle"].Pose(soldier.Owner);
        var random = new Random(7);
        int thrown = 0;
        int lost = 0;
        for (int round = 0; round < 10; round++)
        {
            for (int i = 0; i < bodies; i++)
            {
                var above = new Vector3(random.Next(-14, 14), (random.Next(3) * 4) + 3, random.Next(-20, 20));
                if (!test.World.Physics.CastRay(above, -Vector3.UnitY, 40, out RayHit ground, (int)Layers.BulletMask) || ground.Normal.Y < 0.7f)
                    continue;
                thrown++;
                soldier.Transform.Position = ground.Point;
                Vector3 way = Vector3.Normalize(new Vector3(random.NextSingle() - 0.5f, -0.3f, random.NextSingle() - 0.5f));
                var hit = new HitData { Direction = way, WeaponId = WeaponId.AWM, Hits = [new HitboxHit(default, default, 200, 100, 80, (BoneId)random.Next(19), false)] };
                manager.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, ct.Skins[0], soldier, way * 5), hit);
            }

            test.Step(155);
            for (int i = 0; i < bodies; i++)
            {
                if (manager.GetActive(i + 1) is { } body && body.Biped.RequireBone(BoneId.Hip).Position.Y < -0.5f)
                    lost++;
            }

            test.Step(35);
        }

        Assert.True(thrown > 50 && lost == 0, $"{lost} of {thrown} bodies fell out of the level.");
    }
}
