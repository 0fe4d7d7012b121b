using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Inventory;

/// <summary>"You need 85 more", for as long as that is true: money may come while the player reads it.</summary>
sealed class MissingMoney(Text text, CurrencyType currency)
{
    decimal price;

    public bool IsShort => price > Balance;

    decimal Balance => InventoryManager.Instance.GetBalance(currency);

    /// <param name="missing">0 for a player who only looks around.</param>
    public void Begin(decimal missing)
    {
        price = missing > 0 ? Balance + missing : 0;
        InventoryManager.Instance.BalanceChanged.Add(Refresh);
        Refresh();
    }

    public void End()
    {
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.BalanceChanged.Remove(Refresh);
    }

    void Refresh()
    {
        decimal missing = price - Balance;
        text.Owner.Parent!.Active = missing > 0;
        text.Value = LocalizedTerms.Inventory.NotEnoughFunds.With(PriceText.FormatWhole(missing));
    }
}
