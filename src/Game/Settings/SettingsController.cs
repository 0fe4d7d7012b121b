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
    AudioSettingsController audio = null!;

    public override bool IsOverlay => true;

    public static SettingsController Add(SceneObject parent)
    {
        SettingsController screen = parent.AddScreen(new SettingsController());
        screen.tabs = screen.Owner.AddTabBar("Tabs", Rectangle.At(Corner.TopLeft, 112, 20, 808, Space.Control));
        screen.game = GameSettingsController.Add(screen.Owner);
        screen.video = VideoSettingsController.Add(screen.Owner);
        screen.controls = ControlsSettingsController.Add(screen.Owner);
        screen.audio = AudioSettingsController.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        tabs.AddTab(tabs.AddTabButton("Game", Rectangle.Sized(130, 0), static () => LocalizedTerms.GameSettings.Title), game);
        tabs.AddTab(tabs.AddTabButton("Video", Rectangle.Sized(130, 0), static () => LocalizedTerms.VideoSettings.Title), video);
        tabs.AddTab(tabs.AddTabButton("Controls", Rectangle.Sized(130, 0), static () => LocalizedTerms.ControlSettings.Title), controls);
        tabs.AddTab(tabs.AddTabButton("Sound", Rectangle.Sized(130, 0), static () => LocalizedTerms.AudioSettings.Title), audio);
    }

    public override void RequestLeave(Action<bool> answer)
    {
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    protected override void OnShow() => tabs.Select(game);

    protected override void OnHide() => tabs.CloseCurrent();
}
