/*
 * Plays a menu player over the WebSocket line who believes what the server tells them.
 * ConnectAsync logs in, compares the welcome message with the remembered belongings and takes it
 * over. ActAsync then lets Choose pick a request, waits for the answer and has Hear apply the
 * pushed changes; the expected effect in a Step isn't booked but only used for checking. A request
 * cut off by a broken line stays in open, and the next ConnectAsync allows for both outcomes.
 */
using System.Net.WebSockets;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Simulation;

/// <summary>
/// A player in the menu, who buys boxes, opens them, wears what is in them, crafts and sells, and remembers what the server has told them.
/// One request may be open when the server dies: that one was carried out as a whole or not at all.
/// </summary>
public sealed class SimulatedCollector(string name, Random random)
{
    const int Box = 401;
    const int BoxPrice = 100;
    const int GoldAtOnce = 10;

    /// <summary>Money ends some day. Then somebody else begins with the next connection.</summary>
    int lives;

    /// <summary>
    /// Rarity by definition id, read from the welcome message at each connection. Choose needs it
    /// to find things that can be crafted together.
    /// </summary>
    Dictionary<int, ItemRarity> rarities = [];
    /// <summary>
    /// What the server last told. Hear changes Things in place and replaces the record for new
    /// balances.
    /// </summary>
    Belongings known = new([], 0, 0);
    WebPlayer line = null!;
    Step? open;

    sealed record Belongings(Dictionary<int, ItemText> Things, decimal Coins, decimal Gold);

    /// <summary>A request, and what it does: things that go, how many come, which is worn, and money.</summary>
    sealed record Step(FoxieMessage Request, int[] Gone, int Come = 0, int? Worn = null, decimal Coins = 0, decimal Gold = 0, bool Earns = false);

    /// <summary>How many requests were answered.</summary>
    public int Confirmed { get; private set; }

    /// <returns>What is wrong with the player's things; null when all are there.</returns>
    public async Task<string?> ConnectAsync(int port)
    {
        // True at the first connection, and when there are under 100 coins, under 10 gold and no
        // box left. Then lives goes up, and the changed name, such as collector0-2 after
        // collector0-1, brings in a new player with nothing to compare.
        bool isNew = known.Things.Count == 0 || (known.Coins < BoxPrice && known.Gold < GoldAtOnce && !known.Things.Values.Any(thing => thing.Definition == Box));
        if (isNew)
            lives++;
        line = await new WebPlayer($"{name}-{lives}").Connect(port);
        FoxieMessage welcome = line.Read(await line.LogIn());
        rarities = ((FoxieMessage)welcome["0"]!).FindList(CatalogueKeys.Items)!.Select(record => ItemDefinitionText.Read((string)record!)).ToDictionary(kind => kind.Id, kind => kind.Rarity);
        FoxieMessage inventory = ((FoxieMessage)welcome["1"]!).FindTable(ProfileKeys.Inventory)!;
        // The balances come as texts in a fixed order: coins first, then gold.
        string[] money = [.. inventory.FindList(ProfileKeys.Balances)!.Cast<string>()];
        var actual = new Belongings(
            inventory.FindList(ProfileKeys.Items)!.Select(record => ItemText.Read((string)record!)).ToDictionary(thing => thing.Id), MoneyText.Read(money[0]), MoneyText.Read(money[1]));

        // Without a step, this also fits a request whose changes were all pushed before the line
        // broke, since known then holds its result already.
        bool isRight = isNew || Fits(actual, null) || (open is not null && Fits(actual, open));
        // Things worn twice are looked for only when the belongings fit, so one problem is
        // reported at a time. The text describes the old state and has to be made before known and
        // open are replaced.
        string? problem = isRight ? FindDoubles(actual) : $"{name}, after \"{open?.Request.Type ?? "nothing"}\", should have {Describe(known)}, but has {Describe(actual)}.";
        (known, open) = (actual, null);
        return problem;
    }

    /// <summary>Goes on until the line breaks.</summary>
    /// <returns>What the server refused although it should not; null when there was nothing.</returns>
    public async Task<string?> ActAsync()
    {
        try
        {
            while (true)
            {
                open = Choose();
                FoxieMessage answer = await line.Ask(open.Request);
                if (answer.FindNumber(FoxieMessage.ErrorKey) is { } error)
                    return $"{name}: \"{open.Request.Type}\" was refused with {error}.";
                // Only pushed changes alter known, so they must be taken over before the next
                // choice, or it could name things that are gone.
                Hear();
                open = null;
                Confirmed++;
            }
        }
        catch (Exception error) when (error is IOException or WebSocketException)
        {
            Hear();   // what was told before the line broke is true, too
            return null;
        }
        finally
        {
            line.Dispose();
        }
    }

