using System.Numerics;
using System.Reflection;
using System.Text.Json;
using Quorvane.Engine;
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
        ui.Press(Key.Escape);
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => !screen.IsOpen);
        Assert.Equal(0.25f, StoredVolume);
    }

    [Fact]
    public void What_a_reset_shows_counts_only_when_it_is_applied()
    {
        Change();
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(static () => StoredVolume == 0.25f);
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Reset);
        ui.Run(0.3f);
        Assert.Equal((0.7f, 0.25f, true), (Volume.Value, StoredVolume, AudioSettingsController.Instance!.HasUnappliedChanges));
    }

    [Fact]
    public void Escape_leads_from_the_arrangement_of_buttons_back_to_the_settings()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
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
        Assert.True(AudioSettingsController.Instance!.HasUnappliedChanges);
        Assert.Equal(0.25f, Volume.Value);

        storage.IsFull = false;
        ui.Click(LocalizedTerms.Settings.Apply);
        ui.Until(() => !AudioSettingsController.Instance.HasUnappliedChanges);
        Assert.Equal(1, ui.Log.TakeErrors("disk"));
    }

    [Fact]
    public void Buttons_are_not_arranged_before_the_changes_are_stored()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        storage.IsFull = true;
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

        static object? Another(object? value, string name) => (name, value) switch
        {
            (nameof(GameSettings.RegionCode), _) => RegionCatalog.Regions[0].Code,
            (nameof(ControlsSettings.UsesDefaultLayout) or nameof(ControlsSettings.HudLayout), _) => value,   // the editor's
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
        foreach (string setting in (string[])["Sight", "SightColor"])
        {
            (SightStyle, Color) before = Preview();
            ui.Click(screen.Owner.FindBelow(setting)!.GetAllBelow<Button>().Last().Owner);
            Assert.NotEqual(before, Preview());
        }

        (SightStyle, Color) Preview()
        {
            CrosshairImage sight = screen.Owner.FindBelow("Preview")!.GetBelow<CrosshairImage>()!;
            return (sight.Style, sight.Color);
        }
    }

    [Fact]
    public void Only_levels_of_quality_that_change_something_are_offered()
    {
        ui.Click(LocalizedTerms.VideoSettings.Title);
        Assert.True(ui.Shows(LocalizedTerms.Settings.High));
        Assert.False(ui.Shows(LocalizedTerms.Settings.VeryHigh) || ui.Shows(LocalizedTerms.Settings.Disabled));
    }

    [Fact]
    public void Who_never_chose_a_region_reads_where_they_play()
    {
        RegionCatalog.Regions = [RegionCatalog.Regions[0]];
        GameSettingsController.Instance!.Open();
        Assert.True(ui.Shows(RegionCatalog.GetDisplayName(RegionCatalog.Regions[0])));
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

    [Fact]
    public void Buttons_go_back_with_a_reset_and_the_joystick_stays_at_the_left()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ControlsCustomizationController editor = ControlsCustomizationController.Instance!;
        ui.Until(() => editor.IsOpen);
        ui.Step(2);
        Vector2 before = Place();
        Drag(before, new Vector2(700, 400));
        Assert.True(Vector2.Distance(before, Place()) > 20);
        editor.Apply();
        ui.Until(() => !editor.HasUnappliedChanges);
        ui.Click(editor.Owner.FindBelow("Reset")!);
        ui.Step(2);
        Assert.True(editor.HasUnappliedChanges && Vector2.Distance(before, Place()) < 2);

        // The other thumb looks around at the right.
        Rectangle joystick = ui.World.FindComponents<ControlsCustomization>().Single(static element => element.Kind == CustomizableElementKind.Joystick).Rectangle;
        Drag(PlaceOf(joystick), new Vector2(1000, 300));
        Assert.InRange(PlaceOf(joystick).X, 600, 640);

        screen.Close();
        Assert.False(editor.IsOpen);

        Vector2 Place() => PlaceOf(ui.World.FindComponents<ControlsCustomization>().Single(static element => element.Owner.Name == "Shoot").Rectangle);
    }

    [Fact]
    public void The_room_for_the_joystick_ends_where_its_line_was_dragged_and_applied()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ControlsCustomizationController editor = ControlsCustomizationController.Instance!;
        ui.Until(() => editor.IsOpen);
        ui.Step(2);
        ButtonEx apply = editor.Owner.FindBelow("Apply")!.Require<ButtonEx>();
        Assert.False(apply.Interactable);
        Drag(PlaceOf(editor.Owner.FindBelow("Handle")!.Require<Rectangle>()), new Vector2(640, 288));
        Assert.True(apply.Interactable);
        ui.Click(apply.Owner);
        ui.Until(() => !editor.HasUnappliedChanges);
        Assert.Equal(0.4f, ControlsSettingsStore.Instance.Current.HudLayout!.JoystickZoneHeight, 0.01f);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]   // arranged on a wider screen
    public void Buttons_are_in_the_match_as_the_player_has_arranged_them(int width, int height)
    {
        ControlsSettingsStore.Instance.Current.DoubleTapJump = false;   // or there is no button for it
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ControlsCustomizationController editor = ControlsCustomizationController.Instance!;
        ui.Until(() => editor.IsOpen);
        ui.Step(2);
        ControlsCustomization[] elements = [.. ui.World.FindComponents<ControlsCustomization>()];
        Assert.Equal(["Action", "Aim", "Crouch", "Drop", "Jump", "Shoot"], elements.Where(static e => e.Kind == CustomizableElementKind.InteractableButton).Select(static e => e.Owner.Name).Order());
        Assert.Equal(8, elements.Length);
        for (int i = 0; i < elements.Length; i++)
        {
            ControlsCustomization element = elements[i];
            Vector2 place = PlaceOf(element.Rectangle);
            var (size, opacity) = (element.Width, element.Opacity);
            Drag(place, element.Kind switch
            {
                CustomizableElementKind.InteractableButton => new Vector2(1230 - (150 * (i % 6)), i % 2 == 0 ? 590 : 400),
                CustomizableElementKind.Joystick => new Vector2(120, 400),
                _ => new Vector2(500, 60),
            });
            Assert.True(editor.Owner.FindBelow("Size")?.Active == true, $"{element.Owner.Name} can't be chosen at {place}; it is at {PlaceOf(element.Rectangle)}.");
            Slide("Size", 0.35f + (0.04f * i));
            Slide("Opacity", (i < 3 ? 0.2f : 0.55f) + (0.05f * i));
            Drag(new Vector2(330, 130), new Vector2(330, 130));   // lets go of it: its sliders would be in the way
            Assert.True(Vector2.Distance(place, PlaceOf(element.Rectangle)) > 20 && element.Width != size && element.Opacity != opacity, $"{element.Owner.Name} did not follow the mouse: from {place}, {size}, {opacity} to {PlaceOf(element.Rectangle)}, {element.Width}, {element.Opacity}.");
        }

        var wanted = elements.ToDictionary(static e => e.Owner.Name, static e => (Place: PlaceOf(e.Rectangle), e.Width, e.Opacity));
        editor.Apply();
        ui.Until(() => !editor.HasUnappliedChanges);

        ui.World.Drawing.Resize(width, height);
        SceneObject match = new SceneObject("Match").With(new Canvas());
        HUDView hud = HUDView.Add(match);
        TouchController touch = TouchController.Add(match, hud);
        hud.SetForFingers(true);
        hud.ApplySettings(ControlsSettingsStore.Instance.Current);
        touch.ApplyTouchSettings(ControlsSettingsStore.Instance.Current);
        hud.Owner.Active = touch.Owner.Active = touch.JoystickRing.Owner.Active = true;
        ui.Step(2);
        foreach (Rectangle shown in touch.ShownButtons.Select(static button => button.Rectangle).Append(touch.JoystickRing).Append(hud.WeaponInfoView.Rectangle))
        {
            var (place, size, opacity) = wanted[shown.Owner.Name];
            Vector2 half = shown.Size * shown.Scale / 2;
            Vector2 found = PlaceOf(shown);
            Assert.Equal(size, 2 * half.X, 0.5f);
            Assert.Equal(opacity, shown.Owner.Get<CanvasGroup>()?.Alpha ?? (shown.Owner.GetBelow<Graphic>()!.Color.A / 255f), 0.01f);
            if (width == 1280)
                Assert.True(Vector2.Distance(place, found) < 2, $"{shown.Owner.Name} is at {found} instead of {place}.");
            float scale = height / 720f;
            Assert.True(found.X >= (half.X * scale) - 1 && found.X <= width - (half.X * scale) + 1 && found.Y >= (half.Y * scale) - 1 && found.Y <= height - (half.Y * scale) + 1, $"{shown.Owner.Name} is outside, at {found}.");
        }

        void Slide(string field, float part)
        {
            Rectangle slider = editor.Owner.FindBelow(field)!.GetBelow<Slider>(includeInactive: true)!.Owner.Require<Rectangle>();
            Vector2 middle = PlaceOf(slider);
            Drag(middle, middle + new Vector2((part - 0.5f) * slider.Width, 0));
        }
    }

    static PercentSlider Volume => AudioSettingsController.Instance!.Owner.GetBelow<PercentSlider>()!;

    static Vector2 PlaceOf(Rectangle element) => element.ToScreen(element.Area.Center);

    void Change()
    {
        ui.Click(LocalizedTerms.AudioSettings.Title);
        Volume.Value = 0.25f;
        ui.Step();
    }

    void LeaveFor(string tab, string answer)
    {
        ui.Click(tab);
        ui.Run(0.3f);
        ui.Click(answer);
        ui.Run(0.3f);
    }

    void Drag(Vector2 from, Vector2 to)
    {
        ui.Input.MousePosition = from;
        ui.Step();
        ui.Input.Press();
        ui.Step();
        for (int i = 1; i <= 10; i++)
        {
            ui.Input.MousePosition = Vector2.Lerp(from, to, i / 10f);
            ui.Step();
        }

        ui.Input.Release();
        ui.Step();
    }

    sealed class FragileStorage : SettingsStorage
    {
        public bool IsFull { get; set; }

        public List<string> Saved { get; } = [];

        public T Load<T>(string key, T fallback)
            where T : class, new() => fallback;

        public IEnumerator<Wait> Save<T>(string key, T value)
            where T : class
        {
            yield return Wait.Frame;
            if (IsFull)
                throw new IOException("The disk is full.");
            Saved.Add(JsonSerializer.Serialize(value));
        }
    }
}
