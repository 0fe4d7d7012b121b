/*
 * Follows purchases from the shelf to the request: cases, the exchange of gold for coins, and
 * codes. Pages come from OwnThings.Open, and a test sets the balances by a push where the page's
 * own do not suit it. Answers are replaced per kind of message, so a later Hear takes the place of
 * an earlier Refuse. A missing sum should lead to the page for that currency instead of a purchase
 * request, which the tests check through the open controllers and the collected requests.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Websocket;
using Xunit;
using static Quorvane.Zandrove.App.Tests.MenuGallery.OwnThings;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What players buy, and the money for it, with an invented server.</summary>
public sealed class ShopPagesTests
{
    [Fact]
    public void The_shop_sells_ten_at_once_and_a_refused_purchase_can_be_tried_again()
    {
        using TestScreen screen = Open("Cases for sale");
        // The order of the wares is part of the check: the first two cost coins, the last two
        // gold. Other tests here pick wares 0 and 2 by that order.
        ShopItemView[] wares = [.. screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning)];
        // The amount alone does not tell the currency, so the sprite of the sign is compared too.
        Assert.Equal(["100 coins", "100 coins", "100 gold", "100 gold"],
            wares.Select(static ware => $"{ware.Price!.Amount!.Value} {(ware.Price.Sign!.Sprite == PriceView.SignOf(CurrencyType.Gold) ? "gold" : "coins")}"));
        screen.Click(wares[0].Rectangle);
        Assert.Equal([LocalizedTerms.Inventory.Buy, LocalizedTerms.Inventory.Inspect], screen.Offered);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        // More than the ten that can be bought at once. The number is cut to 10, which makes 10 *
        // 100 = 1000 on the screen and a count of 10 in the request.
        screen.World.FindComponent<IntSlider>()!.NumText!.Value = "15";
        Assert.True(screen.Shows("1000"));

        // The first attempt is refused, and the dialog must stay open for the second.
        Requests.Refuse(FoxieTypes.BuyItems, Refusal.InventoryFull);
        BuyCaseController.Instance!.Owner.FindBelow("Main")!.Require<ButtonEx>().OnPointerClick(null!);
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.InventoryFull), 5);
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(30);
        Assert.True(BuyCaseController.Instance.IsOpen);

        // Replaces the refusal, so the same button now succeeds without the choice being made
        // again.
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        BuyCaseController.Instance.Owner.FindBelow("Main")!.Require<ButtonEx>().OnPointerClick(null!);
        screen.Until(static () => !BuyCaseController.Instance.IsOpen, 5);
        Assert.Equal(10, Assert.Single(bought).FindNumber("count"));
        Assert.True(InventoryTabController.Instance!.IsOpen, "There lies what was bought.");
    }

    [Fact]
    public void The_signs_beside_the_money_lead_to_more_of_just_that()
    {
        using TestScreen screen = Open("Inventory");
        BalanceView balance = CurrencyController.Instance!.Owner.GetBelow<BalanceView>()!;
        screen.Click(balance.MoreCoins.Rectangle);
        Assert.Equal((true, false), (CoinCurrencyController.Instance!.IsOpen, GoldCurrencyController.Instance!.IsOpen));
        // Closes the page for coins, so that the second sign is tried from the same place as the
        // first.
        screen.Strike(Key.Escape);
        screen.Click(balance.MoreGold.Rectangle);
        Assert.Equal((false, true), (CoinCurrencyController.Instance.IsOpen, GoldCurrencyController.Instance.IsOpen));
    }

    /// <summary>
    /// With 0 missing the gold is exactly the price, and one exchange is sent. With 1 missing
    /// nothing is sent, and the page for gold opens and names the lack of 1.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Gold_for_just_one_exchange_is_enough(int missing)
    {
        using TestScreen screen = Open("Coins");
        List<FoxieMessage> exchanged = Requests.Hear(FoxieTypes.ExchangeGold);
        // The first balance is coins and the second gold. There are no coins, and the gold is the
        // price of one exchange less what is missing.
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = InventedProfile.Own,
            [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = Array.Empty<string>(), [ProfileKeys.Balances] = new[] { "0", $"{InventoryManager.CoinsForGold.Gold - missing}" } },
        });
        screen.Step(30);
        screen.Click(LocalizedTerms.Inventory.Exchange);
        screen.Step(60);
        // For missing = 0 this expects (1, False), for missing = 1 (0, True).
        Assert.Equal((1 - missing, missing == 1), (exchanged.Count, GoldCurrencyController.Instance!.IsOpen));
        Assert.Equal(missing == 1, screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(missing)));
    }

    /// <summary>
    /// Ware 0 costs coins and ware 2 gold, so the same steps must end on different pages.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void Whoever_lacks_the_money_for_a_case_is_led_to_more_of_the_right_kind(int ware, bool isGold)
    {
        using TestScreen screen = Open("Cases for sale");
        // Owning nothing also sets both balances to 0, so the full price of 100 is lacking.
        Own();
        screen.Step(30);
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        screen.Click(screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning).ElementAt(ware).Rectangle);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        // Enter agrees to the purchase in the dialog, and it is here that the lack of money must
        // show.
        screen.Strike(Key.Enter);
        screen.Step(30);
        Assert.Equal((isGold, !isGold), (GoldCurrencyController.Instance!.IsOpen, CoinCurrencyController.Instance!.IsOpen));
        Assert.True(screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(100)));
        // The lack is noticed before the server is asked.
        Assert.Empty(bought);
    }

    [Fact]
    public void Whoever_has_the_gold_gets_what_costs_gold()
    {
        using TestScreen screen = Open("Cases for sale");
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        // The balances of the gallery page are left as they are, since they cover a ware for gold.
        screen.Click(screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning).ElementAt(2).Rectangle);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        screen.Strike(Key.Enter);
        screen.Until(() => bought.Count == 1, 5);
    }

    [Fact]
    public void Whoever_needs_more_coins_than_one_exchange_brings_goes_on_with_the_next()
    {
        using TestScreen screen = Open("Coins");
        // The page lacks 120, so the goal is 2480 + 120 = 2600. Exchanges of 60 lead to 2540, with
        // 60 still lacking, and then to 2600, where the page closes.
        int coins = 2480;
        InventedServices.Current!.Answers[FoxieTypes.ExchangeGold] = _ =>
        {
            // The new balance comes as a message of its own, and the answer to the request stays
            // empty. The record names the currency, 0 for coins, and the new total, not the
            // difference.
            InventedServices.Current.Push(new FoxieMessage(FoxieTypes.InventoryUpdate)
            {
                ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.Balance, ["record"] = $"0%{coins += 60}" } },
            });
            return [];
        };
        Assert.True(screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(120)));
        // Both figures of the rate must be among the texts of the page; other texts do not matter.
        Assert.Superset(
            new HashSet<string> { $"{InventoryManager.CoinsForGold.Gold}", $"{InventoryManager.CoinsForGold.Coins}" },
            CoinCurrencyController.Instance!.Owner.GetAllBelow<Text>().Select(static text => text.Value).ToHashSet());
        screen.Click(LocalizedTerms.Inventory.Exchange);
        screen.Until(() => screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(60)), 5);
        // Gives a page that closes too soon the time to do so before it is checked.
        screen.Step(30);
        Assert.True(CoinCurrencyController.Instance!.IsOpen);
        screen.Click(LocalizedTerms.Inventory.Exchange);
        screen.Until(static () => !CoinCurrencyController.Instance.IsOpen, 5);
    }

    [Fact]
    public void Whoever_needs_gold_is_led_to_what_they_could_sell()
    {
        using TestScreen screen = Open("Gold");
        Assert.True(screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(85)));
        screen.Click(LocalizedTerms.Inventory.OwnItems);
        screen.Step(30);
        // The page for gold must make way for the inventory, not stay open beside it.
        Assert.Equal((false, true), (GoldCurrencyController.Instance!.IsOpen, InventoryTabController.Instance!.IsOpen));
    }

    [Fact]
    public void The_shop_leads_to_where_codes_are_typed()
    {
        using TestScreen screen = Open("Cases for sale");
        screen.Click(LocalizedTerms.Inventory.EnterCode);
        // Read without a step in between, so the tab has to open with the click itself.
        Assert.True(PromoTabController.Instance!.IsOpen);
    }

    [Fact]
    public void A_code_may_bring_money_and_blanks_are_none()
    {
        using TestScreen screen = Open("Code");
        // The answer names both currencies, which the reward text has to join as "100 coins, 5
        // gold".
        List<FoxieMessage> codes = Requests.Hear(FoxieTypes.RedeemCode, ("coins", 100), ("gold", 5));
        // Typed without a click, so this relies on the field having the focus when the page opens.
        screen.Input.Type("  ");
        screen.Strike(Key.Enter);
        screen.Step(60);
        Assert.Empty(codes);
        // Gives the field the focus again before the real code is typed.
        screen.Click(PromoTabController.Instance!.Owner.GetBelow<TextField>()!.Owner.Require<Rectangle>());
        screen.Input.Type("thanks");
        screen.Click(LocalizedTerms.Inventory.Redeem);
        screen.Until(() => screen.Shows(LocalizedTerms.Inventory.RewardText.With("100 coins, 5 gold")), 5);
    }

    /// <summary>It was right, perhaps.</summary>
    [Fact]
    public void Whoever_types_codes_too_often_reads_that_and_not_that_the_code_is_wrong()
    {
        using TestScreen screen = Open("Code");
        List<FoxieMessage> sent = [];
        InventedServices.Current!.Answers[FoxieTypes.RedeemCode] = request =>
        {
            sent.Add(request);
            // No answer yet: the request stays open, so that the second Enter falls into the wait.
            return null;
        };
        screen.Input.Type("thanks");
        screen.Strike(Key.Enter);
        screen.Strike(Key.Enter);   // impatient
        screen.Step(60);
        // The refusal is matched to the request by its id. Assert.Single shows at the same time
        // that the second Enter sent nothing.
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.RedeemCode) { [FoxieMessage.RequestIdKey] = Assert.Single(sent).RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        Assert.False(screen.Shows(LocalizedTerms.Inventory.CodeRefused));
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(30);
        Assert.True(screen.Shows("thanks"), "They can send it again.");
        // After a refusal the text stays for another try, but closing the tab must clear it.
        PromoTabController.Instance!.Close();
        PromoTabController.Instance.Open();
        Assert.False(screen.Shows("thanks"));
    }
}
