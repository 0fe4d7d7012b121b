using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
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

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]   // arranged on a wider screen
    public void Buttons_are_in_the_match_where_the_player_has_put_them(int width, int height)
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ControlsCustomizationController editor = ControlsCustomizationController.Instance!;
        ui.Until(() => editor.IsOpen);
        ui.Step(2);
        ControlsCustomization crouch = ui.World.FindComponents<ControlsCustomization>().Single(element => element.Owner.Name == "Crouch");
        Drag(PlaceOf(crouch.Rectangle), new Vector2(1230, 600));
        Assert.True(editor.HasUnappliedChanges);
        crouch.RelativeWidth = 0.5f;
        Vector2 wanted = PlaceOf(crouch.Rectangle);
        editor.Apply();
        ui.Until(() => !editor.HasUnappliedChanges);

        ui.World.Drawing.Resize(width, height);
        SceneObject match = new SceneObject("Match").With(new Canvas());
        TouchController controls = TouchController.AddCopy(match, ControlsSettingsStore.Instance.Current);
        ui.Step();
        Rectangle button = controls.ShownButtons.Single(shown => shown.Owner.Name == "Crouch").Rectangle;
        Assert.Equal(125, button.Width, 0.1f);
        Vector2 place = PlaceOf(button);
        Assert.InRange(place.X, 62, width - 62);
        if (width == 1280)
            Assert.True(Vector2.Distance(wanted, place) < 2, $"It is at {place} instead of {wanted}.");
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

        public T Load<T>(string key, T fallback)
            where T : class, new() => fallback;

        public IEnumerator<Wait> Save<T>(string key, T value)
            where T : class
        {
            yield return Wait.Frame;
            if (IsFull)
                throw new IOException("The disk is full.");
        }
    }
}
