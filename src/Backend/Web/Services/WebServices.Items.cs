/*
 * Registers with the door what players do with their things, and hands it to Inventory or Rewards
 * for the player of the connection. The answer is a bare Done, the one item that was made, or all
 * gains of a code.
 */
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>What players own, buy, open and make. What changes is pushed before each answer.</summary>
public sealed partial class WebServices
{
    void HandleItems()
    {
        Inventory inventory = services.Inventory;
        Rewards rewards = services.Rewards;
        door.Handle(FoxieTypes.SetItemState, (client, request) =>
            Done(inventory.SetStates(client.PlayerId, new Dictionary<int, int> { [request.Number("id")] = request.Number("state") })));
        door.Handle(FoxieTypes.BuyItems, (client, request) =>
        {
            // Its price decides the currency: 0 coins and 5 gold is paid in gold, 100 coins and 5
            // gold in coins. An unknown item or one without a price goes to Buy with coins.
            int definition = request.Number("id");

            // What has a price in both is paid in coins. The game shows no quantities, so each is an item of its own.
            CurrencyType currency = services.Catalogue.Find(definition)?.BuyPrice is { Coins: 0, Gold: > 0 } ? CurrencyType.Gold : CurrencyType.Coins;
            return Done(inventory.Buy(client.PlayerId, definition, request.Number("count"), currency, separate: true));
        });
        // One piece at a time and for coins; the request has no say in either.
        door.Handle(FoxieTypes.SellItem, (client, request) => Done(inventory.Sell(client.PlayerId, request.Number("id"), 1, CurrencyType.Coins)));
        door.Handle(FoxieTypes.OpenCase, (client, request) => Answer(rewards.Open(client.PlayerId, request.Number("id"))));
        // Numbers refuses a list that is shorter, longer or holds anything but whole numbers, so
        // Craft gets exactly ThingsForCraft ids.
        door.Handle(FoxieTypes.CraftItems, (client, request) => Answer(rewards.Craft(client.PlayerId, request.Numbers("ids", FoxieTypes.ThingsForCraft))));
        door.Handle(FoxieTypes.ExchangeGold, (client, _) => Done(rewards.ExchangeGold(client.PlayerId)));
        door.Handle(FoxieTypes.RedeemCode, async (client, request) =>
        {
            // What the code doesn't bring still has its key in the answer, as an empty list or 0.
            Gains gains = await rewards.RedeemPromoCode(client.PlayerId, request.Text("code"));
            return new FoxieMessage
            {
                ["list"] = gains.Items.Select(Records.Of).ToArray(),
                ["coins"] = gains.Amounts.GetValueOrDefault(CurrencyType.Coins),
                ["gold"] = gains.Amounts.GetValueOrDefault(CurrencyType.Gold),
            };
        });
    }

    static async Task<FoxieMessage?> Answer(Task<Item> made) => new FoxieMessage { ["item"] = Records.Of(await made) };
}
