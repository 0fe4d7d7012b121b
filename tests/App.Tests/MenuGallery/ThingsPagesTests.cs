/*
 * Covers the things a player owns: how they are laid out, worn, sorted, opened, sold and
 * inspected. Most tests open the inventory, replace its content with Own, step until the cells are
 * built, and then click a cell and a line of its menu. What the player sees is compared with
 * InventoryManager, with the open controllers or with the requests that the invented server
 * received. Where a change should show before the server replies, the answer is held back and
 * pushed later with the id of the request.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;
using static Quorvane.Zandrove.App.Tests.MenuGallery.OwnThings;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What players do with the things that they own, with an invented server.</summary>
public sealed class ThingsPagesTests
{
    /// <summary>
    /// The number is the count of cards side by side, which has to stay the same at each window
    /// size.
    /// </summary>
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
            // Takes whichever of the three kinds of card the page has, and leaves out those that
            // are not running.
            Rectangle[] cards =
            [
                .. screen.World.FindComponents<Component>().Where(static card => card is { IsRunning: true } and (ShopItemView or CaseContentView or ClosedRequestItemView))
                    .Select(static card => card.Owner.Require<Rectangle>()),
            ];
            // The right edge of a card on the screen: its centre moved by half its width. Cards in
            // one column share this value.
            float[] ends = [.. cards.Select(static card => card.ToScreen(card.Area.Center + new Vector2(card.Area.Width / 2, 0)).X)];
            // Four columns give 4 different edges, or up to 8 when a centred last row adds its
            // own.
            Assert.InRange(ends.Distinct().Count(), columns, 2 * columns);   // a last row may be centred
            // The outermost edge must reach at least 90 percent of the window without leaving it:
            // from 921.6 to 1024 in the narrowest.
            Assert.InRange(ends.Max(), width * 0.9f, width);
        }
    }

    /// <summary>Nobody waits for the services to see what they have put on.</summary>
    [Fact]
    public void What_is_put_on_takes_the_place_of_what_was_worn_at_once_and_gives_it_back_when_it_is_refused()
    {
        using TestScreen screen = Open("Inventory");
        // Wears a rifle and a knife, and owns a second rifle that is not worn. The knife must stay
        // on throughout, since only the rifle is exchanged.
        Own($"1;{Rifle};{ItemStateFlags.Equipped}", "2;44001;0", $"3;{Knife};{ItemStateFlags.Equipped}");
        screen.Step(30);
        FoxieMessage? asked = null;
        // Keeps the request and gives no answer, so the change seen next cannot come from the
        // server.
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
        // Refuses just that request by its id, after which the old rifle must be worn again and
        // the new one not.
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.SetItemState) { [FoxieMessage.RequestIdKey] = asked!.RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        screen.Step(2);
        Assert.Equal(["Blue Blood", "Tiger"], Worn());

        // The names are sorted, so the order of the cells plays no part.
        string[] Worn() =>
        [
            .. screen.World.FindComponents<InventoryItemView>()
                .Where(static cell => cell.IsRunning && cell.EquippedMarker!.Active)
                .Select(static cell => cell.NameText!.Value)
                .Order(),
        ];
    }

    /// <summary>
    /// The words are the ends of term keys, in the order of the menu. A worn thing offers Unequip
    /// instead of Equip, a knife has no Craft, medals and music can be neither inspected nor sold
    /// for coins, and cases and boxes can only be opened.
    /// </summary>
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
        // There is only one thing, so the first cell found is the right one.
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        // "Find" has its term under Marketplace, the others under Inventory.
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
        // The page that "Find" opens asks for this record, so an answer is ready for definition
        // 44003.
        Requests.Hear(FoxieTypes.GetMarketItem, ("record", new MarketItemText(44003, 0, 0, 5, 1).Write()));
        screen.Step(30);
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        screen.Click(line == "Find" ? LocalizedTerms.Marketplace.Find : LocalizedTerms.Get($"Inventory/{line}"));
        screen.Step(60);
        // Each line leaves its own trace: a request with the new state, or a page that is open or
        // shows the thing. Single also fails when a click sends two requests. The last case stands
        // for "Find".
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
        // Id 12 begins with the same digit as id 1. Taking away 1 must leave 12 and 2, in their
        // old order.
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
    public void The_own_soldier_holds_what_the_player_wears()
    {
        using TestScreen screen = Open("Inventory");
        // The second skin belongs to another weapon and replaces the first, so a soldier who kept
        // the old one would fail.
        foreach (int skin in new[] { 44003, 51001 })
        {
            Own($"1;{skin};{ItemStateFlags.Equipped}");
            string look = InventoryManager.Instance.FindSkin(skin)!.Name;
            // The material bears the name of the skin. It is awaited, as the model need not be
            // there at once.
            screen.Until(() => screen.World.FindComponents<StandingSoldier>().Exists(soldier => soldier.Owner.FindBelow("Weapon")?.GetBelow<MeshRenderer>()?.Material?.Name == look), 10);
        }
    }

    [Fact]
    public void What_waits_to_be_opened_stands_before_skins_and_the_rarest_of_them_first()
    {
        using TestScreen screen = Open("Inventory");
        // Given in mixed order on purpose, so that the expected order cannot come from the ids or
        // from the sequence of arrival.
        Own($"1;{Music};0", "2;46003;0", $"3;{Rifle};0", "4;401;0", $"5;{Knife};1", "6;301;0");
        MainController.Instance!.Open(InventoryController.Instance!);
        screen.Step(30);
        // The order is read from the cells, not from the inventory. The kind and name on a cell
        // are matched with the split name of a definition, and Single fails if none or several
        // fit.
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
        // An Enter right after the question must not count as a yes. The empty list after
        // cancelling covers both.
        screen.Strike(Key.Enter);   // of whoever is too fast
        screen.Click(LocalizedTerms.Common.Cancel);
        screen.Step(60);
        Assert.Empty(sold);
        Ask();
        screen.Click(LocalizedTerms.Inventory.Sell);
        screen.Until(() => sold.Count == 1, 5);
        // The request names the thing by its own id, 7, not by its definition.
        Assert.Equal(7, sold[0].FindNumber("id"));

        // Opens the question and waits for its full text with the price of 200 coins, so that no
        // answer is given before it can be read.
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
        // Two new things count as 2, and a click on one of them brings the number down to 1
        // without a further step.
        Own($"1;{Rifle};{ItemStateFlags.New}", $"2;{Knife};{ItemStateFlags.New}");
        screen.Step(30);
        Assert.Equal("2", Count());
        screen.Click(screen.World.FindComponent<InventoryItemView>()!.Rectangle);
        Assert.Equal("1", Count());

        static string Count() => MainController.Instance!.Sidebar.Owner.FindBelow("Inventory")!.Require<SidebarButton>().NotificationCountText!.Value;
    }

    [Fact]
    public void Each_medal_has_its_own_name()
    {
        using TestScreen screen = Open("Medals");
        string[] names = [LocalizedTerms.Medals.Bronze, LocalizedTerms.Medals.Silver, LocalizedTerms.Medals.Gold, LocalizedTerms.Medals.Platinum, LocalizedTerms.Medals.Brilliant];
        // Other texts are filtered out, but the five names must appear once each and from the
        // lowest to the highest.
        Assert.Equal(names, MedalsController.Instance!.Owner.FindBelow("Medals")!.GetAllBelow<Text>().Select(static text => text.Value).Where(names.Contains));
    }

    [Fact]
    public void A_medal_is_looked_at_with_a_click_and_says_what_comes_before_it()
    {
        using TestScreen screen = Open("Medals");
        screen.Click(LocalizedTerms.Medals.Brilliant);
        // The medal before Brilliant is Platinum, so that is the name the message must contain.
        Assert.True(screen.Shows(LocalizedTerms.Medals.Unavailable.With(LocalizedTerms.Medals.Platinum)));
    }

    [Fact]
    public void A_drag_turns_the_thing_that_is_looked_at_and_the_next_look_begins_from_the_same_side()
    {
        using TestScreen screen = Open("Inspecting");
        // The thing hangs below "Holder" on the stage that carries the camera, and the holder is
        // what turns.
        SceneObject holder = screen.World.FindComponents<Camera>().Select(static camera => camera.Owner.Parent).First(static stage => stage?.Name == "Inspecting")!.FindChild("Holder")!;
        Quaternion first = holder.Transform.LocalRotation;
        // The pointer is placed before the button goes down, so the drag starts at 640 and moves
        // 260 to the right. A step after each change lets the game see position, press, move and
        // release one after another.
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
        // Another thing is shown after closing, and the holder must be back at its first rotation
        // instead of keeping the turn from the drag.
        InspectController.Instance!.Show(ZurInventory.Definitions[46003]);
        screen.Step(10);
        Assert.Equal(first, holder.Transform.LocalRotation);
    }
}
