/*
 * Adds a tab screen to the parent without giving it any content here; showing and hiding it do
 * nothing more.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Cases and boxes to buy.</summary>
public sealed class ShopTabController : TabController<ShopTabController>
{
    public static ShopTabController Add(SceneObject parent) => parent.AddScreen(new ShopTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
