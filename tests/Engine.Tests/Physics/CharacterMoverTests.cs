/*
 * Drives a CharacterMover over stairs, ramps and ledges, under low ceilings and against walls, and
 * checks where it ends up. Walker moves it frame by frame along a list of Legs, adds the fall and
 * notes the position at the end of each leg; where a test needs closer control, it calls Move
 * itself. Several tests repeat the same walk at each of the FrameRates, and some with meshes in
 * place of boxes, as the outcome must depend on neither.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class CharacterMoverTests
{
    const float Standing = 1.8f;
    const float Crouching = 1.2f;
    const float RunSpeed = 5;

    static readonly int[] FrameRates = [30, 60, 144];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_course_ends_at_the_same_points_at_every_frame_rate(bool ofMeshes)
    {
        // The first run is at 30 frames a second. The absolute checks read only this one; the loop
        // at the end ties all runs to the last, at 144, within 2 cm.
        List<Vector3>[] runs = [.. FrameRates.Select(rate => RunCourse(rate, ofMeshes))];

        // Where each leg must end; the other axes follow from speed and time.
        Assert.Equal(0.9f, runs[0][1].Y, 0.03f);    // up the stairs
        Assert.Equal(0, runs[0][2].Y, 0.03f);       // down the ramp
        Assert.Equal(1.2f, runs[0][3].Y, 0.03f);    // up the steeper one
        Assert.Equal(0, runs[0][4].Y, 0.03f);       // off the ledge
        Assert.InRange(runs[0][5].Z, 15.6f, 15.71f);  // standing, stopped by the low ceiling
        Assert.InRange(runs[0][6].Z, 16.5f, 18.5f);   // crouching, under it
        Assert.InRange(runs[0][8].Z, 21.6f, 21.7f);   // held by the thin wall
        Assert.True(runs[0][9].Z > 22.5f, $"slid along the wall and through its gap, not {runs[0][9]}");

        for (int leg = 0; leg < runs[0].Count; leg++)
        {
            foreach (List<Vector3> run in runs)
                Assert.True(Vector3.Distance(run[leg], runs[^1][leg]) < 0.02f, $"leg {leg}: {string.Join("  ", runs.Select(r => r[leg]))}");
        }
    }

    static List<Vector3> RunCourse(int frameRate, bool ofMeshes)
    {
        using var world = new SolidWorld(1f / frameRate);
        void Add(Vector3 least, Vector3 greatest) => AddTurned((least + greatest) / 2, greatest - least, Quaternion.Identity);
        void AddTurned(Vector3 center, Vector3 size, Quaternion rotation)
        {
            if (ofMeshes)
                world.Mesh(center, size, rotation);
            else
                world.Box(center, size, rotation);
        }

        void AddRamp(float fromZ, float fromY, float toZ, float toY)
        {
            var way = new Vector3(0, toY - fromY, toZ - fromZ);
            Quaternion rotation = Rotations.Look(way, Vector3.UnitY);
            Vector3 middle = new(0, (fromY + toY) / 2, (fromZ + toZ) / 2);
            // The box's centre lies half its thickness below the middle of the ramp, along its own
            // down, so that its upper side passes through both given heights.
            AddTurned(middle - Vector3.Transform(new Vector3(0, 0.25f, 0), rotation), new Vector3(6, 0.5f, way.Length()), rotation);
        }

        Add(new(-10, -2, -5), new(10, 0, 40));
        for (int i = 0; i < 5; i++)
            Add(new(-3, i * 0.18f, 3 + (i * 0.3f)), new(3, (i + 1) * 0.18f, 6));
        AddRamp(6, 0.9f, 7.6f, 0);
        AddRamp(9, 0, 10.4f, 1.2f);
        Add(new(-3, 0, 10.4f), new(3, 1.2f, 12.2f));
        // The underside at 1.4 stops someone 1.8 tall but lets one of 1.2 through.
        Add(new(-10, 1.4f, 16), new(10, 3, 19));
        // The wall is 5 cm thick and ends at x = 1, where the last leg gets past it by sliding
        // sideways.
        Add(new(-10, 0, 22), new(1, 3, 22.05f));

        // Each leg lasts a whole number of frames at every rate.
        Vector3 ahead = new(0, 0, RunSpeed);
        var player = new SceneObject("player");
        player.Transform.Position = new Vector3(0, 0.1f, 0);
        player.Add(new CharacterMover());
        // At 5 m/s the first legs end at z = 0, 5, 8.33, 10.83 and 15; the next is held by the
        // ceiling until the player crouches. The leg after the crouch asks for full height while
        // still under it, so standing up has to wait. The durations add up to the 8 seconds run
        // below.
        Walker walker = player.Add(new Walker(
            new(0.5f, default), new(1, ahead), new(4 / 6f, ahead), new(0.5f, ahead), new(5 / 6f, ahead), new(1, ahead),
            new(0.5f, ahead, Crouching), new(0.5f, ahead), new(1.5f, ahead), new(1, new Vector3(3, 0, 4))));
        world.Run(8);
        return walker.Ends;
    }

    [Fact]
    public void Standing_up_waits_for_room()
    {
        using var world = new SolidWorld();
        world.Box(new(0, -1, 0), new(20, 2, 20));
        world.Box(new(0, 2, 0), new(2, 1, 2));
        var player = new SceneObject("player");
        player.Transform.Position = new Vector3(0, 0.02f, 0);
        CharacterMover mover = player.Add(new CharacterMover { Height = Crouching, Center = new Vector3(0, Crouching / 2, 0) });
        mover.Move(new Vector3(0, -0.1f, 0));
        Assert.True(mover.IsGrounded);

        // The ceiling begins at 1.5, so the full 1.8 doesn't fit; the mover must neither rise into
        // it nor be pressed into the floor.
        mover.Height = Standing;
        mover.Center = new Vector3(0, Standing / 2, 0);
        mover.Move(new Vector3(0, -0.01f, 0));
        Assert.Equal(0, player.Transform.Position.Y, 0.02f);

        // 40 moves of 0.05 m bring it to x = 2, clear of the ceiling that ends at x = 1.
        for (int i = 0; i < 40; i++)
            mover.Move(new Vector3(0.05f, -0.01f, 0));
        // A ray at 1.7 passes over a crouching mover of 1.2, so a hit proves that it has stood up
        // since.
        Assert.True(world.World.Physics.CastRay(new(2, 1.7f, 3), -Vector3.UnitZ, 5, out RayHit hit));
        Assert.Same(mover, hit.Collider);
    }

    [Theory]
    [InlineData(0.34f, 44, true)]
    [InlineData(0.40f, 47, false)]
    public void Steps_and_slopes_have_a_limit(float step, float slope, bool passes)
    {
        foreach (int rate in FrameRates)
        {
            using var world = new SolidWorld(1f / rate);
            world.Box(new(0, -1, 0), new(20, 2, 40));
            world.Box(new(-5, step / 2, 5), new(4, step, 6));
            // Negative pitch looks up, so the upper side climbs towards +z at the given angle.
            world.Box(new(5, 0, 6), new(4, 8, 8), Rotations.FromAngles(-slope, 0));
            foreach (float x in (float[])[-5, 5])
            {
                var player = new SceneObject("player");
                player.Transform.Position = new Vector3(x, 0.1f, x < 0 ? 0 : -4);
                player.Add(new CharacterMover());
                Walker walker = player.Add(new Walker(new(0.5f, default), new(1, new Vector3(0, 0, RunSpeed))));
                world.Run(2);
                // The comparison goes both ways: whoever may pass must be above 0.2, and whoever
                // may not must not be.
                Assert.True(walker.Ends[1].Y > 0.2f == passes, $"{(x < 0 ? "step" : "slope")} at {rate} frames a second: {walker.Ends[1]}");
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_presses_against_a_wall_climbs_what_others_climb(bool ofMeshes)
    {
        const float wallX = 1;
        foreach (int rate in FrameRates)
        {
            foreach (float step in (float[])[0.15f, 0.2f, 0.34f, 0.4f])
            {
                using var world = new SolidWorld(1f / rate);
                void Add(Vector3 least, Vector3 greatest)
                {
                    if (ofMeshes)
                        world.Mesh((least + greatest) / 2, greatest - least, Quaternion.Identity);
                    else
                        world.Box((least + greatest) / 2, greatest - least, Quaternion.Identity);
                }

                Add(new(-5, -2, -5), new(5, 0, 20));
                Add(new(wallX, 0, -5), new(wallX + 0.1f, 6, 20));
                for (int i = 0; i < 6; i++)
                    Add(new(-5, i * step, 2 + (i * 0.35f)), new(wallX, (i + 1) * step, 20));
                foreach (float lean in (float[])[6, 17, 40, 60])
                {
                    // The lean is measured from straight ahead towards the wall: at 60 degrees,
                    // 4.33 m/s press against it and 2.5 lead up the steps.
                    var (aside, ahead) = MathF.SinCos(float.DegreesToRadians(lean));
                    var player = new SceneObject("player");
                    player.Transform.Position = new Vector3(0.6f, 0.1f, 0);
                    player.Add(new CharacterMover());
                    Vector3 velocity = new Vector3(aside, 0, ahead) * RunSpeed;
                    Walker walker = player.Add(new Walker(new(0.5f, default), new(1.5f, velocity)));
                    world.Run(2.2f);

                    Vector3 end = walker.Ends[1];
                    string what = $"steps of {step} m, {lean} degrees, {rate} frames a second: {end}";
                    Assert.True(end.X < wallX - 0.3f, what);
                    // Passable steps must have taken it onto the second at least, with 1.9 leaving
                    // some slack, while steps of 0.4 m must leave it on the floor before the
                    // first, which begins at z = 2.
                    Assert.True(step < 0.35f ? end.Y > 1.9f * step && end.Z > 2.3f : end is { Y: < 0.05f, Z: < 2 }, what);
                    Assert.True(end.Z < (velocity.Z * 1.5f) + 0.01f, $"faster than it can run: {what}");
                    // Out of the way of the next one, who starts at the same place.
                    player.Active = false;
                }
            }
        }
    }

    [Fact]
    public void Nobody_gets_through_a_wall()
    {
        // A fixed seed gives the same boxes and turns in every run, as long as the order of the
        // draws stays the same.
        var random = new Random(5);
        using var world = new SolidWorld(1f / 30);
        world.Box(new(0, -1, 0), new(12, 2, 12));
        foreach (float side in (float[])[-1, 1])
        {
            world.Box(new(side * 5, 10, 0), new(0.05f, 20, 10.1f));
            world.Box(new(0, 10, side * 5), new(10.1f, 20, 0.05f));
        }

        for (int i = 0; i < 30; i++)
            world.Box(new(random.Next(-4, 5), 0.5f, random.Next(-4, 5)), new(0.9f, 1 + i % 3, 0.4f), Rotations.FromAngles(i % 4 * 20, random.Next(360)));

        // They all stay, and each begins inside the ones that are still there.
        for (int walker = 0; walker < 20; walker++)
        {
            var player = new SceneObject("player");
            player.Transform.Position = new Vector3(4.6f, 4, 0);
            CharacterMover mover = player.Add(new CharacterMover());
            // The first makes 600 / 30 = 20 m in a single move, twice the width of the room, so
            // looking only at where it arrives would miss the wall.
            float speed = walker == 0 ? 600 : 12;
            Vector3 direction = default;
            for (int frame = 0; frame < 600; frame++)
            {
                if (frame % 20 == 0)
                    direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, random.Next(360)));
                mover.Move(((direction * speed) + new Vector3(0, frame % 50 < 10 ? 5 : -6, 0)) / 30);
                Vector3 at = player.Transform.Position;
                Assert.True(MathF.Abs(at.X) < 5 && MathF.Abs(at.Z) < 5 && at.Y > -0.01f, $"walker {walker}, frame {frame}: {at}");
            }

            player.Transform.Position = new Vector3(4.6f, 4, 0);
        }
    }

    readonly record struct Leg(float Seconds, Vector3 Velocity, float Height = Standing);

    /// <summary>Walks and falls like a player, one leg after the other.</summary>
    sealed class Walker(params Leg[] legs) : Component
    {
        CharacterMover mover = null!;
        double time;

        public List<Vector3> Ends { get; } = [];

        public override void Start() => mover = Require<CharacterMover>();

        public override void Update(float seconds)
        {
            if (Ends.Count == legs.Length)
                return;
            // The number of noted ends is also the index of the current leg.
            Leg leg = legs[Ends.Count];
            mover.Height = leg.Height;
            mover.Center = new Vector3(0, leg.Height / 2, 0);
            float fallSpeed = mover.IsGrounded ? 0 : Math.Max(0, -mover.Velocity.Y);
            // Gravity of 10 is added to the fall speed before the move, hence 10 * seconds *
            // seconds. On the ground this alone remains, 0.011 m at 30 frames a second, and keeps
            // the mover pressed down.
            mover.Move((leg.Velocity * seconds) - new Vector3(0, (fallSpeed * seconds) + (10 * seconds * seconds), 0));
            time += seconds;
            // Half a frame of tolerance keeps rounding in the sum from adding a frame to the leg.
            if (time < leg.Seconds - (seconds / 2))
                return;
            time = 0;
            Ends.Add(mover.Transform.Position);
        }
    }
}
