/*
 * Checks the conventions for angles, the world pose an object derives from the parents above it,
 * and what a change of parent does to that pose. The expected vectors are worked out by hand and
 * compared through AssertNear, since float rotations rarely come out exact.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Objects;

public class TransformTests
{
    [Fact]
    public void Angles_turn_as_the_world_does()
    {
        // Yaw grows from +z towards +x, positive pitch looks down.
        AssertNear(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, 90)));
        AssertNear(-Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(90, 0)));
        AssertNear(new Vector3(30, -120, 10), Rotations.ToAngles(Rotations.FromAngles(30, -120, 10)));
        AssertNear(new Vector3(1, 2, 3) / new Vector3(1, 2, 3).Length(), Vector3.Transform(Vector3.UnitZ, Rotations.Look(new Vector3(1, 2, 3), Vector3.UnitY)));
        // The short way from 170 to -170 leads over 180, so the blend ends at 190, a full turn on
        // from -170.
        Assert.Equal(-170, Rotations.BlendDegrees(170, -170, 1) - 360, 0.001f);
    }

    [Fact]
    public void World_values_are_right_after_any_write_above()
    {
        using var test = new TestWorld();
        var root = new SceneObject("root");
        var arm = new SceneObject("arm", root);
        var hand = new SceneObject("hand", arm);
        arm.Transform.LocalPosition = new Vector3(0, 0, 2);
        hand.Transform.LocalPosition = new Vector3(0, 0, 1);
        AssertNear(new Vector3(0, 0, 3), hand.Transform.Position);

        // The position was read just before, so a world value kept from then would show up here as
        // (0, 0, 3).
        root.Transform.LocalRotation = Rotations.FromAngles(0, 90);
        AssertNear(new Vector3(3, 0, 0), hand.Transform.Position);

        root.Transform.LocalScale = new Vector3(2);
        hand.Transform.Position = new Vector3(10, 1, 0);
        AssertNear(new Vector3(10, 1, 0), hand.Transform.Position);
        AssertNear(new Vector3(10, 1, 0), Vector3.Transform(Vector3.Zero, hand.Transform.Matrix));
        // The root's turn takes local z to world x, so 10 along x is 10 / 2 = 5 along z, less the
        // arm's 2; the height of 1 is halved.
        AssertNear(new Vector3(0, 0.5f, 3), hand.Transform.LocalPosition);
    }

    [Theory]
    [InlineData(PoseChange.KeepWorld, 1, 0, 0)]
    [InlineData(PoseChange.KeepLocal, 1, 5, 0)]
    [InlineData(PoseChange.ResetLocal, 0, 5, 0)]
    public void A_new_parent_keeps_or_resets_the_pose(PoseChange change, float x, float y, float z)
    {
        using var test = new TestWorld();
        var parent = new SceneObject("parent");
        parent.Transform.Position = new Vector3(0, 5, 0);
        var item = new SceneObject("item");
        item.Transform.Position = new Vector3(1, 0, 0);

        item.SetParent(parent, change);

        AssertNear(new Vector3(x, y, z), item.Transform.Position);
        // The item is already below parent, so this would close a circle.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(item));
    }

    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"Expected {expected}, got {actual}.");
}
