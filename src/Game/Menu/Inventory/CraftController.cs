/*
 * Adds the crafting screen, whose own show and hide steps are empty; opening, closing and
 * visibility events are inherited.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Ten things become a better one.</summary>
public sealed class CraftController : TabController<CraftController>
{
    public static CraftController Add(SceneObject parent) => parent.AddScreen(new CraftController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
