using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>Search for players by name or id.</summary>
public sealed class FindFriendsTabController : TabController<FindFriendsTabController>
{
    public static FindFriendsTabController Add(SceneObject parent) => parent.AddScreen(new FindFriendsTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
