/*
 * Adds the screen for the player's own requests as a tab; opening and closing it do nothing beyond
 * the base class's work.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player offers and asks for.</summary>
public sealed class OpenRequestsTabController : TabController<OpenRequestsTabController>
{
    public static OpenRequestsTabController Add(SceneObject parent) => parent.AddScreen(new OpenRequestsTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
