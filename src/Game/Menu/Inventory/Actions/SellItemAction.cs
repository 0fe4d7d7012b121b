/*
 * Offers the sale of owned items that have a sell price, and sells only after the player confirms
 * in a dialog.
 */
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>To the shop, for its price, after a question: the thing is gone for good.</summary>
public sealed class SellItemAction : IInventoryAction
{
    /// <summary>
    /// Shared by all the dialogs, because the callback compares the answer with it to recognise
    /// consent.
    /// </summary>
    static readonly DialogButton SellButton = new(static () => LocalizedTerms.Inventory.Sell) { IsLoss = true };

    public string Title => LocalizedTerms.Inventory.SellForCoins;

    public bool IsAvailableForItem(InventoryItem thing) => InventoryManager.FindSellPrice(thing.Definition!) != null;

    public void RunForItem(InventoryItem thing)
    {
        InventoryItemDefinition kind = thing.Definition!;
        // IsAvailableForItem has already ruled out items whose price is null, so RunForItem relies
        // on being called only after it.
        string price = LocalizedTerms.Inventory.CoinAmount.With(InventoryManager.FindSellPrice(kind));
        string text = LocalizedTerms.Inventory.SellText.With(kind.ShownName(), price);
        if (FindItemOnMarketplaceAction.IsTraded(kind))
            text += $" {LocalizedTerms.Inventory.MarketHint}";
        Dialog dialog = Dialogs.CreateConfirm(LocalizedTerms.Inventory.SellTitle, text, SellButton);
        // An item without a known look gets the same dialog, only without a picture.
        if (ItemLook.Find(kind.Id) is { } look)
            dialog.SetThing(look.Picture, kind.GetColor());
        dialog.ShowWithCallback(answer =>
        {
            if (answer == SellButton)
                _ = UiTaskRunner.RunWithProgress(InventoryManager.Instance.SellItem(thing));
        });
    }
}
