/*
 * Adds a screen without content of its own to a parent; showing and hiding it add nothing to the
 * base class.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>How many cases, and for how much.</summary>
public sealed class BuyCaseController : TabController<BuyCaseController>
{
    public static BuyCaseController Add(SceneObject parent) => parent.AddScreen(new BuyCaseController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
