/*
 * Puts a screen under the parent and leaves opening and closing wholly to its base class, since
 * both hooks do nothing.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Coins for gold.</summary>
public sealed class CoinCurrencyController : TabController<CoinCurrencyController>
{
    public static CoinCurrencyController Add(SceneObject parent) => parent.AddScreen(new CoinCurrencyController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}
