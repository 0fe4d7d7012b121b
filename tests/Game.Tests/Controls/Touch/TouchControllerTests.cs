/*
 * Plays scripted fingers on a TouchController and compares the PlayerInput it gives. Most tests
 * are rows of Expect, which moves a finger, lets Read step one frame and compares the result. Read
 * always advances the world, so a call whose result is dropped still counts as a frame. Fingers
 * stay down between rows until they are lifted, so the order of the rows matters.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Touch;

/// <summary>Fingers on a screen of 1280 × 720, where a pixel is a canvas unit.</summary>
public sealed class TouchControllerTests : IDisposable
{
    const float FrameTime = 1 / 60f;

    /// <summary>
    /// These points must lie on the controls as TouchController places them, with y growing
    /// upwards. Whoever moves a control there has to move its point here.
    /// </summary>
    static readonly Vector2 Stick = new(206, 180);
    static readonly Vector2 ShootButton = new(1112, 248);
    static readonly Vector2 AimButton = new(990, 308);
    static readonly Vector2 JumpButton = new(1204, 136);
    static readonly Vector2 CrouchButton = new(1094, 102);
    static readonly Vector2 FreeGround = new(800, 500);

    readonly UiFixture ui = new();
    readonly TouchController touch;

    /// <summary>
    /// xUnit makes a new instance for each test, so no finger or pressed button is carried over.
    /// The field ui is set before this body runs, so the controls are built in its world.
    /// </summary>
    public TouchControllerTests()
    {
        var parent = new SceneObject("Controls");
        touch = TouchController.Add(parent, HUDView.Add(parent));
        touch.Owner.Active = true;
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Three_fingers_move_shoot_and_look_at_the_same_time()
    {
        // With the double tap off, a Jump in the rows can come from the jump button alone.
        touch.ApplyTouchSettings(new ControlsSettings { DoubleTapJump = false });

        // A row is a frame: what the fingers do before it, and what the player then wants.
        Expect("the left thumb comes down", () => ui.Input.Touch(1, Stick), new PlayerInput());
        Expect("and pushes forward", () => ui.Input.Touch(1, Stick + new Vector2(0, 88)), new PlayerInput { MoveY = 1 });
        // The stick is linear: 88 units were a full push, so 44 give 0.5.
        Expect("not quite as far", () => ui.Input.Touch(1, Stick + new Vector2(44, 0)), new PlayerInput { MoveX = 0.5f });
        Expect("a second finger shoots", () => ui.Input.Touch(2, ShootButton), new PlayerInput { MoveX = 0.5f, Fire = true });
        // Aim is told in the frame of the press and is gone in the next row, while Fire lasts as
        // long as its finger is down.
        Expect("a third one aims, once", () => ui.Input.Touch(3, AimButton), new PlayerInput { MoveX = 0.5f, Fire = true, Aim = true });
        Expect("and rests there", () => { }, new PlayerInput { MoveX = 0.5f, Fire = true });
        Expect("it lifts and crouches", () => Retouch(3, CrouchButton), new PlayerInput { MoveX = 0.5f, Fire = true, Crouch = true });
        Expect("the second one has gone", () => ui.Input.Lift(2), new PlayerInput { MoveX = 0.5f, Crouch = true });
        Expect("and jumps", () => ui.Input.Touch(2, JumpButton), new PlayerInput { MoveX = 0.5f, Crouch = true, Jump = true });
        Expect("the left thumb lets go", () => ui.Input.Lift(1), new PlayerInput { Crouch = true, Jump = true });
        // Crouch is a switch: it stayed on while the finger rested, and this second press turns it
        // off. Jump is still true because finger 2 has not left its button.
        Expect("standing up takes another press", () => Retouch(3, CrouchButton), new PlayerInput { Jump = true });
    }

    [Fact]
    public void A_finger_on_free_ground_turns_the_view_its_way_and_a_still_one_brings_it_to_rest()
    {
        ui.Input.Touch(1, FreeGround);
        Read();
        Vector2 turned = default, last = default;
        for (int i = 1; i <= 20; i++)
        {
            ui.Input.Touch(1, FreeGround + new Vector2(10 * i, 5 * i));
            // Keeps the turn of the last moving frame as well, against which the rest is measured
            // below.
            turned += last = Read().LookDelta;
        }

        Assert.True(turned.Y > turned.X && turned.X > 5, $"right and a little up, not {turned}");
        for (int i = 0; i < 4; i++)
            Read();
        // This is the fifth frame without movement. A turn that halves in each frame would be down
        // to 1/32, about 0.03 of the last one.
        Assert.InRange(Read().LookDelta.Length() / last.Length(), 0, 0.05f);   // a view that turned on for longer would miss
    }

    [Fact]
    public void A_thumb_far_beyond_the_stick_that_follows_runs_where_it_points()
    {
        touch.ApplyTouchSettings(new ControlsSettings { JoystickType = JoystickType.Floating });
        Vector2 middle = new(256, 259), far = new(700, 400);
        // From middle to far it is (444, 141), 466 units long, which gives a move of about (0.95,
        // 0.30). Counted from the first touch at (100, 100) it would be (0.89, 0.45), which
        // Expect's tolerance of 0.01 tells apart.
        Vector2 way = Vector2.Normalize(far - middle);
        ui.Input.Touch(1, new Vector2(100, 100));
        Read();
        Expect("it slides away", () => ui.Input.Touch(1, far), new PlayerInput { MoveX = way.X, MoveY = way.Y });
    }

    [Fact]
    public void A_double_tap_jumps_once_and_two_slow_taps_do_not()
    {
        touch.ApplyTouchSettings(new ControlsSettings { DoubleTapJump = true });
        Assert.Equal(1, CountJumps(FreeGround, framesBetween: 5));
        // The first tap here comes as soon after the last one above as those two came after each
        // other. It must not jump either, so a double tap uses up both of its taps.
        Assert.Equal(0, CountJumps(FreeGround, framesBetween: 40));
        Assert.Equal(0, CountJumps(ShootButton, framesBetween: 5));   // two quick shots

        int CountJumps(Vector2 place, int framesBetween)
        {
            // Counts frames with Jump, not presses, so a jump told for two frames would give 2.
            // From touch to touch it takes framesBetween + 1 frames: 0.1 s for 5 and about 0.7 s
            // for 40.
            int jumps = 0;
            for (int tap = 0; tap < 2; tap++)
            {
                ui.Input.Touch(1, place);
                jumps += Read().Jump ? 1 : 0;
                ui.Input.Lift(1);
                for (int i = 0; i < framesBetween; i++)
                    jumps += Read().Jump ? 1 : 0;
            }

            return jumps;
        }
    }

    /// <summary>Four weapons lie in a fan above the finger.</summary>
    [Theory]
    [InlineData(-80, 1)]
    [InlineData(-50, 2)]
    [InlineData(0, 2)]
    [InlineData(20, 3)]
    [InlineData(50, 3)]
    [InlineData(80, 4)]
    public void A_swipe_from_the_weapon_chooses_another_one_in_every_direction_up(float degrees, int slot)
    {
        // 0 degrees is straight up and positive ones lean to the right: 20 degrees give about (34,
        // 94). The slots run from left to right, and straight up belongs to slot 2.
        Vector2 weapon = new(762, 30), way = 100 * new Vector2(MathF.Sin(float.DegreesToRadians(degrees)), MathF.Cos(float.DegreesToRadians(degrees)));
        Expect("the finger comes down", () => ui.Input.Touch(1, weapon), new PlayerInput());
        // Nothing is chosen while the finger slides; the slot comes with the lift.
        Expect("and slides", () => ui.Input.Touch(1, weapon + way), new PlayerInput());
        Expect("and lifts", () => ui.Input.Lift(1), new PlayerInput { SelectSlot = slot });
    }

    [Fact]
    public void A_thumb_that_holds_the_stick_has_let_go_when_the_controls_come_back()
    {
        ui.Input.Touch(1, Stick);
        Read();
        ui.Input.Touch(1, Stick + new Vector2(0, 88));
        Assert.Equal(1, Read().MoveY);
        // Finger 1 stays on the screen to the end. The controls have to forget it when they are
        // switched off, or the player would run on without a new touch.
        touch.Owner.Active = false;
        ui.Step();
        touch.Owner.Active = true;
        Assert.Equal(0, Read().MoveY);
    }

    [Fact]
    public void A_button_is_where_the_player_has_put_it_and_stays_as_transparent_after_a_press()
    {
        // X and Y of a layout count from the middle of the screen, so the button is pressed at
        // (740, 310).
        Vector2 middle = new(640, 360), place = new(100, -50);
        var layout = new HudLayout { JoystickZoneHeight = 0.7f, ButtonLayouts = [new() { Name = "Crouch", Layout = new() { X = place.X, Y = place.Y, Width = 120, Alpha = 0.3f } }] };
        touch.Owner.Active = false;   // a match begins without anybody to steer
        touch.ApplyTouchSettings(new ControlsSettings { HudLayout = layout });
        touch.Owner.Active = true;
        ClingingButton crouch = touch.Owner.GetBelow<ClingingButton>()!;
        Color rest = crouch.Ground.Color;
        // Alpha is kept in a byte, and 0.3 * 255 = 76.5 has no exact one, hence the tolerance.
        Assert.Equal(0.3f, rest.A / 255f, 0.01f);

        Expect("crouches at the new place", () => ui.Input.Touch(1, middle + place), new PlayerInput { Crouch = true });
        Assert.NotEqual(rest, crouch.Ground.Color);
        // The button is 120 wide and reaches 60 to each side, so a press 50 off its middle must
        // still hit it.
        Expect("and stands up", () => Retouch(1, middle + place + new Vector2(50, 0)), new PlayerInput());
        ui.Input.Lift(1);
        Read();
        Assert.Equal(rest, crouch.Ground.Color);
        Assert.Equal(rest.A, crouch.Icon.Color.A);
    }

    void Retouch(int finger, Vector2 place)
    {
        // The frame between lift and touch shows the controls that the finger has gone, so that
        // the touch is a new press. What the player wants in that frame is not checked.
        ui.Input.Lift(finger);
        Read();
        ui.Input.Touch(finger, place);
    }

    void Expect(string moment, Action move, PlayerInput wanted)
    {
        move();
        PlayerInput got = Read();
        got.LookDelta = default;   // the shooting finger also looks
        // The move is computed in floats and may be off by a little. The remaining fields must
        // match exactly, so the next line compares them with the move set to zero on both sides.
        Assert.True(Vector2.Distance(new(got.MoveX, got.MoveY), new(wanted.MoveX, wanted.MoveY)) < 0.01f, $"{moment}: {got}");
        Assert.True(got with { MoveX = 0, MoveY = 0 } == wanted with { MoveX = 0, MoveY = 0 }, $"{moment}: {got}");
    }

    PlayerInput Read()
    {
        // The step comes first, because it brings the scripted touches to the controls.
        ui.Step();
        return touch.ReadTouchInput(FrameTime);
    }
}
