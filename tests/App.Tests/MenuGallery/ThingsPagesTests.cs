using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What players do with their things and their money, with an invented server.</summary>
public sealed class ThingsPagesTests
{
    const string Rifle = "44003", Case = "301", Medal = "102", Music = "501", Knife = "71001";

    [Theory]
    [InlineData("Cases for sale", 4)]
    [InlineData("Case", 8)]
    [InlineData("Trades", 1)]
    public void What_stands_in_rows_shares_the_width_of_every_window(string page, int columns)
    {
        using TestScreen screen = Open(page);
        foreach (var (width, height) in new[] { (1024, 768), (1280, 720), (1600, 900) })
        {
            screen.World.Drawing.Resize(width, height);
            screen.Step(30);
            Rectangle[] cards =
            [
                .. screen.World.FindComponents<Component>().Where(static card => card is { IsRunning: true } and (ShopItemView or CaseContentView or ClosedRequestItemView))
                    .Select(static card => card.Owner.Require<Rectangle>()),
            ];
            float[] ends = [.. cards.Select(static card => card.ToScreen(card.Area.Center + new Vector2(card.Area.Width / 2, 0)).X)];
            Assert.InRange(ends.Distinct().Count(), columns, 2 * columns);   // a last row may be centred
            Assert.InRange(ends.Max(), width * 0.9f, width);
        }
    }

    /// <summary>Nobody waits for the services to see what they have put on.</summary>
    [Fact]
    public void What_is_put_on_takes_the_place_of_what_was_worn_at_once_and_gives_it_back_when_it_is_refused()
    {
        using TestScreen screen = Open("Inventory");
        Own($"1;{Rifle};{ItemStateFlags.Equipped}", "2;44001;0", $"3;{Knife};{ItemStateFlags.Equipped}");
        screen.Step(30);
        FoxieMessage? asked = null;
        InventedServices.Current!.Answers[FoxieTypes.SetItemState] = request =>
        {
            asked = request;
            return null;
        };
        Assert.Equal(["Blue Blood", "Tiger"], Worn());
        screen.Click("Sport");
        screen.Click(LocalizedTerms.Inventory.Equip);
        Assert.Equal(["Blue Blood", "Sport"], Worn());
        screen.Until(() => asked != null, 5);
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.SetItemState) { [FoxieMessage.RequestIdKey] = asked!.RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        screen.Step(2);
        Assert.Equal(["Blue Blood", "Tiger"], Worn());

        string[] Worn() => [.. screen.World.FindComponents<InventoryItemView>().Where(static cell => cell.IsRunning && cell.EquippedMarker!.Active).Select(static cell => cell.NameText!.Value).Order()];
    }

    [Theory]
    [InlineData(Rifle, 0, "Equip Inspect Craft SellForCoins Find")]
    [InlineData(Rifle, ItemStateFlags.Equipped, "Unequip Inspect Craft SellForCoins Find")]
    [InlineData(Knife, 0, "Equip Inspect SellForCoins Find")]
    [InlineData(Medal, 0, "Equip Craft Find")]
    [InlineData(Music, 0, "Equip Craft Find")]
    [InlineData(Case, 0, "Open")]
    [InlineData("401", 0, "Open")]
    public void Each_thing_is_offered_what_can_be_done_with_it(string definition, int state, string offered)
    {
        using TestScreen screen = Open("Inventory");
        Own($"1;{definition};{state}");
        screen.Step(30);
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        Assert.Equal(offered.Split(' ').Select(static name => LocalizedTerms.Get($"{(name == "Find" ? "Marketplace" : "Inventory")}/{name}")), screen.Offered);
    }

