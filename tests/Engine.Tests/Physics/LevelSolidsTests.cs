/*
 * Sends twelve runners, one after another, through each of three levels and checks that none
 * leaves it or gets stuck. A ray first proves that the start lies over the expected surface. After
 * that only CharacterMover.Move moves a runner, since the world itself is not stepped here. One
 * seeded random source serves them in turn, so the draws of one runner shape the course of the
 * next.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>The colliders of a real level, in the game's own simulation.</summary>
public sealed class LevelSolidsTests
{
    [Theory]
    [InlineData("square", "Concrete", 9.5f, -31.2f, 25, 33)]
    [InlineData("village", "Ground", 15, 32.5f, 24, 35)]
    [InlineData("observatory", "Ground", 0, 32.8f, 24, 35)]
    public void Whoever_runs_about_in_a_level_gets_about_and_stays_in_it(string level, string surface, float startX, float startZ, float halfWidth, float halfDepth)
    {
        using var world = new SolidWorld(1f / 30);
        new SceneObject(level).Add(new LevelCollider { Solids = Quorvane.Engine.Assets.Load<LevelSolids>($"levels/{level}/colliders.glb") });
        Physics physics = world.World.Physics;
        // Runners stay in the world after their turn, so a later one could otherwise be blocked by
        // those before it.
        physics.SetLayersMeet(1, 1, false);
        Assert.True(physics.CastRay(new(startX, 2, startZ), -Vector3.UnitY, 5, out RayHit ground));
        Assert.Equal(surface, ground.Surface);

        var random = new WorldRandom(9);
        float farthest = 0;
        for (int runner = 0; runner < 12; runner++)
        {
            var player = new SceneObject("runner") { Layer = 1 };
            player.Transform.Position = new Vector3(startX, 0.1f, startZ);
            CharacterMover mover = player.Add(new CharacterMover());
            float yaw = 0;
            float fall = 0;
            int stuck = 0;
            for (int frame = 0; frame < 1500; frame++)
            {
                Vector3 before = player.Transform.Position;
                // The downward speed: a jump sets it to -5 and each frame in the air adds 1/3, so
                // the runner begins to sink after 15 frames.
                fall = mover.IsGrounded ? (random.Chance(0.02f) ? -5 : 0) : fall + (10 / 30f);
                mover.Move((Vector3.Transform(new Vector3(0, 0, 5), Rotations.FromAngles(0, yaw)) - new Vector3(0, fall, 0)) / 30);
                Vector3 at = player.Transform.Position;
                if (Vector3.Distance(before, at) < 0.05f || random.Chance(0.01f))
                    yaw = random.Range(0f, 360f);

                // Only frames in a row count: 60 of them with less than 1 cm of way, 2 seconds,
                // fail the test.
                stuck = Vector3.Distance(before, at) < 0.01f ? stuck + 1 : 0;
                bool isInside = MathF.Abs(at.X) < halfWidth + 0.5f && MathF.Abs(at.Z) < halfDepth + 0.5f && at.Y is > -0.1f and < 12;
                Assert.True(isInside && stuck < 60, $"runner {runner}, frame {frame}: from {before} to {at}");
                farthest = Math.Max(farthest, MathF.Abs(at.Z - startZ));
            }
        }

        // Nobody finds through bent lanes by chance, but past the first corners.
        Assert.InRange(farthest, 20, halfDepth * 2);
    }
}
