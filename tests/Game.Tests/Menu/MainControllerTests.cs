/*
 * Tests how the main menu moves between its places, the panels that lie over them, notices and the
 * question before quitting, and when it counts as ready. The constructor loads the menu scene and
 * waits for MainController, so each test starts in a finished menu. Most tests click or press keys
 * through UiFixture and then ask the controllers what is open; the last two load another scene and
 * come back, to see a menu end and a new one begin.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class MainControllerTests : IDisposable
{
    readonly UiFixture ui = new();

    public MainControllerTests()
    {
        GameScenes.Register();
        Open(SceneNames.Main);
        // A loaded scene is not yet a ready menu, so this waits for the controller as well.
        ui.Until(static () => MainController.WhenReady().IsCompleted);
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Messages_and_settings_lie_over_the_place_and_lead_back_to_it()
    {
        ui.Click("Inventory");
        ui.Click("Messages");
        Assert.True(MessagesController.Instance!.IsOpen && InventoryController.Instance!.IsOpen);

        ui.Click("Settings");
        Assert.True(SettingsController.Instance!.IsOpen && !MessagesController.Instance.IsOpen);

        // The second click on the same button closes the settings and uncovers the inventory,
        // which stayed open beneath. A click on another place, as with Friends below, closes both.
        ui.Click("Settings");
        Assert.True(!SettingsController.Instance.IsOpen && InventoryController.Instance.IsOpen);

        ui.Click("Messages");
        ui.Click("Friends");
        Assert.True(FriendsController.Instance!.IsOpen && !MessagesController.Instance.IsOpen && !InventoryController.Instance.IsOpen);
    }

    [Fact]
    public void Escape_leads_to_the_start_and_from_there_out_of_the_game()
    {
        ui.Click("Inventory");
        ui.Press(Key.Escape);
        Assert.True(PlayController.Instance!.IsOpen && !ui.Shows(LocalizedTerms.Menu.QuitTitle));
        // From the start, Escape asks whether to quit, and the next Escape takes the question back
        // without ending the game.
        ui.Press(Key.Escape);
        ui.Run(0.3f);
        ui.Press(Key.Escape);
        ui.Until(() => !ui.Shows(LocalizedTerms.Menu.QuitTitle));
        Assert.False(ui.World.HasEnded);

        ui.Press(Key.Escape);
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Menu.Quit);
        ui.Until(() => ui.World.HasEnded);
    }

    /// <summary>A card appears under the pointer.</summary>
    [Fact]
    public void A_double_click_on_the_start_button_chooses_no_mode()
    {
        SceneObject start = ui.World.FindComponent<PlayButton>()!.Owner;
        ui.Click(start);
        ui.Click(start);
        // Had the second click reached a mode, the dialog would have closed with that choice.
        Assert.True(ui.World.FindComponent<GameModeDialog>()!.IsVisible);
    }

    [Fact]
    public void A_notice_leaves_the_tabs_of_a_place_free()
    {
        ui.Click("Friends");
        MainController.Instance!.Notice.ShowMessage(new VornPlayer("1", "1", "Anna", "", null), "Where are you?");
        ui.Run(1);
        ui.Click(LocalizedTerms.Friends.Blocked);
        Assert.True(BlockedTabController.Instance!.IsOpen && MainController.Instance.Notice.IsVisible);
    }

    /// <summary>They ask while the match's scene is going, before the menu's is there.</summary>
    [Fact]
    public void Whoever_comes_out_of_a_match_waits_for_the_next_menu()
    {
        Open("Gallery");
        // Taken while no menu exists. This same task has to complete with the next menu; a new
        // call after the load would not show that.
        Task next = MainController.WhenReady();
        Assert.False(next.IsCompleted);
        Assert.Null(MainController.Instance);

        Open(SceneNames.Main);
        ui.Until(() => next.IsCompleted);
    }

    [Fact]
    public void Without_services_nobody_is_led_into_a_lobby()
    {
        // The menu of the constructor was ready before these parameters were set, so a new one has
        // to be loaded to meet them.
        VornEngineApi.SetLaunchParams(LaunchIntentParams.FromCommandLine(["--join-lobby", "17"]));
        Open("Gallery");
        Open(SceneNames.Main);
        ui.Until(static () => MainController.WhenReady().IsCompleted);
        ui.Step(3);
        // The parameters are used up even though there are no services to join with, and nothing
        // is logged as an error.
        Assert.False(VornEngineApi.HasLaunchParams);
        Assert.Equal(0, ui.Log.TakeErrors(""));
    }

    /// <summary>
    /// Steps the world until the scene is loaded. MainController may need longer, so whoever needs
    /// the menu waits for WhenReady too.
    /// </summary>
    void Open(string scene)
    {
        SceneLoad load = ui.World.Scenes.Load(scene);
        ui.Until(() => load.IsDone);
    }
}
