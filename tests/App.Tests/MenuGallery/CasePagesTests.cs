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

/// <summary>Cases and boxes: what may be in them, and how they open. The server is invented.</summary>
public sealed class CasePagesTests
{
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
}
