using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// What the player does with their things. All of it fails with a <see cref="FoxieException"/> when the services refuse or don't answer;
/// what has changed is in the profile before the task ends.
/// </summary>
public sealed partial class InventoryManager
{
    static FoxieVorn Services => FoxieVorn.Instance ?? throw new FoxieException("There are no services here.");

    /// <summary>Each becomes a thing of its own.</summary>
    public Task BuyItems(InventoryItemDefinition thing, int count) => Services.BuyItems(thing.Id, count);

    /// <returns>What was in it.</returns>
    public Task<InventoryItem> OpenCase(InventoryItem container) => Services.OpenCase(container.Id);

    /// <returns>What they have become.</returns>
    /// <exception cref="ArgumentException">There must be ten.</exception>
    public Task<InventoryItem> CraftItems(IReadOnlyCollection<InventoryItem> things)
    {
        ArgumentNullException.ThrowIfNull(things);
        return things.Count == FoxieTypes.ThingsForCraft
            ? Services.CraftItems([.. things.Select(thing => thing.Id)])
            : throw new ArgumentException($"It takes {FoxieTypes.ThingsForCraft} things, not {things.Count}.", nameof(things));
    }

    public Task SellItem(InventoryItem thing) => Services.SellItem(thing.Id);

    public Task ExchangeGoldForCoins() => Services.ExchangeGold();

    /// <summary>For a video that the player has watched.</summary>
    public static async Task GiveAdReward()
    {
        VornClient services = await VornSignIn.EnsureOnline();
        await services.InventoryService.GiveAdReward("coins");
    }

    public Task<CodeGains> RedeemCode(string code) => Services.RedeemCode(code);

    /// <summary>
    /// Puts something on or takes it off, in sight at once: what held its place goes with it. If the services don't agree, all is as before.
    /// </summary>
    public async Task SetEquipped(InventoryItem thing, bool equipped)
    {
        ArgumentNullException.ThrowIfNull(thing);
        FoxieVorn services = Services;
        string? place = ItemKinds.PlaceOf(thing.Definition!.Id);
        InventoryItem[] changed =
        [
            thing,
            .. Items.Where(other => equipped && other.Id != thing.Id && other.IsEquipped() && ItemKinds.PlaceOf(other.Definition!.Id) == place),
        ];
        foreach (InventoryItem item in changed)
            services.NoteItemState(item.Id, equipped && item == thing ? ItemStateFlags.Equipped : ItemStateFlags.None);
        object? noted = services.ItemRecords;
        ItemsChanged.Invoke();
        try
        {
            await services.SetItemState(thing.Id, equipped ? ItemStateFlags.Equipped : ItemStateFlags.None);
        }
        catch (FoxieException failure)
        {
            // Without an answer it may have been done. If the services have told of things since then, they have told of that, too.
            if (failure.Reason == null && services.ItemRecords != noted)
                throw;
            foreach (InventoryItem item in changed)
                services.NoteItemState(item.Id, item.Flags);
            ItemsChanged.Invoke();
            throw;
        }
    }

    /// <summary>Takes the mark "new" away, if there is one.</summary>
    public void MarkSeen(InventoryItem thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        if (!thing.IsNew())
            return;
        Services.NoteItemState(thing.Id, ItemStateFlags.None);
        Services.SendItemState(thing.Id, ItemStateFlags.None);
        ItemStatesChanged.Invoke();
    }
}
