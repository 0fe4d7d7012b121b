using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>Players from whom nothing reaches the player.</summary>
public sealed class BlockedTabController : TabController<BlockedTabController>
{
    public static BlockedTabController Add(SceneObject parent) => parent.AddScreen(new BlockedTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
