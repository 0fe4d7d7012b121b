/*
 * Drives the gallery scenes with simulated clicks and keys on a UiFixture, whose world moves only
 * when it is stepped. Each test starts with Open, which registers the scenes, loads one at once
 * and steps a frame before anything is clicked. The checks then read captions, components and the
 * log between frames.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

/// <summary>Uses the gallery as a visitor does.</summary>
public class GalleryTests
{
    /// <summary>
    /// Lazy runs the registration on the first read of Value and then keeps the answer, so the
    /// scenes are registered once however many tests call Open.
    /// </summary>
    static readonly Lazy<bool> Registered = new(() =>
    {
        GalleryScene.Register();
        return true;
    });

    public static TheoryData<int, int> Windows => new() { { 1280, 720 }, { 2340, 1080 }, { 1024, 768 } };

    static UiFixture Open(string scene, int width = 1280, int height = 720)
    {
        _ = Registered.Value;
        var ui = new UiFixture(width, height);
        ui.World.Scenes.LoadNow(scene);
        ui.Step();
        return ui;
    }

    [Fact]
    public void Every_page_can_be_reached_by_clicking_and_fails_nowhere()
    {
        using UiFixture ui = Open("Gallery");
        string current = "Look";
        foreach (string page in (string[])["Dialogs", "Menus", "Fields", "Tabs", "Lists", "Slides", "Messages", "Terms", "Parts of the menu", "Look"])
        {
            // The button that names the current page opens the choice of pages, so current must
            // follow each move; the list ends with Look to prove the way back.
            ui.Click(current);
            ui.Run(0.3f);
            ui.Click(page);
            ui.Until(() => ui.World.Scenes.Active.Name == GalleryPages.SceneOf(page));
            ui.Run(1.5f);
            current = page;
        }

        // Log lines that mention sounds/ are let through; any other line fails the test.
        Assert.DoesNotContain(ui.Log.Lines, line => !line.Contains("sounds/"));
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void A_menu_opened_in_any_corner_stays_in_the_window(int width, int height)
    {
        using UiFixture ui = Open("Gallery Menus", width, height);
        foreach (Vector2 corner in (Vector2[])[new(2, 2), new(width - 2, 2), new(2, height - 2), new(width - 2, height - 2), new(width / 2, 2)])
        {
            ui.Click(corner);
            ui.Run(0.3f);
            Rectangle menu = ui.World.FindComponent<PopupMenu>()!.Rectangle;
            Vector2 low = menu.ToScreen(new(menu.Area.X, menu.Area.Y)), high = menu.ToScreen(new(menu.Area.Right, menu.Area.Top));
            Assert.True(low.X >= 0 && low.Y >= 0 && high.X <= width && high.Y <= height, $"{low} to {high} in {width} × {height}");

            // Neither a click elsewhere nor Escape reaches what lies behind.
            if (corner.X < 3)
                ui.Press(Key.Escape);
            else
                ui.Click(new Vector2(width, height) / 2);
            // The two corners at x = 2 have used Escape and the other three points the click in
            // the middle, so both ways out are tried in every window.
            Assert.Null(ui.World.FindComponent<PopupMenu>());
        }
    }

    [Fact]
    public void Another_language_changes_every_caption_at_once()
    {
        using UiFixture ui = Open("Gallery Tabs");
        Dialogs.CreateConfirm("", "").Show();
        // No frame is stepped after the language is set, so the captions must change within the
        // assignment itself.
        Localization.Language = "ru";
        foreach (string caption in (string[])["В сети", "Разминирование", "Отошёл", "Отмена"])
            Assert.True(ui.Shows(caption), caption);
        Assert.False(ui.Shows("Cancel") || ui.Shows("Online"));
    }

    [Fact]
    public void A_screen_with_changes_is_left_only_with_consent()
    {
        using UiFixture ui = Open("Gallery Tabs");
        var bar = ui.World.FindComponent<TabBar>()!;
        ui.Click("Defuse");
        ITab layout = bar.Current!;

        ui.Click("Arms Race");
        ui.Run(0.3f);
        ui.Click("Cancel");
        ui.Run(0.3f);
        Assert.Same(layout, bar.Current);

        ui.Click("Away");   // an overlay asks nobody
        Assert.True(ui.Shows("Away") && ReferenceEquals(layout, bar.Current));
        ui.Press(Key.Escape);

        ui.Click("Arms Race");
        ui.Run(0.3f);
        ui.Click("OK");
        ui.Run(0.3f);
        Assert.NotSame(layout, bar.Current);
    }

    [Fact]
    public void A_slow_failing_source_recovers_by_its_button_without_doubles()
    {
        using UiFixture ui = Open("Gallery Lists");
        ui.Click("Cut the line");
        ui.Click("Reload");
        ui.Until(() => ui.Shows("This could not be loaded."));
        ui.Click("Mend the line");
        ui.Click("Try again");
        ui.Until(() => !ui.Shows("This could not be loaded."));
        ui.Run(1);
        ScrollArea area = ui.World.FindComponents<ScrollArea>()[1];
        // Position 0 is the lower end, so each round goes to the bottom and leaves 0.7 seconds for
        // more rows to arrive.
        for (int i = 0; i < 8; i++)
        {
            area.VerticalPosition = 0;
            ui.Run(0.7f);
        }

        string[] ids = [.. area.Owner.GetAllBelow<Text>().Select(t => t.Value).Where(t => t.StartsWith("10", StringComparison.Ordinal))];
        Assert.Contains("1089", ids);
        // Distinct keeps the first of each id in order, so equality means that no row was added
        // twice.
        Assert.Equal(ids.Distinct(), ids);
    }
}
