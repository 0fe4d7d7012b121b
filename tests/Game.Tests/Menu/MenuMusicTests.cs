/*
 * Measures how loud the menu music is by rendering the world's sound into memory while the world
 * is stepped. The constructor joins the audio to that output and starts the settings before a menu
 * exists. The test then changes volume, focus and menu in turn, and lets each fade run out before
 * it measures.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class MenuMusicTests : IDisposable
{
    readonly TestWorld test = new();
    readonly SoundOutput output = SoundOutput.OpenMemory();

    public MenuMusicTests()
    {
        test.World.Audio.Output = output;
        SettingsBootstrap.Init(new PrefsJsonStore());
    }

    public void Dispose()
    {
        output.Dispose();
        test.Dispose();
    }

    [Fact]
    public void Plays_as_loud_as_the_player_wants_and_fades_when_they_or_the_menu_go()
    {
        SceneObject menu = new SceneObject("Menu").With(new MenuMusic());
        ListenFor(3);
        Assert.True(ListenFor(1) > 100);

        UiTaskRunner.RunDetached(AudioSettingsStore.Instance.Save(new AudioSettings { MusicVolume = 0 }));
        ListenFor(0.5f);
        Assert.InRange(ListenFor(1), 0, 1);

        // Back to the default volume, or the silence below would prove nothing about focus.
        UiTaskRunner.RunDetached(AudioSettingsStore.Instance.Save(new AudioSettings()));
        ListenFor(0.5f);
        var input = (ScriptedInput)test.World.Input.Source;
        input.HasFocus = false;
        ListenFor(1);
        Assert.InRange(ListenFor(1), 0, 1);
        input.HasFocus = true;
        ListenFor(1);

        test.World.Destroy(menu);
        Assert.True(ListenFor(0.5f) > 50);
        ListenFor(1.5f);
        Assert.InRange(ListenFor(1), 0, 1);
    }

    /// <summary>How loud the next seconds are.</summary>
    double ListenFor(float seconds)
    {
        double sum = 0;
        int count = 0;
        for (int frame = 0; frame < seconds * 60; frame++)
        {
            test.Step();
            // Each step is followed by 1/60 second of sound, so 0.5 seconds are 30 such pairs.
            foreach (short sample in output.Render(1f / 60))
            {
                sum += (double)sample * sample;
                count++;
            }
        }

        // The root mean square: samples 3 and -3 give 3, not 0.
        return Math.Sqrt(sum / count);
    }
}
