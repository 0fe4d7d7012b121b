/*
 * Lets shot characters fall as ragdolls in a test world, and judges by the positions of their
 * bones how they fall, lie and vanish. The bodies come from a FallingBodies stage on the shooting
 * range, which shoots by itself, or from RagdollManager.Simulate, with one soldier model that is
 * moved or posed for the shots. In the second case the layers, the pools and the ground under a
 * body must be ready before its shot, and the body is fetched by its player number afterwards. Run
 * moves time on in sixtieths of a second, and small helpers at the end read the bones.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Ragdolls;

public sealed class FallingBodiesTests
{
    /// <summary>
    /// The length of a world step in seconds. The times in these tests are rounded to whole steps
    /// of it.
    /// </summary>
    const float Frame = 1 / 60f;

    [Fact]
    public void The_dead_fall_away_from_the_shot_hold_together_lie_still_and_vanish()
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        FallingBodies fallen = new SceneObject("Stage").Add(new FallingBodies());
        // These 31 steps are enough for the stage to have its five bodies, which have hardly begun
        // to fall. The other tests with this stage count their times from here too.
        Run(test, 0.52f);
        RagdollController[] bodies = [.. fallen.Bodies];
        Assert.Equal(5, bodies.Length);
        Vector3[] from = [.. bodies.Select(Hip)];
        // Five limbs of five bodies make 25 lengths in one flat list. Later lists must have the
        // same order, since Zip compares them by position.
        float[] limbs = [.. bodies.SelectMany(Limbs)];

        float longest = 0;
        float deepest = 0;
        // Looking after each step, and not just at the end, also catches a joint that is torn
        // apart for a moment and then closes again.
        for (float time = 0; time < 2.3f; time += Frame)
        {
            Run(test, Frame);
            longest = Math.Max(longest, bodies.SelectMany(Limbs).Zip(limbs, (now, before) => MathF.Abs(now - before)).Max());
            deepest = Math.Min(deepest, bodies.Min(b => Hip(b).Y));
        }

        // The quarter of a second that follows is compared with this one snapshot, not with the
        // step before, so that a slow creep adds up and shows.
        Vector3[][] still = [.. bodies.Select(Places)];
        float liveliest = 0;
        for (float time = 0; time < 0.25f; time += Frame)
        {
            Run(test, Frame);
            liveliest = Math.Max(liveliest, bodies.Select(Places).Zip(still, (now, before) => now.Zip(before, Vector3.Distance).Max()).Max());
        }

        Assert.True(longest < 0.03f, $"A limb got {longest:0.000} m longer or shorter.");
        Assert.True(deepest > -0.02f, $"A hip sank to {deepest:0.000} m.");
        Assert.True(liveliest < 0.01f, $"A bone still moved by {liveliest:0.000} m before the bodies vanished.");
        // The dot product counts the hip's way along the shot, and a slip sideways adds nothing to
        // it. Body i is paired with direction i, so this relies on the stage listing its bodies in
        // the order of Directions.
        Assert.All(bodies.Select((b, i) => Vector3.Dot(Hip(b) - from[i], FallingBodies.Directions[i])), way => Assert.True(way > 0.3f, $"A body fell {way:0.00} m away from the shot."));
        Assert.All(bodies, body => Assert.True(Length(body) > 1.3f, $"From head to feet, a body is {Length(body):0.00} m long: it lies there folded."));
        // About 2.9 seconds after the start the same bodies must still be there, but almost faded
        // out. A further 0.2 seconds later they must be gone, which puts the end of their life
        // between the two checks.
        Run(test, 0.36f);
        Assert.Equal(bodies, fallen.Bodies);
        Assert.All(bodies, static body => Assert.InRange(body.LodGroup.CurrentRenderer.Material!.Tint.A, 0, 60));
        Assert.All(bodies.SelectMany(Places), static place => Assert.InRange(place.Y, -0.05f, 1));   // they sank, and looked as if they had fallen into the floor
        Run(test, 0.2f);
        Assert.Empty(fallen.Bodies);
    }

    /// <summary>They fell with the gun still aimed, like statues that somebody had pushed.</summary>
    [Fact]
    public void Arms_that_aimed_drop_before_the_body_lies()
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        FallingBodies fallen = new SceneObject("Stage").Add(new FallingBodies());
        // The sum keeps the two parts apart: the time until the bodies are there, and the 0.2
        // seconds that the arms have to drop.
        Run(test, 0.52f + 0.2f);
        Assert.All(fallen.Bodies, static body =>
        {
            foreach (var (hand, shoulder) in ((BoneId, BoneId)[])[(BoneId.LeftHand, BoneId.LeftUpperarm), (BoneId.RightHand, BoneId.RightUpperarm)])
            {
                float above = body.Biped.RequireBone(hand).Position.Y - body.Biped.RequireBone(shoulder).Position.Y;
                Assert.True(above < 0.05f, $"{hand} is {above:0.00} m above the shoulder.");
            }
        });
    }

    /// <summary>Players went on shooting at the dead, who stood there for another quarter of a second.</summary>
    [Fact]
    public void A_deadly_shot_is_seen_at_once()
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        FallingBodies fallen = new SceneObject("Stage").Add(new FallingBodies());
        Run(test, 0.52f);
        float[] heads = [.. fallen.Bodies.Select(Head)];
        Run(test, 0.15f);
        // Heads now are paired with heads 0.15 seconds ago. For scale, a free fall from rest at
        // 9.81 m/s² covers 0.11 m in that time, so a body that first stood still for a moment
        // would fail.
        Assert.All(fallen.Bodies.Select(Head).Zip(heads), head => Assert.True(head.First < head.Second - 0.12f, $"A head is at {head.First:0.00} m, and was at {head.Second:0.00} m."));
    }

    /// <summary>On straight legs they fell over like boards, and lay in the air before they lay on the ground.</summary>
    [Fact]
    public void The_knees_of_the_dead_give_way()
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        FallingBodies fallen = new SceneObject("Stage").Add(new FallingBodies());
        Run(test, 0.72f);
        // The larger of the two angles counts, so one knee that gives way is enough for a body.
        Assert.All(fallen.Bodies.Select(static body => Math.Max(Bend(body, BoneId.LeftThigh, BoneId.LeftCalf), Bend(body, BoneId.RightThigh, BoneId.RightCalf))), bend =>
            Assert.True(bend > 70, $"After a fifth of a second, a body has its knees bent by {bend:0} degrees."));

        // The angle between the up axes of thigh and calf: 0 degrees when they are parallel, and
        // 70 when their dot product is about 0.34.
        static float Bend(RagdollController body, BoneId thigh, BoneId calf) =>
            float.RadiansToDegrees(MathF.Acos(Vector3.Dot(body.Biped.RequireBone(thigh).Up, body.Biped.RequireBone(calf).Up)));
    }

    /// <summary>
    /// Their run held them up against the shot: they went down on their knees, with the face to the shooter, as if they sank into the floor.
    /// </summary>
    [Theory]
    [InlineData(55, BoneId.Head)]
    [InlineData(80, BoneId.Spine2)]
    [InlineData(80, BoneId.Spine1)]
    [InlineData(160, BoneId.Spine2)]
    public void Who_runs_at_the_shooter_is_thrown_on_their_back(float impulse, BoneId struck)
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        Layers.SetUp(test.World.Physics);
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        // The same characters stand in for both teams, because just one side is shot here, and one
        // body per key is enough for a single shot.
        RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 1);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        Assets.Load<Model>("models/characters/clips.glb").Clips["run_forward"].Pose(soldier.Owner);
        // The shot flies towards -Z while the soldier runs towards +Z at 4.6 m/s, so shot and run
        // work against each other.
        var hit = new HitData { Direction = -Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, impulse, 100, 100, struck, false)] };
        RagdollManager.Instance.Simulate(new RagdollSpawnInfo(1, Team.Ct, ct.Skins[0], soldier, Vector3.UnitZ * 4.6f), hit);
        RagdollController body = RagdollManager.Instance.GetActive(1)!;
        Run(test, 0.5f);
        Assert.True(Head(body) < 0.6f, $"After half a second the head is still {Head(body):0.00} m above the ground.");
        Run(test, 1);
        float head = Along(BoneId.Head), hip = Along(BoneId.Hip), feet = (Along(BoneId.LeftFoot) + Along(BoneId.RightFoot)) / 2;
        // Feet at 0.2 m, hip at 0.9 m and head at 1.5 m would pass. A body that sank to its knees
        // and fell on its face towards the shooter would have the head nearest to the shooter, and
        // fail.
        Assert.True(head > hip + 0.1f && hip > feet + 0.1f, $"Along the shot, the head lies {head:0.00} m away, the hip {hip:0.00} m, the feet {feet:0.00} m.");

        // Straight behind their soles, the shooter saw a bundle.
        float across = MathF.Abs(Place(BoneId.Head).X - Place(BoneId.LeftFoot).X);
        // The shot flies along z, so a distance in x is what the shooter sees from side to side.
        Assert.True(across > 0.5f, $"From the shooter, head and feet are {across:0.00} m apart.");

        // The sign is turned because the shot flies towards -Z: a bone at z = -1.2 lies 1.2 m
        // along it.
        float Along(BoneId bone) => -Place(bone).Z;

        Vector3 Place(BoneId bone) => body.Biped.RequireBone(bone).Position;
    }

    /// <summary>Sitting there, they looked like somebody who crouches and waits.</summary>
    [Fact]
    public void Who_is_shot_before_a_wall_lies_on_the_ground()
    {
        using var test = new TestWorld();
        ShootingRange.Build(visible: false);
        Layers.SetUp(test.World.Physics);
        var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
        // With a thickness of 0.3 m, the near face is at z = -0.35, close behind soldiers who
        // stand at z = 0 and are shot towards it. The wall reaches from the ground to 4 m, so
        // nobody can fall over it.
        wall.Transform.Position = new Vector3(0, 2, -0.5f);
        wall.Add(new BoxCollider { Size = new Vector3(60, 4, 0.3f) });
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 12);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        Assets.Load<Model>("models/characters/clips.glb").Clips["idle"].Pose(soldier.Owner);
        BoneId[] struck = [BoneId.Head, BoneId.Spine2, BoneId.Spine1, BoneId.Hip];
        for (int i = 0; i < 12; i++)
        {
            soldier.Transform.Position = new Vector3((i - 6) * 4, 0, 0);   // they fall along the wall
            // The integer division gives impulses of 40, 80 and 120 to groups of four, and the
            // remainder picks the bone, so each bone is struck with each impulse. Number 6, for
            // example, gets 80 on Spine1.
            var hit = new HitData { Direction = -Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 40 + (i / 4 * 40), 100, 100, struck[i % 4], false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, ct.Skins[0], soldier, default), hit);
        }

        Run(test, 1.5f);
        Assert.All(Enumerable.Range(1, 12).Select(i => Head(RagdollManager.Instance.GetActive(i)!)), head => Assert.True(head < 0.45f, $"A head is {head:0.00} m above the ground."));
    }

    /// <summary>Who fell over another body hung there, half sitting on it.</summary>
    [Fact]
    public void The_dead_make_room_for_whoever_falls_there_after_them()
    {
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        // The box is 2 m high around y = -1, so its top is at 0, and heights of bones are heights
        // above the ground.
        AddBox(new Vector3(0, -1, 0), new Vector3(60, 2, 60));
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        // Three bodies of one skin fit into the pool. When the first one goes, it is therefore not
        // because the pool ran out.
        RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 3);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        Assets.Load<Model>("models/characters/clips.glb").Clips["idle"].Pose(soldier.Owner);
        Shoot(1, default);
        // This body is as old as the first, but 4 m away. That it is still there in the end shows
        // that the first went because of its place, not because of its age.
        Shoot(2, new Vector3(4, 0, 0));
        Run(test, 1);
        Shoot(3, default);
        Run(test, 1);
        Assert.Null(RagdollManager.Instance.GetActive(1));
        Assert.NotNull(RagdollManager.Instance.GetActive(2));
        // A hip higher than 0.3 m would mean that the third body still hangs over something.
        Assert.InRange(Hip(RagdollManager.Instance.GetActive(3)!).Y, 0, 0.3f);

        void Shoot(int player, Vector3 place)
        {
            // The model must stand at the place before Simulate is called, since the body starts
            // from where the model is.
            soldier.Transform.Position = place;
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 80, 100, 100, BoneId.Spine2, false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(player, Team.Ct, ct.Skins[0], soldier, default), hit);
        }
    }

    /// <summary>They lay there with a leg in the air or with both fists up, like dolls: on floors, on stairs, and over the edge of a wall.</summary>
    [Fact]
    public void Nothing_of_the_dead_is_held_up()
    {
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        AddBox(new Vector3(0, -1, 0), new Vector3(200, 2, 60));
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        // The shots take turns through the skins. With five skins, for example, 36 shots need up
        // to eight bodies of one skin.
        RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 8);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        IReadOnlyDictionary<string, AnimationClip> clips = Assets.Load<Model>("models/characters/clips.glb").Clips;
        // The lists have 4, 3 and 5 entries, so that the remainders of i mix them. The ground also
        // changes in threes, and so the held pose goes with it: rifle_idle on the floor,
        // pistol_idle on stairs, rifle_reload at the edge of a wall.
        string[] moves = ["idle", "run_forward", "run_left", "crouch"], held = ["rifle_idle", "pistol_idle", "rifle_reload"];
        BoneId[] struck = [BoneId.Head, BoneId.Spine2, BoneId.Spine1, BoneId.LeftUpperarm, BoneId.RightThigh];
        for (int i = 0; i < 36; i++)
        {
            var place = new Vector3((i - 18) * 4, 0, 0);
            Vector3 shot = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, i * 67));
            // A remainder of 0 leaves the flat floor, 1 builds stairs, and 2 a block 1 m high. The
            // block is turned like the shot, and its edge lies 0.3 m before the place, seen along
            // the shot.
            if (i % 3 == 1)
                AddStairs(place);
            else if (i % 3 == 2)
                AddBox(place - shot + new Vector3(0, 0.5f, 0), new Vector3(1.4f, 1, 1.4f), i * 67);
            // On the block a soldier stands 0.6 m back from the place, which is 0.3 m from the
            // edge, and the shot throws them over it. On the stairs 0.75 m lies between the fourth
            // step (0.68 m) and the fifth (0.85 m), which meet at the place.
            soldier.Transform.SetPose(place - (shot * (i % 3 == 2 ? 0.6f : 0)) + new Vector3(0, i % 3 == 0 ? 0 : i % 3 == 1 ? 0.75f : 1, 0), Rotations.FromAngles(0, i * 110));
            clips[moves[i % moves.Length]].Pose(soldier.Owner);
            // The hold comes after the move, on the same model, so that the arms hold a gun while
            // the legs keep the move.
            clips[held[i % held.Length]].Pose(soldier.Owner);
            var hit = new HitData { Direction = shot, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 45 + (i % 4 * 50), 100, 100, struck[i % struck.Length], false)] };
            // The remainder 1 is the one that picks run_forward, so the soldiers in that pose are
            // the ones who get the speed of a run.
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, ct.Skins[i % ct.Skins.Length], soldier, soldier.Transform.Forward * (i % 4 is 1 ? 4.6f : 0)), hit);
        }

        Run(test, 2.3f);
        // The label is the i of the loop above, so a failure can be traced to its case. A label of
        // 7 means stairs, crouch, pistol_idle, and an impulse of 195 on Spine1.
        string[] heldUp = [.. Enumerable.Range(1, 36).SelectMany(i => HeldUp(RagdollManager.Instance.GetActive(i)!).Select(limb => $"{i - 1}: {limb}"))];
        // One limb among the 36 bodies may stay up.
        Assert.True(heldUp.Length < 2, string.Join("; ", heldUp));

        // A limb is held up if its end is well above its own joint and also well above the ground
        // right below it. A hand at 0.9 m over a step at 0.68 m, with the shoulder at 0.5 m, rises
        // by 0.4 m but is just 0.22 m above the step, and passes. The calves are in the list for
        // knees that stick up.
        IEnumerable<string> HeldUp(RagdollController body)
        {
            const float leastHeight = 0.38f, leastRise = 0.25f;   // legs may lie on each other, or over a step
            foreach (var (end, joint) in ((BoneId, BoneId)[])[(BoneId.LeftHand, BoneId.LeftUpperarm), (BoneId.RightHand, BoneId.RightUpperarm), (BoneId.LeftFoot, BoneId.LeftThigh), (BoneId.RightFoot, BoneId.RightThigh), (BoneId.LeftCalf, BoneId.LeftThigh), (BoneId.RightCalf, BoneId.RightThigh)])
            {
                Vector3 place = body.Biped.RequireBone(end).Position;
                float rise = place.Y - body.Biped.RequireBone(joint).Position.Y;
                if (rise > leastRise && test.World.Physics.CastRay(place, -Vector3.UnitY, 10, out RayHit ground, (int)Layers.BulletMask) && place.Y - ground.Point.Y > leastHeight)
                    yield return $"{end} {place.Y - ground.Point.Y:0.00} m up";
            }
        }
    }

    /// <summary>
    /// Their soles stood up like those of statues that fell over, they went on sliding until they sank, and their knees, which couldn't be straight,
    /// lay above their own shadow.
    /// </summary>
    [Fact]
    public void After_a_second_and_a_half_the_dead_lie_relaxed_and_still()
    {
        const int count = 40;
        const float upright = 0.8f, slow = 0.25f;   // how far toes point up, and metres a second
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        AddBox(new Vector3(0, -1, 0), new Vector3(300, 2, 60));
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        // Eight bodies per key are enough for the 40 shots if they are spread over at least five
        // skins.
        RagdollManager.Instance.CreatePools(ct, ct, countPerKey: count / 5);
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(ct)[ct.Skins[0]], "Soldier", Layers.Default);
        IReadOnlyDictionary<string, AnimationClip> clips = Assets.Load<Model>("models/characters/clips.glb").Clips;
        string[] moves = ["idle", "run_forward", "run_left", "crouch"];
        // Seven entries against four moves and five directions keep the combinations from
        // repeating within the 40 shots. Head and Spine2 stand here twice, and so are struck more
        // often.
        BoneId[] struck = [BoneId.Head, BoneId.Spine2, BoneId.Spine1, BoneId.Spine2, BoneId.LeftUpperarm, BoneId.Head, BoneId.RightThigh];
        for (int i = 0; i < count; i++)
        {
            soldier.Transform.SetPose(new Vector3((i - (count / 2)) * 5, 0, 0), Rotations.FromAngles(0, i * 110));
            clips[moves[i % moves.Length]].Pose(soldier.Owner);
            clips["rifle_idle"].Pose(soldier.Owner);
            // The shot comes from the front, turned by -50, -25, 0, 25 or 50 degrees to the side.
            Vector3 shot = Vector3.Transform(-soldier.Transform.Forward, Rotations.FromAngles(0, ((i % 5) - 2) * 25));
            var hit = new HitData { Direction = shot, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 45 + (i % 4 * 30), 100, 100, struck[i % struck.Length], false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, ct.Skins[i % ct.Skins.Length], soldier, default), hit);
        }

        Run(test, 1.5f);
        RagdollController[] bodies = [.. Enumerable.Range(1, count).Select(i => RagdollManager.Instance.GetActive(i)!)];
        // Feet are counted here, not bodies, so a body can add two. An up axis with Y above 0.8 is
        // within about 37 degrees of the vertical.
        int standing = bodies.Sum(static body => new[] { BoneId.LeftFoot, BoneId.RightFoot }.Count(foot => body.Biped.RequireBone(foot).Up.Y > upright));
        // The 80 heights are sorted, so the one at index 40 is the 41st lowest. If it is below 0.1
        // m, more than half of the knees are.
        float[] knees = [.. bodies.SelectMany(static body => new[] { BoneId.LeftCalf, BoneId.RightCalf }.Select(knee => body.Biped.RequireBone(knee).Position.Y)).Order()];
        Vector3[][] before = [.. bodies.Select(Places)];
        Run(test, Frame);
        // The fastest bone decides for its body. At 0.25 m/s the limit for a single step is about
        // 0.004 m.
        int moving = bodies.Select(Places).Zip(before, static (now, before) => now.Zip(before, Vector3.Distance).Max()).Count(static way => way > slow * Frame);
        Assert.True(standing <= count / 5, $"{standing} of {2 * count} feet stand on their heels.");
        Assert.True(knees[count] < 0.1f, $"Half of all knees lie {knees[count]:0.00} m above the ground or higher.");
        Assert.True(moving <= count / 10, $"{moving} of {count} bodies still move.");
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Without_the_setting_or_anybody_to_see_it_bodies_keep_their_pose_unseen_and_go_as_soon(bool setting, bool isWatched)
    {
        using var test = new TestWorld(new WorldOptions { IsWatched = isWatched });
        ShootingRange.Build(visible: false);
        // This has to be set before the stage is added, so that its bodies already start under the
        // setting.
        VideoSettingsStore.Instance.Get().Ragdolls = setting;
        FallingBodies fallen = new SceneObject("Stage").Add(new FallingBodies());
        Run(test, 0.52f);
        RagdollController[] bodies = [.. fallen.Bodies];
        Vector3[][] before = [.. bodies.Select(Places)];
        Run(test, 2);
        // The positions must be exactly equal, without a tolerance: a body that was simulated for
        // even a moment would differ.
        Assert.Equal(before, bodies.Select(Places));
        Assert.All(bodies, body => Assert.False(body.LodGroup.CurrentRenderer.Enabled));
        // Rigid bodies depend on whether the world is watched, not on the setting: with the
        // setting off, a watched world still has them.
        Assert.Equal(isWatched, test.World.FindComponent<RigidBody>() != null);   // ten worlds of limbs that nobody sees fill the memory
        // Together with the 2 seconds before, this makes 3.1 seconds, the age at which simulated
        // bodies are gone in the first test.
        Run(test, 1.1f);
        Assert.Empty(fallen.Bodies);
    }

    /// <summary>
    /// The position is the centre, so the top is half the height above it, and the turn is around
    /// the vertical axis.
    /// </summary>
    static void AddBox(Vector3 center, Vector3 size, float turn = 0)
    {
        var box = new SceneObject("Box") { Layer = Layers.Bullet };
        box.Transform.SetPose(center, Rotations.FromAngles(0, turn));
        box.Add(new BoxCollider { Size = size });
    }

    /// <summary>Up along z, over the place.</summary>
    static void AddStairs(Vector3 place)
    {
        const float rise = 0.17f, depth = 0.3f;
        // A step is a solid block from the base up to its own height, so there is no gap below it
        // to get caught in. The ninth ends at 1.53 m.
        for (int step = 1; step <= 9; step++)
            AddBox(place + new Vector3(0, step * rise / 2, (step - 4.5f) * depth), new Vector3(3, step * rise, depth));
    }

    static void Run(TestWorld test, float seconds)
    {
        // Half a step is taken off the end so that rounding errors in the sum can't add a step: 1
        // second gives 60 steps, a single Frame gives one, and 0.52 seconds give 31.
        for (float time = 0; time < seconds - (Frame / 2); time += Frame)
            test.World.Step(Frame);
    }

    static Vector3 Hip(RagdollController body) => body.Biped.RequireBone(BoneId.Hip).Position;

    /// <summary>
    /// The distance is straight, from the head to the middle between the feet, so a folded body
    /// comes out short even though its limbs keep their length.
    /// </summary>
    static float Length(RagdollController body) => Vector3.Distance(
        body.Biped.RequireBone(BoneId.Head).Position, (body.Biped.RequireBone(BoneId.LeftFoot).Position + body.Biped.RequireBone(BoneId.RightFoot).Position) / 2);

    /// <summary>
    /// This is the height in the world, which equals the height above the ground where the floor is
    /// at y = 0.
    /// </summary>
    static float Head(RagdollController body) => body.Biped.RequireBone(BoneId.Head).Position.Y;

    /// <summary>
    /// The bones come in the order of their enum values, so two snapshots can be compared index by
    /// index. A body that lacks one of the bones can't be measured.
    /// </summary>
    static Vector3[] Places(RagdollController body) => [.. Enum.GetValues<BoneId>().Select(b => body.Biped.RequireBone(b).Position)];

    /// <summary>
    /// The lengths are worked out while the sequence is read, not when the method is called. A
    /// caller that wants them as a starting point has to copy them into an array before the world
    /// steps on.
    /// </summary>
    static IEnumerable<float> Limbs(RagdollController body)
    {
        foreach (var (end, start) in ((BoneId, BoneId)[])[(BoneId.LeftForearm, BoneId.LeftUpperarm), (BoneId.RightHand, BoneId.RightForearm), (BoneId.LeftCalf, BoneId.LeftThigh), (BoneId.RightFoot, BoneId.RightCalf), (BoneId.Spine2, BoneId.Hip)])
            yield return Vector3.Distance(body.Biped.RequireBone(end).Position, body.Biped.RequireBone(start).Position);
    }
}
