using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Game;

/// <summary>The tab for the match itself: sight, view, language, signing out.</summary>
public sealed class GameSettingsController : TabController<GameSettingsController>
{
    public static GameSettingsController Add(SceneObject parent) => parent.AddScreen(new GameSettingsController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
