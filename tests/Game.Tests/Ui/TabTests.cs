/*
 * Checks how screens, the tab bar and popup menus open and close together on one canvas. Screen
 * writes its show and hide calls into a list, so a test can compare the order of events. A screen
 * must have had Init before Open has any effect, and the tests call both by hand, without a bar.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class TabTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_screen_that_no_bar_knows_is_not_opened()
    {
        TabBar bar = ui.Root.AddTabBar("Bar", Rectangle.Along(Side.Top, 40));
        Screen screen = ui.Root.AddPanel("Screen", Rectangle.Fill()).Add(new Screen());
        screen.Init();
        Assert.Throws<ArgumentException>(() => { _ = bar.Select(screen); });
        Assert.False(screen.IsOpen);
    }

    [Fact]
    public void A_menu_goes_with_the_screen_that_opened_it()
    {
        SceneObject panel = ui.Root.AddPanel("Screen", Rectangle.Fill());
        PopupMenu menu = panel.AddPopupMenu("Menu", new PopupMenu());
        menu.AddItem(new PopupMenuItem("Invite"));
        Screen screen = panel.Add(new Screen());
        screen.Init();
        screen.Open();
        menu.Show(new(600, 300), rightFirst: true);
        ui.Step();
        Assert.True(ui.Shows("Invite"));

        screen.Close();
        ui.Step();
        Assert.False(ui.Shows("Invite"));
        // The blocker hangs below the canvas root and not below the panel, so it does not go with
        // the panel by itself and needs its own check.
        Assert.DoesNotContain(ui.Root.Children.ToArray(), c => c.Exists() && c.Name == "Menu blocker");
    }

    /// <summary>As on the last scoreboard of a match, below which the HUD is faded out.</summary>
    [Fact]
    public void A_menu_above_faded_screens_closes_with_a_click_elsewhere()
    {
        ui.Root.Add(new CanvasGroup { Alpha = 0 });
        PopupMenu menu = ui.Root.AddPopupMenu("Menu", new PopupMenu());
        // The canvas is wholly faded, and this group keeps the menu out of that; the click
        // elsewhere must still get through to close it.
        menu.Owner.Add(new CanvasGroup { IgnoresParentGroup = true });
        menu.AddItem(new PopupMenuItem("Invite"));
        menu.Show(new(600, 300), rightFirst: true);
        ui.Step();
        ui.Click(new Vector2(100, 100));
        Assert.False(menu.IsVisible);
    }

    [Fact]
    public void A_screen_tidies_up_once_however_it_ends()
    {
        Screen screen = ui.Root.AddPanel("Screen", Rectangle.Fill()).Add(new Screen());
        screen.Open();
        Assert.Empty(screen.Calls);   // nobody has registered it yet

        screen.Init();
        screen.VisibilityChanged += open => screen.Calls.Add($"{open}, active {screen.Owner.Active}");
        screen.Open();
        screen.Close();
        screen.Open();
        ui.World.Destroy(screen.Owner);
        ui.Step();
        // OnShow and OnHide run before VisibilityChanged, and the owner is already switched when
        // handlers are told. Destroying an open screen hides it without telling them.
        Assert.Equal(["show", "True, active True", "hide", "False, active False", "show", "True, active True", "hide"], screen.Calls);
        Assert.Null(Screen.Instance);
    }

    sealed class Screen : TabController<Screen>
    {
        public List<string> Calls { get; } = [];

        protected override void OnShow() => Calls.Add("show");

        protected override void OnHide() => Calls.Add("hide");
    }
}
