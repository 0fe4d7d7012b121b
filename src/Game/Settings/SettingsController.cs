/*
 * Puts the settings tabs under one tab bar, with a shared pair of buttons for reset and apply and
 * one for closing. Add builds the screens and controls, and Init registers the tabs and connects
 * the buttons, which act on whichever tab is current. Tabs report through ChangesChanged whether
 * there is something to apply, and a request to leave is passed on to the open tab, which may
 * refuse.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Settings;

/// <summary>All settings, over whatever place or match is open.</summary>
public sealed class SettingsController : TabController<SettingsController>
{
    TabBar tabs = null!;
    GameSettingsController game = null!;
    VideoSettingsController video = null!;
    ControlsSettingsController controls = null!;
    KeySettingsController keys = null!;
    AudioSettingsController audio = null!;
    CloseButton closeButton = null!;
    ButtonEx resetButton = null!;
    ButtonEx applyButton = null!;

    public override bool IsOverlay => true;

    public override bool HasTabsAtTop => true;

    public static SettingsController Add(SceneObject parent)
    {
        const float buttonHeight = 52, bottom = 24;
        SettingsController screen = parent.AddScreen(new SettingsController());
        screen.Owner.AddShadeAtLeft(0.84f);
        screen.game = GameSettingsController.Add(screen.Owner);
        screen.video = VideoSettingsController.Add(screen.Owner);
        screen.controls = ControlsSettingsController.Add(screen.Owner);
        screen.keys = KeySettingsController.Add(screen.Owner);
        screen.audio = AudioSettingsController.Add(screen.Owner);
        screen.tabs = screen.Owner.AddMenuTabs();
        screen.closeButton = screen.Owner.AddEscape("Close", Rectangle.At(Corner.TopRight, Space.Screen, 28, 0, 0));

        SceneObject row = screen.Owner.AddElement("Buttons", Rectangle.At(Corner.BottomLeft, Space.MenuLeft, bottom, Space.MenuColumn, buttonHeight));
        row.Add(new HorizontalLayout { Stretch = false });
        screen.resetButton = row.AddFittedButton("Reset", static () => LocalizedTerms.Settings.Reset, ButtonLook.Normal, Icons.Refresh, buttonHeight);
        row.AddElement("Room", Rectangle.Sized(0, 0, grow: 1));
        screen.applyButton = row.AddButton("Apply", Rectangle.Sized(220, buttonHeight), static () => LocalizedTerms.Settings.Apply, ButtonLook.Primary);
        screen.applyButton.Text!.Style = TextStyles.Button with { Size = 19 };
        return screen;
    }

    public override void Init()
    {
        base.Init();
        AddTab("Game", static () => LocalizedTerms.GameSettings.Title, game);
        AddTab("Video", static () => LocalizedTerms.VideoSettings.Title, video);
        AddTab("Controls", static () => LocalizedTerms.ControlSettings.Title, controls);
        // On mobile devices the key screen is built as well, but gets no tab and can't be reached
        // from the bar.
        if (!World.Device.IsMobile)
            AddTab("Keys", static () => LocalizedTerms.Keys.Title, keys);
        AddTab("Sound", static () => LocalizedTerms.AudioSettings.Title, audio);

        // Over the editor of buttons, Escape closes that one alone.
        controls.Customization.VisibilityChanged += isOpen => closeButton.Owner.Active = !isOpen;
        // Closing waits for the answer of the open tab; on false the screen stays.
        closeButton.CloseAction = () => RequestLeave(mayLeave =>
        {
            if (mayLeave)
                Close();
        });
        // The cast holds because AddTab accepts only an ISettingsTab, so a tab that goes to the
        // bar directly would break both buttons. They also need a current tab, which OnShow
        // selects.
        resetButton.Clicked += () => ((ISettingsTab)tabs.Current!).ResetToDefaults();
        applyButton.Clicked += () => ((ISettingsTab)tabs.Current!).Apply();
    }

    /// <summary>With one of its tabs.</summary>
    public void Open(ITab tab) => tabs.Select(tab);

    /// <summary>
    /// The answer may come later, through the callback. With no tab open there is nothing to ask,
    /// and it is true at once.
    /// </summary>
    public override void RequestLeave(Action<bool> answer)
    {
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    /// <summary>
    /// Starts with the game tab each time, so a call of Open has to come after this to have its tab
    /// stay selected.
    /// </summary>
    protected override void OnShow() => tabs.Select(game);

    protected override void OnHide()
    {
        // The button editor belongs to the controls tab, so it is closed before that tab is.
        if (controls.Customization.IsOpen)
            controls.Customization.Close();
        tabs.CloseCurrent();
    }

    void AddTab(string name, Func<string> caption, ISettingsTab tab)
    {
        tabs.AddTab(tabs.AddTabButton(name, caption), tab);
        // All tabs write to the same button, so the last report decides whether it can be pressed.
        // The assignment replaces any earlier listener of the tab.
        tab.ChangesChanged = hasChanges => applyButton.Interactable = hasChanges;
    }
}
