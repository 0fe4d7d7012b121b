using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>The lobby: who is in it, what is played, and the search for a match together.</summary>
public sealed class LobbyController : TabController<LobbyController>
{
    public static LobbyController Add(SceneObject parent) => parent.AddScreen(new LobbyController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
