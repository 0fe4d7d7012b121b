/*
 * Lets bodies fall, glide and hang together in a small world and checks where they end up. Each
 * test builds its own SolidWorld, adds colliders and bodies, and runs it for a time or until
 * everything sleeps. Ear gathers the contacts of the dropped object, so that its first impact can
 * be checked after it has come to rest. The last test runs the same pile in several worlds at once
 * and demands equal results.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class RigidBodyTests
{
    /// <summary>
    /// One case falls 20 m from rest; the other starts at 30 m/s just above the ground and covers
    /// half a metre per frame.
    /// </summary>
    [Theory]
    [InlineData(0, 20)]
    [InlineData(30, 1)]
    public void A_drop_comes_to_rest_on_thick_ground(float speed, float height)
    {
        using var world = new SolidWorld();
        world.Box(new(0, -2, 0), new(60, 4, 60), name: "ground");
        var drop = new SceneObject("drop");
        drop.Transform.SetPose(new Vector3(0, height, 0), Rotations.FromAngles(30, 40, 50));

        // The shape lies beside the object's origin, as a weapon's does beside its grip.
        drop.Add(new BoxCollider { Size = new(0.15f, 0.2f, 0.8f), Center = new(0, 0, 0.3f) });
        drop.Add(new CapsuleCollider { Radius = 2, Height = 4, IsTrigger = true });   // who comes near may take it: that has no weight
        RigidBody body = drop.Add(new RigidBody { Mass = 3 });
        Ear ear = drop.Add<Ear>();
        body.Velocity = new Vector3(speed / 3, -speed, 0);

        for (int i = 0; i < 600 && !body.IsAsleep; i++)
            world.Run(1 / 60.0);

        Assert.True(body.IsAsleep);
        Vector3 middle = drop.Transform.Point(new Vector3(0, 0, 0.3f));
        // Lying on a long side, the middle is 0.075 or 0.1 above the ground; standing on its end
        // it would be at 0.4 and fail.
        Assert.InRange(middle.Y, 0.06f, 0.11f);
        Contact first = ear.Contacts[0];
        Assert.Equal("ground", first.Other.Owner.Name);
        // The least speed follows from v² = v0² + 2gh with 1 m of height and 1 m/s of slack: 18.3
        // for the fall from 20 m, 29 for the fast one. It is positive although the drop falls, so
        // it is the ground's speed as seen from the drop.
        Assert.InRange(first.RelativeVelocity.Y, MathF.Sqrt((speed * speed) + (19.6f * (height - 1))) - 1, 32);
        Assert.Equal(0, first.Point.Y, 0.5f);
    }

    [Fact]
    public void A_body_obeys_its_switches()
    {
        using var world = new SolidWorld();
        world.Box(new(0, -2, 0), new(60, 4, 60));
        var ball = new SceneObject("ball");
        ball.Transform.Position = new Vector3(0, 3, 0);
        ball.Add(new CapsuleCollider { Radius = 0.25f, Height = 0.5f });
        RigidBody body = ball.Add(new RigidBody { IsKinematic = true });
        // Looks through the ball's current place from 2 m in front, so it follows the ball
        // wherever it goes.
        bool IsHit() => world.World.Physics.CastRay(ball.Transform.Position + new Vector3(0, 0, -2), Vector3.UnitZ, 4, out _);

        // A kinematic body must ignore the impulse, and must not save it up either: the way of 1 m
        // checked further down has room only for the second impulse.
        body.AddImpulse(new Vector3(5, 0, 0));
        world.Run(0.5);
        Assert.Equal(new Vector3(0, 3, 0), ball.Transform.Position);
        Assert.True(IsHit());

        body.IsKinematic = false;
        // Without gravity the height has to stay at 3, so the way in X shows the impulse alone.
        body.UsesGravity = false;
        body.AddImpulse(new Vector3(2, 0, 0));
        world.Run(0.5);
        Assert.Equal(1, ball.Transform.Position.X, 0.05f);
        Assert.Equal(3, ball.Transform.Position.Y, 0.01f);
        Assert.True(IsHit());

        ball.Transform.Position = new Vector3(0, 2, 0);   // moving the object takes the body along
        body.Velocity = default;
        body.UsesGravity = true;
        // Takes the body out of ray casts at once, before the next step, and out of the way of the
        // ground.
        body.Collides = false;
        Assert.False(IsHit());
        world.Run(2);
        Assert.True(ball.Transform.Position.Y < -5, "it falls through the ground");

        ball.Transform.Position = new Vector3(0, 2, 0);
        // The fall has left the body with a high downward speed, which setting the position
        // doesn't take away.
        body.Velocity = default;
        body.Collides = true;
        world.Run(3);
        // With a height of twice its radius the capsule is a ball, and rests with its middle one
        // radius above the ground.
        Assert.Equal(0.25f, ball.Transform.Position.Y, 0.03f);
    }

    [Fact]
    public void A_body_glides_evenly_between_the_steps()
    {
        using var world = new SolidWorld(1f / 144);
        var ball = new SceneObject("ball");
        ball.Add(new BoxCollider());
        RigidBody body = ball.Add(new RigidBody { UsesGravity = false });
        // At 144 frames a second this makes exactly 0.01 m per frame.
        body.Velocity = new Vector3(1.44f, 0, 0);
        world.Run(0.1);
        for (int frame = 0; frame < 100; frame++)
        {
            float before = ball.Transform.Position.X;
            world.Run(1 / 144.0);
            // Each frame has to show its own share of the way. A position that changed only in
            // physics steps longer than a frame would stand still in some frames and jump in
            // others.
            Assert.Equal(0.01f, ball.Transform.Position.X - before, 0.0005f);
        }
    }

    [Fact]
    public void Joined_limbs_hold_together_within_their_limits_and_come_to_rest()
    {
        using var world = new SolidWorld();
        world.Box(new(0, -2, 0), new(60, 4, 60));
        var limbs = new List<RigidBody>();
        var root = new SceneObject("doll");
        SceneObject parent = root;
        for (int i = 0; i < 4; i++)
        {
            var limb = new SceneObject($"limb {i}", parent);
            limb.Transform.LocalPosition = new Vector3(i == 0 ? 0 : 0.4f, 0, 0);
            // The capsule reaches from 0.02 to 0.38 along the limb, which leaves a gap of 0.04 to
            // the next one, whose origin is at 0.4.
            limb.Add(new CapsuleCollider { Radius = 0.06f, Height = 0.36f, Axis = CapsuleAxis.X, Center = new(0.2f, 0, 0) });
            RigidBody body = limb.Add(new RigidBody { Mass = 3, IsKinematic = true });
            // The new body joins the list only after this, so the last entry is still the limb
            // before it.
            if (i > 0)
                limb.Add(new Joint { ConnectedBody = limbs[^1], Axis = Vector3.UnitX, SwingAxis = Vector3.UnitY, Swing = 30, SideSwing = 30 });
            limbs.Add(body);
            parent = limb;
        }

        // Posed after it was joined, as a ragdoll takes the pose of the fallen player.
        root.Transform.SetPose(new Vector3(0, 2, 0), Rotations.FromAngles(20, 30, 70));
        // The bodies are still kinematic here and have time to follow the new pose before they are
        // let go.
        world.Run(0.1);
        foreach (RigidBody limb in limbs)
        {
            limb.IsKinematic = false;
            limb.Velocity = new Vector3(1, 0, 2);
        }

        limbs[3].AddImpulse(new Vector3(0, 5, 9));
        for (int frame = 0; frame < 900 && !limbs.TrueForAll(l => l.IsAsleep); frame++)
        {
            world.Run(1 / 60.0);
            for (int i = 1; i < limbs.Count; i++)
            {
                // The far end of the limb before, where this limb's origin was placed; the
                // distance between the two is how far the joint has opened.
                Vector3 end = limbs[i - 1].Transform.Point(new Vector3(0.4f, 0, 0));
                Assert.True(Vector3.Distance(end, limbs[i].Transform.Position) < 0.06f, $"limb {i} tore off in frame {frame}");
            }
        }

        Assert.True(limbs.TrueForAll(l => l.IsAsleep), "it never rests");
        for (int i = 1; i < limbs.Count; i++)
        {
            // The limbs run along their X axes, so the angle between the Right vectors is the
            // bend. It may exceed the limit of 30 by less than 5 degrees.
            float bend = float.RadiansToDegrees(MathF.Acos(Vector3.Dot(limbs[i - 1].Transform.Right, limbs[i].Transform.Right)));
            Assert.True(bend < 35, $"joint {i} bends by {bend} degrees");
            Assert.InRange(limbs[i].Transform.Position.Y, 0.03f, 0.5f);
        }
    }

    /// <summary>Also while other worlds fall on other threads: nothing is shared.</summary>
    [Fact]
    public async Task The_same_fall_ends_the_same()
    {
        // Drops twelve turned boxes, each a little aside of the one below, and returns the end of
        // the topmost. It started highest, and differences in the collisions below can add up in
        // it.
        Vector3 Fall()
        {
            using var world = new SolidWorld();
            world.Box(new(0, -2, 0), new(60, 4, 60));
            SceneObject item = null!;
            for (int i = 0; i < 12; i++)
            {
                item = new SceneObject($"{i}");
                item.Transform.SetPose(new Vector3(i * 0.02f, 1 + (i * 0.6f), 0), Rotations.FromAngles(i * 10, i * 20));
                item.Add(new BoxCollider { Size = new(0.5f, 0.3f, 0.4f) });
                item.Add(new RigidBody());
            }

            world.Run(3);
            return item.Transform.Position;
        }

        Vector3[] ends = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Task.Run(Fall)));
        // Compares without tolerance: four falls on pool threads and one after them must agree
        // exactly to leave a single value.
        Assert.Single(ends.Append(Fall()).Distinct());
    }

    /// <summary>
    /// Keeps contacts in the order they are reported, so the first entry is the first impact.
    /// </summary>
    internal sealed class Ear : Component
    {
        public List<Contact> Contacts { get; } = [];

        public override void OnContact(in Contact contact) => Contacts.Add(contact);
    }
}
