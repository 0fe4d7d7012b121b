using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Where a code is typed in; it opens over the shop.</summary>
public sealed class PromoTabController : TabController<PromoTabController>
{
    public static PromoTabController Add(SceneObject parent) => parent.AddScreen(new PromoTabController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
