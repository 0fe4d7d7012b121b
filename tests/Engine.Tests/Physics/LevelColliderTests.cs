/*
 * Lets a body fall, slide and fall again on a LevelCollider, and measures what a second world with
 * the same LevelSolids allocates. Ground builds the same floor of 400 tiles from boxes or from
 * meshes, so both kinds must carry a body alike. Its surface is at 0 within the level object,
 * whose position then sets the real height.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>Levels are shared by all worlds; bodies, triggers and rays must not notice.</summary>
public sealed class LevelColliderTests
{
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(true, 60)]
    [InlineData(false, 60)]
    public void A_body_lands_on_a_level_slides_on_and_hears_of_it(bool ofMeshes, float speed)
    {
        using var world = new SolidWorld();
        LevelSolids solids = Ground(ofMeshes);
        var level = new SceneObject("level") { Layer = 3 };
        level.Transform.Position = new Vector3(0, 5, 0);
        LevelCollider ground = level.Add(new LevelCollider { Solids = solids });
        var drop = new SceneObject("drop");
        drop.Transform.Position = new Vector3(-15, 12, 0);
        drop.Add(new BoxCollider { Size = new Vector3(0.4f) });
        // At 60 m/s the cube covers about 1 m in a 60th of a second, as much as a tile is thick,
        // so it could pass between two steps if only its places at each step were tested.
        RigidBody body = drop.Add(new RigidBody { Mass = 3, Friction = 0.1f, IsContinuous = true });
        body.Velocity = new Vector3(0, -speed, 0);
        RigidBodyTests.Ear ear = drop.Add<RigidBodyTests.Ear>();

        world.Run(3);
        Assert.Equal(5.2f, drop.Transform.Position.Y, 0.03f);
        Assert.Same(ground, ear.Contacts[0].Other);

        // From x = -15 to beyond -10 it crosses the seams at -14 and -12, and its height must stay
        // the same.
        body.Velocity = new Vector3(9, 0, 0);
        world.Run(2);
        Assert.Equal(5.2f, drop.Transform.Position.Y, 0.03f);
        Assert.True(drop.Transform.Position.X > -10, "it slides over more of the level than it fell on");

        level.Transform.Position = new Vector3(0, 2, 0);
        // The push of 1 / 3 m/s sets the resting body in motion after the ground has sunk beneath
        // it.
        body.AddImpulse(Vector3.UnitY);
        world.Run(3);
        Assert.Equal(2.2f, drop.Transform.Position.Y, 0.03f);

        ground.Enabled = false;
        body.AddImpulse(Vector3.UnitY);
        world.Run(1);
        Assert.True(drop.Transform.Position.Y < 0, "without the level it falls on");
    }

    [Fact]
    public void Another_world_with_the_same_level_costs_next_to_nothing()
    {
        LevelSolids solids = Ground(ofMeshes: false);
        using var first = new SolidWorld();
        // Whatever the solids need built once is built here, so the result is dropped.
        Cost(first);
        using var second = new SolidWorld();
        Assert.InRange(Cost(second), 0, 20_000);   // bytes; the level's 400 boxes take 400 kB

        long Cost(SolidWorld world)
        {
            using World.Scope scope = world.World.Enter();
            Physics physics = world.World.Physics;
            long before = GC.GetAllocatedBytesForCurrentThread();
            new SceneObject("level").Add(new LevelCollider { Solids = solids });
            // Within the measured span, so work put off until the first query counts, too.
            Assert.True(physics.CastRay(new Vector3(0.5f, 3, 0.5f), -Vector3.UnitY, 10, out _));
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>Tiles of 2 m whose upper side is at 0.</summary>
    static LevelSolids Ground(bool ofMeshes)
    {
        var boxes = new List<LevelBox>();
        var meshes = new List<LevelMesh>();
        var size = new Vector3(2, 1, 2);
        for (int i = 0; i < 400; i++)
        {
            // Centres run from -19 to 19 both ways, so the tiles cover -20 to 20 without gaps.
            var center = new Vector3(((i % 20) * 2) - 19, -0.5f, (i / 20 * 2) - 19);
            if (ofMeshes)
                meshes.Add(new LevelMesh(new CollisionMesh([.. Solids.Box(size).Corners.ToArray().Select(c => center + c)], Solids.BoxTriangles), "Wood"));
            else
                boxes.Add(new LevelBox(center, size, Quaternion.Identity, "Wood"));
        }

        return new LevelSolids(boxes, meshes);
    }
}
