/*
 * Shoots soldiers at random places in built levels and checks where their ragdolls end up. The
 * tests work in rounds: find places, hand the bodies to RagdollManager, step the world, read bones
 * by player number, then step on before the next round. Bad outcomes are counted over the rounds
 * and judged once at the end, so that a failure reports the totals. The random seeds are fixed,
 * which makes a run repeatable, but another draw anywhere in a loop shifts the places and shots
 * that follow.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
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
        // One model is the source of the pose for the bodies of this test. It is moved before a
        // shot, so Simulate has to be called between one move and the next.
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        Assets.Load<Model>("models/characters/clips.glb").Clips["idle"].Pose(soldier.Owner);
        var random = new Random(7);
        int thrown = 0;
        int lost = 0;
        for (int round = 0; round < 10; round++)
        {
            for (int i = 0; i < bodies; i++)
            {
                // The ray starts 3, 7 or 11 m up, so it can meet a lower floor as well as a roof.
                var above = new Vector3(random.Next(-14, 14), (random.Next(3) * 4) + 3, random.Next(-20, 20));
                // A normal with Y below 0.7 belongs to a slope steeper than about 45 degrees,
                // where nobody would stand. Such a place, or one with no ground within 40 m, is
                // skipped without another try, and a round may have fewer than eight bodies.
                if (!test.World.Physics.CastRay(above, -Vector3.UnitY, 40, out RayHit ground, (int)Layers.BulletMask) || ground.Normal.Y < 0.7f)
                    continue;
                thrown++;
                soldier.Transform.Position = ground.Point;
                // The fixed -0.3 points the throw downwards, and keeps the vector from being zero,
                // which could not be normalized.
                Vector3 way = Vector3.Normalize(new Vector3(random.NextSingle() - 0.5f, -0.3f, random.NextSingle() - 0.5f));
                var hit = new HitData { Direction = way, WeaponId = WeaponId.AWM, Hits = [new HitboxHit(default, default, 200, 100, 80, (BoneId)random.Next(19), false)] };
                manager.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, ct.Skins[0], soldier, way * 5), hit);
            }

            test.Step(155);
            for (int i = 0; i < bodies; i++)
            {
                // A number whose place was skipped may have no body, and isn't counted. The hip is
                // read late in the round, after 155 of 190 steps, so that a body that slipped
                // through has had time to sink below half a metre.
                if (manager.GetActive(i + 1) is { } body && body.Biped.RequireBone(BoneId.Hip).Position.Y < -0.5f)
                    lost++;
            }

            test.Step(35);
        }

        // Of 80 tries more than 50 must have found ground. Otherwise the test could pass with
        // hardly a body thrown.
        Assert.True(thrown > 50 && lost == 0, $"{lost} of {thrown} bodies fell out of the level.");
    }

    /// <summary>They lay folded, knelt there or leaned on walls, like dolls that somebody had put down, with the gun between their legs.</summary>
    [Theory]
    [InlineData("square")]
    [InlineData("village")]
    [InlineData("pier")]
    public void The_dead_lie_stretched_out_wherever_they_were_shot(string level)
    {
        const int rounds = 15, bodies = 8;
        const float upright = 0.45f, folded = 1.05f;   // from the feet: metres up to head or hip, and metres to the head
        const float slide = 0.5f;   // metres after two thirds of a second
        using var test = new TestWorld();
        LevelObjects.Build(level, visible: false);
        Layers.SetUp(test.World.Physics);
        test.Step(1);
        // The walkable places are searched from the first spawn zone, so a level in this test
        // needs at least one.
        var map = new WalkMap(test.World, test.World.FindComponents<SpawnZone>()[0].Transform.Position);
        WeaponManager.Instance.InitializeAll();
        // Dropped guns are needed here, because underLegs looks for them in the world.
        FallenWeapons.Instance.CreatePool();
        RagdollManager.Instance.CreatePools(
            ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"), ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"), countPerKey: bodies / 4);
        Transform eyes = new SceneObject("Eyes").Transform;
        var random = new Random(5);
        int sitting = 0, bent = 0, underLegs = 0, sliding = 0;
        for (int round = 0; round < rounds; round++)
        {
            for (int i = 0; i < bodies; i++)
            {
                // Even numbers die beside a wall, so half of the places are of the kind where a
                // body could be left leaning.
                var (feet, shot) = ShotSoldiers.FindPlace(map, eyes, random, besideWall: i % 2 == 0, metres: 3);
                ShotSoldiers.Shoot(random, i, feet, shot);
            }

            test.Step(40);
            // The hips after 40 steps, with player 1 at index 0, are what the slide is measured
            // from 70 steps later.
            Vector3[] fallen = [.. Enumerable.Range(1, bodies).Select(static i => RagdollManager.Instance.GetActive(i)!.Biped.RequireBone(BoneId.Hip).Position)];
            test.Step(70);
            for (int i = 1; i <= bodies; i++)
            {
                BipedMap body = RagdollManager.Instance.GetActive(i)!.Biped;
                Vector3 head = body.RequireBone(BoneId.Head).Position, left = body.RequireBone(BoneId.LeftFoot).Position, right = body.RequireBone(BoneId.RightFoot).Position;
                // Taking the higher of head and hip also catches a body bent over with its hip in
                // the air. With the head at 0.50 m, the hip at 0.30 m and the lower foot at 0.02
                // m, the difference is 0.48 m, and the body counts as sitting.
                sitting += Math.Max(head.Y, body.RequireBone(BoneId.Hip).Position.Y) - Math.Min(left.Y, right.Y) > upright ? 1 : 0;
                bent += Vector3.Distance(head, (left + right) / 2) < folded ? 1 : 0;
                sliding += Vector3.Distance(fallen[i - 1], body.RequireBone(BoneId.Hip).Position) > slide ? 1 : 0;
                Vector3 legs = (body.RequireBone(BoneId.LeftCalf).Position + body.RequireBone(BoneId.RightCalf).Position) / 2;
                // The gun may be anybody's. A body counts once, however many guns lie within a
                // quarter of a metre of the middle between its calves.
                underLegs += test.World.FindComponents<WeaponDropController>().Any(gun => Vector3.Distance(gun.Transform.Position, legs) < 0.25f) ? 1 : 0;
            }

            test.Step(90);
        }

        // The faults are judged one by one, not as a sum: 15 rounds of 8 make 120 bodies, and the
        // most frequent fault may occur 12 times.
        Assert.True(new[] { sitting, bent, underLegs, sliding }.Max() <= rounds * bodies / 10,
            $"Of {rounds * bodies} bodies {sitting} sit, and {bent} are folded, {underLegs} have a gun between their legs, {sliding} slid on.");
    }
}
