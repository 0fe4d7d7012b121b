using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;
using Xunit;
using static Quorvane.Zandrove.App.Tests.MenuGallery.OwnThings;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>Ten things become a better one, with an invented server.</summary>
public sealed class CraftPagesTests
{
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

    /// <summary>Everything that the player owns.</summary>
    static void CraftAll(TestScreen screen)
    {
        CraftController.Instance!.Show(InventoryManager.Instance.Items[0]);
        screen.Step(30);
        foreach (InventoryItemView cell in screen.World.FindComponents<InventoryItemView>().Where(static cell => cell.IsRunning).Skip(1))
            screen.Click(cell.Rectangle);
        screen.Strike(Key.Enter);
    }
}
