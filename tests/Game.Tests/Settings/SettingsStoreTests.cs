/*
 * Runs the audio, controls, game and video settings stores inside a TestWorld and checks two sides
 * of them: what a store reports as current, and what reached the world's audio, drawing quality
 * and device. The stores are reached through a static Instance, so a test creates its world first
 * and then mostly calls Init with a new PrefsJsonStore; a second Init in the same world plays the
 * next start of the game. Save is a routine: it needs a component to run it and stepped frames to
 * get anywhere. Stored text can also be planted in the device's preferences before Init reads it.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Settings.Video;
using Xunit;

namespace Quorvane.Zandrove.Tests.Settings;

public class SettingsStoreTests
{
    [Fact]
    public void What_is_saved_is_announced_applied_and_there_after_the_next_start()
    {
        using var test = new TestWorld();
        var runner = new SceneObject("runner").Add(new Runner());
        // Nothing is stored yet, so this start yields the defaults: volume 0.7 and a field of view
        // of 45.
        SettingsBootstrap.Init(new PrefsJsonStore());
        Assert.Equal(0.7f, test.World.Audio.MasterVolume);
        Assert.Equal(45, GameSettingsStore.Instance.FieldOfView);

        var heard = new List<float>();
        // The handler hangs on the store of the first start. The final check for a single 0.25
        // shows that the save was announced once and that this handler heard nothing of the second
        // start.
        AudioSettingsStore.Instance.Changed += settings => heard.Add(settings.Volume);
        runner.StartRoutine(AudioSettingsStore.Instance.Save(new AudioSettings { Volume = 0.25f }));
        test.Step(2);
        Assert.Equal(0.25f, test.World.Audio.MasterVolume);
        runner.StartRoutine(ControlsSettingsStore.Instance.Save(new ControlsSettings { HudLayout = new HudLayout { JoystickZoneHeight = 0.4f } }));
        runner.StartRoutine(GameSettingsStore.Instance.Save(new GameSettings { FieldOfViewType = FieldOfViewType.Increased }));
        test.Step(3);

        // Builds the stores anew from the preferences, so the values checked below come from what
        // was saved and not from the objects that were handed to Save. Increased gives a field of
        // view of 40 where the default gives 45.
        SettingsBootstrap.Init(new PrefsJsonStore());
        Assert.Equal(0.25f, AudioSettingsStore.Instance.Current.Volume);
        Assert.Equal(0.4f, ControlsSettingsStore.Instance.Current.HudLayout!.JoystickZoneHeight);
        Assert.Equal(40, GameSettingsStore.Instance.FieldOfView);
        Assert.Equal([0.25f], heard);
    }

    [Fact]
    public void What_was_saved_is_there_when_the_game_was_closed_meanwhile()
    {
        string folder = Directory.CreateTempSubdirectory("settings").FullName;
        // Both worlds share this folder. The block disposes the first before the second opens, so
        // the value can travel only by way of the disk.
        using (var test = new TestWorld(new WorldOptions { DataFolder = folder }))
        {
            AudioSettingsStore.Init(new PrefsJsonStore());
            Routine saving = new SceneObject("runner").Add(new Runner()).StartRoutine(AudioSettingsStore.Instance.Save(new AudioSettings { Volume = 0.25f }));
            // Steps until the routine reports that it is done; leaving the block earlier would
            // close the world in the middle of the save.
            Assert.True(Patience.Until(() =>
            {
                test.Step();
                return saving.IsDone;
            }));
        }

        // No Init here: Instance is asked straight away in the new world and must find the stored
        // volume by itself.
        using (new TestWorld(new WorldOptions { DataFolder = folder }))
            Assert.Equal(0.25f, AudioSettingsStore.Instance.Current.Volume);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A full disk, for example. The screen says so, and nothing may look as if it were saved.</summary>
    [Fact]
    public void What_cannot_be_written_changes_nothing()
    {
        using var test = new TestWorld();
        var runner = new SceneObject("runner").Add(new Runner());
        SettingsBootstrap.Init(new PrefsJsonStore());
        string file = Path.Join(test.World.Device.DataFolder, "preferences.json");
        File.Delete(file);
        // A directory in the place of the preferences file makes the write fail. File.Delete comes
        // first because the directory can't be created while a file has its name; it doesn't mind
        // if there is no such file.
        Directory.CreateDirectory(file);
        Routine saving = runner.StartRoutine(AudioSettingsStore.Instance.Save(new AudioSettings { Volume = 0.25f }));
        test.Step(2);
        // The exception doesn't come out of Step; the routine keeps it as its Failure. Store and
        // loudspeaker must both still be at 0.7, so a save has to write before it applies.
        Assert.IsType<IOException>(saving.Failure);
        Assert.Equal((0.7f, 0.7f), (AudioSettingsStore.Instance.Current.Volume, test.World.Audio.MasterVolume));

        Directory.Delete(file);
        // Writing works again, and an unrelated key is committed. Had the failed save left its
        // 0.25 among the preferences in memory, this commit would carry it to disk and the next
        // Init would read it.
        test.World.Device.Preferences["other"] = "x";
        Assert.True(test.World.Device.Preferences.Commit());
        SettingsBootstrap.Init(new PrefsJsonStore());
        Assert.Equal(0.7f, AudioSettingsStore.Instance.Current.Volume);
        test.Log.TakeErrors("written");
    }

    /// <summary>
    /// Text that is cut off or has the wrong type counts as damaged: the default 0.7 holds, a copy
    /// is kept and one error is logged. Unknown members such as Bass are passed over, and a missing
    /// Volume keeps its default. A number out of range is no damage but is drawn to the nearest
    /// limit: 7 becomes 1, and -1e999 becomes 0.
    /// </summary>
    [Theory]
    [InlineData("{\"Volume\":", 0.7f, true)]
    [InlineData("{\"Volume\":\"loud\"}", 0.7f, true)]
    [InlineData("{\"VoiceVolume\":0.5,\"Bass\":3}", 0.7f, false)]
    [InlineData("", 0.7f, false)]
    [InlineData("{\"Volume\":7}", 1, false)]
    [InlineData("{\"Volume\":-1e999}", 0, false)]
    public void Unreadable_settings_are_kept_aside_and_the_defaults_hold(string stored, float volume, bool isDamaged)
    {
        using var test = new TestWorld();
        string key = $"settings.audio.{test.World.Device.Id}";
        test.World.Device.Preferences[key] = stored;
        AudioSettingsStore.Init(new PrefsJsonStore());
        Assert.Equal(volume, AudioSettingsStore.Instance.Current.Volume);
        Assert.InRange(test.World.Audio.MasterVolume, 0, 1);
        // The damaged text is kept unchanged under the same key with ".damaged" added. For
        // readable settings that key must not exist, which the preferences answer with null.
        Assert.Equal(isDamaged ? stored : null, test.World.Device.Preferences[$"{key}.damaged"]);
        Assert.Equal(isDamaged ? 1 : 0, test.Log.TakeErrors("can't be read"));
    }

    [Fact]
    public void Video_settings_tell_only_what_changed_and_survive_numbers_that_are_no_levels()
    {
        using var test = new TestWorld();
        // Neither number is a level. Loading draws them to the ends of the scale: 99 becomes
        // VeryHigh and -7 becomes Disabled.
        test.World.Device.Preferences[$"settings.video.{test.World.Device.Id}"] = "{\"ModelQuality\":99,\"TextureQuality\":-7}";
        VideoSettingsStore.Init(new PrefsJsonStore());
        VideoSettingsStore store = VideoSettingsStore.Instance;
        Assert.Equal((QualityLevel.VeryHigh, QualityLevel.Disabled), (store.Get().ModelQuality, store.Get().TextureQuality));
        // The drawing side counts the other way round: detail level 0 is the finest and belongs to
        // VeryHigh, while Low gives 2 further down. Disabled textures are reduced by 3.
        Assert.Equal((0, 3), (test.World.Drawing.Quality.DetailLevel, test.World.Drawing.Quality.TextureReduction));

        var heard = new List<string>();
        store.ModelQualityChanged += () => heard.Add("model");
        store.EffectsQualityChanged += () => heard.Add("effects");
        store.Applied += () => heard.Add("applied");
        // Applying the settings that already hold raises Applied but no event of a single quality.
        // The setter after it raises the event of its own quality and not Applied, hence exactly
        // "applied", "model".
        store.ApplyAll(store.Get());
        store.SetModelQuality(QualityLevel.Low);
        Assert.Equal(["applied", "model"], heard);
        Assert.Equal(2, test.World.Drawing.Quality.DetailLevel);
        // A caller's wrong level is refused with an exception, unlike a stored one, which is drawn
        // into range.
        Assert.Throws<ArgumentOutOfRangeException>(() => store.SetTextureQuality((QualityLevel)5));
    }

    [Theory]
    [InlineData(PlatformKind.Android, 0.6f, 0.8f)]
    [InlineData(PlatformKind.Desktop, 1f, 1f)]
    public void Only_a_phone_draws_its_matches_more_coarsely(PlatformKind platform, float scale, float scaleAfterChange)
    {
        using var test = new TestWorld(new WorldOptions { Platform = platform });
        VideoSettingsStore.Init(new PrefsJsonStore());
        // Outside a match the choice is merely remembered and the scale stays 1.
        // ApplyScaledResolution brings it into force: on Android, Low draws at 0.6 and a change to
        // Medium then takes effect at once with 0.8. After RestoreNativeResolution changes are
        // again remembered without being applied.
        VideoSettingsStore.Instance.SetResolutionQuality(QualityLevel.Low);
        Assert.Equal(1, test.World.Drawing.Quality.ResolutionScale);
        VideoSettingsStore.Instance.ApplyScaledResolution();
        Assert.Equal(scale, test.World.Drawing.Quality.ResolutionScale);
        VideoSettingsStore.Instance.SetResolutionQuality(QualityLevel.Medium);   // from the pause of a match
        Assert.Equal(scaleAfterChange, test.World.Drawing.Quality.ResolutionScale);
        VideoSettingsStore.Instance.RestoreNativeResolution();
        Assert.Equal(1, test.World.Drawing.Quality.ResolutionScale);
        VideoSettingsStore.Instance.SetResolutionQuality(QualityLevel.Low);   // from the menu
        Assert.Equal(1, test.World.Drawing.Quality.ResolutionScale);
    }

    [Fact]
    public void Pictures_come_without_waiting_for_the_screen_only_in_the_matches_of_who_wants_that()
    {
        using var test = new TestWorld();
        VideoSettingsStore.Init(new PrefsJsonStore());
        // As with the resolution, the wish waits for ApplyScaledResolution, and
        // RestoreNativeResolution takes it back, so the menus always wait for the screen.
        VideoSettingsStore.Instance.SetVerticalSync(false);
        Assert.True(test.World.Device.WaitsForScreen);
        VideoSettingsStore.Instance.ApplyScaledResolution();
        Assert.False(test.World.Device.WaitsForScreen);
        VideoSettingsStore.Instance.RestoreNativeResolution();
        Assert.True(test.World.Device.WaitsForScreen);
    }

    [Fact]
    public void An_element_keeps_its_proportions_and_colours_when_it_is_arranged()
    {
        using var test = new TestWorld();
        var canvas = new SceneObject("canvas").Add(new Canvas());
        var image = new SceneObject("button", canvas.Owner).Add(new Image { Color = Color.Hex(0x123456) });
        image.Rectangle.SizeDelta = new Vector2(200, 100);
        var layout = new HudElementLayout { X = 5, Y = -6, Width = 300, Alpha = 0.5f };
        ControlsSettingsStore.ApplyElementLayout(image.Rectangle, layout);
        // The second call must change nothing. The height follows from the proportions, 300 * 100
        // / 200 = 150, and the opacity is set and not multiplied: 0.5 gives 128 of 255 both times,
        // while red, green and blue stay.
        ControlsSettingsStore.ApplyElementLayout(image.Rectangle, layout);
        Assert.Equal((new Vector2(300, 150), new Vector2(5, -6)), (image.Rectangle.Size, image.Rectangle.Position));
        Assert.Equal(new Color(0x12, 0x34, 0x56, 128), image.Color);

        // A width of zero has no proportions to keep, so the height stays at 80 and the new width
        // is taken as it is.
        image.Rectangle.SizeDelta = new Vector2(0, 80);
        ControlsSettingsStore.ApplyElementLayout(image.Rectangle, layout);
        Assert.Equal(new Vector2(300, 80), image.Rectangle.Size);
    }

    sealed class Runner : Component;
}
