/*
 * Applies a batch of inventory changes to the stored profile. Handle copies the items and
 * balances, works through the batch in order, stores both lists together, and only then raises the
 * inventory's events, so listeners find the finished state.
 */
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of what the player owns. They are noted in any case; the inventory hears of them if there is one.</summary>
sealed class Inventory(FoxieVorn services) : ZurHandler
{
    const string ItemsPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Items}";
    const string BalancesPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Balances}";

    public override void Handle(string method, FoxieMessage message)
    {
        if (method != "update" || message.FindList("changes") is not { } changes)
            return;

        // These are copies: if a record can't be read halfway through, the exception leaves the
        // stored inventory as it was.
        List<object?> items = [.. services.Profile.GetRecords(ItemsPath)];
        List<object?> balances = [.. services.Profile.Get(BalancesPath) as List<object?> ?? []];
        bool isBalanceChanged = false;
        foreach (FoxieMessage change in changes.OfType<FoxieMessage>())
        {
            string record = change.FindText("record") ?? "";
            switch ((InventoryChange?)change.FindNumber("kind"))
            {
                case InventoryChange.Balance:
                    BalanceText balance = BalanceText.Read(record);
                    // The amount overwrites an existing place; the list never grows here, so a
                    // place beyond its end throws.
                    balances[balance.Place] = MoneyText.Of(balance.Amount);
                    isBalanceChanged = true;
                    break;
                case InventoryChange.Item:
                    Replace(items, record, record);
                    break;
                case InventoryChange.ItemGone:
                    Replace(items, record, null);
                    break;
            }
        }

        services.Profile.Put(ProfileKeys.Inventory, new FoxieMessage { [ProfileKeys.Items] = items, [ProfileKeys.Balances] = balances });
        if (!InventoryManager.IsCreated)
            return;
        // ItemsChanged follows each update, BalanceChanged only one with a balance in it.
        if (isBalanceChanged)
            InventoryManager.Instance.BalanceChanged.Invoke();
        InventoryManager.Instance.ItemsChanged.Invoke();
    }

    /// <summary>Finds the item by its number, the first field of its record.</summary>
    static void Replace(List<object?> items, string record, string? replacement)
    {
        // The semicolon stays in the id, so that "12;" doesn't also match an item that begins with
        // "123;".
        string id = record[..(record.IndexOf(';', StringComparison.Ordinal) + 1)];
        int place = items.FindIndex(item => ((string)item!).StartsWith(id, StringComparison.Ordinal));
        if (place >= 0)
            items.RemoveAt(place);
        // A changed item keeps its place in the list, a new one goes to the end, and null only
        // removes.
        if (replacement != null)
            items.Insert(place >= 0 ? place : items.Count, replacement);
    }
}
