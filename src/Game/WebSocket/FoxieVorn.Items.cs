using System.Globalization;
using Microsoft.Extensions.Logging;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What the player owns, buys, opens and makes. Screens ask <see cref="InventoryManager"/>, which reads all of it once.</summary>
public sealed partial class FoxieVorn
{
    const string ItemsPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Items}";
    const string BalancesPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Balances}";

    /// <summary>The log has been told of them.</summary>
    readonly HashSet<int> unknownItems = [];

    /// <summary>The records of all that the player owns, as one object that is another after each change. Null before the first log-in.</summary>
    internal object? ItemRecords => Profile.Get(ItemsPath);

    /// <summary>Reads all records at each call: somebody may own thousands of things.</summary>
    public InventoryItem[] GetItems()
    {
        InventoryItem[] items = [.. Profile.GetRecords(ItemsPath).Select(ParseInventoryItem)];
        foreach (int id in items.Select(static item => item.Definition!.Id).Where(id => !ZurInventory.Definitions.ContainsKey(id) && unknownItems.Add(id)))
            World.Log.LogWarning("The player owns something that the catalogue lacks: {Item}.", id);
        return items;
    }

    /// <summary>0 before the first log-in.</summary>
    public decimal GetBalance(CurrencyType currency) =>
        Profile.GetRecords(BalancesPath).ElementAtOrDefault(BalanceText.PlaceOf(currency)) is { } amount ? MoneyText.Read(amount) : 0;

    /// <param name="state"><see cref="ItemStateFlags.None"/> or <see cref="ItemStateFlags.Equipped"/>: nothing else can be asked for.</param>
    public Task SetItemState(int itemId, int state) => Ask(StateOf(itemId, state));

    /// <summary>The same without an answer, for what nobody waits for.</summary>
    public void SendItemState(int itemId, int state) => Send(StateOf(itemId, state));

    public Task BuyItems(int definitionId, int count) => Ask(new FoxieMessage(FoxieTypes.BuyItems) { ["id"] = definitionId, ["count"] = count });

    public Task SellItem(int itemId) => Ask(new FoxieMessage(FoxieTypes.SellItem) { ["id"] = itemId });

    /// <returns>What was in the case.</returns>
    public async Task<InventoryItem> OpenCase(int itemId) => ItemOf(await Ask(new FoxieMessage(FoxieTypes.OpenCase) { ["id"] = itemId }));

    /// <returns>What the things have become.</returns>
    public async Task<InventoryItem> CraftItems(int[] itemIds) => ItemOf(await Ask(new FoxieMessage(FoxieTypes.CraftItems) { ["ids"] = itemIds }));

    public Task ExchangeGold() => Ask(new FoxieMessage(FoxieTypes.ExchangeGold));

    public async Task<CodeGains> RedeemCode(string code)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.RedeemCode) { ["code"] = code });
        return new CodeGains([.. RecordsOf(answer).Select(ParseInventoryItem)], answer.FindNumber("coins") ?? 0, answer.FindNumber("gold") ?? 0);
    }

    /// <summary>Notes a state before the server has confirmed it, or takes that back.</summary>
    internal void NoteItemState(int itemId, int state)
    {
        List<object?> records = [.. Profile.GetRecords(ItemsPath)];
        int place = records.FindIndex(record => ItemText.Read((string)record!).Id == itemId);
        if (place < 0)
            return;
        records[place] = (ItemText.Read((string)records[place]!) with { State = state }).Write();
        Profile.Put(ProfileKeys.Inventory, new FoxieMessage { [ProfileKeys.Items] = records, [ProfileKeys.Balances] = Profile.Get(BalancesPath) });
    }

    public static InventoryItem ParseInventoryItem(string record)
    {
        ItemText item = ItemText.Read(record);
        return new InventoryItem
        {
            Id = item.Id,
            Definition = ZurInventory.Definitions.GetValueOrDefault(item.Definition)
                ?? new InventoryItemDefinition { Id = item.Definition, Name = item.Definition.ToString(CultureInfo.InvariantCulture) },
            Flags = item.State,
            Quantity = item.Quantity,
        };
    }

    static FoxieMessage StateOf(int itemId, int state) => new(FoxieTypes.SetItemState) { ["id"] = itemId, ["state"] = state };

    static InventoryItem ItemOf(FoxieMessage answer) =>
        ParseInventoryItem(answer.FindText("item") ?? throw new FoxieException($"The services answered \"{answer.Type}\" without an item."));
}