    [Theory]
    [InlineData(Rifle, 0, "Equip")]
    [InlineData(Rifle, ItemStateFlags.Equipped, "Unequip")]
    [InlineData(Rifle, 0, "Inspect")]
    [InlineData(Rifle, 0, "Craft")]
    [InlineData(Case, 0, "Open")]
    [InlineData(Rifle, 0, "Find")]
    public void Each_line_of_a_things_menu_does_what_it_says(string definition, int state, string line)
    {
        using TestScreen screen = Open("Inventory");
        Own($"1;{definition};{state}");
        List<FoxieMessage> worn = Requests.Hear(FoxieTypes.SetItemState);
        Requests.Hear(FoxieTypes.GetMarketItem, ("record", new MarketItemText(44003, 0, 0, 5, 1).Write()));
        screen.Step(30);
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        screen.Click(line == "Find" ? LocalizedTerms.Marketplace.Find : LocalizedTerms.Get($"Inventory/{line}"));
        screen.Step(60);
        Assert.True(line switch
        {
            "Equip" => worn.Single().FindNumber("state") == ItemStateFlags.Equipped,
            "Unequip" => worn.Single().FindNumber("state") == ItemStateFlags.None,
            "Inspect" => InspectController.Instance!.Thing?.Id == 44003,
            "Craft" => CraftController.Instance!.IsOpen,
            "Open" => OpenCaseController.Instance!.IsOpen,
            _ => TradeController.Instance!.Thing?.DefinitionId == 44003,
        });
    }

