using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// The balance at the top right. There is one in the menu: shop, cases and market open it with themselves, and close it again.
/// </summary>
public sealed class CurrencyController : TabController<CurrencyController>
{
    BalanceView balance = null!;

    public static CurrencyController Add(SceneObject parent)
    {
        CurrencyController screen = parent.AddScreen(new CurrencyController());
        screen.balance = screen.Owner.AddBalance();
        return screen;
    }

    public override void Init()
    {
        base.Init();
        balance.MoreCoins.Clicked += static () => CoinCurrencyController.Instance?.Open();
        balance.MoreGold.Clicked += static () => GoldCurrencyController.Instance?.Open();
    }

    protected override void OnShow()
    {
        InventoryManager.Instance.BalanceChanged.Add(Refresh);
        Refresh();
    }

    protected override void OnHide()
    {
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.BalanceChanged.Remove(Refresh);
    }

    void Refresh() => balance.ShowBalance(InventoryManager.Instance.GetBalance(CurrencyType.Coins), InventoryManager.Instance.GetBalance(CurrencyType.Gold));
}
