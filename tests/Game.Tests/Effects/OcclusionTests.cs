/*
 * Checks when a player's copy counts as visible to a camera: behind a house, with the eye inside
 * its head, or in the line to a killer. The constructor joins two players, waits for the runner's
 * copy in world 0, and builds the houses, the camera and the listener there. The tests move the
 * runner in their own world or the camera in world 0, let frames pass with Play, and then read the
 * copy's occlusion state. Whatever touches world 0 directly has to enter its scope first.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

/// <summary>Somebody runs behind a house of the square and comes out again.</summary>
public sealed class OcclusionTests : IDisposable
{
    readonly PlayersInRoom room = new(2);
    readonly PlayerController runner;
    readonly PlayerController copy;
    readonly Notes notes = new();
    readonly Camera eyes;
    readonly Bounds house;

    public OcclusionTests()
    {
        room.Join(0, Team.Tr);
        runner = room.Join(1, Team.Ct);
        // The copy turns up some frames after the join, so the next line may not read it earlier.
        room.RunUntil(() => room.Copy(0, runner) != null);
        copy = room.Copy(0, runner)!;
        using World.Scope scope = room[0].Enter();
        new SceneObject("Level").Add(new LevelRenderer { Level = Assets.Load<BakedLevel>("levels/square/level.json") });
        LevelBounds[] houses = LevelFile.Read("square").Occluders;
        // These boxes on the occlusion layer are what hides a body here; the level drawn above is
        // separate from them.
        foreach (LevelBounds box in houses)
            new SceneObject("House") { Layer = Layers.DynamicOcclusion }.Add(new BoxCollider { Center = box.Centre, Size = box.Size, IsTrigger = true });
        // Picks the widest house that reaches the ground and is over 3 m high, so a standing body
        // fits behind it.
        house = houses.Where(h => h.Box.Least.Y < 0.5f && h.Size.Y > 3).MaxBy(h => h.Size.X)!.Box;
        eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { FieldOfView = 70 });
        // The camera stands 4 m before the near wall, in line with the house's right side, and
        // looks along +Z. A body at Behind(-4) is therefore covered by the house, while one at
        // Behind(2) is in the open.
        eyes.Transform.SetPose(new Vector3(house.Greatest.X, 1.6f, house.Least.Z - 4), Quaternion.Identity);
        OcclusionControl.Instance.SetCamera(eyes);
        OcclusionControl.Instance.AddListener(notes);
    }

    /// <summary>Every corner of the body that the camera could see is drawn, in the pose of that moment.</summary>
    [Fact]
    public void Nobody_is_missing_in_a_picture()
    {
        room.Give(runner, WeaponId.AWM);
        room.Place(runner, Behind(-4), 90);
        // The count below starts from wasVisible = false, which holds only if the run begins in
        // hiding.
        Assert.False(copy.Occlusion.IsVisible);
        Assert.False(copy.BodyAnim.Animator.Enabled);
        int changes = 0;
        bool wasVisible = false;
        for (int way = 0; way < 2; way++)
        {
            // Facing 90 degrees, the runner goes out past the corner for 2 s and then backwards
            // into cover for another 2 s.
            room.Play(runner, 2, new PlayerInput { MoveY = way == 0 ? 1 : -1 }, () =>
            {
                if (copy.Occlusion.IsVisible != wasVisible)
                    changes++;
                wasVisible = copy.Occlusion.IsVisible;
                // The copy lags behind the runner. Adding this offset to the runner's points moves
                // them to where the copy is, so that a difference in pose remains and one in place
                // doesn't.
                Vector3 late = copy.Transform.Position - runner.Transform.Position;
                if (wasVisible)
                    Assert.InRange(Vector3.Distance(Head(copy), Head(runner) + late), 0, 0.25f);
                else
                    Assert.DoesNotContain(runner.CharacterLodGroup.CurrentRenderer.BendPositions(), corner => IsClear(corner + late));
            });
        }

        // One change on the way out and one on the way back. More would mean flicker at the
        // corner, and the listener has to be told once of each.
        Assert.Equal((2, 1, 1), (changes, notes.Seen, notes.Lost));
    }

    [Fact]
    public void Nobody_looks_out_of_somebody_elses_hood()
    {
        // Two metres beyond the corner no house is in the way, so the distance of the eye decides
        // alone.
        room.Place(runner, Behind(2), 90);
        Assert.False(IsDrawnFrom(0.1f));
        Assert.True(IsDrawnFrom(0.6f));

        bool IsDrawnFrom(float metres)
        {
            using (room[0].Enter())
                eyes.Transform.SetPose(copy.Transform.Position + new Vector3(0, 1.6f, -metres), Quaternion.Identity);
            // Visibility is worked out as frames run, so the new camera pose needs a moment before
            // it is read.
            room.Play(runner, 0.1, new PlayerInput());
            return copy.Occlusion.IsVisible;
        }
    }

    /// <summary>The camera flew to a killer, and another soldier filled the picture.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void Only_who_stands_before_the_killer_is_left_out(float aside, bool isDrawn)
    {
        LookAtKiller(aside);
        room.Play(runner, 0.1, new PlayerInput());
        Assert.Equal(isDrawn, copy.Occlusion.IsVisible);
    }

    /// <summary>An enemy who had been left out was shot, and their back filled the view of the killer.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void Whoever_falls_before_the_killer_is_left_out(float aside, bool isThere)
    {
        LookAtKiller(aside);
        using (room[0].Enter())
        {
            var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
            // The pool has to exist before Simulate is called, and one body is enough. The same
            // characters serve both sides.
            RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 1);
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 60, 100, 100, BoneId.Spine2, false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(runner.OwnerId, Team.Ct, ct.Skins[0], copy.BipedMap!, default), hit);
        }

        room.Play(runner, 0.1, new PlayerInput());
        // The body is looked up in world 0 by the runner's owner id; null means that none was put
        // there.
        Assert.Equal(isThere, room.In(0, () => RagdollManager.Instance.GetActive(runner.OwnerId) != null));
    }

    [Fact]
    public void Bullets_find_the_parts_of_a_hidden_body()
    {
        room.Place(runner, Behind(-4), 90);
        Vector3 from = copy.Transform.Position + new Vector3(0, 1.2f, 6);
        // Shot while the house still hides the copy from the camera. The bullet comes from 6 m
        // behind it, where no house stands between.
        BoneId? hidden = Shoot();
        Assert.False(copy.Occlusion.IsVisible);
        using (room[0].Enter())
            eyes.Transform.SetPose(from, Rotations.FromAngles(0, 180));
        room.Play(runner, 0.1, new PlayerInput());
        Assert.True(copy.Occlusion.IsVisible);
        // Without this check two misses would be equal, null to null, and the test would pass.
        Assert.NotNull(hidden);
        Assert.Equal(Shoot(), hidden);

        BoneId? Shoot()
        {
            using World.Scope scope = room[0].Enter();
            var bullet = new HitParameters(10, 50, 10, new Damage { HeadDamage = 1, ChestAndArmsDamage = 1, StomachDamage = 1, LegsDamage = 1 });
            HitCastResult met = new HitCaster(room[0].Physics).CastHit(from, -Vector3.UnitZ, bullet, room.Own(0)!.HitController);
            return met.BodyHits.Count == 0 ? null : met.BodyHits[0].Hit.Bone;
        }
    }

    public void Dispose() => room.Dispose();

    static Vector3 Head(PlayerController player) => player.BipedMap!.RequireBone(BoneId.Head).Position;

    /// <summary>A place on the far side, so many metres beyond the house's corner.</summary>
    Vector3 Behind(float beyond) => new(house.Greatest.X + beyond, 0.05f, house.Greatest.Z + 1);

    /// <summary>The soldier stands 3 m before the camera, and the killer as far behind them.</summary>
    /// <param name="aside">Of the killer, in metres.</param>
    void LookAtKiller(float aside)
    {
        // In the open, so that a copy which isn't drawn was left out for the killer and not for a
        // house.
        room.Place(runner, Behind(2), 90);
        using World.Scope scope = room[0].Enter();
        var killer = new SceneObject("Killer");
        // With 3 m aside, the line from the camera to the killer passes the soldier 1.5 m to the
        // side, being halfway there; with 0 it goes right through them.
        killer.Transform.Position = copy.Transform.Position + new Vector3(aside, 0, 3);
        eyes.Transform.SetPose(copy.Transform.Position + new Vector3(0, 1.6f, -3), Quaternion.Identity);
        OcclusionControl.Instance.KeepClear(1, killer);
    }

    /// <summary>
    /// Clear means inside the picture, before the camera and with no occluder between; a corner
    /// outside the picture doesn't count as seen.
    /// </summary>
    bool IsClear(Vector3 corner) =>
        room.In(0, () => eyes.WorldToViewport(corner) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } && OcclusionControl.Instance.IsLineClear(corner));

    sealed class Notes : IOcclusionListener
    {
        public int Seen { get; private set; }

        public int Lost { get; private set; }

        public void OnOcclusionBecameVisible(ObjectOccludee occludee) => Seen++;

        public void OnOcclusionBecameInvisible(ObjectOccludee occludee) => Lost++;
    }
}
