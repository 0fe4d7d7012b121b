/*
 * Drives a MovingPlayer over boxes with scripted input and checks speed, jumps, crouching, stairs,
 * view, allocations and the events that copies replay. Place puts the player down and lets 0.2 s
 * pass, Hold repeats an input for some time with the jump pressed in its first frame, and Step
 * runs a single frame. HighestY only ever grows, so tests reset it just before the part they
 * measure. RunCourse plays the shared `Run` legs at a given frame rate; AddStairs builds the
 * stairs that it and the view test climb.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class MovementTests
{
    const float StepHeight = 0.17f;

    static readonly PlayerInput Forward = new() { MoveY = 1 };
    static readonly PlayerInput Jump = new() { Jump = true };

    /// <summary>Seconds, input and turn of each leg. The player begins at the middle and looks along z.</summary>
    static readonly (string Name, float Seconds, PlayerInput Input, float Turn)[] Run =
    [
        ("up the stairs", 1.5f, Forward, 0),
        ("a jump on the platform", 0.5f, Forward with { Jump = true }, 0),
        ("off its edge", 1.3f, Forward, 0),
        ("a curve", 1, Forward, 90),
        ("to the left", 0.5f, new PlayerInput { MoveX = -1 }, 0),
        ("to the right", 0.7f, new PlayerInput { MoveX = 1 }, 0),
        ("a stop", 0.3f, default, 0),
        ("a jump with a turn", 0.9f, new PlayerInput { MoveX = 0.6f, MoveY = 0.8f, Jump = true }, -120),
        ("crouching back", 0.8f, new PlayerInput { MoveY = -1, Crouch = true }, 60),
        ("a short run", 0.1f, Forward, 0),
        ("a jump in the run-up", 0.8f, Forward with { Jump = true }, 0),
        ("a stop at last", 0.4f, default, 0),
    ];

    [Fact]
    public void The_same_input_leads_to_the_same_places_at_every_frame_rate()
    {
        // The legs last multiples of 0.1 s, which is a whole number of frames at each of these
        // rates, so the runs cover equal times. The one at 120, `runs[2]`, is what the others are
        // measured against.
        var runs = new[] { 30, 60, 120, 300 }.Select(RunCourse).ToArray();
        // Eight steps of 0.17 reach 1.36, so 1.3 means the top. These three checks make sure the
        // course was really run, since players who all got stuck in one place would agree as well.
        Assert.True(runs[0][0].End.Y > 1.3f, $"The player has climbed the stairs, not ended at {runs[0][0].End}.");
        Assert.True(runs[0][1].Highest > 1.3f + 0.5f, "The player has jumped on the platform.");
        Assert.Equal(0, runs[0][2].End.Y, 0.05f);

        for (int leg = 0; leg < Run.Length; leg++)
        {
            string places = $"{Run[leg].Name}: {string.Join("  ", runs.Select(r => r[leg]))}";
            foreach (var run in runs)
            {
                // Peak heights are compared for the jumping legs alone, and more strictly than the
                // end points: 0.01 against 0.1.
                Assert.True(!Run[leg].Input.Jump || MathF.Abs(run[leg].Highest - runs[2][leg].Highest) < 0.01f, places);
                Assert.True(Vector3.Distance(run[leg].End, runs[2][leg].End) < 0.1f, places);
            }
        }
    }

    [Fact]
    public void A_run_is_fast_at_once_and_ends_at_once()
    {
        using var player = new MovingPlayer(120);
        player.Place(default);
        float full = player.Movement.Settings.BaseSpeed;
        // 0.15 s is 18 whole frames at 120.
        player.Hold(0.15f, Forward);
        Assert.True(player.Movement.Data.HorizontalSpeed > 0.98f * full, $"{player.Movement.Data.HorizontalSpeed} m/s after 0.15 s");
        player.Hold(0.15f, default);
        Assert.True(player.Movement.Data.HorizontalSpeed < 0.02f * full, $"{player.Movement.Data.HorizontalSpeed} m/s, 0.15 s after the key");

        // Crouching slows a run down as quickly, not at a blow.
        player.Hold(0.3f, Forward);
        float before = full;
        // These 12 frames last 0.1 s. In a single frame the speed may fall by 0.3 at most and
        // hardly rise, and after the last it must have reached the crouching speed.
        for (int i = 0; i < 12; i++)
        {
            player.Step(Forward with { Crouch = true });
            Assert.InRange(before - player.Movement.Data.HorizontalSpeed, -0.01f, 0.3f);
            before = player.Movement.Data.HorizontalSpeed;
        }

        Assert.Equal(full * player.Movement.Settings.Crouch.SpeedFactor, before, 0.01f);

        // Two keys are no faster than one.
        player.Hold(0.3f, new PlayerInput { MoveX = 1, MoveY = 1 });
        // The input (1, 1) has a length of about 1.41, which must not carry over into the speed.
        Assert.Equal(full, player.Movement.Data.HorizontalSpeed, 0.01f);
        // Comes last because the weapon's rate slows the runs that follow it; 200 leaves 0.8 of
        // the full speed.
        player.Movement.SetWeaponRate(200);
        player.Hold(0.3f, Forward);
        Assert.Equal(0.8f * full, player.Movement.Data.HorizontalSpeed, 0.01f);
    }

    /// <summary>Who began a life with a jump dashed on from its landing, at 26 m/s.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    public void A_jump_in_the_first_frames_of_a_life_is_as_fast_as_any(int frames)
    {
        using var player = new MovingPlayer(120);
        // Sets the player up by hand instead of with Place, whose 0.2 s would use up 24 frames,
        // and the first frames are what counts here.
        player.Controller.Transform.Position = new Vector3(0, 0.01f, 0);
        player.Controller.Initialize(Team.Ct);
        for (int i = 0; i < frames; i++)
            player.Step(Forward);
        // Watches a full second, so that the jump, its landing and the run after it are covered.
        float fastest = 0;
        for (int i = 0; i < 120; i++)
        {
            player.Step(Forward with { Jump = i == 0 });
            fastest = Math.Max(fastest, player.Movement.Data.HorizontalSpeed);
        }

        Assert.Equal(player.Movement.Settings.BaseSpeed, fastest, 0.05f);
    }

    [Fact]
    public void A_jump_takes_the_player_onto_a_crate_that_he_touches()
    {
        using var player = new MovingPlayer();
        player.AddBox(new Vector3(-1, 0, 1), new Vector3(1, 0.9f, 3));
        player.Place(default);
        // The crate's face is at z = 1, so the player runs up against it and is still on the
        // ground when the jump begins.
        player.Hold(0.5f, Forward);
        Assert.Equal(0, player.Position.Y, 0.02f);
        player.Hold(0.6f, Forward with { Jump = true });
        player.Hold(0.2f, default);
        Assert.Equal(0.9f, player.Position.Y, 0.03f);
    }

    [Fact]
    public void Nobody_stands_up_or_jumps_without_room()
    {
        var crouch = new PlayerInput { Crouch = true };
        using var player = new MovingPlayer();
        // The underside is at 1.4 and spans z from 1 to 4: too low to stand under, high enough to
        // crouch.
        player.AddBox(new Vector3(-3, 1.4f, 1), new Vector3(3, 2, 4));
        player.Place(default);
        player.Hold(0.8f, Forward);
        Assert.True(player.Position.Z < 1, "Standing, one stops at the ceiling's edge.");

        player.Hold(1.2f, crouch with { MoveY = 1 });
        Assert.InRange(player.Position.Z, 1.5f, 3.5f);
        // Without the reset the peak could date from before, when the player was put down.
        player.HighestY = 0;
        player.Hold(0.1f, Jump);
        Assert.Equal(MovementStateType.Crouch, player.Movement.StateType);
        Assert.True(player.HighestY < 0.02f, $"jumped to {player.HighestY}");
        Assert.True(player.Movement.Data.Stance < 0.01f, "The pose stays crouched too.");

        // Crouch is no longer held, yet the player has to stay low until past z = 4, and only then
        // rise.
        player.Hold(1.5f, Forward);
        Assert.True(player.Position.Z > 4.3f, "The player sneaks on and comes out.");
        player.Hold(0.5f, default);
        Assert.Equal(MovementStateType.Idle, player.Movement.StateType);
        Assert.Equal(1, player.Movement.Data.Stance, 0.1f);
    }

    [Fact]
    public void Nobody_jumps_off_the_air_beside_a_crate()
    {
        using var player = new MovingPlayer();
        player.AddBox(new Vector3(-1, 0, -1), new Vector3(1, 0.9f, 1));
        player.Place(new Vector3(0, 0.95f, 0));
        // Runs off the top at 0.9 and waits until the feet are 0.3 or more below it, clear of any
        // tolerance at the edge.
        while (player.Position.Y > 0.6f)
            player.Step(Forward);
        player.HighestY = 0;
        player.Hold(0.3f, Forward with { Jump = true });
        Assert.True(player.HighestY < 0.6f, $"The player jumps up to {player.HighestY} in mid-air.");
    }

    [Fact]
    public void Running_down_stairs_he_can_jump_at_any_moment()
    {
        // Tries fourteen moments from 20 to 59 frames after the start, each with a fresh player,
        // because a fault may show only at certain points between two steps.
        for (int frames = 20; frames < 60; frames += 3)
        {
            using var player = new MovingPlayer();
            // Step i is (14 - i) times 0.17 high, so the stairs descend along z from 2.38, level
            // with the platform behind them, to 0.17.
            for (int i = 0; i < 14; i++)
                player.AddBox(new Vector3(-2, 0, 1 + (i * 0.29f)), new Vector3(2, (14 - i) * StepHeight, 1.29f + (i * 0.29f)));
            player.AddBox(new Vector3(-2, 0, -4), new Vector3(2, 14 * StepHeight, 1));
            player.Place(new Vector3(0, (14 * StepHeight) + 0.03f, 0));
            player.Hold(frames / 60f, Forward);
            player.HighestY = 0;
            float before = player.Position.Y;
            player.Hold(0.2f, Forward with { Jump = true });
            // Compares with the height just before the jump, since the player is running downwards
            // all the while.
            Assert.True(player.HighestY > before + 0.3f, $"After {frames} frames nobody jumps.");
        }
    }

    [Fact]
    public void One_input_that_is_no_number_does_not_blind_the_player()
    {
        using var player = new MovingPlayer();
        player.Place(default);
        player.Step(new PlayerInput { LookDelta = new Vector2(0, float.NaN) });
        // The bad value must be reported exactly once. Had it reached the stored angle, each later
        // sum would be NaN as well and the turn of 90 degrees a second for 0.5 s could not end at
        // 45.
        Assert.Equal(1, player.Log.TakeErrors("no number"));
        player.Hold(0.5f, Forward, degreesPerSecond: 90);
        Assert.Equal(45, player.Controller.Transform.Angles.Y, 1f);
    }

    [Fact]
    public void A_ceiling_ends_a_jump()
    {
        using var player = new MovingPlayer();
        player.AddBox(new Vector3(-3, 2.1f, -3), new Vector3(3, 3, 3));
        player.Place(default);
        // In 0.1 s the jump must have carried the feet to between 0.2 and 0.3, where the ceiling
        // at 2.1 stops the head; 0.2 s later they must be nearly down again.
        player.Hold(0.1f, Jump);
        Assert.InRange(player.Position.Y, 0.2f, 0.3f);
        player.Hold(0.2f, default);
        Assert.True(player.Position.Y < 0.1f, $"The player hangs at the ceiling: {player.Position.Y}");
    }

    [Fact]
    public void A_player_who_falls_between_two_steep_roofs_can_jump_out()
    {
        using var player = new MovingPlayer();
        // AddBox turns a box about its own centre, so equal and opposite angles make two slopes
        // that mirror each other across z = 0.
        player.AddBox(new Vector3(-3, 0, -3), new Vector3(3, 2, -0.5f), new Vector3(60, 0, 0));
        player.AddBox(new Vector3(-3, 0, 0.5f), new Vector3(3, 2, 3), new Vector3(-60, 0, 0));
        player.Place(new Vector3(0, 4, 0));
        player.Hold(2, default);
        Assert.True(player.Position.Y > 0.2f, $"The player hangs between the roofs, not at {player.Position}.");
        player.HighestY = 0;
        float before = player.Position.Y;
        player.Hold(0.5f, Jump);
        Assert.True(player.HighestY > before + 0.7f, $"from {before} to {player.HighestY}");
    }

    [Fact]
    public void Speed_goes_on_through_a_landing_whichever_way_he_looks()
    {
        using var player = new MovingPlayer(120);
        player.Place(default);
        player.Hold(0.5f, Forward);
        player.Step(Forward with { Jump = true });

        // The player turns by 90 degrees in the air and presses the key for the same way.
        float slowest = float.MaxValue;
        bool hasLanded = false;
        for (int i = 0; i < 120; i++)
        {
            // 45 frames of 2 degrees make 90, after which the player looks along x and left is +z,
            // the way of the run so far.
            player.Step(new PlayerInput { MoveX = -1, LookDelta = new Vector2(0, i < 45 ? 2 : 0) });
            slowest = Math.Min(slowest, player.Movement.Data.Velocity.Z);
            hasLanded |= player.Movement.StateType == MovementStateType.Walk;
        }

        // Without a landing the speed check below would only cover the flight.
        Assert.True(hasLanded);
        Assert.Equal(player.Movement.Settings.BaseSpeed, slowest, 0.05f);
    }

    [Fact]
    public void The_view_glides_up_stairs()
    {
        using var player = new MovingPlayer();
        AddStairs(player, 18);
        player.Place(default);
        player.Controller.SwitchToFirstPerson();
        // Brings the player onto the stairs first, so that the frames measured next lie on the
        // climb. Eighteen steps are enough to last through them.
        player.Hold(0.8f, Forward);

        Transform eyes = player.Controller.MainCameraHolder;
        for (int frame = 0; frame < 40; frame++)
        {
            float before = eyes.Position.Y;
            player.Step(Forward);
            // The change in one frame times 60 gives metres a second. The lower bound catches a
            // view that stalls, the upper one a view that jumps with each step.
            Assert.InRange((eyes.Position.Y - before) * 60, 2.2f, 3.1f);   // metres a second; the feet make up to 7
        }

        player.Hold(1, default);
        // After a second of rest nothing of the smoothing may remain: the eyes are back at 1.62
        // above the feet.
        Assert.Equal(1.62f, eyes.Position.Y - player.Position.Y, 0.01f);
    }

    [Fact]
    public void The_feet_follow_when_a_standing_player_turns_far()
    {
        using var player = new MovingPlayer();
        player.Place(default);
        player.Hold(0.5f, default);
        // 110 degrees a second for 0.5 s is 55, which the body bears without moving the feet.
        // Another 0.1 s makes 66, and now the model has to turn after the view.
        player.Hold(0.5f, default, degreesPerSecond: 110);
        Assert.Equal(0, player.Movement.ModelTransform.Angles.Y, 0.5f);
        player.Hold(0.1f, default, degreesPerSecond: 110);
        player.Hold(0.9f, default);
        Assert.Equal(66, player.Movement.ModelTransform.Angles.Y, 6f);
    }

    [Fact]
    public void A_steady_run_allocates_nothing()
    {
        using var player = new MovingPlayer();
        player.Place(default);
        // Runs, turns and jumps beforehand, so that what is allocated just once is not counted.
        player.Hold(2, Forward, 200);
        player.Hold(1, Jump);
        float time = 10;
        Assert.Equal(0, Garbage.Of(() =>
        {
            // Calls Tick directly, for 300 frames or 5 s, with a clock of its own that must move
            // on by one frame each time. The rest of the world's step stays out of the count.
            for (int i = 0; i < 300; i++, time += 1 / 60f)
                player.Controller.Movement.Tick(new MovementInput(new Vector2(0.3f, 0.9f), Crouch: false, Jump: false), 1 / 60f, time);
        }));
    }

    [Fact]
    public void Copies_repeat_each_event_once_at_its_moment()
    {
        using var owner = new MovingPlayer();
        owner.Place(default);
        // Taking a snapshot empties the list of samples, so this drops what Place caused and
        // leaves the jump alone for the next one.
        owner.Movement.GetSnapshot();
        owner.Hold(1.2f, Jump);
        MovementSample[] sent = owner.Movement.GetSnapshot().Samples;
        Assert.Equal([MovementEventKind.Jumped, MovementEventKind.Landed], sent.Select(s => s.Kind));
        Assert.Equal(0.35f, sent[1].Value, 0.03f);
        Assert.Empty(owner.Movement.GetSnapshot().Samples);

        var missed = new MovementSample(MovementEventKind.StoodUp, 2, 0);   // nothing comes for seconds after it
        // The same array goes into each snapshot below, as if events were sent repeatedly, so a
        // copy that forgot what it had played would be heard twice.
        MovementSample[] samples = [.. sent, missed, new MovementSample(MovementEventKind.Crouched, 5, 0)];
        using var copy = new MovingPlayer();
        var heard = copy.Controller.Owner.Add(new Ear());
        copy.Movement.SetUpController();
        copy.Movement.Initialize(Team.Tr);
        // Forgets what the set-up may have raised; from here on the snapshots alone count.
        heard.Events.Clear();
        // No snapshot falls between 1.35 and 4.9, so the event at 2 is long past when the next one
        // comes and must be dropped, while the one at 5 is heard.
        foreach (float time in (float[])[0.01f, 0.1f, 0.5f, 0.9f, 1.3f, 1.35f, 4.9f, 5.1f, 5.2f])
            copy.Movement.SetSnapshot(new MovementSnapshot { Time = time, Samples = samples, StateType = MovementStateType.Crouch });
        Assert.Equal(["jumped", "landed", "crouched"], heard.Events);
    }

    /// <summary>
    /// One player runs the legs in a row without being put back, so a deviation in an early leg
    /// carries over into the later ones.
    /// </summary>
    static List<(Vector3 End, float Highest)> RunCourse(int frameRate)
    {
        using var player = new MovingPlayer(frameRate);
        AddStairs(player, 8);
        // Six steps along x up to 1.02, in the way of the leg that turns to the right.
        for (int i = 0; i < 6; i++)
            player.AddBox(new Vector3(4 + (i * 0.3f), 0, 8), new Vector3(10, (i + 1) * StepHeight, 25));
        player.Place(default);

        var places = new List<(Vector3, float)>();
        foreach (var (_, seconds, input, turn) in Run)
        {
            // Gives each leg a peak of its own, even if it lies below that of the leg before.
            player.HighestY = float.MinValue;
            player.Hold(seconds, input, turn);
            places.Add((player.Position, player.HighestY));
        }

        return places;
    }

    /// <summary>Along z, with a platform behind them.</summary>
    static void AddStairs(MovingPlayer player, int steps)
    {
        // Each box runs on to the same back edge, so the topmost one forms the platform. With 8
        // steps the first begins at z = 2, the last at 4.03, and the platform ends at 9.02.
        for (int i = 0; i < steps; i++)
            player.AddBox(new Vector3(-3, i * StepHeight, 2 + (i * 0.29f)), new Vector3(3, (i + 1) * StepHeight, 6.7f + (steps * 0.29f)));
    }

    /// <summary>
    /// Notes the events in the order they arrive, so a test can compare the whole sequence at once;
    /// the air time is left out.
    /// </summary>
    sealed class Ear : Component, MovementEventListener
    {
        public List<string> Events { get; } = [];

        public void BindMovement(MovementController movement)
        {
        }

        public void OnJumped() => Events.Add("jumped");

        public void OnLanded(float airTime) => Events.Add("landed");

        public void OnCrouched() => Events.Add("crouched");

        public void OnStoodUp() => Events.Add("stood up");
    }
}
