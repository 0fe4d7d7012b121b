using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// The balance at the top right. There is one in the menu: shop, cases and market open it with themselves, and close it again.
/// </summary>
public sealed class CurrencyController : TabController<CurrencyController>
{
    public static CurrencyController Add(SceneObject parent) => parent.AddScreen(new CurrencyController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