    /// <summary>
    /// Tries the requests from top to bottom and takes the first whose choice and conditions fit.
    /// Choice 4, and others that can't be met, go on to opening a box, then buying one, then
    /// exchanging gold.
    /// </summary>
    Step Choose()
    {
        ItemText[] skins = [.. known.Things.Values.Where(thing => ItemKinds.IsSkinId(thing.Definition))];
        ItemText? box = known.Things.Values.FirstOrDefault(thing => thing.Definition == Box);
        // The first rarity below Arcane with enough skins for crafting gives exactly as many as
        // are needed; without such a group the list is empty.
        ItemText[] alike = skins.GroupBy(skin => rarities[skin.Definition]).FirstOrDefault(group => group.Key < ItemRarity.Arcane && group.Count() >= FoxieTypes.ThingsForCraft)?
            .Take(FoxieTypes.ThingsForCraft).ToArray() ?? [];
        int choice = random.Next(5);
        if (choice == 0 && skins.Length > 0)
        {
            int worn = skins[random.Next(skins.Length)].Id;
            return new Step(new FoxieMessage(FoxieTypes.SetItemState) { ["id"] = worn, ["state"] = ItemStateFlags.Equipped }, [], Worn: worn);
        }

        if (choice <= 2 && alike.Length > 0)
        {
            int[] ids = [.. alike.Select(thing => thing.Id)];
            return new Step(new FoxieMessage(FoxieTypes.CraftItems) { ["ids"] = ids }, ids, Come: 1);
        }

        // The price isn't known here, so Earns only demands that the coins increase. Selling needs
        // more skins than one crafting takes.
        if (choice == 3 && skins.Length > FoxieTypes.ThingsForCraft)
            return new Step(new FoxieMessage(FoxieTypes.SellItem) { ["id"] = skins[0].Id }, [skins[0].Id], Earns: true);
        if (box is not null)
            return new Step(new FoxieMessage(FoxieTypes.OpenCase) { ["id"] = box.Id }, [box.Id], Come: 1);
        if (known.Coins >= BoxPrice)
            return new Step(new FoxieMessage(FoxieTypes.BuyItems) { ["id"] = Box, ["count"] = 1 }, [], Come: 1, Coins: -BoxPrice);
        if (known.Gold >= GoldAtOnce)
            return new Step(new FoxieMessage(FoxieTypes.ExchangeGold), [], Coins: 100, Gold: -GoldAtOnce);
        // Reached without a box and with too little of both currencies. Taking off a skin keeps
        // requests going until the server is killed, and the next connection begins with a new
        // player. It relies on at least one skin being left.
        return new Step(new FoxieMessage(FoxieTypes.SetItemState) { ["id"] = skins[0].Id, ["state"] = ItemStateFlags.None }, []);
    }

    /// <summary>Takes over what the server has pushed.</summary>
    void Hear()
    {
        // Messages of other types are passed over here and dropped by the Clear at the end.
        foreach (FoxieMessage change in line.Heard.Where(message => message.Type == FoxieTypes.InventoryUpdate).SelectMany(message => message.FindList("changes")!).Cast<FoxieMessage>())
        {
            string record = change.FindText("record")!;
            switch ((Zandrove.Websocket.InventoryChange)change.FindNumber("kind")!)
            {
                case Zandrove.Websocket.InventoryChange.Balance:
                    BalanceText balance = BalanceText.Read(record);
                    // Place 0 is coins; any other place is taken as gold.
                    known = balance.Place == 0 ? known with { Coins = balance.Amount } : known with { Gold = balance.Amount };
                    break;
                case Zandrove.Websocket.InventoryChange.Item:
                    // Adds a new thing or replaces the known one with the same id, such as after a
                    // change of its state.
                    known.Things[ItemText.Read(record).Id] = ItemText.Read(record);
                    break;
                default:
                    // Any other kind counts as a removal. An id that isn't known is ignored.
                    known.Things.Remove(ItemText.Read(record).Id);
                    break;
            }
        }

        // Without this, the next call would apply old changes again and could bring back things
        // that have gone since.
        line.Heard.Clear();
    }

    /// <summary>
    /// Compares the belongings with known plus the step's effect, or with known alone when there is
    /// no step. For opening box 12, exactly id 12 must be gone, one new id must have come, and the
    /// money must be the same.
    /// </summary>
    bool Fits(Belongings actual, Step? step)
    {
        decimal coins = known.Coins + (step?.Coins ?? 0);
        int[] gone = [.. known.Things.Keys.Except(actual.Things.Keys)];
        // The order matters: once the missing ids are as expected, a worn thing is sure to be
        // found by its id. Things that stayed must equal what was known, except after
        // SetItemState, whose purpose is to change them.
        return (step?.Earns == true ? actual.Coins > coins : actual.Coins == coins)
            && actual.Gold == known.Gold + (step?.Gold ?? 0)
            && gone.Order().SequenceEqual((step?.Gone ?? []).Order())
            && actual.Things.Keys.Except(known.Things.Keys).Count() == (step?.Come ?? 0)
            && (step?.Worn is not { } worn || ItemStateFlags.IsEquipped(actual.Things[worn].State))
            && (step?.Request.Type == FoxieTypes.SetItemState || actual.Things.Values.All(thing => !known.Things.TryGetValue(thing.Id, out ItemText? before) || before == thing));
    }

    /// <summary>However the server ended, each place holds one thing.</summary>
    string? FindDoubles(Belongings actual) => actual.Things.Values.Where(thing => ItemStateFlags.IsEquipped(thing.State))
        .GroupBy(thing => ItemKinds.PlaceOf(thing.Definition)).FirstOrDefault(place => place.Count() > 1) is { } twice
        ? $"{name} wears {twice.Count()} things at one place: {twice.Key}."
        : null;

    /// <summary>
    /// Writes out each thing, since a count alone wouldn't tell which is missing or too many.
    /// </summary>
    static string Describe(Belongings all) => $"{all.Coins} coins, {all.Gold} gold and [{string.Join(", ", all.Things.Values.Select(thing => thing.Write()))}]";
}