    /// <summary>One number may begin like another.</summary>
    [Fact]
    public void What_was_sold_or_used_up_leaves_the_inventory_and_nothing_else_does()
    {
        using TestScreen screen = Open("Inventory");
        Own($"12;{Rifle};0", $"1;{Knife};0", $"2;{Music};0");
        screen.Step(30);
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.InventoryUpdate)
        {
            ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.ItemGone, ["record"] = $"1;{Knife};0" } },
        });
        screen.Until(static () => InventoryManager.Instance.Items.Count == 2, 5);
        Assert.Equal([12, 2], InventoryManager.Instance.Items.Select(static thing => thing.Id));
        Assert.Equal(2, screen.World.FindComponents<InventoryItemView>().Count(static cell => cell.IsRunning));
    }

    [Fact]
    public void Nobody_leaves_while_their_things_are_being_crafted_and_until_then_can_choose_others()
    {
        using TestScreen screen = Open("Inventory");
        Own([.. Enumerable.Range(1, 11).Select(static id => $"{id};44001;0")]);
        screen.Step(30);
        CraftController.Instance!.Show(InventoryManager.Instance.Items[0]);
        screen.Step(30);
        InventoryItemView[] cells = [.. CraftController.Instance.Owner.GetAllBelow<InventoryItemView>().Where(static cell => cell.IsRunning)];
        foreach (InventoryItemView cell in cells[1..])
            screen.Click(cell.Rectangle);
        Assert.Equal(("10", true), (Chosen(), MayCraft()));
        screen.Click(cells[3].Rectangle);
        Assert.Equal(("9", false), (Chosen(), MayCraft()));
        screen.Click(cells[10].Rectangle);
        Assert.Equal(("10", true), (Chosen(), MayCraft()));

        InventedServices.Current!.Answers[FoxieTypes.CraftItems] = static _ => null;
        screen.Strike(Key.Enter);
        screen.Click(cells[4].Rectangle);
        screen.Strike(Key.Escape);
        Assert.Equal((true, "10"), (CraftController.Instance.IsOpen, Chosen()));

        using TestScreen other = Open("Craft");
        other.Strike(Key.Escape);
        Assert.False(CraftController.Instance!.IsOpen);

        static string Chosen() => CraftController.Instance!.Owner.FindBelow("Chosen")!.Require<Text>().Value;

        static bool MayCraft() => CraftController.Instance!.Owner.FindBelow("Panel")!.FindBelow("Craft")!.Require<Button>().Interactable;
    }

    /// <summary>The cells of a page are those of the one before it.</summary>
    [Fact]
    public void Only_what_is_worn_says_so_on_every_page_of_a_craft()
    {
        using TestScreen screen = Open("Inventory");
        Own([.. Enumerable.Range(1, 60).Select(static id => $"{id};44001;{(id == 1 ? (int)ItemStateFlags.Equipped : 0)}")]);
        screen.Step(30);
        CraftController.Instance!.Show(InventoryManager.Instance.Items.First(static thing => thing.IsEquipped()));
        screen.Step(30);
        Assert.True(screen.Shows(LocalizedTerms.Inventory.WornNote));
        screen.Click(CraftController.Instance.Owner.FindBelow("Next")!.Require<Rectangle>());
        screen.Step(30);
        Assert.False(screen.Shows(LocalizedTerms.Inventory.WornNote));
    }

    [Fact]
    public void What_could_not_be_crafted_says_why_and_leaves_the_things()
    {
        using TestScreen screen = Open("Inventory");
        Own([.. Enumerable.Range(1, 10).Select(static id => $"{id};44001;0")]);
        screen.Step(30);
        Requests.Refuse(FoxieTypes.CraftItems, Refusal.InventoryFull);
        CraftAll(screen);
        screen.Until(() => screen.Shows(LocalizedTerms.Inventory.CraftFailed) && screen.Shows(LocalizedTerms.Refusals.InventoryFull), 5);
        Assert.Equal(10, InventoryManager.Instance.Items.Count);
    }

    /// <summary>A notice may lead them away while their ten things are on their way.</summary>
    [Fact]
    public void Whoever_begins_to_craft_something_else_meanwhile_goes_on_with_it()
    {
        using TestScreen screen = Open("Inventory");
        Own([.. Enumerable.Range(1, 10).Select(static id => $"{id};44001;0")]);
        screen.Step(30);
        FoxieMessage? asked = null;
        InventedServices.Current!.Answers[FoxieTypes.CraftItems] = request =>
        {
            asked = request;
            return null;
        };
        CraftAll(screen);
        screen.Until(() => asked != null, 5);
        MainController.Instance!.Open(ProfileController.Instance!);
        screen.Step(30);
        Assert.False(CraftController.Instance!.IsOpen);

        MainController.Instance.Open(InventoryController.Instance!);
        CraftController.Instance.Show(InventoryManager.Instance.Items[1]);
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.CraftItems) { [FoxieMessage.RequestIdKey] = asked!.RequestId, ["item"] = $"999;{Rifle};0" });
        screen.Until(static () => InspectController.Instance!.Thing?.Id == 44003, 5);
        Assert.True(CraftController.Instance.IsOpen, "Only the screen of the ten things ends with them.");
    }

    [Fact]
    public void The_own_soldier_holds_what_the_player_wears()
    {
        using TestScreen screen = Open("Inventory");
        foreach (int skin in new[] { 44003, 51001 })
        {
            Own($"1;{skin};{ItemStateFlags.Equipped}");
            string look = InventoryManager.Instance.FindSkin(skin)!.Name;
            screen.Until(() => screen.World.FindComponents<StandingSoldier>().Exists(soldier => soldier.Owner.FindBelow("Weapon")?.GetBelow<MeshRenderer>()?.Material?.Name == look), 10);
        }
    }

    [Fact]
    public void What_waits_to_be_opened_stands_before_skins_and_the_rarest_of_them_first()
    {
        using TestScreen screen = Open("Inventory");
        Own($"1;{Music};0", "2;46003;0", $"3;{Rifle};0", "4;401;0", $"5;{Knife};1", "6;301;0");
        MainController.Instance!.Open(InventoryController.Instance!);
        screen.Step(30);
        Assert.Equal(
            ["Origin Case", "Origin Box", "Knife Blue Blood", "AKR Tiger", "M4 Tiger", "Dispersion"],
            screen.World.FindComponents<InventoryItemView>().Select(static cell => InventoryManager.Instance.Items.Single(thing => ItemNames.Split(thing.Definition!) == (cell.KindText!.Value, cell.NameText!.Value)).Definition!.Name));
    }

    [Fact]
    public void A_thing_is_sold_only_with_a_yes_and_for_the_price_that_was_read()
    {
        using TestScreen screen = Open("Inventory");
        List<FoxieMessage> sold = Requests.Hear(FoxieTypes.SellItem);
        Own($"7;{Rifle};0");
        screen.Step(30);
        Ask();
        screen.Strike(Key.Enter);   // of whoever is too fast
        screen.Click(LocalizedTerms.Common.Cancel);
        screen.Step(60);
        Assert.Empty(sold);
        Ask();
        screen.Click(LocalizedTerms.Inventory.Sell);
        screen.Until(() => sold.Count == 1, 5);
        Assert.Equal(7, sold[0].FindNumber("id"));

        void Ask()
        {
            screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
            screen.Click(LocalizedTerms.Inventory.SellForCoins);
            string price = LocalizedTerms.Inventory.SellText.With("AKR Tiger", LocalizedTerms.Inventory.CoinAmount.With(200));
            screen.Until(() => screen.Shows($"{price} {LocalizedTerms.Inventory.MarketHint}"), 5);
        }
    }

    [Fact]
    public void Something_new_is_counted_beside_the_place_until_it_was_looked_at()
    {
        using TestScreen screen = Open("Inventory");
        Own($"1;{Rifle};{ItemStateFlags.New}", $"2;{Knife};{ItemStateFlags.New}");
        screen.Step(30);
        Assert.Equal("2", Count());
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        Assert.Equal("1", Count());

        static string Count() => MainController.Instance!.Sidebar.Owner.FindBelow("Inventory")!.Require<SidebarButton>().NotificationCountText!.Value;
    }

    [Fact]
    public void The_shop_sells_ten_at_once_and_a_refused_purchase_can_be_tried_again()
    {
        using TestScreen screen = Open("Cases for sale");
        ShopItemView[] wares = [.. screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning)];
        Assert.Equal(["100 coins", "100 coins", "100 gold", "100 gold"], wares.Select(static ware => $"{ware.Price!.Amount!.Value} {(ware.Price.Sign!.Sprite == PriceView.SignOf(CurrencyType.Gold) ? "gold" : "coins")}"));
        screen.Click(wares[0].Rectangle);
        Assert.Equal([LocalizedTerms.Inventory.Buy, LocalizedTerms.Inventory.Inspect], screen.Offered);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        screen.World.FindComponent<IntSlider>()!.NumText!.Value = "15";
        Assert.True(screen.Shows("1000"));

        Requests.Refuse(FoxieTypes.BuyItems, Refusal.InventoryFull);
        BuyCaseController.Instance!.Owner.FindBelow("Main")!.Require<ButtonEx>().OnPointerClick(null!);
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.InventoryFull), 5);
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(30);
        Assert.True(BuyCaseController.Instance.IsOpen);

        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        BuyCaseController.Instance.Owner.FindBelow("Main")!.Require<ButtonEx>().OnPointerClick(null!);
        screen.Until(static () => !BuyCaseController.Instance.IsOpen, 5);
        Assert.Equal(10, Assert.Single(bought).FindNumber("count"));
        Assert.True(InventoryTabController.Instance!.IsOpen, "There lies what was bought.");
    }

    [Fact]
    public void Each_medal_has_its_own_name()
    {
        using TestScreen screen = Open("Medals");
        string[] names = [LocalizedTerms.Medals.Bronze, LocalizedTerms.Medals.Silver, LocalizedTerms.Medals.Gold, LocalizedTerms.Medals.Platinum, LocalizedTerms.Medals.Brilliant];
        Assert.Equal(names, MedalsController.Instance!.Owner.FindBelow("Medals")!.GetAllBelow<Text>().Select(static text => text.Value).Where(names.Contains));
    }

    [Fact]
    public void A_medal_is_looked_at_with_a_click_and_says_what_comes_before_it()
    {
        using TestScreen screen = Open("Medals");
        screen.Click(LocalizedTerms.Medals.Brilliant);
        Assert.True(screen.Shows(LocalizedTerms.Medals.Unavailable.With(LocalizedTerms.Medals.Platinum)));
    }

    [Fact]
    public void The_signs_beside_the_money_lead_to_more_of_just_that()
    {
        using TestScreen screen = Open("Inventory");
        BalanceView balance = CurrencyController.Instance!.Owner.GetBelow<BalanceView>()!;
        screen.Click(balance.MoreCoins.Rectangle);
        Assert.Equal((true, false), (CoinCurrencyController.Instance!.IsOpen, GoldCurrencyController.Instance!.IsOpen));
        screen.Strike(Key.Escape);
        screen.Click(balance.MoreGold.Rectangle);
        Assert.Equal((false, true), (CoinCurrencyController.Instance.IsOpen, GoldCurrencyController.Instance.IsOpen));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Gold_for_just_one_exchange_is_enough(int missing)
    {
        using TestScreen screen = Open("Coins");
        List<FoxieMessage> exchanged = Requests.Hear(FoxieTypes.ExchangeGold);
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = InventedProfile.Own,
            [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = Array.Empty<string>(), [ProfileKeys.Balances] = new[] { "0", $"{InventoryManager.CoinsForGold.Gold - missing}" } },
        });
        screen.Step(30);
        screen.Click(LocalizedTerms.Inventory.Exchange);
        screen.Step(60);
        Assert.Equal((1 - missing, missing == 1), (exchanged.Count, GoldCurrencyController.Instance!.IsOpen));
        Assert.Equal(missing == 1, screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(missing)));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void Whoever_lacks_the_money_for_a_case_is_led_to_more_of_the_right_kind(int ware, bool isGold)
    {
        using TestScreen screen = Open("Cases for sale");
        Own();
        screen.Step(30);
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        screen.Click(screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning).ElementAt(ware).Rectangle);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        screen.Strike(Key.Enter);
        screen.Step(30);
        Assert.Equal((isGold, !isGold), (GoldCurrencyController.Instance!.IsOpen, CoinCurrencyController.Instance!.IsOpen));
        Assert.True(screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(100)));
        Assert.Empty(bought);
    }

    [Fact]
    public void Whoever_has_the_gold_gets_what_costs_gold()
    {
        using TestScreen screen = Open("Cases for sale");
        List<FoxieMessage> bought = Requests.Hear(FoxieTypes.BuyItems);
        screen.Click(screen.World.FindComponents<ShopItemView>().Where(static ware => ware.IsRunning).ElementAt(2).Rectangle);
        screen.Click(LocalizedTerms.Inventory.Buy);
        screen.Step(30);
        screen.Strike(Key.Enter);
        screen.Until(() => bought.Count == 1, 5);
    }

    [Fact]
    public void A_case_for_sale_is_looked_into_from_its_menu_and_left_with_Escape()
    {
        using TestScreen screen = Open("Cases for sale");
        screen.Click(screen.World.FindComponents<ShopItemView>().First(static ware => ware.IsRunning).Rectangle);
        screen.Click(LocalizedTerms.Inventory.Inspect);
        screen.Step(30);
        Assert.True(OpenCaseController.Instance!.IsOpen);
        screen.Strike(Key.Escape);
        Assert.False(OpenCaseController.Instance.IsOpen);
    }

    [Fact]
    public void What_may_be_in_a_box_can_be_looked_at_before_it_is_bought()
    {
        using TestScreen screen = Open("Box");
        screen.Click(screen.World.FindComponents<CaseContentView>()[0].Rectangle);
        screen.Step(30);
        Assert.True(InspectController.Instance!.IsOpen);
        Assert.DoesNotContain(screen.World.FindComponents<CaseContentView>(), static cell => cell.IsRunning);   // they would lie before it
        screen.Strike(Key.Escape);
        Assert.Equal((false, true), (InspectController.Instance.IsOpen, OpenCaseController.Instance!.IsOpen));
        screen.Strike(Key.Enter);
        Assert.Equal((false, true), (OpenCaseController.Instance.IsOpen, BuyCaseController.Instance!.IsOpen));
    }

    [Fact]
    public void A_case_shows_just_what_may_be_in_it()
    {
        using TestScreen screen = Open("Box");
        foreach (InventoryItemDefinition ware in ZurInventory.Definitions.Values.Where(static thing => thing.IsCase() || thing.IsBox()).OrderByDescending(static ware => InventoryManager.GetContents(ware).Length))
        {
            OpenCaseController.Instance!.ShowDefinition(ware);
            screen.Step(2);
            Assert.Equal(InventoryManager.GetContents(ware).Length, screen.World.FindComponents<CaseContentView>().Count(static cell => cell.IsRunning));
        }
    }

    [Fact]
    public void Nothing_else_is_looked_at_while_a_case_rolls()
    {
        using TestScreen screen = Open("Case");
        InventedServices.Current!.Answers[FoxieTypes.OpenCase] = static _ => null;
        screen.Strike(Key.Enter);
        Assert.False(OpenCaseController.Instance!.Owner.FindBelow("Open")!.Require<ButtonEx>().Interactable);
        screen.Step(60);
        Assert.True(OpenCaseController.Instance.IsRolling);
        screen.Click(screen.World.FindComponents<CaseContentView>()[0].Rectangle);
        Assert.False(InspectController.Instance!.IsOpen);
        screen.Strike(Key.Escape);
        Assert.Equal((true, false), (OpenCaseController.Instance.IsOpen, MainController.Instance!.MayInterrupt));
    }

    /// <summary>They have clicked a notice, perhaps.</summary>
    [Fact]
    public void Whoever_is_led_away_from_a_rolling_case_sees_what_was_in_it_all_the_same()
    {
        using TestScreen screen = Open("Case");
        Requests.Hear(FoxieTypes.OpenCase, ("item", $"999;{Rifle};0"));
        screen.Strike(Key.Enter);
        screen.Until(() => screen.World.FindComponent<RouletteView>() is { IsRunning: true }, 5);
        screen.Step(60);
        Assert.All(screen.World.FindComponents<RouletteCellView>().Where(static cell => cell.IsRunning), static cell => Assert.NotNull(cell.Picture!.Sprite));
        MainController.Instance!.Open(ProfileController.Instance!);
        screen.Until(static () => InspectController.Instance!.Thing?.Id == 44003, 5);

        // The next case begins with what may be in it.
        screen.Strike(Key.Escape);
        OpenCaseController.Instance!.ShowDefinition(ZurInventory.Definitions[301]);
        screen.Step(10);
        Assert.False(screen.World.FindComponent<RouletteView>() is { IsRunning: true });
    }

    [Fact]
    public void A_drag_turns_the_thing_that_is_looked_at_and_the_next_look_begins_from_the_same_side()
    {
        using TestScreen screen = Open("Inspecting");
        SceneObject holder = screen.World.FindComponents<Camera>().Select(static camera => camera.Owner.Parent).First(static stage => stage?.Name == "Inspecting")!.FindChild("Holder")!;
        Quaternion first = holder.Transform.LocalRotation;
        screen.Input.MousePosition = new(640, 360);
        screen.Step(1);
        screen.Input.Press();
        screen.Step(1);
        screen.Input.MousePosition = new(900, 360);
        screen.Step(1);
        screen.Input.Release();
        screen.Step(1);
        Assert.NotEqual(first, holder.Transform.LocalRotation);

        screen.Strike(Key.Escape);
        InspectController.Instance!.Show(ZurInventory.Definitions[46003]);
        screen.Step(10);
        Assert.Equal(first, holder.Transform.LocalRotation);
    }

    [Fact]
    public void A_case_is_heard_as_long_as_it_rolls()
    {
        using TestScreen screen = Open("Case");
        using SoundOutput output = SoundOutput.OpenMemory();
        screen.World.Audio.Output = output;
        InventedServices.Current!.Answers[FoxieTypes.OpenCase] = static _ => null;
        screen.Strike(Key.Enter);
        Listen(seconds: 4);   // its lid is open by then
        Assert.True(OpenCaseController.Instance!.IsRolling);
        Assert.True(Listen(seconds: 1) > 300, "Nothing is heard of what passes.");

        int Listen(int seconds)
        {
            int loudest = 0;
            for (int frame = 0; frame < seconds * 60; frame++)
            {
                screen.Step(1);
                loudest = Math.Max(loudest, output.Render(1 / 60f).Max(static sample => Math.Abs((int)sample)));
            }

            return loudest;
        }
    }

    [Fact]
    public void Whoever_needs_more_coins_than_one_exchange_brings_goes_on_with_the_next()
    {
        using TestScreen screen = Open("Coins");
        int coins = 2480;
        InventedServices.Current!.Answers[FoxieTypes.ExchangeGold] = _ =>
        {
            InventedServices.Current.Push(new FoxieMessage(FoxieTypes.InventoryUpdate)
            {
                ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.Balance, ["record"] = $"0%{coins += 60}" } },
            });
            return [];
        };
        Assert.True(screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(120)));
        Assert.Superset(
            new HashSet<string> { $"{InventoryManager.CoinsForGold.Gold}", $"{InventoryManager.CoinsForGold.Coins}" },
            CoinCurrencyController.Instance!.Owner.GetAllBelow<Text>().Select(static text => text.Value).ToHashSet());
        screen.Click(LocalizedTerms.Inventory.Exchange);
        screen.Until(() => screen.Shows(LocalizedTerms.Inventory.NotEnoughFunds.With(60)), 5);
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
        Assert.Equal((false, true), (GoldCurrencyController.Instance!.IsOpen, InventoryTabController.Instance!.IsOpen));
    }

    [Fact]
    public void The_shop_leads_to_where_codes_are_typed()
    {
        using TestScreen screen = Open("Cases for sale");
        screen.Click(LocalizedTerms.Inventory.EnterCode);
        Assert.True(PromoTabController.Instance!.IsOpen);
    }

    [Fact]
    public void A_code_may_bring_money_and_blanks_are_none()
    {
        using TestScreen screen = Open("Code");
        List<FoxieMessage> codes = Requests.Hear(FoxieTypes.RedeemCode, ("coins", 100), ("gold", 5));
        screen.Input.Type("  ");
        screen.Strike(Key.Enter);
        screen.Step(60);
        Assert.Empty(codes);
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
            return null;
        };
        screen.Input.Type("thanks");
        screen.Strike(Key.Enter);
        screen.Strike(Key.Enter);   // impatient
        screen.Step(60);
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.RedeemCode) { [FoxieMessage.RequestIdKey] = Assert.Single(sent).RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        Assert.False(screen.Shows(LocalizedTerms.Inventory.CodeRefused));
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(30);
        Assert.True(screen.Shows("thanks"), "They can send it again.");
        PromoTabController.Instance!.Close();
        PromoTabController.Instance.Open();
        Assert.False(screen.Shows("thanks"));
    }

    /// <summary>Everything that the player owns.</summary>
    static void CraftAll(TestScreen screen)
    {
        CraftController.Instance!.Show(InventoryManager.Instance.Items[0]);
        screen.Step(30);
        foreach (InventoryItemView cell in screen.World.FindComponents<InventoryItemView>().Where(static cell => cell.IsRunning).Skip(1))
            screen.Click(cell.Rectangle);
        screen.Strike(Key.Enter);
    }

    static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        screen.Until(static () => InventoryController.Instance is { IsOpen: true }, 10);
        screen.Step(30);
        return screen;
    }

    static void Own(params string[] things) => InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
    {
        [ProfileKeys.Id] = InventedProfile.Own,
        [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = things, [ProfileKeys.Balances] = new[] { "0", "0" } },
    });
}
