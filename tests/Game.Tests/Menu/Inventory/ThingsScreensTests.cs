/*
 * Plays through the inventory, cases, shop, crafting, medals and market in the main menu, against
 * services that say only what a test pushes. The constructor logs in, pushes a catalogue and a
 * profile, loads the main scene and opens the inventory, so each test starts there. A test then
 * clicks, lets time run with ui.Run, and replies with Answer, which needs a request that the menu
 * has already sent. PushProfile sets what the player owns, and the results are read from the
 * controllers and the texts on screen.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tests.Ui;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu.Inventory;

/// <summary>The real menu, a player who clicks, and a server whose answers the test writes.</summary>
public sealed class ThingsScreensTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly ScriptedServices server = new();

    public ThingsScreensTests()
    {
        // The scenes have to be registered before one of them can be loaded by name below.
        GameScenes.Register();
        FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1)).Connect();
        // An entry gives id, collection, price in coins, price in gold, rarity and name. The
        // Origin Box, 401, thus costs 100 coins.
        server.Push(new FoxieMessage(FoxieTypes.Catalogue)
        {
            [CatalogueKeys.Items] = new[]
            {
                "301;Origin;0;100;0;Origin Case", "401;Origin;100;0;0;Origin Box", "501;Musical;0;0;3;Dispersion", "44001;Origin;0;0;3;AKR Sport",
                "46003;Origin;0;0;3;M4 Tiger", "15002;Origin;0;0;4;Deagle Blood", "44003;Origin;0;0;5;AKR Tiger", "71001;Origin;0;0;6;Knife Blue Blood",
            },
            [CatalogueKeys.CoinsForGold] = new[] { 10, 100 },
            [CatalogueKeys.AssistsForMedals] = new[] { 25, 100 },
        });
        // Fifteen things: ten AKR Sport with the ids 20 to 29, and five single ones. An entry is
        // id, definition and state; here 2 marks what is new and 1 what is worn.
        PushProfile([.. Enumerable.Range(20, 10).Select(id => $"{id};44001;0"), "1;301;0", "2;15002;2", "3;46003;1", "4;501;2", "5;401;0"], coins: 250, gold: 5);
        SceneLoad load = ui.World.Scenes.Load(SceneNames.Main);
        // The scene being loaded isn't enough: the clicks need a main controller that is ready as
        // well.
        ui.Until(() => load.IsDone && MainController.WhenReady().IsCompleted);
        ui.Click("Inventory");
    }

    /// <summary>
    /// The names in the order of the cells. They lack the weapon, so "Deagle Blood" reads "Blood"
    /// here.
    /// </summary>
    static string[] Shown =>
    [
        .. World.Current.FindComponents<InventoryItemView>().Select(static cell => cell.NameText!.Value),
    ];

    public void Dispose() => ui.Dispose();

    [Fact]
    public void What_is_new_comes_first_and_stays_where_it_was_clicked()
    {
        Assert.Equal(["Blood", "Dispersion", "Origin", "Origin", "Sport"], Shown[..5]);
        // A page holds twelve of the fifteen things, and two of them are new.
        Assert.Equal((12, 2), (Shown.Length, InventoryController.Instance!.NotificationCount));
        ui.Click(CellOf("Blood"));
        // Closes the view of the single thing; the inventory behind it has to stay open, as
        // checked below.
        ui.Press(Key.Escape);
        // Blood is no longer new, yet it keeps its place, so the cells don't move under the
        // player's hand.
        Assert.Equal(["Blood", "Dispersion"], Shown[..2]);
        Assert.Equal((false, 1), (CellOf("Blood").Require<InventoryItemView>().NewMarker!.Active, InventoryController.Instance.NotificationCount));
        Assert.True(InventoryController.Instance.IsOpen);

        // On the last page, things go: the page before is shown.
        ui.Click(ui.World.FindComponents<InventoryTabController>()[0].Owner.FindBelow("Next")!);
        // Fifteen things less the twelve of the first page.
        Assert.Equal(3, Shown.Length);
        // One thing is left, so the second page no longer exists and the view has to go back to
        // the first.
        PushProfile(["1;301;0"], 250, 5);
        ui.Run(0.5f);
        Assert.Equal(["Origin"], Shown);
    }

    [Fact]
    public void A_case_shows_what_the_server_gave_and_lets_nobody_out_before()
    {
        OpenCase(withEnter: true);
        ui.Run(1);
        ui.Press(Key.Escape);
        // The server hasn't answered yet, so Escape must neither close the case nor stop the band.
        Assert.True(OpenCaseController.Instance is { IsOpen: true, IsRolling: true });
        // The profile already holds the new thing before the answer names it, and the band must
        // not be cut short by that.
        PushProfile(["99;71001;2"], 250, 5);
        Answer(FoxieTypes.OpenCase, "item", "99;71001;2");
        // The band takes about 4.8 to 6.3 seconds to stop after the answer: at 4 it still has to
        // roll, and at 7.5 the thing has to be shown.
        ui.Run(4);
        Assert.True(OpenCaseController.Instance.IsRolling);
        ui.Run(3.5f);
        Assert.Equal((71001, false), (InspectController.Instance!.Thing?.Id, OpenCaseController.Instance.IsOpen));

        // It can be put on at once.
        ui.Click(LocalizedTerms.Inventory.Equip);
        // The thing counts as worn once the server has confirmed the change, so the view closes
        // after this answer.
        Answer(FoxieTypes.SetItemState, "id", 99);
        ui.Until(static () => !InspectController.Instance.IsOpen);
        Assert.True(InventoryManager.Instance.Items.Single(static item => item.Id == 99).IsEquipped());
    }

    /// <summary>That is how a player sees what to hope for.</summary>
    [Fact]
    public void Things_in_a_case_lie_on_the_colours_of_their_rarities()
    {
        // No answer is pushed, since the contents are visible as soon as the case is opened.
        OpenCase();
        Color[] lines = [.. ui.World.FindComponents<CaseContentView>().Where(static cell => cell.IsRunning).Select(static cell => cell.Line!.Color).Distinct()];
        // One thing each of the rarities 3, 4 and 5 from the case's collection; the knife of
        // rarity 6 isn't asked for.
        foreach (ItemRarity rarity in new[] { 44001, 15002, 44003 }.Select(static id => ZurInventory.Definitions[id].GetRarity()))
            Assert.Contains(rarity.GetColor(), lines);
    }

    [Fact]
    public void What_hides_a_case_skips_the_band_but_not_the_thing()
    {
        OpenCase();
        ui.Run(1);
        OpenCaseController.Instance!.Close();
        Answer(FoxieTypes.OpenCase, "item", "99;71001;2");
        // A tenth of a second is far too short for the band to stop, so the thing must have been
        // shown without it.
        ui.Run(0.1f);
        Assert.Equal(71001, InspectController.Instance!.Thing?.Id);
    }

    [Fact]
    public void A_case_that_cannot_be_opened_says_why_and_closes()
    {
        OpenCase();
        ui.Run(1);
        // A refusal comes as a number under the error key, in the place where the thing would be.
        Answer(FoxieTypes.OpenCase, FoxieMessage.ErrorKey, (int)Refusal.InventoryFull);
        ui.Run(0.1f);
        Assert.True(ui.Shows(LocalizedTerms.Inventory.OpenFailed) && ui.Shows(LocalizedTerms.Refusals.InventoryFull));
        Assert.False(OpenCaseController.Instance!.IsOpen);
    }

    [Fact]
    public void Whoever_has_too_little_money_reads_how_much_until_it_comes()
    {
        ui.Click("Shop");
        BuyCaseController.Instance!.Show(ZurInventory.Definitions[401]);
        // Three boxes cost 300 coins and the player has 250, which leaves the 50 that the text
        // names.
        ui.World.FindComponent<IntSlider>()!.Value = 3;
        ui.Run(0.3f);
        Assert.True(ui.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(50)));
        ui.Click("Buy");
        Assert.True(CoinCurrencyController.Instance!.IsOpen);

        // Too little gold, too: the packs open, sell nothing, and can be left.
        ui.Click("Exchange");
        // The exchange gives 10 gold for 100 coins. With 5 gold in hand, 5 are missing.
        Assert.True(GoldCurrencyController.Instance!.IsOpen && ui.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(5)));
        ui.Click("500");
        ui.Run(0.3f);
        Assert.True(ui.Shows(LocalizedTerms.Inventory.PackTitle) && ui.Shows(LocalizedTerms.Inventory.PackText));
        ui.Click("OK");
        ui.Run(0.3f);
        ui.Press(Key.Escape);
        Assert.False(GoldCurrencyController.Instance.IsOpen);

        // The record sets the first balance, the coins, to 300: exactly the price of the three
        // boxes, so the hint has to vanish.
        server.Push(new FoxieMessage(FoxieTypes.InventoryUpdate) { ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.Balance, ["record"] = "0%300" } } });
        ui.Run(0.1f);
        Assert.False(ui.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(50)));
    }

    [Fact]
    public void A_wrong_code_can_be_mended_and_a_right_one_says_what_it_gave()
    {
        PromoTabController.Instance!.Open();
        TextField field = PromoTabController.Instance.Owner.GetBelow<TextField>()!;
        field.Value = "WELCOM";
        Redeem(FoxieMessage.ErrorKey, (int)Refusal.Unknown);
        Assert.True(ui.Shows(LocalizedTerms.Inventory.CodeRefused));
        ui.Click("OK");
        ui.Run(0.3f);
        // The tab stays open and keeps the text, so that a single letter can be mended.
        Assert.Equal((true, "WELCOM"), (PromoTabController.Instance.IsOpen, field.Value));

        field.Value = "WELCOME";
        Redeem("list", new[] { "99;15002;2" });
        Assert.True(ui.Shows(LocalizedTerms.Inventory.RewardText.With("Deagle Blood")));
        Assert.False(PromoTabController.Instance.IsOpen);

        // Sends whatever stands in the field. The request must be out before Answer can refer to
        // it, hence the run between the two.
        void Redeem(string key, object answer)
        {
            ui.Click("Redeem");
            ui.Run(0.5f);
            Answer(FoxieTypes.RedeemCode, key, answer);
            ui.Run(0.5f);
        }
    }

    [Fact]
    public void Ten_things_are_crafted_and_dear_ones_only_after_a_question()
    {
        CraftController.Instance!.Show(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 46003));
        ui.Run(0.3f);
        // The thing that crafting was opened with comes first.
        Assert.Equal(["Tiger", "Sport"], Shown[..2]);
        // Twelve things are of rarity 3: the M4, ten AKR Sport and Dispersion.
        Assert.Equal(12, Shown.Length);
        // The first cell is chosen already, so nine of these ten clicks fill the ten places and
        // the last finds none free.
        foreach (InventoryItemView cell in ui.World.FindComponents<InventoryItemView>().Skip(1).Take(10))
            ui.Click(cell.Owner);

        // The eleventh changes nothing.
        Assert.Equal(10, ui.World.FindComponents<InventoryItemView>().Count(static cell => cell.EquippedMarker!.Active));
        ui.Press(Key.Enter);
        ui.Run(0.3f);
        // The M4 is worn, which is why a question comes before anything is sent.
        Assert.True(ui.Shows(LocalizedTerms.Inventory.CraftWornText.With("M4 Tiger")));
        ui.Press(Key.Enter);   // of whoever is too fast
        ui.Run(0.3f);
        // The second Enter came with the question on screen and must not count as a yes; it takes
        // a click on the button.
        Assert.DoesNotContain(FoxieTypes.CraftItems, server.Types);
        ui.Click("Craft");
        ui.Run(1);
        Answer(FoxieTypes.CraftItems, "item", "99;15002;2");
        ui.Run(0.5f);
        Assert.Equal((15002, false), (InspectController.Instance!.Thing?.Id, CraftController.Instance.IsOpen));
    }

    [Fact]
    public void Whoever_leaves_while_things_are_crafted_still_sees_what_they_became_and_no_money_elsewhere()
    {
        CraftController.Instance!.Show(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 44001));
        ui.Run(0.3f);
        // Nine more, together with the one crafting was opened with, make the ten that are needed.
        foreach (InventoryItemView cell in ui.World.FindComponents<InventoryItemView>().Skip(1).Take(9))
            ui.Click(cell.Owner);
        ui.Click("Craft");
        ui.Run(0.5f);
        // Leaves the inventory while the request is still unanswered.
        ui.Click("Friends");
        ui.Run(1);
        Assert.False(InventoryController.Instance!.IsOpen);
        Answer(FoxieTypes.CraftItems, "item", "99;15002;2");
        ui.Run(0.5f);
        // The crafted thing shows itself over the other screen, but the display of money doesn't
        // come back with it.
        Assert.Equal((15002, false), (InspectController.Instance!.Thing?.Id, CurrencyController.Instance!.IsOpen));
    }

    /// <summary>A click that leads behind something else looks like one that does nothing.</summary>
    [Fact]
    public void A_notice_leads_out_of_whatever_covers_the_menu()
    {
        var boris = new Friend(new VornPlayer("2", "2", "Boris", "", null));
        // Something has to cover the menu before the notice comes, or the click would prove
        // nothing.
        InspectController.Instance!.Show(ZurInventory.Definitions[44001]);
        MainController.Instance!.ShowChatMessageNotice(boris, "Hello");
        ClickNotice();
        Assert.Equal((true, false), (MessagesController.Instance!.IsOpen, InspectController.Instance.IsOpen));

        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[44001], 0, 0, 5, 1), returnsToList: false);
        MainController.Instance!.ShowMarketplaceNotice(new ClosedMarketplaceRequest
        {
            Definition = ZurInventory.Definitions[44001], Kind = MarketplaceRequestKind.Sale, Price = 5, ClosedTime = 1, Counterparty = boris,
            Result = MarketplaceTransactionResult.SuccessTransaction,
        });
        Assert.True(ui.Shows(LocalizedTerms.Marketplace.YouSold));
        ClickNotice();
        // The trade view and the messages opened before both have to give way to the closed
        // requests.
        Assert.Equal((false, true, false), (TradeController.Instance.IsOpen, ClosedRequestsTabController.Instance!.IsOpen, MessagesController.Instance.IsOpen));

        // Whoever opens a case sees what they get.
        OpenCase();
        MainController.Instance!.ShowChatMessageNotice(boris, "Are you there?");
        ClickNotice();
        // A rolling case is the exception: the click leads nowhere until the player has seen the
        // thing.
        Assert.Equal((true, false), (OpenCaseController.Instance!.IsRolling, MessagesController.Instance.IsOpen));

        // The first run lets the notice appear, the second lets the screens change after the
        // click.
        void ClickNotice()
        {
            ui.Run(0.5f);
            ui.Click(ui.World.FindComponent<NotificationView>()!.Owner);
            ui.Run(0.5f);
        }
    }

    /// <summary>Each medal stands for all below it, and the next one is within reach.</summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(101, 102)]
    [InlineData(104, 104)]
    public void Medals_open_at_the_one_to_reach_next(int owned, int shown)
    {
        // The medals run from 100 to 104, and a profile holds just the highest one; 0 stands for a
        // player without any.
        PushProfile(owned == 0 ? ["7;44003;0"] : [$"6;{owned};0", "7;44003;0"], 250, 5);
        ui.Run(0.1f);
        MedalsController.Instance!.Open();
        Assert.Equal(shown, MedalsController.Instance.Selected);
        // Owning 101 also marks 100 as owned, which makes 101 - 99 = 2. For 104 it is all five.
        Assert.Equal(owned == 0 ? 0 : owned - 99, ui.World.FindComponents<MedalItemView>().Count(static medal => medal.Owner.FindBelow("Owned")!.Active));
        Assert.False(ui.Shows(LocalizedTerms.Medals.Unavailable.With(MedalsController.LevelName(103))));
        MedalsController.Instance.Select(104);
        // Medal 104 needs 103 first. The hint therefore shows for 0 and 101, and is absent for
        // 104, which includes 103.
        Assert.Equal(owned < 103, ui.Shows(LocalizedTerms.Medals.Unavailable.With(MedalsController.LevelName(103))));
    }

    [Fact]
    public void Who_has_helped_often_enough_claims_the_next_medal()
    {
        // One short of the 25 that the catalogue asks for the first medal, so the button has to
        // stay hidden.
        PushAssists(24);
        MedalsController.Instance!.Open();
        SceneObject claim = MedalsController.Instance.Owner.FindBelow("Claim")!;
        Assert.True(ui.Shows(LocalizedTerms.Medals.Assists.With(24, 25)) && !claim.Active);

        PushAssists(25);
        ui.Click(claim);
        // The medal arrives in the profile, and the answer then settles the claim.
        PushProfile(["7;100;0"], 250, 5);
        Answer(FoxieTypes.ClaimAssistanceMedal, "item", "7;100;0");
        ui.Run(0.5f);
        Assert.True(ui.Shows(LocalizedTerms.Medals.Owned) && !claim.Active);

        void PushAssists(int count)
        {
            server.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Assists] = count });
            ui.Run(0.1f);
        }
    }

    [Fact]
    public void What_the_catalogue_lacks_is_shown_by_its_number_and_told_to_the_log_once()
    {
        PushProfile(["1;301;0", "6;99999;0"], 250, 5);
        ui.Run(0.5f);
        // The unknown thing comes a second time and alone; the log may still name it in one line
        // only.
        PushProfile(["6;99999;0"], 250, 5);
        ui.Run(0.5f);
        Assert.Equal(["99999"], Shown);
        Assert.Single(ui.Log.Lines, static entry => entry.Contains("99999", StringComparison.Ordinal));
    }

    [Fact]
    public void A_busy_market_is_watched_first_and_asked_once()
    {
        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[44001], 0, 0, 5, 1), returnsToList: false);
        ui.Run(0.5f);
        // Three offers arrive while the request for the list is unanswered, and none of them may
        // cause another request.
        foreach (string id in (string[])["8", "9", "10"])
        {
            server.Push(new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)MarketChange.Sale, ["record"] = OfferOf(id, 5) });
            ui.Run(0.5f);
        }

        // Watching comes before asking, so an offer made between the two is reported and not lost.
        Assert.Equal([FoxieTypes.WatchMarket, FoxieTypes.GetSales], server.Types.Where(static type => type is FoxieTypes.WatchMarket or FoxieTypes.GetSales));
        Answer(FoxieTypes.GetSales, "list", new[] { OfferOf("7", 4), OfferOf("8", 5) });
        ui.Run(0.2f);
        // Offer 8 is in both the list and the updates but appears once; 9 and 10, which the answer
        // lacks, are kept.
        Assert.Equal(["7", "8", "9", "10"], ui.World.FindComponent<TradeSalesScrollView>()!.Items.Select(static offer => offer.Id));

        static string OfferOf(string id, decimal price) =>
            new SaleText(44001, id, new PlayerText(OnlineStatus.StateOnline, "2", "Boris", "", "", "").Write(), price).Write();
    }

    /// <summary>The server has forgotten who watches what.</summary>
    [Fact]
    public void A_market_that_is_open_is_watched_also_after_a_broken_line()
    {
        ui.Click("Market");
        ui.Run(0.5f);
        Answer(FoxieTypes.GetMarket, "list", new[] { new MarketItemText(44001, 0, 0, 5, 1).Write() });
        ui.Run(0.2f);
        Break();
        // The open list is watched under the id 1: once when it was opened, and again after the
        // new log-in.
        Assert.Equal([1, 1], Watched());
        // Answering works because the market asked again after the break; the changed price shows
        // that the new list is used.
        Answer(FoxieTypes.GetMarket, "list", new[] { new MarketItemText(44001, 0, 0, 4, 1).Write() });
        ui.Run(0.2f);
        Assert.True(ui.Shows("4.00"));

        TradeController.Instance!.ShowSummary(new MarketItemSummary(ZurInventory.Definitions[44001], 0, 0, 4, 1), returnsToList: true);
        ui.Run(0.5f);
        Break();
        // The summary lies over the list, so after the break both are watched again, the summary's
        // 44001 last.
        Assert.Equal([44001, 1, 44001], Watched().TakeLast(3));   // the last word counts

        IEnumerable<int?> Watched() => server.Messages.Where(static message => message.Type == FoxieTypes.WatchMarket).Select(static message => message.FindNumber("id"));

        void Break()
        {
            // The count is taken before the line hangs, so the wait ends with a new log-in and not
            // with an earlier one.
            int before = server.LogIns;
            server.Hang();
            ui.Until(() => server.LogIns > before);
            PushProfile([], 0, 0);
            ui.Run(0.5f);
        }
    }

    /// <summary>
    /// Takes the first case with definition 301, so the profile has to hold one. It returns once
    /// opening is asked for; the answer is left to the test.
    /// </summary>
    void OpenCase(bool withEnter = false)
    {
        OpenCaseController.Instance!.ShowItem(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 301));
        ui.Run(0.2f);
        if (withEnter)
            ui.Press(Key.Enter);
        else
            ui.Click("Open");
    }

    /// <summary>
    /// Gives the first cell of that name; several things can share one, such as the ten called
    /// "Sport".
    /// </summary>
    SceneObject CellOf(string name) => ui.World.FindComponents<InventoryItemView>().First(cell => cell.NameText!.Value == name).Owner;

    /// <summary>
    /// Replies to the latest request of this type by repeating its id. If the menu hasn't sent one,
    /// Last throws, so the request has to come first.
    /// </summary>
    void Answer(string type, string key, object value) => server.Push(new FoxieMessage(type)
    {
        [FoxieMessage.RequestIdKey] = server.Messages.Last(message => message.Type == type).RequestId,
        [key] = value,
    });

    /// <summary>
    /// Replaces the whole inventory: things that aren't listed are gone afterwards. The balances
    /// are told apart by position, coins before gold.
    /// </summary>
    void PushProfile(string[] items, int coins, int gold) => server.Push(new FoxieMessage(FoxieTypes.Profile)
    {
        [ProfileKeys.Id] = "1",
        [ProfileKeys.Name] = "Anna",
        [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = items, [ProfileKeys.Balances] = new[] { $"{coins}", $"{gold}" } },
    });
}
