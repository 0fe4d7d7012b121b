/*
 * Feeds keys and clicks into a canvas and checks that none is lost when press and release both
 * come before the same step. The tests write to canvas.Input and read what the game sees from the
 * world's Input, or from what buttons and pages were told. Nothing arrives before canvas.Step, so
 * each test steps before it looks.
 */
using System.Numerics;
using Quorvane.Engine.Tests.Canvases;
using Xunit;

namespace Quorvane.Engine.Tests.Inputs;

/// <summary>On slow frames a tap is over before anybody looks, and the next one comes in the next frame.</summary>
public sealed class QuickTapTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    Input Input => canvas.World.Input;

    public void Dispose() => canvas.Dispose();

    [Fact]
    public void Each_tap_counts_when_every_frame_has_one()
    {
        for (int tap = 0; tap < 3; tap++)
        {
            canvas.Input.Press(Key.Space);
            canvas.Input.Release(Key.Space);
            canvas.Input.Press(MouseButton.Right);
            canvas.Input.Release(MouseButton.Right);
            canvas.Step();
            // Both hold although the key was let go before the step. The next tap must count as
            // new, with no frame between them in which the key is up.
            Assert.True(Input.WentDown(Key.Space) && Input.IsDown(Key.Space), $"key, tap {tap}");
            Assert.True(Input.WentDown(MouseButton.Right) && Input.IsDown(MouseButton.Right), $"button, tap {tap}");
        }

        // Let go and pressed again, then held: that is one more press, and no other follows.
        canvas.Input.Press(Key.Space);
        canvas.Step();
        Assert.True(Input.WentDown(Key.Space));
        canvas.Step();
        // Nothing was released, so the key stays down, but its press belongs to the frame before.
        Assert.True(Input.IsDown(Key.Space) && !Input.WentDown(Key.Space));
        Assert.False(Input.IsDown(MouseButton.Right));
    }

    [Fact]
    public void Clicks_in_neighbouring_frames_reach_both_buttons()
    {
        var clicked = new List<int>();
        for (int i = 0; i < 2; i++)
        {
            // A copy for each round: the lambda would otherwise see i as it is after the loop,
            // which is 2.
            int number = i;
            canvas.Add($"Button{i}", Rectangle.At(Corner.BottomLeft, i * 100, 0, 90, 90))
                .With(new Image()).Add(new Button()).Clicked += () => clicked.Add(number);
        }

        // The buttons reach from 0 to 90 and from 100 to 190, so this is one click on the first
        // and two on the second.
        foreach (float x in (ReadOnlySpan<float>)[10, 110, 110])
        {
            canvas.Input.MousePosition = new Vector2(x, 10);
            canvas.Input.Press();
            canvas.Input.Release();
            canvas.Step();
        }

        // One more frame, for a click that is still waiting.
        canvas.Step();
        Assert.Equal([0, 1, 1], clicked);
    }

    [Fact]
    public void Two_quick_escapes_go_back_twice()
    {
        var page = new Page();
        canvas.Root.Add(page);
        for (int tap = 0; tap < 2; tap++)
        {
            canvas.Input.Press(Key.Escape);
            canvas.Input.Release(Key.Escape);
            canvas.Step();
        }

        // Both steps back must have arrived before they are counted, even if they come later than
        // the taps.
        canvas.Step(2);
        Assert.Equal(2, page.TimesBack);
    }

    sealed class Page : Component, IBackHandler
    {
        public int TimesBack { get; private set; }

        public void OnBack() => TimesBack++;
    }
}
