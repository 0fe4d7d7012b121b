using System.Net.WebSockets;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Simulation;

/// <summary>
/// A player who sells, buys, asks and withdraws, with others who do the same. What they have after a crash depends on all of them: see
/// <see cref="TradeCrashSimulation"/>. This one remembers what was confirmed.
/// </summary>
public sealed class SimulatedTrader(string name, Random random)
{
    /// <summary>What others do meanwhile may make an order impossible; anything else must not be refused.</summary>
    static readonly Refusal[] bad = [Refusal.NotEnoughFunds, Refusal.OfferGone, Refusal.Invalid];

    readonly Dictionary<int, int> things = [];   // by the item's number: its kind
    WebPlayer line = null!;
    string playerId = "";

    /// <summary>How many orders were answered.</summary>
    public int Confirmed { get; private set; }

    /// <summary>Items that were sold or put on sale: no restart may bring them back.</summary>
    public List<int> GoneItems { get; } = [];

    /// <summary>Offers that were bought or withdrawn.</summary>
    public List<string> GoneSales { get; } = [];

    public async Task ConnectAsync(int port)
    {
        line = await new WebPlayer(name).Connect(port);
        var profile = (FoxieMessage)line.Read(await line.LogIn())["1"]!;
        playerId = profile.FindText(ProfileKeys.Id)!;
        things.Clear();
        foreach (ItemText thing in profile.FindTable(ProfileKeys.Inventory)!.FindList(ProfileKeys.Items)!.Select(record => ItemText.Read((string)record!)))
            things[thing.Id] = thing.Definition;
    }

    /// <summary>Gets some gold and things to trade with.</summary>
    public async Task BeginAsync()
    {
        foreach (string code in new[] { "WELCOME", "FURIOUS" })
            await Send(new FoxieMessage(FoxieTypes.RedeemCode) { ["code"] = code });
        await Send(new FoxieMessage(FoxieTypes.BuyItems) { ["id"] = 401, ["count"] = 9 });
        foreach (int box in things.Where(thing => ItemKinds.IsBoxId(thing.Value)).Select(thing => thing.Key).ToArray())
            await Send(new FoxieMessage(FoxieTypes.OpenCase) { ["id"] = box });
    }

    /// <summary>Goes on until the line breaks.</summary>
    /// <returns>What the server refused although it should not; null when there was nothing.</returns>
    public async Task<string?> ActAsync()
    {
        try
        {
            while (true)
            {
                FoxieMessage request = await Choose();
                if (await Send(request) is { } error && !bad.Contains((Refusal)error))
                    return $"{name}: \"{request.Type}\" was refused with {error}.";
                Confirmed++;
            }
        }
        catch (Exception error) when (error is IOException or WebSocketException)
        {
            return null;
        }
        finally
        {
            line.Dispose();
        }
    }

    async Task<FoxieMessage> Choose()
    {
        var (item, kind) = things.Where(thing => !ItemKinds.IsBoxId(thing.Value)).ElementAtOrDefault(random.Next(Math.Max(1, things.Count - 1)));
        string price = MoneyText.OfHundredths(random.Next(20, 200));
        if (item != 0 && random.Next(3) == 0)
            return new FoxieMessage(FoxieTypes.OpenSale) { ["id"] = item, ["price"] = price };
        if (random.Next(2) == 0)
            return new FoxieMessage(FoxieTypes.OpenPurchase) { ["id"] = kind == 0 ? 501 : kind, ["price"] = price, ["count"] = random.Next(1, 4) };

        SaleText[] sales = [.. (await line.Ask(new FoxieMessage(FoxieTypes.GetSales) { ["id"] = kind == 0 ? 501 : kind, ["own"] = false, ["pageSize"] = 5 }))
            .FindList("list")!.Select(record => SaleText.Read((string)record!))];
        if (sales.Length == 0)
            return new FoxieMessage(FoxieTypes.OpenPurchase) { ["id"] = 501, ["price"] = price, ["count"] = 1 };
        SaleText sale = sales[random.Next(sales.Length)];
        return new FoxieMessage(PlayerText.Read(sale.Seller).Id == playerId ? FoxieTypes.CloseSale : FoxieTypes.BuySale) { ["id"] = sale.Id };
    }

    /// <returns>Why it was refused; null when it was done.</returns>
    async Task<int?> Send(FoxieMessage request)
    {
        int? error = (await line.Ask(request)).FindNumber(FoxieMessage.ErrorKey);
        foreach (FoxieMessage change in line.Heard.Where(message => message.Type == FoxieTypes.InventoryUpdate).SelectMany(message => message.FindList("changes")!).Cast<FoxieMessage>())
        {
            var kind = (Zandrove.Websocket.InventoryChange)change.FindNumber("kind")!;
            if (kind == Zandrove.Websocket.InventoryChange.Balance)
                continue;
            ItemText thing = ItemText.Read(change.FindText("record")!);
            if (kind == Zandrove.Websocket.InventoryChange.Item)
                things[thing.Id] = thing.Definition;
            else
                things.Remove(thing.Id);
        }

        line.Heard.Clear();
        if (error is null && request.Type == FoxieTypes.OpenSale)
            GoneItems.Add((int)request["id"]!);
        if (error is null && request.Type is FoxieTypes.BuySale or FoxieTypes.CloseSale)
            GoneSales.Add((string)request["id"]!);
        return error;
    }
}
