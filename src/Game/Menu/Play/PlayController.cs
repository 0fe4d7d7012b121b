using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Menu;

/// <summary>Where the menu begins: the player, their friends, and the way into a match.</summary>
public sealed class PlayController : TabController<PlayController>
{
    public static PlayController Add(SceneObject parent) => parent.AddScreen(new PlayController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
