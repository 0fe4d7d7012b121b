/*
 * Takes the part of a player at the settings screen: it changes, applies, resets and discards
 * settings, tries keys and regions, and compares what the controls show with what the stores hold.
 * It clicks and presses keys on a UiFixture and runs frames in between, because dialogs and saving
 * take time. The constructor hands SettingsBootstrap a FragileStorage before the screen is added;
 * that storage keeps saved texts in a list and can be told to fail. Change leaves a change
 * unapplied, and LeaveFor then tries to leave the tab and answers the question that comes up.
 */
using System.Reflection;
using System.Text.Json;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Settings;

public sealed class SettingsScreenTests : IDisposable
{
    readonly UiFixture ui = new();
    /// <summary>
    /// Its Load gives back the fallback, so each test starts from the usual settings, whatever was
    /// saved before.
    /// </summary>
    readonly FragileStorage storage = new();
    readonly SettingsController screen;

    public SettingsScreenTests()
    {
        SettingsBootstrap.Init(storage);
        screen = SettingsController.Add(ui.Root);
        screen.Init();
        screen.Open();
        ui.Step(2);
    }

    /// <summary>
    /// What is in force, as against Volume, which is what the slider shows. Until a test has
    /// applied something, this is the usual 0.7.
    /// </summary>
    static float StoredVolume => AudioSettingsStore.Instance.Current.Volume;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Whoever_leaves_with_changes_decides_about_them()
    {
        Change();
        LeaveFor(LocalizedTerms.VideoSettings.Title, LocalizedTerms.Common.Cancel);
        Assert.True(AudioSettingsController.Instance!.IsOpen);
        Assert.Equal((0.7f, 0.25f), (StoredVolume, Volume.Value));

        LeaveFor(LocalizedTerms.VideoSettings.Title, LocalizedTerms.Settings.Discard);
        Assert.False(AudioSettingsController.Instance.IsOpen);
        Assert.Equal(0.7f, StoredVolume);

        Change();
        // Escape leaves the whole screen, not just the tab, and brings up the same question. The
        // screen closes once the save is done, so the volume can be read right after that.
        ui.Press(Key.Escape);
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => !screen.IsOpen);
        Assert.Equal(0.25f, StoredVolume);
    }

    [Fact]
    public void What_a_reset_shows_counts_only_when_it_is_applied()
    {
        // Applies 0.25 first. Without that the reset would lead to the 0.7 already in force, and
        // there would be nothing to apply.
        Change();
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => StoredVolume == 0.25f);
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Reset);
        ui.Run(0.3f);
        Assert.Equal((0.7f, 0.25f, true), (Volume.Value, StoredVolume, AudioSettingsController.Instance!.HasUnappliedChanges));
    }

    [Fact]
    public void The_key_for_the_full_screen_works_in_the_settings_and_leaves_their_changes_alone()
    {
        FullScreenKey.Install();
        ui.Click(LocalizedTerms.VideoSettings.Title);
        ui.Press(Key.F11);
        Assert.True(ui.World.Device.IsFullScreen);
        Assert.False(VideoSettingsController.Instance!.HasUnappliedChanges);

        // What is applied next keeps it.
        ui.Click(ui.Root.FindBelow("Bodies")!.GetAllBelow<Toggle>()[0].Owner);
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => !VideoSettingsController.Instance.HasUnappliedChanges);
        Assert.True(ui.World.Device.IsFullScreen);
        // Two saves: the key's own, with only the full screen changed, then the tab's, which
        // turned Ragdolls off. Had the tab kept its older view of the window, the second would say
        // false for FullScreen.
        Assert.Equal([(true, true), (true, false)], storage.Saved.Select(static text => JsonSerializer.Deserialize<VideoSettings>(text)!).Select(static saved => (saved.FullScreen, saved.Ragdolls)));
    }

    /// <summary>Whoever was just asked whether they want to buy something had bought it.</summary>
    [Fact]
    public void Alt_and_Enter_fill_the_screen_and_answer_no_question()
    {
        FullScreenKey.Install();
        int answers = 0;
        Dialogs.CreateConfirm("Buy it?", "", new DialogButton("Buy")).ShowWithCallback(_ => answers++);
        ui.Run(0.5f);
        ui.Input.Press(Key.LeftAlt);
        ui.Press(Key.Enter);
        ui.Input.Release(Key.LeftAlt);
        ui.Run(0.5f);
        Assert.Equal((true, 0), (ui.World.Device.IsFullScreen, answers));
        // Enter alone does answer, which shows that the box was listening and that the 0 above is
        // due to Alt.
        ui.Press(Key.Enter);
        ui.Run(0.5f);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void Keys_do_what_the_player_chose_once_that_is_applied()
    {
        SceneObject hint = ui.Root.AddPlayerKey("Hint", Key.Space);   // in a match that goes on below
        ui.Click(LocalizedTerms.Keys.Title);
        Choose(Key.Space, Key.D3);   // selects weapons
        Assert.True(ui.Shows(LocalizedTerms.Keys.Fixed));
        // D3 was refused, but the row still waits for a key, so F is pressed without another
        // click.
        ui.Press(Key.F);
        ui.Run(0.3f);
        // F already belonged to Inspect, so the two trade places and neither action is left
        // without a key.
        Assert.Equal(("F", "Space"), (NameOn(Key.Space), NameOn(Key.F)));
        Assert.True(ui.Shows(LocalizedTerms.Keys.Moved.With(LocalizedTerms.Keys.Inspect, "Space")));
        Assert.Equal((true, "Space"), (Hears(Key.Space, Key.Space), hint.GetBelow<Text>()!.Value));

        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => !KeySettingsController.Instance!.HasUnappliedChanges);
        Assert.Equal("F", hint.GetBelow<Text>()!.Value);
        // Hears takes the usual key first and the pressed one second. F now does what Space did
        // and Space what F did, while R, which was not touched, stays as it was.
        Assert.True(Hears(Key.Space, Key.F) && Hears(Key.F, Key.Space) && Hears(Key.R, Key.R) && !Hears(Key.Space, Key.Space));

        // Escape keeps what was there.
        Choose(Key.R, Key.Escape);
        Assert.Equal(("R", true), (NameOn(Key.R), KeySettingsController.Instance!.IsOpen));

        ui.Click(ButtonOf(Key.R).Owner);
        ui.Run(0.3f);
        ui.Input.Press(MouseButton.Side);
        ui.Run(0.3f);
        ui.Input.Release(MouseButton.Side);
        Assert.Equal(LocalizedTerms.Keys.MouseButton.With(4), NameOn(Key.R));
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => !KeySettingsController.Instance!.HasUnappliedChanges);
        ui.Input.Press(MouseButton.Side);
        ui.Step();
        Assert.True(ui.World.Input.WentDown(Key.R));
        ui.Input.Release(MouseButton.Side);
        ui.Click(LocalizedTerms.Settings.Reset);
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => !KeySettingsController.Instance!.HasUnappliedChanges);
        Assert.True(Hears(Key.Space, Key.Space));

        void Choose(Key usual, Key pressed)
        {
            ui.Click(ButtonOf(usual).Owner);
            ui.Run(0.3f);
            ui.Press(pressed);
            ui.Run(0.3f);
        }

        string NameOn(Key usual) => ButtonOf(usual).Text!.Value;

        // Each row's object bears the name of the usual key, whatever key is chosen for it, so a
        // row can be found before and after a change. Its first button shows the chosen key.
        ButtonEx ButtonOf(Key usual) => KeySettingsController.Instance!.Owner.FindBelow($"{usual}")!.GetAllBelow<ButtonEx>()[0];

        // The press needs a frame before WentDown can tell of it. The release gets a frame of its
        // own, so that the next call starts with the key up and its press counts as a new one.
        bool Hears(Key asked, Key pressed)
        {
            ui.Input.Press(pressed);
            ui.Step();
            bool isHeard = ui.World.Input.WentDown(asked);
            ui.Input.Release(pressed);
            ui.Step();
            return isHeard;
        }
    }

    /// <summary>Two meanings on one key, or a key that doesn't exist, would leave the player without a way to walk.</summary>
    [Fact]
    public void Stored_keys_that_cannot_be_are_the_usual_ones()
    {
        // W is moved to S while S keeps its own meaning, so S would stand for both. The result is
        // empty, which means the usual keys.
        Assert.Empty(PlayerKeys.Valid(new Dictionary<Key, Key> { [Key.W] = Key.S }));
        Assert.Empty(PlayerKeys.Valid(new Dictionary<Key, Key> { [Key.W] = (Key)9999 }));
        Assert.Equal(Key.Up, PlayerKeys.Valid(new Dictionary<Key, Key> { [Key.W] = Key.Up })[Key.W]);
    }

    [Fact]
    public void Escape_leads_from_the_arrangement_of_buttons_back_to_the_settings()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.TouchScreen);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ui.Until(static () => ControlsCustomizationController.Instance!.IsOpen);
        ui.Press(Key.Escape);
        Assert.Equal((false, true), (ControlsCustomizationController.Instance!.IsOpen, screen.IsOpen));
    }

    /// <summary>A full disk must not cost the changes, nor keep the player before a box that never closes.</summary>
    [Fact]
    public void What_could_not_be_stored_stays_to_be_tried_again()
    {
        Change();
        storage.IsFull = true;
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => ui.Shows(LocalizedTerms.Settings.NotSaved));
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Common.Ok);
        ui.Run(0.3f);
        // The failed save leaves the change waiting and the slider at 0.25, so a second Apply can
        // store it.
        Assert.True(AudioSettingsController.Instance!.HasUnappliedChanges);
        Assert.Equal(0.25f, Volume.Value);

        storage.IsFull = false;
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => !AudioSettingsController.Instance.HasUnappliedChanges);
        // One error from the first try, with the word from the exception's text. The second try
        // adds none.
        Assert.Equal(1, ui.Log.TakeErrors("disk"));
    }

    [Fact]
    public void Buttons_are_not_arranged_before_the_changes_are_stored()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.TouchScreen);
        storage.IsFull = true;
        // Layout saves the tab first and opens the editor only if that worked. Here it fails, so
        // the message comes instead.
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ui.Until(() => ui.Shows(LocalizedTerms.Settings.NotSaved));
        ui.Run(0.3f);
        Assert.False(ControlsCustomizationController.Instance!.IsOpen);
        Assert.Equal(1, ui.Log.TakeErrors("disk"));
    }

    [Fact]
    public void What_could_not_be_stored_and_is_discarded_is_not_in_force()
    {
        Change();
        storage.IsFull = true;
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => ui.Shows(LocalizedTerms.Settings.NotSaved));
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Common.Ok);
        ui.Run(0.3f);
        LeaveFor(LocalizedTerms.VideoSettings.Title, LocalizedTerms.Settings.Discard);
        // Discard puts back the values in force and not just the slider: both the store and the
        // volume that is really played are at 0.7 again.
        Assert.Equal((0.7f, 0.7f), (StoredVolume, ui.World.Audio.MasterVolume));
        ui.Click(LocalizedTerms.AudioSettings.Title);
        Assert.Equal(0.7f, Volume.Value);
        Assert.Equal(1, ui.Log.TakeErrors("disk"));
    }

    /// <summary>Also those that a later version adds: one that its tab forgot would keep its old value.</summary>
    [Fact]
    public void Every_setting_is_stored_as_it_is_shown()
    {
        Check(LocalizedTerms.VideoSettings.Title, VideoSettingsController.Instance!, VideoSettingsStore.Instance);
        Check(LocalizedTerms.ControlSettings.Title, ControlsSettingsController.Instance!, ControlsSettingsStore.Instance);
        Check(LocalizedTerms.AudioSettings.Title, AudioSettingsController.Instance!, AudioSettingsStore.Instance);
        Check(LocalizedTerms.GameSettings.Title, GameSettingsController.Instance!, GameSettingsStore.Instance);

        void Check<TStore, TRecord>(string title, ISettingsTab tab, SettingsStore<TStore, TRecord> store)
            where TStore : SettingsStore<TStore, TRecord>, new()
            where TRecord : class, new()
        {
            // Goes over the properties by reflection, so a new setting is covered as long as
            // Another knows its type. The values are put straight into the store before its tab
            // opens; the tab then shows them, and Apply writes them back from its controls. A
            // setting that gets lost or altered on the way makes the two texts differ.
            foreach (PropertyInfo setting in typeof(TRecord).GetProperties())
                setting.SetValue(store.Current, Another(setting.GetValue(store.Current), setting.Name));
            string changed = JsonSerializer.Serialize(store.Current);
            ui.Click(title);
            Apply();
            Assert.Equal(changed, JsonSerializer.Serialize(store.Current));
            Assert.Contains(changed, storage.Saved);   // or the next start has forgotten it

            tab.ResetToDefaults();
            Apply();
            Assert.Equal(JsonSerializer.Serialize(store.CreateDefault()), JsonSerializer.Serialize(store.Current));

            void Apply()
            {
                tab.Apply();
                ui.Run(0.3f);
            }
        }

        // The arms are tried in order, names before types: RegionCode is a string, but needs a
        // code that exists. A Volume of 0.7 becomes 0.25, true becomes false, an enum its member
        // with the value 1. A type without an arm, or a null that no name catches, stops the test
        // with the message.
        static object? Another(object? value, string name) => (name, value) switch
        {
            (nameof(GameSettings.RegionCode), _) => RegionCatalog.Regions[0].Code,
            (nameof(ControlsSettings.UsesDefaultLayout) or nameof(ControlsSettings.HudLayout) or nameof(ControlsSettings.Keys), _) => value,   // other screens'
            (_, bool isOn) => !isOn,
            (_, float) => 0.25f,
            (_, Enum) => Enum.ToObject(value!.GetType(), 1),
            (_, string) => "#123456",   // of an older version: it isn't among those that can be chosen now
            _ => throw new InvalidOperationException($"Say here what {name} may be."),
        };
    }

    [Fact]
    public void A_sight_is_seen_in_the_fight_beside_it_as_soon_as_it_is_chosen()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        (SightStyle, Color) usual = Preview();
        foreach (string setting in (string[])["Sight", "SightColor"])
        {
            (SightStyle, Color) before = Preview();
            ui.Click(screen.Owner.FindBelow(setting)!.GetAllBelow<Button>().Last().Owner);
            Assert.NotEqual(before, Preview());
        }

        (SightStyle, Color) chosen = Preview();
        ui.Click(LocalizedTerms.Settings.Reset);
        Assert.Equal(usual, Preview());
        LeaveFor(LocalizedTerms.AudioSettings.Title, LocalizedTerms.Settings.Discard);
        // Written straight into the store while another tab is open, so the controls tab then has
        // to show a colour that isn't among its choices.
        ControlsSettingsStore.Instance.Current.SightStyle = chosen.Item1;
        ControlsSettingsStore.Instance.Current.SightColor = "#123456";   // of an older version
        ui.Click(LocalizedTerms.ControlSettings.Title);
        Assert.Equal((chosen.Item1, Color.Hex(0x123456)), Preview());

        foreach (var (width, hasRoom) in ((int, bool)[])[(960, false), (1280, true)])   // the rows need it on a narrow window
        {
            ui.World.Drawing.Resize(width, 720);
            ui.Step(2);
            Assert.Equal(hasRoom, !screen.Owner.FindBelow("Preview")!.Require<CanvasGroup>().IsHidden);
        }

        (SightStyle, Color) Preview()
        {
            // Reads the big sight and the small one in the row, and fails if they differ, so each
            // call also checks that both follow the choice.
            CrosshairImage sight = screen.Owner.FindBelow("Preview")!.GetBelow<CrosshairImage>()!;
            CrosshairImage small = screen.Owner.FindBelow("Sight")!.GetBelow<CrosshairImage>()!;
            Assert.Equal((small.Style, small.Color), (sight.Style, sight.Color));
            return (sight.Style, sight.Color);
        }
    }

    [Theory]
    [InlineData(PlatformKind.Desktop, false)]
    [InlineData(PlatformKind.Android, true)]
    public void Only_a_phone_offers_how_finely_it_draws(PlatformKind platform, bool isOffered)
    {
        // Uses a fixture and a settings screen of its own, because the platform is given when the
        // fixture is made.
        using var device = new UiFixture(platform: platform);
        SettingsController settings = SettingsController.Add(device.Root);
        settings.Init();
        settings.Open();
        device.Click(LocalizedTerms.VideoSettings.Title);
        Assert.Equal(isOffered, device.Shows(LocalizedTerms.VideoSettings.Resolution));
        string[] levels = [LocalizedTerms.Settings.VeryLow, LocalizedTerms.Settings.Low, LocalizedTerms.Settings.Medium, LocalizedTerms.Settings.High];
        Assert.Equal(levels, Options("Textures"));
        // The row exists on a desktop too, but none of its buttons is running, so the list is
        // empty.
        Assert.Equal(isOffered ? levels : [], Options("Resolution"));

        IEnumerable<string> Options(string setting) =>
            settings.Owner.FindBelow(setting)!.GetAllBelow<Button>().Where(static button => button.IsRunning).Select(static button => button.Owner.GetBelow<Text>()!.Value);
    }

    [Fact]
    public void Only_levels_of_quality_that_change_something_are_offered()
    {
        ui.Click(LocalizedTerms.VideoSettings.Title);
        Assert.True(ui.Shows(LocalizedTerms.Settings.High));
        Assert.False(ui.Shows(LocalizedTerms.Settings.VeryHigh) || ui.Shows(LocalizedTerms.Settings.Disabled));
    }

    [Fact]
    public void Who_never_chose_a_region_reads_where_they_play_and_how_good_the_line_is()
    {
        // Port 0 lets the system choose a free port, which is read back from the relay for the
        // region's entry.
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        RegionCatalog.Regions = [new Region { Code = "eu", Address = "127.0.0.1", Port = relay.Port }];
        // Leaving for another tab and coming back opens the game tab anew, after the list of
        // regions has changed.
        ui.Click(LocalizedTerms.VideoSettings.Title);
        ui.Click(LocalizedTerms.GameSettings.Title);
        Assert.True(ui.Shows(LocalizedTerms.Regions.Europe));
        SceneObject field = screen.Owner.GetBelow<RegionSelectField>()!.Owner;
        Text delay = field.FindBelow("Delay")!.Require<Text>();
        Assert.True(Patience.Until(() =>
        {
            ui.Step();
            Thread.Sleep(10);   // the answer needs real time
            return delay.Value.Length > 0;
        }));
        Assert.NotEqual(Colors.Chosen, field.GetBelow<SignalView>()!.Bars[0].Color);
    }

    [Fact]
    public void A_region_is_chosen_with_a_click_and_stays_when_the_choice_is_closed()
    {
        RegionCatalog.Regions = [.. RegionCatalog.Regions, new Region { Code = "moon", Address = "localhost" }];
        SettingsController other = SettingsController.Add(new SceneObject("Other").With(new Canvas()));
        other.Init();
        other.Open();
        ui.Run(0.3f);
        RegionSelectField field = other.Owner.GetBelow<RegionSelectField>()!;
        Assert.Null(field.Value);
        Choose("Close");
        // Closing without a choice leaves the value null rather than taking the first region, and
        // gives nothing to apply.
        Assert.Equal((null, false), (field.Value, GameSettingsController.Instance!.HasUnappliedChanges));
        Choose("Region");
        Assert.Equal((RegionCatalog.Regions[0], true), (field.Value, GameSettingsController.Instance.HasUnappliedChanges));

        void Choose(string part)
        {
            ui.Click(field.Owner);
            ui.Run(0.3f);
            RegionSelectDialog dialog = ui.World.FindComponent<RegionSelectDialog>()!;
            ui.Click(part == "Close" ? dialog.CloseButton.Owner : dialog.Owner.GetAllBelow<RegionSelectRow>()[0].Owner);
            ui.Run(0.3f);
            Assert.False(dialog.IsVisible);
        }
    }

    static PercentSlider Volume => AudioSettingsController.Instance!.Owner.GetBelow<PercentSlider>()!;

    /// <summary>
    /// Opens the audio tab and sets the slider itself, without the mouse. Nothing is applied, so
    /// the slider says 0.25 while the store keeps what it had.
    /// </summary>
    void Change()
    {
        ui.Click(LocalizedTerms.AudioSettings.Title);
        Volume.Value = 0.25f;
        ui.Step();
    }

    /// <summary>
    /// Needs changes that wait to be applied, since otherwise no question comes up to be answered.
    /// The pauses let the box open and close.
    /// </summary>
    void LeaveFor(string tab, string answer)
    {
        ui.Click(tab);
        ui.Run(0.3f);
        ui.Click(answer);
        ui.Run(0.3f);
    }

    sealed class FragileStorage : SettingsStorage
    {
        public bool IsFull { get; set; }

        public List<string> Saved { get; } = [];

        public T Load<T>(string key, T fallback)
            where T : class, new() => fallback;

        /// <summary>
        /// An iterator runs nothing until it is advanced, and this one yields once before it does
        /// its work. A full disk therefore shows a frame later, inside the running save, and not
        /// where Save is called. IsFull counts as it stands at that moment.
        /// </summary>
        public IEnumerator<Wait> Save<T>(string key, T value)
            where T : class
        {
            yield return Wait.Frame;
            if (IsFull)
                throw new IOException("The disk is full.");
            // Kept as text, so later changes to the same object don't alter what was saved. A
            // failed save adds nothing.
            Saved.Add(JsonSerializer.Serialize(value));
        }
    }
}
