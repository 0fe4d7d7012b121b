/*
 * Checks the ray, sphere and line casts of the physics against results that can be worked out by
 * hand or by simple arithmetic. One test fires random rays at 200 random boxes and compares each
 * hit with WayTo, which tries the boxes one by one. The others use a few boxes in a row along Z,
 * change them between casts or look at the order and length of the hits. All casts go straight to
 * the physics without a step of the world in between.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class RayTests
{
    readonly record struct Solid(Vector3 Center, Vector3 Size, Quaternion Rotation, int Layer);

    /// <summary>The same boxes as components, as boxes of a level and as meshes: every ray must end where arithmetic says.</summary>
    [Theory]
    [InlineData("components")]
    [InlineData("level boxes")]
    [InlineData("level meshes")]
    public void Rays_end_where_brute_force_finds_the_nearest_box(string kind)
    {
        // The fixed seed gives each of the three kinds the same boxes and the same rays, since
        // building the world draws no numbers.
        var random = new WorldRandom(3);
        var solids = new Solid[200];
        for (int i = 0; i < solids.Length; i++)
        {
            Vector3 size = new(random.Range(0.2f, 3), random.Range(0.2f, 3), random.Range(0.2f, 3));
            solids[i] = new Solid(random.InSphere() * 15, size, Rotations.FromAngles(random.Range(-80f, 80f), random.Range(0f, 360f)), random.Range(0, 3));
        }

        using var world = new SolidWorld();
        if (kind == "components")
        {
            foreach (Solid solid in solids)
                world.Box(solid.Center, solid.Size, solid.Rotation, solid.Layer);
        }
        else
        {
            var boxes = new List<LevelBox>();
            var meshes = new List<LevelMesh>();
            foreach (Solid solid in solids)
            {
                if (kind == "level boxes")
                {
                    boxes.Add(new LevelBox(solid.Center, solid.Size, solid.Rotation, "Wood", solid.Layer));
                    continue;
                }

                // A LevelMesh is given no pose here, so the corners are turned and moved into
                // place beforehand.
                Vector3[] corners = [.. Solids.Box(solid.Size).Corners.ToArray().Select(c => solid.Center + Vector3.Transform(c, solid.Rotation))];
                meshes.Add(new LevelMesh(new CollisionMesh(corners, Solids.BoxTriangles), "Wood", solid.Layer));
            }

            new SceneObject("level").Add(new LevelCollider { Solids = new LevelSolids(boxes, meshes) });
        }

        for (int i = 0; i < 2000; i++)
        {
            Vector3 origin = random.InSphere() * 20;
            Vector3 direction = random.Direction();
            int layers = random.Range(1, 8);
            // Only boxes whose layer bit is in the mask count, and the appended 30 stands for a
            // miss: with no box nearer, Min gives 30 and no hit is expected.
            float expected = solids.Where(s => (layers & (1 << s.Layer)) != 0).Select(s => WayTo(s, origin, direction)).Append(30).Min();
            // The direction goes in at three times its length, while the expected way is measured
            // along the original one. Both agree only if the length of a direction affects neither
            // reach nor distance.
            bool hit = world.World.Physics.CastRay(origin, direction * 3, 30, out RayHit found, layers);
            Assert.Equal(expected < 30, hit);
            if (!hit)
                continue;
            Assert.Equal(expected, found.Distance, 2e-3f);
            Assert.True(Vector3.Distance(origin + (direction * expected), found.Point) < 5e-3f);
            // The normal must point back towards the side the ray comes from.
            Assert.True(Vector3.Dot(found.Normal, direction) < 0);
            Assert.True((layers & (1 << found.Layer)) != 0);
        }
    }

    [Fact]
    public void Every_change_holds_for_the_next_ray()
    {
        using var world = new SolidWorld();
        BoxCollider near = world.Box(new(0, 0, 5), Vector3.One, name: "near");
        BoxCollider far = world.Box(new(0, 0, 10), Vector3.One, name: "far", layer: 3);
        // Names the nearest object on the Z axis within 20, or gives null. Each call casts anew,
        // so it shows whether the change just before it already counts.
        string? Hit(int layers = Physics.AllLayers, bool triggers = false) =>
            world.World.Physics.CastRay(Vector3.Zero, Vector3.UnitZ, 20, out RayHit hit, layers, triggers) ? hit.Object.Name : null;

        Assert.Equal("near", Hit());
        near.Enabled = false;
        Assert.Equal("far", Hit());
        near.Enabled = true;
        Assert.Equal("near", Hit());
        // The box now spans 1.5 to 2.5 in X, and the ray at 0 passes it.
        near.Transform.Position += new Vector3(2, 0, 0);
        Assert.Equal("far", Hit());
        // Five wide around X = 2 it spans -0.5 to 4.5, so it is back in the way without having
        // moved.
        near.Size = new Vector3(5, 1, 1);
        Assert.Equal("near", Hit());
        near.IsTrigger = true;
        Assert.Equal("far", Hit());
        Assert.Equal("near", Hit(triggers: true));
        // The mask below asks for the layer the box has just left, so finding it there would show
        // a stale layer.
        far.Owner.Layer = 4;
        Assert.Null(Hit(layers: 1 << 3));
        near.IsTrigger = false;
        near.Owner.Active = false;
        Assert.Equal("far", Hit());
        world.World.Destroy(far.Owner);
        Assert.Null(Hit());
        near.Owner.Active = true;
        Assert.Equal("near", Hit());
    }

    [Fact]
    public void Casts_report_surfaces_in_order_and_leave_out_what_is_around_their_origin()
    {
        using var world = new SolidWorld();
        // The boxes stand at Z = 0, 3, 6, 9 and 12, and the casts from zero begin inside the
        // first.
        for (int i = 0; i < 5; i++)
            world.Box(new(0, 0, i * 3), Vector3.One, name: $"{i}").Surface = $"surface {i}";

        Physics physics = world.World.Physics;
        Span<RayHit> hits = new RayHit[3];
        // Four boxes lie ahead, but the span has room for three and must get the nearest ones.
        Assert.Equal(3, physics.CastRayThrough(Vector3.Zero, Vector3.UnitZ, 50, hits));
        Assert.Equal(["surface 1", "surface 2", "surface 3"], hits.ToArray().Select(h => h.Surface));
        // The fronts lie at 2.5, 5.5 and 8.5, so a reach of 7 takes in two.
        Assert.Equal(2, physics.CastRayThrough(Vector3.Zero, Vector3.UnitZ, 7, hits));

        // The ball touches the front at 2.5 when its middle is one radius short of it, at 2.25.
        Assert.True(physics.CastSphere(Vector3.Zero, 0.25f, Vector3.UnitZ, 50, out RayHit ball));
        Assert.Equal(2.25f, ball.Distance, 1e-3f);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, ball.Normal) < 1e-3f);
        // The line runs through the gap and ends 0.1 before the next box. The ray after it has no
        // direction and must report a miss.
        Assert.False(physics.CastLine(new(0, 0, 1), new(0, 0, 2.4f), out _));
        Assert.False(physics.CastRay(new(0, 0, 1), Vector3.Zero, 50, out _));
    }

    /// <summary>
    /// Gives the way to where the ray enters the box, or infinity if it misses, if the box lies
    /// behind or if the origin is inside. The ray is turned into the box's own space, where each
    /// axis gives a stretch between two planes; the box is hit where all three overlap. For a unit
    /// box at Z = 5 and a ray from zero along Z, that is 4.5 to 5.5, and 4.5 is returned.
    /// </summary>
    static float WayTo(Solid solid, Vector3 origin, Vector3 direction)
    {
        Quaternion back = Quaternion.Conjugate(solid.Rotation);
        Vector3 from = Vector3.Transform(origin - solid.Center, back);
        Vector3 along = Vector3.Transform(direction, back);
        float enter = float.NegativeInfinity;
        float leave = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            // On an axis the ray doesn't move along, the division gives minus and plus infinity
            // while the origin is between the planes, which leaves the stretch as it is.
            float a = ((-solid.Size[axis] / 2) - from[axis]) / along[axis];
            float b = ((solid.Size[axis] / 2) - from[axis]) / along[axis];
            enter = Math.Max(enter, Math.Min(a, b));
            leave = Math.Min(leave, Math.Max(a, b));
        }

        return enter > leave || enter < 0 ? float.PositiveInfinity : enter;
    }
}
