/*
 * Builds a ragdoll on a soldier's skeleton from a data file, drops it and checks that it holds
 * together and falls asleep. The limbs get their colliders, bodies and joints in the pose the data
 * names, and stay kinematic until the tested pose and the start position are set. From then on the
 * simulation moves the bones, while the test measures how far each joint opens in each frame.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>The ragdoll's data and a soldier's bones in the game's own simulation.</summary>
public sealed class RagdollTests
{
    sealed record Ragdoll
    {
        public required string Pose { get; init; }

        public required Limb[] Bodies { get; init; }
    }

    sealed record Limb
    {
        public required string Bone { get; init; }

        /// <summary>
        /// Read only for a limb with a Joint, and then it must name a bone that stands earlier in
        /// Bodies.
        /// </summary>
        public string? Parent { get; init; }

        public float Mass { get; init; }

        public Limits? Joint { get; init; }

        public required string Shape { get; init; }

        public Vector3 Center { get; init; }

        public Vector3 Size { get; init; }

        public int Direction { get; init; }

        public float Radius { get; init; }

        public float Height { get; init; }
    }

    sealed record Limits
    {
        public float Swing { get; init; }

        public float SideSwing { get; init; }

        public float LeastTwist { get; init; }

        public float GreatestTwist { get; init; }
    }

    [Theory]
    [InlineData("idle", 0, 0, 0)]
    [InlineData("crouch", 2, 1, 3)]
    [InlineData("fall", -4, 3, 2)]
    public void A_fallen_soldier_holds_together_and_comes_to_rest(string pose, float x, float y, float z)
    {
        using var world = new SolidWorld();
        world.Box(new(0, -2, 0), new(60, 4, 60));
        world.Box(new(0.8f, 0.2f, 0.3f), new(0.8f, 0.4f, 1.2f), Rotations.FromAngles(0, 30));
        Model model = Quorvane.Engine.Assets.Load<Model>("models/characters/ct_trooper.glb");
        Model clips = Quorvane.Engine.Assets.Load<Model>("models/characters/clips.glb");
        Ragdoll data = DataFile.Read<Ragdoll>("models/characters/ragdoll.json");
        SceneObject soldier = model.Place("soldier");
        // The joints are made in this pose, the one the data names, and not in the pose the
        // soldier falls in.
        clips.Clips[data.Pose].Pose(soldier);

        var bodies = new Dictionary<string, RigidBody>();
        var joints = new List<(RigidBody Body, RigidBody Parent, Vector3 Place)>();
        foreach (Limb limb in data.Bodies)
        {
            SceneObject bone = soldier.FindBelow(limb.Bone)!;
            // "Box" is the only shape told apart; with another word the limb becomes a capsule and
            // its Size is ignored.
            bone.Add<Collider>(limb.Shape == "Box"
                ? new BoxCollider { Center = limb.Center, Size = limb.Size }
                : new CapsuleCollider { Center = limb.Center, Axis = (CapsuleAxis)limb.Direction, Radius = limb.Radius, Height = limb.Height });
            RigidBody body = bone.Add(new RigidBody { Mass = limb.Mass, IsKinematic = true });
            bodies.Add(limb.Bone, body);
            // A limb without limits hangs on nothing and gets only its collider and body.
            if (limb.Joint is not { } limits)
                continue;
            // Looks among the bodies made so far, so a parent listed after its child would throw
            // here.
            RigidBody parent = bodies[limb.Parent!];
            bone.Add(new Joint
            {
                ConnectedBody = parent, Swing = limits.Swing, SideSwing = limits.SideSwing, LeastTwist = limits.LeastTwist, GreatestTwist = limits.GreatestTwist,
            });
            // Keeps the child's origin in the parent's space; carried along by the parent, it
            // shows later where the child should be.
            joints.Add((body, parent, parent.Transform.InversePoint(bone.Transform.Position)));
        }

        clips.Clips[pose].Pose(soldier);
        soldier.Transform.Position = new Vector3(0, 0.3f, 0);
        foreach (RigidBody body in bodies.Values)
        {
            // The bodies are released only after all bones have their pose, and take their speed
            // once they are free to move.
            body.IsKinematic = false;
            body.Velocity = new Vector3(x, y, z);
        }

        bodies["Spine2"].AddImpulse(new Vector3(0, 20, -60));
        int frame = 0;
        float worstGap = 0;
        // Ends as soon as all bodies sleep, or after 600 frames, which are 10 seconds.
        while (frame < 600 && !bodies.Values.All(b => b.IsAsleep))
        {
            world.Run(1 / 60.0);
            frame++;
            foreach (var (body, parent, place) in joints)
                worstGap = Math.Max(worstGap, Vector3.Distance(parent.Transform.Point(place), body.Transform.Position));
        }

        Assert.True(frame < 600, "it never rests");
        Assert.True(worstGap < 0.05f, $"a joint opens by {worstGap} m");
        Assert.All(bodies, limb => Assert.InRange(limb.Value.Transform.Position.Y, -0.02f, 1));
    }
}
