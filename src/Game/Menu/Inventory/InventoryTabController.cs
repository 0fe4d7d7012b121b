/*
 * Adds an empty screen beneath the given parent; showing or hiding it does nothing further, since
 * both overrides have empty bodies.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the player owns.</summary>
public sealed class InventoryTabController : TabController<InventoryTabController>
{
    public static InventoryTabController Add(SceneObject parent) => parent.AddScreen(new InventoryTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
