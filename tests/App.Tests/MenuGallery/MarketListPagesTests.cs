/*
 * Checks the market's list, its filters, the player's own requests and the history by clicking
 * through gallery pages. Open loads a page, waits until the marketplace tab is open and lets it
 * settle, and the caller disposes the screen it gets. Requests.Hear sets the answer to a type of
 * request and collects the requests that come, while InventedServices.Push sends news unasked. An
 * answer therefore has to be set before the click or push that leads to the request. What is on
 * the list is mostly read from the running rows that Cells returns.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>The market's lists, with an invented server: everything that is traded, and what the player has to do with it.</summary>
public sealed class MarketListPagesTests
{
    [Fact]
    public void The_list_is_sorted_by_one_thing_and_a_second_click_turns_it_round()
    {
        using TestScreen screen = Open("Market");
        // The page begins with the dearest thing on top, so the first click on the price turns the
        // order to cheapest first and the second brings 184.50 back.
        Assert.Equal("184.50", Cells(screen)[0].Price!.Amount!.Value);
        Assert.Equal(["By price"], Orders());
        screen.Click(LocalizedTerms.Marketplace.ByPrice);
        screen.Step(30);
        // Rows without a visible price are left out, as they have no number to compare. The text
        // is read with the invariant culture, because it is written with a dot whatever the
        // machine's own settings are.
        decimal[] prices = [.. Cells(screen).Where(static cell => cell.Price!.IsVisible).Select(static cell => decimal.Parse(cell.Price!.Amount!.Value, System.Globalization.CultureInfo.InvariantCulture))];
        Assert.Equal(prices.Order(), prices);
        screen.Click(LocalizedTerms.Marketplace.ByPrice);
        screen.Step(30);
        Assert.Equal("184.50", Cells(screen)[0].Price!.Amount!.Value);
        screen.Click(LocalizedTerms.Marketplace.ByRarity);
        screen.Step(30);
        Assert.Equal(["By rarity"], Orders());
        ItemRarity[] seen = Rarities();
        // The first click on another order begins with the highest rarity. The whole row of values
        // is compared with its sorted self, as a right first row alone would say little about the
        // rest.
        Assert.Equal((ItemRarity.Arcane, true), (seen[0], seen.OrderDescending().SequenceEqual(seen)));
        screen.Click(LocalizedTerms.Marketplace.ByRarity);
        screen.Step(30);
        // Turned round, the list begins with Epic, the lowest rarity among the things that this
        // page lets through.
        Assert.Equal(ItemRarity.Epic, Rarities()[0]);

        // A row gives its rarity away only by its colour here, so the value is looked up by that.
        // Two rarities of the same colour would both be read as the first of them.
        ItemRarity[] Rarities() => [.. Cells(screen).Select(static cell => Enum.GetValues<ItemRarity>().First(rarity => rarity.GetColor() == cell.Color))];

        // The active arrow tells which order is in use. More than one name in the result would
        // mean that two orders claim to hold at once.
        string[] Orders() => [.. screen.World.FindComponents<OrderButtonView>().Where(static order => order.Owner.FindBelow("Direction")!.Active).Select(static order => order.Owner.Name)];
    }

    [Fact]
    public void A_price_that_changes_says_which_way_it_went()
    {
        using TestScreen screen = Open("Market");
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.MarketUpdate)
        {
            ["kind"] = (int)MarketChange.Summary, ["record"] = new MarketItemText(InventedMarket.Rifle, 0, 0, 52.75m, 7).Write(),   // one less, for the same price
        });
        screen.Step(10);
        // True stands for an arrow that isn't rotated, so Phoenix went the other way than the two
        // others. Tiger is missing, because its price was 52.75 before the news and after it.
        Assert.Equal([("Treasure Hunter", true), ("Phoenix", false), ("Cyber", true)],
            Cells(screen).Where(static cell => cell.Arrow!.Owner.Active).Select(static cell => (cell.NameText!.Value, cell.Arrow!.Rectangle.Rotation == 0)));
        // The change in number is told by a pulse on the note instead, and the row that got the
        // news is the one that has it.
        Assert.Equal(["Tiger"], Cells(screen).Where(static cell => cell.NoteText!.Owner.Get<Pulse>() != null).Select(static cell => cell.NameText!.Value));
    }

    [Fact]
    public void The_filters_button_has_its_word_back_when_the_window_is_wide_again()
    {
        using TestScreen screen = Open("Market");
        // The button is found by its word while the window is still wide, and kept, so the later
        // checks look at the same one when the word is gone.
        ButtonEx filter = screen.World.FindComponent<TradesTabController>()!.Owner.Parent!.GetAllBelow<ButtonEx>().Single(static button => button.Text?.Value == LocalizedTerms.Marketplace.Filter);
        float wide = filter.Rectangle.Width;
        Resize(1024, 768);
        Assert.True(!filter.Text!.IsRunning && filter.Rectangle.Width < wide);
        Resize(1280, 720);
        // The width is compared exactly, so 1280 by 720 has to give the same layout as the size
        // with which the screen began.
        Assert.Equal((true, wide), (filter.Text.IsRunning, filter.Rectangle.Width));

        void Resize(int width, int height)
        {
            screen.World.Drawing.Resize(width, height);
            screen.Step(10);
        }
    }

    [Fact]
    public void A_filter_holds_from_Show_on_until_its_chip_is_clicked()
    {
        using TestScreen screen = Open("Market");
        int before = Found();
        // This click takes the Epic chip away, and fewer things are found. The rarities are
        // alternatives, so each one that is chosen lets more through.
        screen.Click("Epic");
        screen.Step(30);
        int withoutEpic = Found();
        Assert.True(withoutEpic < before);

        Choose("M4");
        // Escape leaves the panel without Show, so neither the list nor the choice may keep M4.
        screen.Strike(Key.Escape);
        screen.Step(30);
        Assert.Equal(withoutEpic, Found());
        // The second choice also proves that the first was dropped: had M4 still been chosen, this
        // click would have taken it back and other weapons would appear below.
        Choose("M4");
        screen.Click(LocalizedTerms.Marketplace.ApplyFilter);
        screen.Step(30);
        Assert.Equal(["M4"], Cells(screen).Select(static cell => cell.KindText!.Value).Distinct());

        screen.Click(LocalizedTerms.Marketplace.Filter);
        screen.Step(30);
        screen.Click(LocalizedTerms.Marketplace.ClearFilter);
        screen.Click(LocalizedTerms.Marketplace.ApplyFilter);
        screen.Step(30);
        // More than at the start, not just as many, because the page itself begins with filters
        // and clearing removes those too.
        Assert.True(Found() > before);

        // Asks the slider how many items it holds instead of counting rows, so the number doesn't
        // depend on how many rows are in view.
        int Found() => screen.World.FindComponent<TradesSliderView>()!.ItemCount;

        // Opens the panel and clicks the filter, but applies nothing. Whether the choice counts is
        // up to what the caller does next.
        void Choose(string weapon)
        {
            screen.Click(LocalizedTerms.Marketplace.Filter);
            screen.Step(30);
            screen.World.FindComponents<FilterItemView>().First(item => item.Filter.Caption == weapon).OnClick();
        }
    }

    [Fact]
    public void A_second_click_takes_a_filter_back_and_so_does_its_chip()
    {
        using TestScreen screen = Open("Market");
        IReadOnlyList<IMarketplaceFilter>? applied = null;
        // The callback is replaced, so what the panel hands over can be read directly and no list
        // has to load. Show with nothing chosen gives a known start.
        FilterController.Instance!.Applied = filters => applied = filters;
        FilterController.Instance.Show([]);
        screen.Step(30);
        // M4 is clicked first and last, which leaves it out. AKR, Origin and Epic remain, and the
        // chip then takes Origin away, so AKR and Epic are handed over.
        foreach (string caption in (string[])["M4", "AKR", "Origin", "Epic", "M4"])
            screen.World.FindComponents<FilterItemView>().First(item => item.Filter.Caption == caption).OnClick();
        screen.Step(10);
        // Looked for in the foot alone, because the panel has an entry of the same name that would
        // take the filter back as well and hide a broken chip.
        screen.Click(FilterController.Instance.Owner.FindBelow("Foot")!.GetAllBelow<Text>().First(static chip => chip.IsRunning && chip.Value == "Origin").Rectangle);
        Assert.DoesNotContain(FilterController.Instance.Owner.FindBelow("Foot")!.GetAllBelow<Text>(), static chip => chip.IsRunning && chip.Value == "Origin");
        screen.Click(LocalizedTerms.Marketplace.ApplyFilter);
        Assert.Equal(["AKR", "Epic"], applied!.Select(static filter => filter.Caption));
    }

    [Theory]
    [InlineData("Find")]
    [InlineData("Inspect")]
    public void An_own_request_leads_to_its_thing(string line)
    {
        using TestScreen screen = Open("Own requests");
        // The click on the row opens the menu beside it, and the next one chooses the line that
        // the case is about.
        screen.Click(screen.World.FindComponent<OpenRequestItemView>()!.Rectangle);
        screen.Click(line == "Find" ? LocalizedTerms.Marketplace.Find : LocalizedTerms.Inventory.Inspect);
        screen.Until(() => line == "Find" ? TradeController.Instance!.IsOpen : InspectController.Instance!.IsOpen, 5);
        // The two screens hold different kinds of objects: on the trade page the number of the
        // definition has to match, in the inspection the Id of the thing.
        Assert.Equal(InventedMarket.Rifle, line == "Find" ? TradeController.Instance!.Thing!.DefinitionId : InspectController.Instance!.Thing!.Id);
    }

    [Fact]
    public void What_the_player_offers_elsewhere_appears_among_their_requests()
    {
        using TestScreen screen = Open("Own requests");
        string sale = new SaleText(InventedMarket.Rifle, "77", InventedProfile.Player("Anna").Write(), 12).Write();
        // The answer has to be in place before the push, since the news may make the page ask at
        // once. The one running row at the end is the one from this list.
        Requests.Hear(FoxieTypes.GetOwnRequests, ("list", new[] { sale }));
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)MarketChange.OwnSale, ["record"] = sale });
        screen.Until(() => screen.World.FindComponents<OpenRequestItemView>().Count(static cell => cell.IsRunning) == 1, 5);
    }

    /// <summary>Nobody told the player of it.</summary>
    [Theory]
    [InlineData("Own requests", FoxieTypes.GetOwnRequests)]
    [InlineData("Trades", FoxieTypes.GetClosedRequests)]
    public void What_happened_on_the_market_while_the_line_was_broken_is_seen_after_it(string page, string type)
    {
        using TestScreen screen = Open(page);
        // Both empty texts are asked for, so that the same lines serve either page. Neither may be
        // seen yet, or the wait at the end would prove nothing.
        Assert.False(screen.Shows(LocalizedTerms.Marketplace.NothingOffered) || screen.Shows(LocalizedTerms.Marketplace.NothingSold));
        Requests.Hear(type, ("list", Array.Empty<string>()), ("total", 0));
        // Stands for the new sign-in after the line was broken. No market news is pushed, so the
        // page has to ask again by itself to become empty.
        FoxieVorn.Instance!.LoggedIn.Invoke();
        screen.Until(() => screen.Shows(LocalizedTerms.Marketplace.NothingOffered) || screen.Shows(LocalizedTerms.Marketplace.NothingSold), 5);
    }

    [Fact]
    public void A_thing_is_found_by_letters_of_its_name_and_opens_with_a_click()
    {
        using TestScreen screen = Open("Market");
        screen.Click(LocalizedTerms.Marketplace.Filter);
        screen.Step(30);
        // The filters with which the page begins would narrow the result too, so they go first.
        screen.Click(LocalizedTerms.Marketplace.ClearFilter);
        screen.Click(LocalizedTerms.Marketplace.FilterName);
        screen.Input.Type("sport");
        screen.Step(2);
        // The earlier word is replaced, not added to, so only the last text may count. It is in
        // small letters and still has to find "Tiger".
        screen.World.Canvases.FocusedField!.Value = "tiger";
        screen.Step(2);
        screen.World.FindComponents<FilterItemView>().First(static item => item.Filter.Caption == "Origin").OnClick();
        screen.Click(LocalizedTerms.Marketplace.ApplyFilter);
        screen.Step(30);
        // Sorted here, so the test doesn't depend on the order of the list.
        Assert.Equal(["AKR Tiger", "M4 Tiger"], Cells(screen).Select(static cell => $"{cell.KindText!.Value} {cell.NameText!.Value}").Order());
        screen.Click(Cells(screen)[0].Rectangle);
        screen.Step(30);
        Assert.Equal((true, true), (TradeController.Instance!.IsOpen, screen.Shows(TradeController.Instance.Thing!.Definition.Name)));
        screen.Strike(Key.Escape);
        screen.Step(30);
        // Two rows after Escape mean that the list has come back with its filter still on.
        Assert.Equal((false, 2), (TradeController.Instance.IsOpen, Cells(screen).Length));
    }

    [Theory]
    [InlineData(MarketplaceRequestKind.Sale, FoxieTypes.CloseSale, "0")]
    [InlineData(MarketplaceRequestKind.Purchase, FoxieTypes.ClosePurchase, "44003")]
    public void An_own_request_is_withdrawn_from_the_menu_beside_it(MarketplaceRequestKind kind, string type, string id)
    {
        using TestScreen screen = Open("Own requests");
        if (kind == MarketplaceRequestKind.Purchase)
            screen.Click(LocalizedTerms.Marketplace.Purchases);
        screen.Step(60);
        // Listening begins before the menu is opened, so the list holds the requests from here on
        // and the wait for one counts from nothing.
        List<FoxieMessage> withdrawn = Requests.Hear(type);
        screen.Click(screen.World.FindComponent<OpenRequestItemView>()!.Rectangle);
        Assert.Equal([LocalizedTerms.Marketplace.Withdraw, LocalizedTerms.Marketplace.Find, LocalizedTerms.Inventory.Inspect], screen.Offered);
        screen.Click(LocalizedTerms.Marketplace.Withdraw);
        screen.Until(() => withdrawn.Count == 1, 5);
        // Written into a text first, so one comparison serves whatever type the id has in the
        // message: "0" for the sale and "44003" for the purchase.
        Assert.Equal(id, $"{withdrawn[0]["id"]}");

        // It goes when the services say so.
        Requests.Hear(FoxieTypes.GetOwnRequests, ("list", Array.Empty<string>()));
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.MarketUpdate)
        {
            ["kind"] = (int)MarketChange.OwnClosed,
            ["record"] = new ClosedRequestText(InventedMarket.Rifle, "0", InventedProfile.Player("Anna").Write(), 5, kind, MarketplaceTransactionResult.Cancelled, "", 1).Write(),
        });
        // Rows may stay in the world without running, so it isn't asked that none exist, only that
        // none of them runs.
        screen.Until(() => screen.World.FindComponents<OpenRequestItemView>().TrueForAll(static cell => !cell.IsRunning), 5);
    }

    [Fact]
    public void The_history_tells_with_whom_and_offers_nothing_that_is_over()
    {
        using TestScreen screen = Open("Trades");
        screen.Until(() => screen.Shows("David"), 10);
        // The history opens with the sales. The caption for purchases must be missing, since each
        // side has words of its own for the partner.
        Assert.True(screen.Shows(LocalizedTerms.Marketplace.SoldToCaption) && !screen.Shows(LocalizedTerms.Marketplace.BoughtFromCaption));
        screen.Click("David");
        // Withdraw isn't among the lines, unlike in the menu of a request that is still open.
        Assert.Equal([LocalizedTerms.Marketplace.Find, LocalizedTerms.Inventory.Inspect], screen.Offered);
        // The menu is closed first, so that the next click meets the page and not what lies over
        // it.
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Marketplace.Purchases);
        screen.Until(() => screen.Shows(LocalizedTerms.Marketplace.BoughtFromCaption) && !screen.Shows(LocalizedTerms.Marketplace.SoldToCaption), 5);
    }

    /// <summary>
    /// The tab being open isn't enough, as its lists are filled afterwards; the 120 steps leave
    /// time for that. The screen belongs to the caller, who has to dispose it.
    /// </summary>
    static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        screen.Until(static () => MarketplaceTabController.Instance is { IsOpen: true }, 10);
        screen.Step(120);
        return screen;
    }

    /// <summary>
    /// Rows that don't run are skipped, since they may still hold the values of an earlier list.
    /// </summary>
    static TradeItemView[] Cells(TestScreen screen) => [.. screen.World.FindComponents<TradeItemView>().Where(static cell => cell.IsRunning)];
}
