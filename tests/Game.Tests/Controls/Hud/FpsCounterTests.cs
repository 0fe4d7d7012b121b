/*
 * Turns the counter on through the saved game settings, then feeds it frames of known length and
 * compares text and colour. Saving is a routine, and Runner is the component that runs it.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Game;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls;

public class FpsCounterTests
{
    [Fact]
    public void It_shows_the_mean_of_the_last_frames_while_the_player_wants_it()
    {
        using var test = new TestWorld();
        SettingsBootstrap.Init(new PrefsJsonStore());
        SceneObject canvas = new SceneObject("canvas").With(new Canvas());
        FpsCounter counter = FpsCounter.Add(canvas);
        Text text = counter.Text;
        Assert.False(counter.Owner.Active);

        canvas.Add(new Runner()).StartRoutine(GameSettingsStore.Instance.Save(new GameSettings { ShowFpsCounter = true }));
        test.Step();
        test.Step(1, 1 / 60.01f);
        // The last frame alone would give 60.
        Assert.Equal("3", text.Value);
        foreach (var (rate, color) in new[] { (60.01f, counter.GreenColor), (30.01f, counter.YellowColor), (20.01f, counter.RedColor) })
        {
            // After 20 frames the rate before must have left the mean. The .01 lets a mean
            // slightly below it still truncate to 60.
            test.Step(20, 1 / rate);
            Assert.Equal(($"{(int)rate}", color), (text.Value, text.Color));
        }
    }

    sealed class Runner : Component;
}
