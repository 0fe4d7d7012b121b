/*
 * Works the settings screen with simulated clicks and keys and checks what the fields show, what
 * the stores hold and whether Apply can be pressed. The constructor sets up the stores and opens
 * the screen, and the tests go through its tabs. FindFields collects the fields of the open tab,
 * Change gives one another value, and ValueOf and NameOf read it without knowing its type. A
 * change counts only after Apply, which is why the tests press it and wait until it is disabled
 * again.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Settings;

/// <summary>What a player changes with the mouse, and finds the second time and after the next start.</summary>
public sealed class ChangedSettingsTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly SettingsController screen;

    public ChangedSettingsTests()
    {
        // The stores are set up before the screen is added, because the fields show what the
        // stores hold.
        SettingsBootstrap.Init(new PrefsJsonStore());
        screen = SettingsController.Add(ui.Root);
        screen.Init();
        screen.Open();
        ui.Step(2);
    }

    static string[] Tabs => [LocalizedTerms.GameSettings.Title, LocalizedTerms.VideoSettings.Title, LocalizedTerms.ControlSettings.Title, LocalizedTerms.AudioSettings.Title];

    /// <summary>
    /// Looked up by name below the screen. Its Interactable is the tests' sign that there are
    /// changes not yet applied.
    /// </summary>
    ButtonEx ApplyButton => screen.Owner.FindBelow("Apply")!.Require<ButtonEx>();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Any_change_can_be_applied_and_a_discarded_one_is_gone_the_second_time()
    {
        foreach (string tab in Tabs)
        {
            ui.Click(tab);
            // The list is made once for the tab, and the same field objects are read again after
            // the screen was closed and opened. This relies on the screen keeping its rows.
            foreach (View field in FindFields())
            {
                object? before = ValueOf(field);
                Assert.False(ApplyButton.Interactable);
                Change(field);
                Assert.True(ApplyButton.Interactable, NameOf(field));
                // With a change pending, Escape brings up a question instead of closing the
                // screen. The 0.3 seconds let it appear before Discard is clicked.
                ui.Press(Key.Escape);
                ui.Run(0.3f);
                ui.Click(LocalizedTerms.Settings.Discard);
                ui.Until(() => !screen.IsOpen);
                screen.Open();
                ui.Click(tab);
                // The name is part of both sides, so a failure tells which field it was.
                Assert.Equal((NameOf(field), before, false), (NameOf(field), ValueOf(field), ApplyButton.Interactable));
            }
        }
    }

    [Fact]
    public void What_was_applied_is_shown_the_second_time_and_after_the_next_start()
    {
        foreach (string tab in Tabs)
        {
            ui.Click(tab);
            List<View> fields = FindFields();
            // Here the fields of a tab are changed together and applied at once, so that one which
            // overwrites another on saving would show.
            fields.ForEach(Change);
            object?[] changed = [.. fields.Select(ValueOf)];
            ui.Click(ApplyButton.Owner);
            ui.Until(() => !ApplyButton.Interactable);
            ui.Run(0.3f);
            Reopen();
            // New stores over a new PrefsJsonStore stand for the next start. The first Reopen
            // shows that the screen keeps the values, the second that they were written and can be
            // read back.
            SettingsBootstrap.Init(new PrefsJsonStore());
            Reopen();

            void Reopen()
            {
                ui.Press(Key.Escape);
                Assert.False(screen.IsOpen);   // nobody is asked
                screen.Open();
                ui.Click(tab);
                Assert.Equal(changed, fields.Select(ValueOf));
                Assert.False(ApplyButton.Interactable);
            }
        }
    }

    [Fact]
    public void A_choice_does_what_it_says()
    {
        ui.Click(LocalizedTerms.GameSettings.Title);
        // The increased field of view is the smaller number, 40 against 45. Choosing one and then
        // the other makes sure that the second choice really changes something.
        Choose("Weapon", LocalizedTerms.GameSettings.FieldOfViewIncreased, static () => GameSettingsStore.Instance.FieldOfView == 40);
        Choose("Weapon", LocalizedTerms.GameSettings.FieldOfViewStandard, static () => GameSettingsStore.Instance.FieldOfView == 45);
        ui.Click(LocalizedTerms.ControlSettings.Title);
        // The options for jumping and the joystick belong to the touch screen part, which has to
        // be opened within the tab first.
        ui.Click(LocalizedTerms.ControlSettings.TouchScreen);
        Choose("Jump", LocalizedTerms.ControlSettings.JumpButton, static () => !ControlsSettingsStore.Instance.Current.DoubleTapJump);
        Choose("Jump", LocalizedTerms.ControlSettings.JumpDoubleTap, static () => ControlsSettingsStore.Instance.Current.DoubleTapJump);
        Choose("Joystick", LocalizedTerms.ControlSettings.FixedJoystick, static () => ControlsSettingsStore.Instance.Current.JoystickType == JoystickType.Fixed);
        Choose("Joystick", LocalizedTerms.ControlSettings.FloatingJoystick, static () => ControlsSettingsStore.Instance.Current.JoystickType == JoystickType.Floating);
        Choose("Joystick", LocalizedTerms.ControlSettings.FreeTouch, static () => ControlsSettingsStore.Instance.Current.JoystickType == JoystickType.FreeTouch);

        ui.Click(LocalizedTerms.VideoSettings.Title);
        WorldDrawing drawing = ui.World.Drawing;
        // These numbers count downwards in quality: detail level 0 is High and 3 is VeryLow, and a
        // texture reduction of 1 is Medium and 2 is Low. They are read from the world's drawing
        // and not from the store, so the choice has to have arrived there.
        Choose("Models", LocalizedTerms.Settings.VeryLow, () => drawing.Quality.DetailLevel == 3);
        Choose("Models", LocalizedTerms.Settings.High, () => drawing.Quality.DetailLevel == 0);
        Choose("Textures", LocalizedTerms.Settings.Low, () => drawing.Quality.TextureReduction == 2);
        Choose("Textures", LocalizedTerms.Settings.Medium, () => drawing.Quality.TextureReduction == 1);
        Choose("Effects", LocalizedTerms.Settings.High, () => drawing.Quality.Effects == EffectQuality.Full);
        Choose("Effects", LocalizedTerms.Settings.Low, () => drawing.Quality.Effects == EffectQuality.Low);
        Choose("Effects", LocalizedTerms.Settings.Medium, () => drawing.Quality.Effects == EffectQuality.Medium);
        Choose("Materials", LocalizedTerms.Settings.Low, static () => VideoSettingsStore.Instance.MaterialQuality == QualityLevel.Low);

        void Choose(string setting, string option, Func<bool> isInForce)
        {
            // The option may already be in force, so the check after the click compares with this
            // answer and does not simply expect false.
            bool before = isInForce();
            // Single fails if the caption is missing below the setting or appears twice, so an
            // ambiguous option is not clicked by chance.
            ui.Click(screen.Owner.FindBelow(setting)!.GetAllBelow<Button>().Single(button => button.Owner.GetBelow<Text>()?.Value == option).Owner);
            Assert.Equal(before, isInForce());   // not before it is applied
            ui.Click(ApplyButton.Owner);
            ui.Until(() => !ApplyButton.Interactable);
            ui.Run(0.3f);
            Assert.True(isInForce(), $"{setting}: {option}");
        }
    }

    [Fact]
    public void A_row_changes_what_it_names()
    {
        ui.Click(LocalizedTerms.GameSettings.Title);
        Expect(LocalizedTerms.GameSettings.SwitchWeapon, static () => GameSettingsStore.Instance.Current.SwitchWeaponOnPickup);
        Expect(LocalizedTerms.GameSettings.CrouchStays, static () => GameSettingsStore.Instance.Current.CrouchStays);
        Expect(LocalizedTerms.GameSettings.FpsCounter, static () => GameSettingsStore.Instance.Current.ShowFpsCounter);
        ui.Click(LocalizedTerms.VideoSettings.Title);
        Expect(LocalizedTerms.VideoSettings.VerticalSync, static () => VideoSettingsStore.Instance.Get().VerticalSync);
        Expect(LocalizedTerms.VideoSettings.SharpTextures, static () => VideoSettingsStore.Instance.AnisotropicFiltering);
        Expect(LocalizedTerms.VideoSettings.RichColors, static () => VideoSettingsStore.Instance.Get().PostEffects);
        Expect(LocalizedTerms.VideoSettings.Ragdolls, static () => VideoSettingsStore.Instance.Ragdolls);
        ui.Click(LocalizedTerms.ControlSettings.Title);
        // As in the test above, the touch screen part has to be open before its rows can be found.
        ui.Click(LocalizedTerms.ControlSettings.TouchScreen);
        Expect(LocalizedTerms.ControlSettings.Sensitivity, static () => ControlsSettingsStore.Instance.Current.Sensitivity);
        Expect(LocalizedTerms.ControlSettings.ScopeSensitivity, static () => ControlsSettingsStore.Instance.Current.ScopeSensitivity);
        Expect(LocalizedTerms.ControlSettings.Acceleration, static () => ControlsSettingsStore.Instance.Current.Acceleration);
        Expect(LocalizedTerms.ControlSettings.Sight, static () => ControlsSettingsStore.Instance.Current.SightStyle);
        Expect(LocalizedTerms.ControlSettings.SightColor, static () => ControlsSettingsStore.Instance.Current.SightColor);
        Expect(LocalizedTerms.ControlSettings.ShootButton, static () => ControlsSettingsStore.Instance.Current.ShootButtonEnabled);
        ui.Click(LocalizedTerms.AudioSettings.Title);
        Expect(LocalizedTerms.AudioSettings.Volume, static () => AudioSettingsStore.Instance.Current.Volume);
        Expect(LocalizedTerms.AudioSettings.MusicVolume, static () => AudioSettingsStore.Instance.Current.MusicVolume);
        Expect(LocalizedTerms.AudioSettings.VoiceChat, static () => AudioSettingsStore.Instance.Current.VoiceChatEnabled);
        Expect(LocalizedTerms.AudioSettings.VoiceVolume, static () => AudioSettingsStore.Instance.Current.VoiceVolume);

        void Expect(string caption, Func<object> stored)
        {
            // Stored values of different types come back boxed as objects. They are compared with
            // Equals, since comparing references would call two equal numbers different.
            object before = stored();
            // A caption counts only while its text is running, which leaves out equal words in
            // parts that are not shown. The text's parent is the row, and the field belongs to it
            // if it sits two levels below that same row.
            SceneObject row = screen.Owner.GetAllBelow<Text>().Single(text => text.IsRunning && text.Value == caption).Owner.Parent!;
            Change(FindFields().Single(field => field.Owner.Parent!.Parent == row));
            ui.Click(ApplyButton.Owner);
            ui.Until(() => !ApplyButton.Interactable);
            ui.Run(0.3f);
            Assert.False(before.Equals(stored()), caption);
        }
    }

    /// <summary>All that can be clicked in the open tab, but for the region: that one has a dialog.</summary>
    List<View> FindFields()
    {
        // A field is a view whose chain of base types contains Field<> for some type. For a class
        // derived from Field<bool>, the class itself does not match, its base does, and for other
        // views the search ends at null.
        List<View> fields = screen.Owner.GetAllBelow<View>().FindAll(static view => view.IsRunning && view is not RegionSelectField && IsField(view.GetType()));
        // Without a lower bound, the loops over the fields would pass on an empty tab without
        // checking anything.
        Assert.True(fields.Count >= 3);
        return fields;

        static bool IsField(Type? type) => type != null && ((type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Field<>)) || IsField(type.BaseType));
    }

    /// <summary>
    /// Gives a field some other value through clicks, whatever its kind, and fails if nothing
    /// changes it. Which value comes out is left open, so callers compare with the one from before.
    /// </summary>
    void Change(View field)
    {
        object? before = ValueOf(field);
        if (field.Owner.GetBelow<Slider>() is { } slider)
        {
            Rectangle place = slider.Owner.Require<Rectangle>();
            // The click lands 30 percent of the width left of the centre, which is 20 percent from
            // the left edge: at 60 on a slider 300 wide. If the value was there already, the
            // buttons below get their turn.
            ui.Click(place.ToScreen(place.Area.Center - new System.Numerics.Vector2(place.Width * 0.3f, 0)));
        }

        foreach (Button button in field.Owner.GetAllBelow<Button>())
        {
            // Buttons are clicked until the value differs. Where the first of three options is
            // chosen, clicking it changes nothing, the second does, and the third is left alone.
            if (Equals(before, ValueOf(field)))
                ui.Click(button.Owner);
        }

        Assert.False(Equals(before, ValueOf(field)), $"{NameOf(field)} did not change.");
    }

    /// <summary>
    /// The type argument of the field is unknown here, so Value is read by reflection. The bool in
    /// nameof is just a filler, since the name is the same for any type.
    /// </summary>
    static object? ValueOf(View field) => field.GetType().GetProperty(nameof(Field<bool>.Value))!.GetValue(field);

    /// <summary>
    /// A field sits two levels below its row, and the row carries the telling name. Change the
    /// nesting and both this and the search in Expect must follow.
    /// </summary>
    static string NameOf(View field) => field.Owner.Parent!.Parent!.Name;
}
