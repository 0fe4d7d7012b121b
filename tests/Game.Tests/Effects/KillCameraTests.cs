using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class KillCameraTests
{
    /// <summary>The own view has sunk and turned, in seconds.</summary>
    const float Turned = 0.52f;

    /// <summary>
    /// From one picture to the next the view turned by half a circle, and nobody knew any more where they were. Then it waited, and for half a second
    /// they saw a bare wall.
    /// </summary>
    [Theory]
    [InlineData(0)]      // the killer is ahead
    [InlineData(175)]    // behind
    [InlineData(-120)]
    public void The_own_view_sinks_and_turns_to_the_killer_by_the_short_way(float yaw)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        eyes.Transform.Rotation = Rotations.FromAngles(-5, yaw);
        AddBox("Wall before the player", hip.Position + (eyes.Transform.Forward * 1.2f), new Vector3(0.2f, 6, 0.2f));
        Vector3 place = eyes.Transform.Position;
        float left = MathF.Abs(yaw);
        die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; time < Turned; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), -Math.Min(0.4f, time * 2));
            test.Step();
            Vector3 moved = eyes.Transform.Position, toKiller = killer.Position - moved;
            float off = MathF.Abs(VectorMath.SignedAngle(eyes.Transform.Forward with { Y = 0 }, toKiller with { Y = 0 }, Vector3.UnitY));
            Assert.True(time < 0.42f || off < Math.Max(MathF.Abs(yaw) - 10, 16), $"After {time:0.00} s the view has not begun to turn.");
            Assert.True(off < Math.Max(left, 16) + 1 && off > left - 20, $"After {time:0.00} s the view is {off:0}° from the killer, and was {left:0}° before.");
            Assert.InRange(Vector3.Distance(moved, place), 0, 0.3f);
            Assert.False(test.World.Physics.CastLine(place, moved, out _), $"After {time:0.00} s the camera went through a wall.");
            (place, left) = (moved, off);
        }

        Assert.InRange(left, 0, 16);
    }

    /// <summary>Whatever becomes of the killer, the view ends, and with it the wait for the next life.</summary>
    [Theory]
    [InlineData(8f, 0f, 9f)]     // never gone
    [InlineData(8f, 0f, 1f)]     // during the look at the body
    [InlineData(8f, 0f, 1.3f)]   // in flight
    [InlineData(0f, 4f, 9f)]     // right above
    [InlineData(0f, 0f, 9f)]     // in the same place
    public void A_death_always_ends(float ahead, float above, float goneAfter)
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(160, 90);
        Transform hip = new SceneObject("Hip").Transform, killer = new SceneObject("Killer").Transform;
        killer.Position = new Vector3(0, above, ahead);
        SceneObject eyes = new SceneObject("Eyes").With(new Camera { Grading = new ColorGrading() });
        var die = eyes.Add(new PlayerDieEffect());
        var focus = eyes.Add(new PlayerFocusEffect());
        RawImage picture = new SceneObject("Screen").With(new Canvas()).AddElement("Picture", Rectangle.Fill()).Add(new RawImage());

        Routine routine = die.StartRoutine(Steps());
        float time = 0;
        for (; !routine.IsDone && time < 5; time += 1f / 60)
        {
            test.World.Step(1f / 60);
            Assert.True(float.IsFinite(eyes.Transform.Position.Length() + eyes.Transform.Rotation.Length()), $"The camera is nowhere after {time} s.");
            if (time > goneAfter && killer.Exists())
                test.World.Destroy(killer.Owner);
        }

        Assert.Null(routine.Failure);
        Assert.InRange(time, 0.5f, 3);
        Assert.Equal(160, picture.Texture!.Width);
        Assert.Null(eyes.Require<Camera>().Grading!.Lookup);

        IEnumerator<Wait> Steps()
        {
            yield return Wait.For(die.Run(hip, killer));
            yield return Wait.For(focus.Run(killer, picture));
        }
    }

    /// <summary>Whoever fell before a wall saw the ground and themselves, or a chimney, but not who had shot.</summary>
    [Theory]
    [InlineData(0.6f, 0)]      // in a doorway, from which the camera can't go back
    [InlineData(12, 1.9f)]     // a chimney hides the killer from one side
    [InlineData(12, -1.9f)]    // and from the other
    public void The_killer_is_seen_as_soon_as_the_view_has_turned(float toSideWalls, float chimney)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Wall", new Vector3(0, 2, -0.8f), new Vector3(24, 4, 0.2f));
        AddBox("Left", new Vector3(-toSideWalls - 0.1f, 2, 0), new Vector3(0.2f, 4, 1.6f));
        AddBox("Right", new Vector3(toSideWalls + 0.1f, 2, 0), new Vector3(0.2f, 4, 1.6f));
        if (chimney != 0)
            AddBox("Chimney", new Vector3(chimney, 2, 2), new Vector3(1, 4, 1));

        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), -Math.Min(0.4f, time * 2));
            test.Step();
            if (time < Turned)
                continue;
            Vector3 face = killer.Position + new Vector3(0, 1.5f, 0);
            Assert.True(eyes.WorldToViewport(face) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, $"After {time:0.00} s the killer is at {eyes.WorldToViewport(face)}.");
            Assert.False(test.World.Physics.CastLine(eyes.Transform.Position, face, out _), $"After {time:0.00} s a wall hides the killer from {eyes.Transform.Position}.");
        }
    }

    /// <summary>The camera stood behind a brazier, a boat or a post, or looked at a wall, and the own legs lay in the middle of the picture.</summary>
    [Theory]
    [InlineData(0, 1.9f, 0, 3, 0.2f, 3)]            // an awning above the head
    [InlineData(0, 0.5f, 0.8f, 4, 1, 0.4f)]         // a counter over which the player fired
    [InlineData(0, 1, -1.6f, 1, 2, 1)]              // a brazier behind the back, where the camera would go
    [InlineData(0, 2, -0.5f, 8, 4, 0.2f)]           // a wall there
    [InlineData(0.7f, 1.5f, 0.5f, 0.6f, 3, 4)]      // a door frame
    public void The_killer_alone_is_seen_whatever_stands_around(float x, float y, float z, float width, float height, float depth)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        var size = new Vector3(width, height, depth);
        AddBox("Obstacle", new Vector3(x, y, z), size);
        var obstacle = new Bounds(new Vector3(x, y, z) - (size / 2), new Vector3(x, y, z) + (size / 2));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), -Math.Min(0.4f, time * 2));
            test.Step();
            Vector3 place = eyes.Transform.Position, face = killer.Position + new Vector3(0, 1.5f, 0);
            Assert.True(Vector3.Distance(place, Vector3.Clamp(place, obstacle.Least, obstacle.Greatest)) > 0.1f, $"After {time:0.00} s the camera is in the obstacle, at {place}.");
            if (time < Turned)
                continue;
            Assert.False(test.World.Physics.CastLine(place, face, out _), $"After {time:0.00} s the killer is hidden from {place}.");
            Assert.True(eyes.WorldToViewport(face) is { X: > 0.4f and < 0.6f, Y: > 0.4f and < 0.8f, Z: > 0 }, $"After {time:0.00} s the killer is at {eyes.WorldToViewport(face)}.");
            Assert.False(eyes.WorldToViewport(hip.Position) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, $"After {time:0.00} s the own body is in the picture.");
        }

        Assert.Null(routine.Failure);
    }

    /// <summary>Half of the picture was a bare shutter, and the killer stood in a slit; or the bottom of a boat.</summary>
    [Theory]
    [InlineData(-0.62f, 1.5f, 0.9f, 1, 3, 0.1f)]    // a shutter
    [InlineData(0, 0.6f, 1.6f, 3, 1.2f, 1)]         // a boat
    public void Nothing_before_the_camera_fills_the_picture_of_a_killer(float x, float y, float z, float width, float height, float depth)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Obstacle", new Vector3(x, y, z), new Vector3(width, height, depth));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), -Math.Min(0.4f, time * 2));
            test.Step();
            if (time < Turned)
                continue;
            Assert.True(CoveredPart(eyes) < 0.3f, $"After {time:0.00} s {CoveredPart(eyes):0 %} of the picture are covered, from {eyes.Transform.Position}.");
        }
    }

    /// <summary>It hid no eye, but an arm or a shoulder, all the time.</summary>
    [Theory]
    [InlineData(-0.1f)]
    [InlineData(0.12f)]
    public void No_lamp_post_stands_across_a_killer(float x)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Post", new Vector3(x, 2, 4), new Vector3(0.1f, 4, 0.1f));
        die.StartRoutine(die.Run(hip, killer));
        test.Step((int)(Turned * 60));
        for (float aside = -0.3f; aside < 0.31f; aside += 0.05f)
            Assert.False(test.World.Physics.CastLine(eyes.Transform.Position, killer.Position + new Vector3(aside, 1.2f, 0), out _), $"It hides what is {aside:0.00} m beside the killer's middle.");
    }

    /// <summary>Whoever died in a corner of a shed saw its wall, larger and larger. There the picture turns to the free side, where the killer stays in it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Who_can_not_leave_a_wall_looks_past_it(int side)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Shed", new Vector3(-2.1f * side, 1.5f, 1.4f), new Vector3(4, 3, 1.4f));
        AddBox("Post", new Vector3(0.45f * side, 1.5f, -0.1f), new Vector3(0.4f, 3, 0.4f));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            test.Step();
            if (time < Turned)
                continue;
            Assert.True(CoveredPart(eyes) < 0.4f, $"After {time:0.00} s {CoveredPart(eyes):0 %} of the picture are covered.");
            Assert.InRange(eyes.WorldToViewport(killer.Position + new Vector3(0, 1.5f, 0)).X, 0.15f, 0.85f);
        }
    }

    /// <summary>Killers were specks behind a counter or a lantern.</summary>
    [Theory]
    [InlineData(6, 0, 0.5f, 1)]      // over a counter
    [InlineData(14, 0, 1.7f, 0.5f)]  // past a lantern
    [InlineData(30, 0, 0, 0)]
    public void A_killer_is_large_in_the_picture_and_seen_down_to_the_knees(float metres, float x, float y, float height)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        killer.Position = new Vector3(0, 0, metres);
        if (height > 0)
            AddBox("Before the eyes", new Vector3(x, y, 1.2f), new Vector3(0.5f, height, 0.2f));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), 0);
            test.Step();
            if (time < Turned)
                continue;
            Vector3 place = eyes.Transform.Position;
            float share = eyes.WorldToViewport(killer.Position + new Vector3(0, 1.75f, 0)).Y - eyes.WorldToViewport(killer.Position).Y;
            Assert.InRange(share, 0.2f, 0.5f);
            foreach (float part in (ReadOnlySpan<float>)[1.5f, 1.2f, 0.5f])
                Assert.False(test.World.Physics.CastLine(place, killer.Position + new Vector3(0, part, 0), out _), $"After {time:0.00} s what is {part} m above the ground is hidden from {place}.");
        }

        Assert.Equal(MainCamera.FieldOfView, Reset(die, eyes));

        static float Reset(PlayerDieEffect die, Camera eyes)
        {
            die.RestorePicture();
            return eyes.FieldOfView;
        }
    }

    /// <summary>When somebody fell whom the player watched, their killer stood at the upper edge, and two thirds of the picture were bare ground.</summary>
    [Fact]
    public void A_killer_whom_no_flight_follows_stays_in_the_middle_also_behind_a_wall()
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Wall", new Vector3(0, 2, 4), new Vector3(12, 4, 0.2f));
        Routine routine = die.StartRoutine(die.Run(hip, killer, DeathLook.Killer));
        test.Step((int)(Turned * 60));
        for (int frame = 0; frame < 60; frame++)
        {
            test.Step();
            Assert.False(routine.IsDone);
            Assert.True(eyes.WorldToViewport(killer.Position + new Vector3(0, 1.5f, 0)) is { X: > 0.4f and < 0.6f, Y: > 0.4f and < 0.8f, Z: > 0 });
        }

        test.Step(60);
        Assert.True(routine.IsDone);
        Assert.Equal(MainCamera.FieldOfView, eyes.FieldOfView);
    }

    /// <summary>Who stood at the edge of the picture was hidden by the list of kills, or ran out of it.</summary>
    [Theory]
    [InlineData(0.7f, 0)]    // a wall behind the body, so that both are seen from the side
    [InlineData(12, 4)]      // a killer who runs on
    [InlineData(12, -4)]
    public void The_view_turns_after_the_killer(float toWall, float speed)
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Wall", new Vector3(0, 2, -toWall - 0.1f), new Vector3(24, 4, 0.2f));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        float time = 0;
        for (; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), -Math.Min(0.4f, time * 2));
            killer.Position += new Vector3(speed / 60, 0, 0);
            test.Step();
            Vector3 face = eyes.WorldToViewport(killer.Position + new Vector3(0, 1.5f, 0));
            Assert.True(time < Turned || face is { X: > 1 / 3f and < 2 / 3f, Y: > 0 and < 1, Z: > 0 }, $"After {time:0.00} s the killer is at {face}.");
        }

        Assert.True(time > Turned + 0.2f, $"The look at them ended after {time:0.00} s.");
    }

    /// <summary>A look at a grey wall tells nobody who it was.</summary>
    [Fact]
    public void Who_runs_behind_a_house_is_followed_at_once()
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("House", new Vector3(8, 2, 6), new Vector3(14, 4, 1));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        float time = 0;
        for (; !routine.IsDone; time += 1f / 60)
        {
            killer.Position += new Vector3(5f / 60, 0, 0);
            test.Step();
        }

        Assert.InRange(time, Turned, 1.5f);
    }

    /// <summary>The view looked for them on the floor, and then at a bare wall.</summary>
    [Fact]
    public void Whoever_runs_past_the_camera_is_not_lost()
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        float time = 0;
        for (; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 2)), 0);
            killer.Position -= new Vector3(0, 0, 8f / 60);
            test.Step();
            Vector3 face = eyes.WorldToViewport(killer.Position + new Vector3(0, 1.5f, 0));
            Assert.True(time < Turned || face is { X: > 0.2f and < 0.8f, Y: > 0 and < 1, Z: > 0 }, $"After {time:0.00} s the killer is at {face}.");
        }

        Assert.InRange(time, Turned, 1.6f);
    }

    /// <summary>They looked along their own way, and then for three seconds at the back of a stall.</summary>
    [Theory]
    [InlineData(0, 3, 4, 8, 6, 1)]           // a house between the player and the bomb
    [InlineData(0, 0.8f, -0.8f, 3, 1.6f, 1)] // a stall behind the player
    [InlineData(0, 2.5f, 0, 6, 0.2f, 6)]     // a roof over them
    public void Whoever_the_bomb_kills_sees_its_fire_at_once(float x, float y, float z, float width, float height, float depth)
    {
        using var test = new TestWorld();
        var (hip, bomb, eyes, die) = Fall(test);
        eyes.Transform.Rotation = Rotations.FromAngles(0, 150);
        AddBox("Obstacle", new Vector3(x, y, z), new Vector3(width, height, depth));
        Vector3 fire = bomb.Position + new Vector3(0, 5, 0), place = eyes.Transform.Position;
        Routine routine = die.StartRoutine(die.Run(hip, bomb, DeathLook.Explosion));
        for (float time = 0; !routine.IsDone || time < 3; time += 1f / 60)
        {
            test.Step();
            Vector3 moved = eyes.Transform.Position;
            Assert.False(test.World.Physics.CastLine(place, moved, out _), $"After {time:0.00} s the camera went through a wall.");
            Assert.InRange(Vector3.Distance(place, moved), 0, 1.5f);
            Assert.True(time < 0.25f || eyes.WorldToViewport(fire) is { X: > 0.3f and < 0.7f, Y: > 0.3f and < 0.7f, Z: > 0 }, $"After {time:0.00} s the fire is at {eyes.WorldToViewport(fire)}.");
            place = moved;
        }

        Assert.All([fire, bomb.Position + new Vector3(0, 0.6f, 0)], part => Assert.False(test.World.Physics.CastLine(place, part, out _), $"{part} is hidden from {place}."));
    }

    /// <summary>Pictures of killers showed hoods from behind, a shoulder, a bare wall, and once the inside of a body.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 2.2f)]                 // in the open
    [InlineData(0, 1, -0.9f, 1.2f, 2, 0.8f, 2.2f)]       // through a crate right before the muzzle
    [InlineData(0, 0.5f, -0.7f, 8, 1, 0.5f, 2.2f)]       // over a counter
    [InlineData(2.6f, 2, -3, 4, 4, 5.5f, 2.2f)]          // round the corner of a house
    [InlineData(-2.6f, 2, -3, 4, 4, 5.5f, 2.2f)]
    [InlineData(0, 2, -1.6f, 12, 4, 0.2f, 1.2f)]         // through a wall
    public void A_killer_is_pictured_from_before_them_with_nothing_between(float x, float y, float z, float width, float height, float depth, float nearest)
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        Transform killer = new SceneObject("Killer").Transform;
        killer.SetPose(new Vector3(0, 0, 12), Rotations.FromAngles(0, 180));
        Vector3 centre = killer.Position + new Vector3(x, y, z), size = new(width, height, depth);
        AddBox("Obstacle", centre, size);
        test.Step();
        PortraitView portrait = PortraitView.Find(test.World, killer.Position, killer.Forward, height: 1.6f);
        var eyes = new SceneObject("Eyes").Add(new Camera { FieldOfView = portrait.FieldOfView });
        eyes.Transform.SetPose(portrait.Eye, Rotations.Look(portrait.Middle - portrait.Eye, Vector3.UnitY));
        Vector3 place = portrait.Eye, way = (place - killer.Position) with { Y = 0 };
        Assert.InRange(way.Length(), nearest, 4);
        Assert.True(Vector3.Dot(Vector3.Normalize(way), killer.Forward) > 0.1f, $"They are seen from behind, from {place}.");
        Assert.True(Vector3.Distance(place, Vector3.Clamp(place, centre - (size / 2), centre + (size / 2))) > 0.1f, $"The camera is in the obstacle, at {place}.");
        foreach (Vector3 part in (ReadOnlySpan<Vector3>)[new(0, 1.6f, 0), new(-0.25f, 1.2f, 0), new(0.25f, 1.2f, 0)])
        {
            Vector3 seen = eyes.WorldToViewport(killer.Position + part);
            Assert.True(seen is { X: > 0.3f and < 0.7f, Y: > 0.1f and < 0.95f, Z: > 0 }, $"What is at {part} of them is at {seen} of the picture.");
            Assert.False(test.World.Physics.CastLine(place, killer.Position + part, out _), $"What is at {part} of them is hidden from {place}.");
        }
    }

    /// <summary>The view whirled through rooms and past others, went through houses, and through the killer's head.</summary>
    [Theory]
    [InlineData(8, 180)]
    [InlineData(2, 180)]
    [InlineData(30, 150)]
    [InlineData(6, 0)]     // they have turned their back, as they can with a late line
    public void The_flight_is_one_calm_way_to_the_killer(float metres, float yaw)
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        Transform killer = new SceneObject("Killer").Transform;
        killer.SetPose(new Vector3(0, 0, metres), Rotations.FromAngles(0, yaw));
        (Camera eyes, Routine flight) = BeginFlight(new Vector3(0, 1.6f, 0), killer);
        Vector3 last = eyes.Transform.Position, look = eyes.Transform.Forward;
        float time = 0;
        for (; !flight.IsDone; time += 1f / 60)
        {
            Vector3 place = eyes.Transform.Position, forward = eyes.Transform.Forward;
            Assert.True(Vector3.Distance(place, last) < metres / 12, $"After {time:0.00} s the camera leaps to {place}.");
            Assert.True(Vector3.Dot(forward, look) > 0.998f, $"After {time:0.00} s the view whirls to {forward}.");
            Assert.True(Vector3.Distance(place with { Y = 0 }, killer.Position) > 1.1f, $"After {time:0.00} s the camera is in the killer, at {place}.");
            (last, look) = (place, forward);
            test.Step();
        }

        Assert.InRange(time, 0.1f, 1.05f);
    }

    /// <summary>The flight went on to a wall with a line on it.</summary>
    /// <param name="speed">At which they run behind the house.</param>
    [Theory]
    [InlineData(1, 0, 0)]     // they are there already
    [InlineData(-1.5f, 5, 0.5f)]
    public void Of_a_killer_behind_a_house_the_picture_comes_at_once(float x, float speed, float latest)
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        Transform killer = new SceneObject("Killer").Transform;
        killer.SetPose(new Vector3(x, 0, 20), Rotations.FromAngles(0, 180));
        AddBox("House", new Vector3(5, 3, 17), new Vector3(10, 6, 2));
        (_, Routine flight) = BeginFlight(new Vector3(0, 1.6f, 0), killer);
        float time = 0;
        for (; !flight.IsDone; time += 1f / 60)
        {
            killer.Position += new Vector3(speed / 60, 0, 0);
            test.Step();
        }

        Assert.Null(flight.Failure);
        Assert.InRange(time, 0, latest);
    }

    /// <summary>Their chest filled the picture, with the head behind the scores.</summary>
    [Theory]
    [InlineData(8, 180, 0, 0)]
    [InlineData(8, 180, 0, -5)]     // they run up to the camera
    [InlineData(12, 90, 4, 0)]
    [InlineData(6, 0, 0, 0)]        // they have turned their back
    [InlineData(1.5f, 180, 0, 0)]   // they stand right before it
    [InlineData(1.5f, 0, 0, 0)]
    public void The_flight_ends_where_all_of_the_killer_is_seen_between_scores_and_card(float metres, float yaw, float aside, float ahead)
    {
        const float scores = 0.9f, card = 0.16f, hat = 1.95f;
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        Transform killer = new SceneObject("Killer").Transform;
        killer.SetPose(new Vector3(0, 0, metres), Rotations.FromAngles(0, yaw));
        (Camera eyes, Routine flight) = BeginFlight(new Vector3(0, 1.6f, 0), killer);
        (float Distance, float Top, float Feet) end = default;
        while (true)
        {
            killer.Position += new Vector3(aside, 0, ahead) / 60;
            test.Step();
            if (flight.IsDone)
                break;
            end = (Vector3.Distance(eyes.Transform.Position with { Y = 0 }, killer.Position),
                eyes.WorldToViewport(killer.Position + new Vector3(0, hat, 0)).Y, eyes.WorldToViewport(killer.Position).Y);
        }

        Assert.Null(flight.Failure);
        Assert.True(end.Distance is > 2.4f and < 3.6f && end.Top < scores && end.Feet > card,
            $"The flight ended {end.Distance:0.0} m before them, who stood from {end.Feet:0.00} to {end.Top:0.00} of the picture.");
    }

    [Fact]
    public void Who_slides_under_the_rim_of_a_fountain_is_not_seen_from_inside()
    {
        using var test = new TestWorld();
        var (hip, killer, eyes, die) = Fall(test);
        AddBox("Rim", new Vector3(0, 0.55f, -1), new Vector3(4, 0.2f, 1));
        Routine routine = die.StartRoutine(die.Run(hip, killer));
        for (float time = 0; !routine.IsDone; time += 1f / 60)
        {
            hip.Position = new Vector3(0, Math.Max(0.2f, 1 - (time * 3)), -Math.Min(0.8f, time * 3));
            test.World.Step(1f / 60);
            Assert.True(time < Turned || Vector3.Distance(eyes.Transform.Position, hip.Position) > 0.8f,
                $"After {time:0.00} s the camera is at {eyes.Transform.Position}, in the body at {hip.Position}.");
        }
    }

    [Fact]
    public void Who_shows_a_death_without_anybody_in_it_hears_what_is_missing()
    {
        using var test = new TestWorld();
        var (_, killer, eyes, die) = Fall(test);
        var focus = eyes.Owner.Add(new PlayerFocusEffect());
        Assert.Equal("victim", Assert.Throws<ArgumentNullException>(() => die.Run((BipedMap)null!, killer, DeathLook.BeforeFlight)).ParamName);
        Assert.Equal("character", Assert.Throws<ArgumentNullException>(() => focus.Run(null!, new RawImage())).ParamName);
        Assert.Equal("background", Assert.Throws<ArgumentNullException>(() => focus.Run(killer, null!)).ParamName);
    }

    /// <summary>Somebody begins to fall, 8 m before whoever has killed them.</summary>
    static (Transform Hip, Transform Killer, Camera Eyes, PlayerDieEffect Die) Fall(TestWorld test)
    {
        test.World.Drawing.Resize(1280, 720);
        Transform hip = new SceneObject("Hip").Transform, killer = new SceneObject("Killer").Transform;
        hip.Position = new Vector3(0, 1, 0);
        killer.Position = new Vector3(0, 0, 8);
        Camera eyes = new SceneObject("Eyes").Add(new Camera());
        eyes.Transform.Position = new Vector3(0, 1.65f, 0);
        return (hip, killer, eyes, eyes.Owner.Add(new PlayerDieEffect()));
    }

    /// <summary>Of the picture, by something right before the camera.</summary>
    static float CoveredPart(Camera eyes)
    {
        int covered = 0, all = 0;
        float tangent = MathF.Tan(float.DegreesToRadians(eyes.FieldOfView / 2));
        for (float across = -0.9f; across < 1; across += 0.3f)
        {
            for (float up = -0.9f; up < 1; up += 0.3f, all++)
            {
                Vector3 way = Vector3.Transform(Vector3.Normalize(new Vector3(across * tangent * 16 / 9, up * tangent, 1)), eyes.Transform.Rotation);
                covered += eyes.World.Physics.CastRay(eyes.Transform.Position, way, 2.5f, out _) ? 1 : 0;
            }
        }

        return (float)covered / all;
    }

    static void AddBox(string name, Vector3 centre, Vector3 size)
    {
        var box = new SceneObject(name) { Layer = Layers.Bullet };
        box.Transform.Position = centre;
        box.Add(new BoxCollider { Size = size });
    }

    /// <summary>The camera of the dead leaves for the killer, whom it sees.</summary>
    static (Camera Eyes, Routine Flight) BeginFlight(Vector3 from, Transform killer)
    {
        var eyes = new SceneObject("Eyes").Add(new Camera());
        eyes.Transform.Position = from;
        RawImage picture = new SceneObject("Screen").With(new Canvas()).AddElement("Picture", Rectangle.Fill()).Add(new RawImage());
        var focus = eyes.Owner.Add(new PlayerFocusEffect());
        return (eyes, focus.StartRoutine(focus.Run(killer, picture)));
    }
}
