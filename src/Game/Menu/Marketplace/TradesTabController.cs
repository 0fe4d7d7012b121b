/*
 * Puts the tab of all traded things on a parent's screen and adds nothing to showing or hiding it;
 * TradeController reaches it through Instance when it closes.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Everything that is traded, thing by thing.</summary>
public sealed class TradesTabController : TabController<TradesTabController>
{
    public static TradesTabController Add(SceneObject parent) => parent.AddScreen(new TradesTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
