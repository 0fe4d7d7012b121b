/*
 * Adds a tab screen of its own type to the parent; being shown or hidden triggers no further work
 * here, as both hooks are empty.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player has sold and bought.</summary>
public sealed class ClosedRequestsTabController : TabController<ClosedRequestsTabController>
{
    public static ClosedRequestsTabController Add(SceneObject parent) => parent.AddScreen(new ClosedRequestsTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
