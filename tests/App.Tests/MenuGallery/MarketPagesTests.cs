/*
 * Plays through trading on gallery pages: selling, asking, buying an offer, withdrawing, and what
 * is shown when news, late answers or a new sign-in come in between. OpenThing brings up the page
 * of one thing with its offers loaded, and most tests go on from there. The server is
 * InventedServices: a function in Answers replies to a type of request, null from it leaves the
 * request waiting, and Push sends news or a reply that was held back. The helpers at the end build
 * those messages, with Anna as the player. The controllers and the server are static, so they
 * belong to the page that was loaded last or is current.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>The market's screens as players use them, with an invented server.</summary>
public sealed class MarketPagesTests
{
    /// <summary>
    /// The sellers in the order in which the page of the thing lists them at first, cheapest offer
    /// on top.
    /// </summary>
    static readonly string[] offers = ["Clara", "Felix", "Vesna"];

    [Theory]
    [InlineData("Market")]
    [InlineData("Market filter")]
    [InlineData("Buying an offer")]
    [InlineData("Own requests")]
    [InlineData("Trades")]
    public void Every_page_opens_without_errors(string page)
    {
        using var screen = new TestScreen($"Gallery {page}");
        screen.Until(static () => MarketplaceTabController.Instance is { IsOpen: true }, 10);
        screen.Step(120);
        // There is no assertion of its own here: opening, 120 steps and one painting have to pass
        // without an exception.
        screen.World.Canvases.Paint();
    }

    /// <summary>
    /// A comma before two digits is read as a decimal point, but "1,000" is refused, as it could
    /// mean one or a thousand. 0.125 becomes 0.13 and not 0.12, so halves go up. Exponents are
    /// refused, and so is what lies outside 0.02 to 999999.99.
    /// </summary>
    [Theory]
    [InlineData("50", "50")]
    [InlineData("12,50", "12.5")]
    [InlineData("0.125", "0.13")]
    [InlineData("1e3", null)]
    [InlineData("", null)]
    [InlineData("many", null)]
    [InlineData("0.01", null)]
    [InlineData("1000000", null)]
    [InlineData("1,000", null)]
    public void What_stands_in_the_field_goes_out_with_a_click_or_nothing_does(string typed, string? sent)
    {
        using TestScreen screen = OpenThing();
        // Stays null unless a request arrives, so the same variable tells what was sent and that
        // nothing was.
        string? price = null;
        InventedServices.Current!.Answers[FoxieTypes.OpenSale] = request =>
        {
            price = request.FindText("price");
            // An empty message is an answer without an error, which lets the order close. Null
            // would leave it waiting.
            return [];
        };
        screen.Click("Sell yours");
        screen.Input.Type(typed);
        screen.Step(2);
        // Of 50 the seller gets nine tenths, 45.00. The other cases give another amount or none,
        // so the same words must be missing there.
        Assert.Equal(typed == "50", screen.Shows("45.00"));   // what the seller gets of it
        screen.Click("Offer it");
        screen.Step(120);
        Assert.Equal(sent, price);
        Assert.Equal(sent == null, CreateSaleController.Instance!.IsOpen);
        // An empty field refuses quietly: the hint comes only when something was typed that can't
        // be a price.
        Assert.Equal(sent == null && typed.Length > 0, screen.Shows("From 0.02 to 999999.99, written like 1000.50"));
    }

    /// <summary>A price has no way back, so it isn't sent with the Enter that ends the typing.</summary>
    [Fact]
    public void Enter_leaves_the_field_of_a_price_and_then_sends_it()
    {
        using TestScreen screen = OpenThing();
        string? price = null;
        InventedServices.Current!.Answers[FoxieTypes.OpenSale] = request =>
        {
            price = request.FindText("price");
            return [];
        };
        screen.Click("Sell yours");
        screen.Input.Type("50");
        screen.Strike(Key.Enter);
        // The first Enter has only left the field. There is no step between the key and the check,
        // so the order has to go out with the second key itself.
        Assert.Null(price);
        screen.Strike(Key.Enter);
        Assert.Equal("50", price);
    }

    [Fact]
    public void Only_the_answer_to_an_order_ends_the_wait()
    {
        using TestScreen screen = OpenThing();
        bool isAnswered = false;
        // Null keeps the first order waiting for as long as the test likes. Once isAnswered is
        // set, the next order gets a refusal instead.
        InventedServices.Current!.Answers[FoxieTypes.OpenPurchase] = _ => isAnswered ? new FoxieMessage { [FoxieMessage.ErrorKey] = (int)Refusal.InventoryFull } : null;
        screen.Click("Ask for one");
        CreatePurchaseController.Instance!.OnOrderClicked();
        screen.Step(60);
        // Other people's trades and news about the player's own rifle come in while the order
        // waits. The closed purchase is the hardest case, since it looks much like a success of
        // this very order but answers no request.
        InventedMarket.Trade(InventedServices.Current);
        Push(MarketChange.OwnSale, new SaleText(InventedMarket.Rifle, "77", Player("Anna"), 5).Write());
        Push(MarketChange.OwnClosed, new ClosedRequestText(InventedMarket.Rifle, "77", Player("Anna"), 5, MarketplaceRequestKind.Purchase, MarketplaceTransactionResult.SuccessTransaction, Player("Clara"), 1).Write());
        screen.Step(60);
        Assert.True(CreatePurchaseController.Instance.IsOpen && screen.Shows("One moment"), "Something else has ended.");

        screen.Strike(Key.Escape);
        // Waiting doesn't lock the player in: Escape closes the order although no answer has come.
        Assert.False(CreatePurchaseController.Instance.IsOpen);
        // Has to be set before the second order goes out, because the function looks at it when
        // the request arrives.
        isAnswered = true;
        screen.Click("Ask for one");
        CreatePurchaseController.Instance.OnOrderClicked();
        // A refusal ends the wait as well. The order closes, and the reason is read on the page.
        screen.Until(static () => !CreatePurchaseController.Instance!.IsOpen, 5);
        Assert.True(screen.Shows("Your inventory is full. Sell something first."), "They read why not.");
    }

    /// <summary>Whoever closes an order and begins another one doesn't lose it with the answer to the first.</summary>
    [Fact]
    public void A_late_answer_leaves_the_next_order_open()
    {
        using TestScreen screen = OpenThing();
        FoxieMessage? asked = null;
        // The request is kept for its id, and null leaves it open, so the test decides when the
        // answer comes.
        InventedServices.Current!.Answers[FoxieTypes.OpenPurchase] = request =>
        {
            asked = request;
            return null;
        };
        screen.Click("Ask for one");
        CreatePurchaseController.Instance!.OnOrderClicked();
        screen.Until(() => asked != null, 5);
        // The first order is closed while its answer is still due, and a second one is opened for
        // the same thing, so only the request can tell the two apart.
        screen.Strike(Key.Escape);
        screen.Click("Ask for one");
        screen.Step(10);
        // Carries the id of the first request, which makes it that request's answer and not news.
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.OpenPurchase) { [FoxieMessage.RequestIdKey] = asked!.RequestId, ["record"] = new PurchaseText(InventedMarket.Rifle, 50, 1).Write() });
        screen.Step(30);
        Assert.True(CreatePurchaseController.Instance.IsOpen);

        // What leads away from the thing takes the order with it.
        MainController.Instance!.Open(ProfileController.Instance!);
        // The profile was opened over the page, and an order left behind would be about something
        // that nobody sees any more.
        screen.Step(30);
        Assert.False(CreatePurchaseController.Instance.IsOpen);
    }

    /// <summary>It would be about a thing that is no longer seen.</summary>
    [Fact]
    public void No_order_stays_open_before_another_thing()
    {
        using TestScreen screen = OpenThing();
        // Both are fetched before the loop, since the page turns to another thing in the first
        // round and its offers go with it.
        MarketItemSummary rifle = TradeController.Instance!.Thing!;
        OpenMarketplaceRequest offer = screen.World.FindComponent<TradeSalesScrollView>()!.Items[0];
        // Each order comes with the call that opens it, as the three need different things: a
        // summary, an offer or an item of the player.
        foreach (var (order, open) in new (ITab, Action)[]
        {
            (CreatePurchaseController.Instance!, () => CreatePurchaseController.Instance!.Show(rifle, null)),
            (CreatePurchaseBySaleController.Instance!, () => CreatePurchaseBySaleController.Instance!.Show(offer)),
            (CreateSaleController.Instance!, () => CreateSaleController.Instance!.Show(InventoryManager.Instance.Items[0])),
        })
        {
            open();
            Assert.True(order.IsOpen);
            // From the second round on this thing stands there already, so showing it again has to
            // close the order too, not just a change from one thing to another.
            TradeController.Instance.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[44001], 0, 0, 5, 1), returnsToList: true);
            Assert.False(order.IsOpen);
        }
    }

    [Fact]
    public void What_has_just_happened_to_one_thing_is_not_told_of_the_next()
    {
        using TestScreen screen = OpenThing();
        const string news = "Marlow has withdrawn the offer";
        // Has to be seen first, otherwise its absence after the change would say nothing.
        Assert.True(screen.Shows(news));
        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[44001], 0, 0, 5, 1), returnsToList: true);
        screen.Step(10);
        Assert.False(screen.Shows(news));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    public void Offers_news_and_emblem_of_a_thing_each_have_a_place_of_their_own(int width, int height)
    {
        using TestScreen screen = OpenThing();
        // The size changes after the page has been laid out, so the layout has to follow and not
        // only begin well.
        screen.World.Drawing.Resize(width, height);
        screen.Step(30);
        SceneObject page = TradeController.Instance!.Owner;
        (Vector2 Low, Vector2 High) offers = EdgesOf(page.FindBelow("Offers")!), news = EdgesOf(page.FindBelow("Log")!);
        // Heights grow upwards here, so the log may stand to the right of the offers or wholly
        // below them. Which of the two it is depends on the width.
        Assert.True(news.Low.X >= offers.High.X || news.High.Y <= offers.Low.Y, "What has happened stands over the offers.");
        // A log squeezed to nothing would pass the check above, hence at least 200 across and no
        // part beyond the right edge of the window.
        Assert.True(news.High.X - news.Low.X > 200 && news.High.X <= width, "What has happened has no room.");
        SceneObject collection = page.FindBelow("Collection")!;
        Assert.True(EdgesOf(collection.FindBelow("Emblem")!).High.X <= EdgesOf(collection.FindBelow("Name")!).Low.X, "The collection's name stands over its emblem.");
    }

    [Fact]
    public void Offers_load_again_with_a_click()
    {
        using TestScreen screen = OpenThing();
        // The answer changes after the page has loaded, so the single offer for 3 can only come
        // from loading again.
        Requests.Hear(FoxieTypes.GetSales, ("list", new[] { new SaleText(InventedMarket.Rifle, "new", Player("Quentin"), 3).Write() }));
        screen.Click(TradeController.Instance!.Owner.FindBelow("Reload")!.Require<Rectangle>());
        // The pattern asks for exactly one offer, so the old ones have to be gone and not merely
        // joined by the new one.
        screen.Until(() => screen.World.FindComponent<TradeSalesScrollView>()!.Items is [{ Price: 3 }], 5);
    }

    [Fact]
    public void An_offer_is_looked_at_with_a_click_and_those_of_other_things_stay_away()
    {
        using TestScreen screen = OpenThing();
        TradeSalesScrollView list = screen.World.FindComponent<TradeSalesScrollView>()!;
        int before = list.Items.Count;
        // At a price of 1 this offer would stand on top if it were taken for one of the rifle's.
        // It belongs to 44001, so neither the list nor the log may mention Quentin.
        Push(MarketChange.Sale, new SaleText(44001, "new", Player("Quentin"), 1).Write());
        Push(MarketChange.Closed, new ClosedRequestText(44001, "0", Player("Clara"), 52.75m, MarketplaceRequestKind.Sale, MarketplaceTransactionResult.SuccessTransaction, Player("Quentin"), 1).Write());
        screen.Step(10);
        Assert.Equal(before, list.Items.Count);
        // Looks through the running texts of the whole world, since the name could also slip into
        // the log while the list stays as it was.
        Assert.False(screen.World.FindComponents<Text>().Exists(static text => text.IsRunning && text.Value.Contains("Quentin", StringComparison.Ordinal)));
        screen.Click("Clara");
        screen.Step(30);
        // The click on the seller's name counts as a click on the row and opens the inspection.
        Assert.True(InspectController.Instance!.IsOpen);
    }

    [Fact]
    public void Offers_come_and_go_by_themselves_and_names_are_shown_as_they_were_typed()
    {
        using TestScreen screen = OpenThing();
        Assert.Equal(offers, Sellers().Take(3));
        // Markup, a semicolon and a percent sign: they would show as a colour, a broken record or
        // another character if anything on the way took them for more than letters.
        const string name = "<color=#FF0000>;%x";
        // At 53 it belongs between Felix and Vesna, so an offer that was just put at the end would
        // be noticed.
        Push(MarketChange.Sale, new SaleText(InventedMarket.Rifle, "new", Player(name), 53).Write());
        Push(MarketChange.Closed, new ClosedRequestText(InventedMarket.Rifle, "0", Player("Clara"), 52.75m, MarketplaceRequestKind.Sale, MarketplaceTransactionResult.SuccessTransaction, Player(name), 1).Write());
        screen.Step(10);

        // Clara is still in the list although hers was sold a moment ago: the row stays and says
        // so.
        Assert.Equal(["Clara", "Felix", name, "Vesna"], Sellers().Take(4));
        Assert.True(screen.Shows("Sold"), "The sold one stays.");
        Assert.True(screen.Shows($"{name} offers it for 53.00") && screen.Shows($"to {name} for 52.75"), "The log tells of both.");
        // Clara's is sold now and Felix's was sold before, so the cheapest that can still be had
        // is the new one. Single also makes sure that no second row has the button.
        Assert.Equal(name, Assert.Single(screen.World.FindComponents<TradeSaleItemView>(), static row => row.BuyCheapest!.IsRunning).Seller!.Value);

        Push(MarketChange.Summary, new MarketItemText(InventedMarket.Rifle, 0, 0, 52.75m, 76).Write());
        // The 77 is about another thing. It is sent last, so it would have replaced the 76 if the
        // page took every summary for its own.
        Push(MarketChange.Summary, new MarketItemText(44001, 0, 0, 5, 77).Write());
        screen.Step(10);
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.SaleCount.With(76)), "Another thing changes nothing here.");
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.NoPurchases));
        // With nobody asking there is no price to show, so not even an empty or zero one may stand
        // there.
        Assert.Empty(screen.World.FindComponent<TradePurchasesView>()!.Owner.GetAllBelow<PriceView>());

        Push(MarketChange.Summary, new MarketItemText(InventedMarket.Rifle, 51, 1, 52.75m, 76).Write());
        screen.Step(10);
        // The summary now counts one request instead of none, and one has words of its own rather
        // than a number put into the plural.
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.OnePurchase));

        // Nobody is offered their own thing, however cheap it is.
        Push(MarketChange.Sale, new SaleText(InventedMarket.Rifle, "cheap", Player("Anna"), 1).Write());
        screen.Step(10);
        // Anna's offer for 1 leads the list, yet the button for the cheapest stays with somebody
        // else.
        Assert.Equal("Anna", Sellers().First());
        Assert.NotEqual("Anna", Assert.Single(screen.World.FindComponents<TradeSaleItemView>(), static row => row.BuyCheapest!.IsRunning).Seller!.Value);

        // Those of others stay away while the player asks for their own.
        TradeController.Instance!.Owner.FindBelow("Only own")!.Require<Toggle>().Value = true;
        // Leaves time for the list to follow the switch before more offers arrive.
        screen.Step(60);
        Push(MarketChange.Sale, new SaleText(InventedMarket.Rifle, "newer", Player("Quentin"), 53).Write());
        Push(MarketChange.Sale, new SaleText(InventedMarket.Rifle, "own", Player("Anna"), 53.5m).Write());
        // Quentin's offer was pushed before Anna's. Once hers has arrived his has been dealt with
        // too, so his absence below isn't merely a matter of time.
        screen.Until(() => Sellers().Count(static name => name == "Anna") == 2, 5);
        Assert.DoesNotContain("Quentin", Sellers());

        // Reads the items of the list and not the rows, so offers outside the view count as well.
        IEnumerable<string> Sellers() => screen.World.FindComponent<TradeSalesScrollView>()!.Items.Select(static offer => offer.Requester!.Name);
    }

    /// <summary>Some belong among those that are seen, some come with the page, and some were made just after it.</summary>
    [Fact]
    public void Offers_that_come_while_a_later_page_loads_stand_once_and_in_order()
    {
        using TestScreen screen = OpenThing();
        FoxieMessage? asked = null;
        InventedServices.Current!.Answers[FoxieTypes.GetSales] = request =>
        {
            // A request without "afterId" is for the first page and gets twenty offers, priced 1
            // to 20. The one for the later page is kept unanswered, so offers can arrive in
            // between.
            if (!request.ContainsKey("afterId"))
                return new FoxieMessage { ["list"] = Enumerable.Range(1, 20).Select(static price => Sale(price)).ToArray() };
            asked = request;
            return null;
        };
        // The same thing is shown again, because its offers were loaded before the answer above
        // was in place.
        TradeController.Instance!.ShowSummary(TradeController.Instance.Thing!, returnsToList: true);
        TradeSalesScrollView list = screen.World.FindComponent<TradeSalesScrollView>()!;
        screen.Until(() => list.Items.Count == 20, 5);
        // Zero is the lower end of the list, and reaching it makes the list ask for more.
        list.Owner.Require<ScrollArea>().VerticalPosition = 0;
        screen.Until(() => asked != null, 5);
        // The offer for 10.5 belongs among those that are there, while the one for 22 lies beyond
        // the last, where the page that is still due has its place.
        Push(MarketChange.Sale, Sale(10.5m));
        Push(MarketChange.Sale, Sale(22));
        screen.Step(10);
        // This page brings 22 a second time. The offer for 23 that follows lies behind all of it
        // and has to be added at the end.
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.GetSales) { [FoxieMessage.RequestIdKey] = asked!.RequestId, ["list"] = new[] { Sale(21), Sale(22) } });
        Push(MarketChange.Sale, Sale(23));
        screen.Step(10);
        // Range(11, 13) runs from 11 to 23, so with 10.5 there are 24 offers: 22 stands once, and
        // nothing is missing or out of order.
        Assert.Equal([.. Enumerable.Range(1, 10), 10.5m, .. Enumerable.Range(11, 13)], list.Items.Select(static offer => offer.Price));

        // The id is made from the price, so the 22 that was pushed and the 22 of the page are one
        // and the same offer.
        static string Sale(decimal price) => new SaleText(InventedMarket.Rifle, $"at {price}", Player("Clara"), price).Write();
    }

    /// <summary>What a new request replaces was paid for already.</summary>
    [Theory]
    [InlineData(715, true)]
    [InlineData(716, false)]
    public void Gold_that_is_set_aside_counts_as_there(int price, bool isEnough)
    {
        using TestScreen screen = OpenThing();
        // The player already asks for two at 50 each, so 100 is set aside, and with the balance of
        // 615 that makes 715.
        decimal aside = 2 * 50, balance = InventoryManager.Instance.GetBalance(CurrencyType.Gold);
        // Guards the two cases: if the gallery's numbers change, this line fails and not the
        // comparison at the end.
        Assert.Equal(715, aside + balance);
        screen.Click("Ask for one");
        screen.Input.Type($"{price}");
        screen.Step(2);
        CreatePurchaseController.Instance!.OnOrderClicked();
        screen.Step(2);
        // 715 is just enough and 716 is one too many, which opens the page for gold. The price is
        // checked too, so a number that was read wrongly can't pass.
        Assert.Equal((price, !isEnough), (CreatePurchaseController.Instance.Price, GoldCurrencyController.Instance!.IsOpen));
    }

    /// <summary>The cheapest one has a button of its own, and one that was sold meanwhile none.</summary>
    [Fact]
    public void Offers_of_others_are_bought_and_own_ones_withdrawn()
    {
        using TestScreen screen = OpenThing();
        TradeSaleItemView[] rows = [.. screen.World.FindComponents<TradeSaleItemView>().Where(static row => row.IsRunning)];
        // The four rows cover the four states: the cheapest, one already sold with no button,
        // another that can be bought, and the player's own.
        Assert.Equal(["Buy cheapest", "", "Buy", "Cancel"], rows.Take(4).Select(static row =>
        {
            // A button counts only if its parents are active too, so one inside a hidden group
            // isn't taken for visible.
            ButtonEx[] buttons = [row.BuyCheapest!, row.Buy!, row.Cancel!];
            return string.Join('+', buttons.Where(static button => button.Owner.ActiveInHierarchy).Select(static button => button.Owner.Name));
        }));
        Assert.True(screen.Shows("Marlow has withdrawn the offer"));

        List<FoxieMessage> withdrawn = Requests.Hear(FoxieTypes.CloseSale), bought = Requests.Hear(FoxieTypes.BuySale);
        screen.Click(rows[3].Cancel!.Rectangle);
        screen.Until(() => withdrawn.Count == 1, 5);
        // The fourth row is the player's own offer, with the id 3, and its button withdraws it
        // without a further question.
        Assert.Equal("3", withdrawn[0].FindText("id"));
        screen.Click(rows[0].BuyCheapest!.Rectangle);
        screen.Step(30);
        // The click has only opened the order. Nothing is bought until it is confirmed.
        Assert.Empty(bought);
        // The order has to name the seller, the price and what the player has. Other texts may
        // stand there too, hence a superset and not an equal set.
        Assert.Superset(new HashSet<string> { "Clara", "52.75", "615.00" }, CreatePurchaseBySaleController.Instance!.Owner.GetAllBelow<Text>().Select(static text => text.Value).ToHashSet());
        CreatePurchaseBySaleController.Instance!.OnOrderClicked();
        screen.Until(() => bought.Count == 1, 5);
        Assert.Equal("0", bought[0].FindText("id"));

        // Whoever has too little is led to more.
        Own(gold: 10);
        screen.Step(10);
        CreatePurchaseBySaleController.Instance.Show(screen.World.FindComponent<TradeSalesScrollView>()!.Items[0]);
        CreatePurchaseBySaleController.Instance.OnOrderClicked();
        screen.Step(60);
        // Still one purchase, the earlier one: with 10 in gold the order for 52.75 leads to the
        // page for gold and sends nothing.
        Assert.Equal((true, 1), (GoldCurrencyController.Instance!.IsOpen, bought.Count));

        // All that they have is enough for what costs just as much.
        screen.Strike(Key.Escape);
        screen.Strike(Key.Escape);
        Push(MarketChange.Sale, new SaleText(InventedMarket.Rifle, "ten", Player("Clara"), 10).Write());
        screen.Step(10);
        // Waits for no one: after these steps exactly one row has to offer the cheapest, and it is
        // the offer for 10 that is bought next.
        Assert.Single(screen.World.FindComponents<TradeSaleItemView>(), static row => row.BuyCheapest!.IsRunning);
        CreatePurchaseBySaleController.Instance.Show(screen.World.FindComponent<TradeSalesScrollView>()!.Items[0]);
        CreatePurchaseBySaleController.Instance.OnOrderClicked();
        // The balance is 10 and so is the price. This catches a comparison that asks for more than
        // the price instead of at least as much.
        screen.Until(() => bought.Count == 2, 5);
        Assert.Equal("ten", bought[1].FindText("id"));
    }

    [Fact]
    public void Whoever_wants_another_offer_than_the_cheapest_gets_just_that_one()
    {
        using TestScreen screen = OpenThing();
        // The plain button belongs to rows other than the cheapest, so the first such row is a
        // different offer from the one the page suggests.
        TradeSaleItemView row = screen.World.FindComponents<TradeSaleItemView>().First(static row => row.IsRunning && row.Buy!.Owner.ActiveInHierarchy);
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuySale);
        screen.Click(row.Buy!.Rectangle);
        screen.Step(30);
        CreatePurchaseBySaleController.Instance!.OnOrderClicked();
        screen.Until(() => bought.Count == 1, 5);
        // Goes back from the id that was sent to the offer in the list, then compares seller and
        // price with the row that was clicked. An order for the cheapest would differ.
        OpenMarketplaceRequest offer = screen.World.FindComponent<TradeSalesScrollView>()!.Items.Single(offer => offer.Id == bought[0].FindText("id"));
        Assert.Equal((row.Seller!.Value, row.Price!.Amount!.Value), (offer.Requester!.Name, PriceText.Format(offer.Price)));
    }

    [Fact]
    public void A_thing_on_the_market_is_looked_at_with_its_button()
    {
        using TestScreen screen = OpenThing();
        // The button is looked for below "Buttons", so that another object of the same name
        // elsewhere on the page isn't hit.
        screen.Click(TradeController.Instance!.Owner.FindBelow("Buttons")!.FindBelow("Inspect")!.Require<Rectangle>());
        screen.Step(30);
        Assert.Equal(InventedMarket.Rifle, InspectController.Instance!.Thing?.Id);
    }

    /// <summary>Nothing told the player of what happened meanwhile.</summary>
    [Fact]
    public void After_a_lost_line_the_thing_has_the_numbers_of_now()
    {
        using TestScreen screen = OpenThing();
        // The 33 is given only to whoever asks and is never pushed, so seeing it means that the
        // page has asked again after the sign-in.
        Requests.Hear(FoxieTypes.GetMarketItem, ("record", new MarketItemText(InventedMarket.Rifle, 0, 0, 52.75m, 33).Write()));
        FoxieVorn.Instance!.LoggedIn.Invoke();
        screen.Until(() => screen.Shows(LocalizedTerms.Marketplace.SaleCount.With(33)), 5);
    }

    [Fact]
    public void What_is_worn_is_sold_last_and_what_is_not_owned_never()
    {
        using TestScreen screen = OpenThing();
        // An item is written as its id, its definition and its state. The worn rifle stands before
        // the free one, so simply taking the first match would offer number 1.
        Own(10, "9;46003;0", $"1;{InventedMarket.Rifle};{ItemStateFlags.Equipped}", $"2;{InventedMarket.Rifle};0");
        screen.Step(10);
        List<FoxieMessage> offered = Requests.Hear(FoxieTypes.OpenSale);
        screen.Click(LocalizedTerms.Marketplace.SellOwn);
        screen.Input.Type("50");
        screen.Step(2);
        screen.Click(LocalizedTerms.Marketplace.Offer);
        screen.Until(() => offered.Count == 1, 5);
        Assert.Equal(2, offered[0].FindNumber("id"));

        Assert.Equal((true, true), (MayPress("Sell"), MayPress("Inspect")));
        // A profile with no things replaces the inventory, so the thing shown next is surely not
        // owned and both buttons have to be out of use.
        Own(10);
        screen.Step(10);
        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[102], 0, 0, 5, 1), returnsToList: true);
        Assert.Equal((false, false), (MayPress("Sell"), MayPress("Inspect")));

        // Static, and looked up afresh on each call, since the page has changed its thing between
        // the two checks.
        static bool MayPress(string button) => TradeController.Instance!.Owner.FindBelow("Buttons")!.FindBelow(button)!.Require<Button>().Interactable;
    }

    [Fact]
    public void Whoever_asks_for_a_thing_begins_with_its_price_and_reads_how_many_they_may_want()
    {
        using TestScreen screen = OpenThing();
        // The limit is taken from the services' settings, so the cases below follow it instead of
        // repeating a number.
        int most = FoxieVorn.Instance!.MarketLimits.MostWanted;
        screen.Click(LocalizedTerms.Marketplace.Ask);
        // The price begins with that of the cheapest offer and the count with one.
        Assert.Equal((52.75m, 1), (CreatePurchaseController.Instance!.Price, CreatePurchaseController.Instance.Count));
        TextField count = CreatePurchaseController.Instance.Owner.GetAllBelow<TextField>()[1];
        // The last number allowed, the first one beyond it, zero, and at the end a good one again,
        // which shows that the hint goes away and the button comes back.
        foreach (var (typed, read) in new (string, int?)[] { ($"{most}", most), ($"{most + 1}", null), ("0", null), ("2", 2) })
        {
            count.Value = typed;
            Assert.Equal((read, read == null, read != null), (CreatePurchaseController.Instance.Count, screen.Shows(LocalizedTerms.Marketplace.CountHint.With(most)), MayOrder()));
        }

        // The count is 2 by now and therefore valid, so it is the price alone that keeps the
        // button out of use: missing, too low or too high.
        foreach (string price in (string[])["", "0.01", "1000000"])
        {
            CreatePurchaseController.Instance.Owner.GetAllBelow<TextField>()[0].Value = price;
            Assert.False(MayOrder());
        }

        static bool MayOrder() => CreatePurchaseController.Instance!.Owner.FindBelow("Main")!.Require<Button>().Interactable;
    }

    [Fact]
    public void What_the_player_asks_for_stands_there_until_it_has_come_or_is_withdrawn()
    {
        using TestScreen screen = OpenThing();
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.OwnPurchase.With(2)));
        List<FoxieMessage> withdrawn = Requests.Hear(FoxieTypes.ClosePurchase);
        // The line about the own request has to be clicked first to get at its button for
        // withdrawing.
        screen.Click(LocalizedTerms.Marketplace.OwnPurchase.With(2));
        screen.Click(TradeController.Instance!.Owner.FindBelow("Own request")!.FindBelow("Withdraw")!.Require<Rectangle>());
        screen.Until(() => withdrawn.Count == 1, 5);
        // The withdrawal was only asked for, so the request stays. The news of an own offer for
        // the same rifle mustn't change its number either.
        Push(MarketChange.OwnSale, new SaleText(InventedMarket.Rifle, "77", Player("Anna"), 5).Write());
        screen.Step(10);
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.OwnPurchase.With(2)), "An own offer is no request.");
        Tell(1);
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.OwnPurchase.With(1)));
        Tell(0);
        // None left means that the whole part is hidden, not that it says zero.
        Assert.False(TradeController.Instance.Owner.FindBelow("Own request")!.Active);
        // The answer speaks of 44001 while the rifle is shown, as if it belonged to a thing looked
        // at before. It has to be dropped, although three are wanted in it.
        Requests.Hear(FoxieTypes.GetPurchaseRequest, ("record", new PurchaseText(44001, 5, 3).Write()));
        TradeController.Instance.ShowSummary(TradeController.Instance.Thing!, returnsToList: true);
        screen.Step(60);
        Assert.False(TradeController.Instance.Owner.FindBelow("Own request")!.Active, "A late answer is about another thing.");

        // Says how many of the rifle are still wanted, at 50 each. The same message covers a part
        // that has come, with 1, and the end, with 0.
        void Tell(int wanted)
        {
            InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.MarketPurchase) { ["record"] = new PurchaseText(InventedMarket.Rifle, 50, wanted).Write() });
            screen.Step(10);
        }
    }

    [Fact]
    public void A_trade_stands_in_the_history_at_once()
    {
        using var screen = new TestScreen("Gallery Trades");
        screen.Until(() => screen.Shows("David"), 10);
        // Set before the push, because the news makes the page ask for its history, and the answer
        // then holds just the new trade.
        InventedServices.Current!.Answers[FoxieTypes.GetClosedRequests] = static _ => new FoxieMessage { ["list"] = new[] { ClosedBy("Quentin") }, ["total"] = 1 };
        Push(MarketChange.OwnClosed, ClosedBy("Quentin"));
        // David has to be gone as well: the list is taken anew and not only lengthened.
        screen.Until(() => screen.Shows("Quentin") && !screen.Shows("David"), 5);

        static string ClosedBy(string buyer) =>
            new ClosedRequestText(InventedMarket.Rifle, "77", Player("Anna"), 5, MarketplaceRequestKind.Sale, MarketplaceTransactionResult.SuccessTransaction, Player(buyer), 1).Write();
    }

    [Fact]
    public void Prices_that_changed_behind_a_thing_are_true_when_it_is_closed()
    {
        using var screen = new TestScreen("Gallery Market");
        screen.Until(static () => MarketplaceTabController.Instance is { IsOpen: true }, 10);
        screen.Step(120);
        // Opens the thing over the list with 52.75, and returnsToList makes closing it lead back
        // there.
        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[InventedMarket.Rifle], 0, 0, 52.75m, 1), returnsToList: true);
        screen.Step(10);
        // The list had its prices before this answer was set, so 49.99 can appear only if closing
        // the thing makes the list load again.
        InventedServices.Current!.Answers[FoxieTypes.GetMarket] = static _ =>
            new FoxieMessage { ["list"] = new[] { new MarketItemText(InventedMarket.Rifle, 0, 0, 49.99m, 1).Write() } };
        TradeController.Instance.Close();
        screen.Until(() => screen.Shows("49.99"), 5);
    }

    [Fact]
    public void News_reach_the_window_that_they_are_for_while_another_has_the_same_page_open()
    {
        using var screen = new TestScreen("Gallery Market");
        using var other = new World();
        // The second world is the current one just while it loads the page, and the first is
        // current again after the block.
        using (other.Enter())
            other.Scenes.LoadNow("Gallery Market");
        // The price has to arrive in the first window, although the other one has loaded the same
        // page later.
        screen.Until(() => screen.Shows("96.00"), 10);
    }

    [Fact]
    public void An_empty_list_speaks_only_of_what_it_would_show()
    {
        using var screen = new TestScreen("Gallery Own requests");
        screen.Until(static () => MarketplaceTabController.Instance is { IsOpen: true }, 10);
        screen.Step(60);
        // From here on each list that is asked for is empty. Purchases come first, so that the
        // sales are asked for again on the way back and don't keep what they had.
        InventedServices.Current!.Answers[FoxieTypes.GetOwnRequests] = static _ => new FoxieMessage { ["list"] = Array.Empty<string>() };
        screen.Click("Purchases");
        screen.Step(60);
        Assert.True(screen.Shows("You aren't asking for anything"));
        screen.Click("Sales");
        screen.Step(60);
        Assert.True(screen.Shows("You aren't selling anything"));
    }

    [Fact]
    public void Whoever_has_bought_nothing_reads_that_and_not_that_they_have_sold_nothing()
    {
        using var screen = new TestScreen("Gallery Trades");
        screen.Until(() => screen.Shows("David"), 10);
        // One answer serves both sides, so which words appear depends on the side that is chosen
        // and not on what the server says.
        Requests.Hear(FoxieTypes.GetClosedRequests, ("list", Array.Empty<string>()), ("total", 0));
        screen.Click(LocalizedTerms.Marketplace.Purchases);
        screen.Until(() => screen.Shows(LocalizedTerms.Marketplace.NothingBought) && !screen.Shows(LocalizedTerms.Marketplace.NothingSold), 5);
    }

    /// <summary>
    /// Gives the lower left and the upper right corner on the screen. Both go through ToScreen, so
    /// rectangles with different parents can be compared with each other.
    /// </summary>
    static (Vector2 Low, Vector2 High) EdgesOf(SceneObject item)
    {
        Rectangle place = item.Require<Rectangle>();
        return (place.ToScreen(new(place.Area.X, place.Area.Y)), place.ToScreen(new(place.Area.Right, place.Area.Top)));
    }

    static TestScreen OpenThing()
    {
        var screen = new TestScreen("Gallery Thing on the market");
        // Waits for offers and not just for the list, since the tests take its first item or its
        // rows without looking whether there are any.
        screen.Until(() => screen.World.FindComponent<TradeSalesScrollView>() is { Items.Count: > 0 }, 10);
        screen.Step(90);
        return screen;
    }

    /// <summary>
    /// Pushes a whole profile for the player, so the things given here are all they have
    /// afterwards. The gold is the second of the two balances.
    /// </summary>
    static void Own(int gold, params string[] things) => InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
    {
        [ProfileKeys.Id] = InventedProfile.Own,
        [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = things, [ProfileKeys.Balances] = new[] { "0", $"{gold}" } },
    });

    /// <summary>
    /// The record is already text in the form that belongs to the kind, and the two have to fit
    /// together.
    /// </summary>
    static void Push(MarketChange kind, string record) =>
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)kind, ["record"] = record });

    /// <summary>
    /// Anna gets the player's own id, which is what makes an offer count as their own. For the
    /// others the name serves as the id, so the same name is the same person throughout.
    /// </summary>
    static string Player(string name) => new PlayerText(OnlineStatus.StateOnline, name == "Anna" ? InventedProfile.Own : name, name, "", "", "").Write();
}
