/*
 * Checks DeviceHands by a round trip: a wished PlayerInput is turned into key, button and mouse
 * state, and KeyboardControl reads that state back into a PlayerInput. Devices sits between them
 * as the input source of the test world and presses the current wish when the world asks for
 * input. Read drives one such frame, and the tests compare what comes out with what was wished.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Tools;

/// <summary>What a bot wants must arrive through keys and mouse as if a person had pressed them.</summary>
public sealed class DeviceHandsTests : IDisposable
{
    /// <summary>
    /// The turn that one count of the mouse stands for, in degrees. It is the finest step the view
    /// can make, and so also the error the first test allows.
    /// </summary>
    const float DegreesPerCount = 0.04f;

    readonly TestWorld test = new();
    readonly Devices devices = new();
    readonly KeyboardControl keyboard;

    public DeviceHandsTests()
    {
        test.World.Input.Source = devices;
        keyboard = new SceneObject("Controls").Add(new KeyboardControl());
    }

    public void Dispose() => test.Dispose();

    [Fact]
    public void The_view_turns_as_far_as_it_shall_however_small_the_turns_are()
    {
        Vector2 wanted = default, turned = default;
        for (int frame = 0; frame < 500; frame++)
        {
            // Most of these turns are smaller than one count. Rounded frame by frame they would be
            // lost, so the remainder has to be carried on: 0.007 upwards needs six frames to
            // exceed 0.04. Every hundredth frame adds a jerk of -31.4.
            var turn = new Vector2(0.013f * MathF.Sin(frame / 20f), frame % 100 == 0 ? -31.4f : 0.007f);
            wanted += turn;
            turned += Read(new PlayerInput { LookDelta = turn }).LookDelta;
            Assert.True(Vector2.Distance(wanted, turned) < DegreesPerCount, $"{turned} in place of {wanted} after {frame} frames");
        }
    }

    /// <summary>
    /// The angle runs clockwise from straight ahead, as sine goes to X and cosine to Y. Each of the
    /// eight directions covers 45 degrees, so the border lies at 22.5: 20 is still straight ahead,
    /// 25 already diagonal.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(20, 0, 1)]
    [InlineData(25, 1, 1)]
    [InlineData(90, 1, 0)]
    [InlineData(180, 0, -1)]
    [InlineData(-50, -1, 1)]
    public void Four_keys_lead_in_the_nearest_of_eight_directions(float degrees, float x, float y)
    {
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
        PlayerInput read = Read(new PlayerInput { MoveX = sine, MoveY = cosine });
        Assert.Equal((x, y), (read.MoveX, read.MoveY));
    }

    [Fact]
    public void A_wish_that_lasts_is_struck_again_until_the_game_obeys()
    {
        var wish = new PlayerInput { Jump = true, Aim = true, Reload = true, SelectSlot = 3, Fire = true };
        int strokes = 0;
        for (int frame = 0; frame < 60; frame++)
        {
            PlayerInput read = Read(wish);
            Assert.True(read.Fire);
            if (!read.Jump)
                continue;
            strokes++;
            // In the frame of a stroke the whole wish arrives together. Between strokes Jump is
            // let go, for a key that stays down would not be struck again, while Fire is held
            // throughout.
            Assert.Equal(wish, read);
        }

        Assert.InRange(strokes, 5, 12);
    }

    PlayerInput Read(PlayerInput wish)
    {
        // The wish has to be set before the step, because the world reads its input source during
        // it.
        devices.Wish = wish;
        test.Step();
        return keyboard.ReadKeyboardInput();
    }

    sealed class Devices : IInputSource
    {
        readonly DeviceHands hands = new();

        public PlayerInput Wish { get; set; }

        public string Clipboard { get; set; } = "";

        public void Read(InputState state)
        {
            // Everything is let go first, so that a key stays down only if the hands press it
            // again in this frame.
            for (var key = Key.Space; key <= Key.RightSuper; key++)
                state.SetKey(key, false);
            for (var button = MouseButton.Left; button <= MouseButton.Extra; button++)
                state.SetButton(button, false);
            hands.Press(Wish, DegreesPerCount, state);
        }

        public void CaptureCursor(bool captured)
        {
        }
    }
}
