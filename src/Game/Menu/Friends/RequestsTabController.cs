using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>Who wants to be the player's friend, and whom they have asked.</summary>
public sealed class RequestsTabController : TabController<RequestsTabController>
{
    public static RequestsTabController Add(SceneObject parent) => parent.AddScreen(new RequestsTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
