/*
 * Plays a match against bots with scripted keys, mouse buttons and wheel, and checks which view is
 * open, whether the cursor is captured and what input reaches the player. BeUntouchable and
 * StartLife bring a test into a known life, and IsOpen tells the state of a view. ExpectInControl
 * and ExpectNoControl judge the last input seen, so a test has to subscribe to InputObserver and
 * hold W before it calls them. Changed rules have to be in place before the match runs.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

/// <summary>A person with keyboard and mouse in a match against bots.</summary>
public sealed class KeysInAMatchTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so each one starts a screen of its
    /// own, and Dispose ends it.
    /// </summary>
    readonly TestScreen screen = new("Match");
    /// <summary>
    /// The last input that the observer was given. It keeps its default value until a test
    /// subscribes to InputObserver.
    /// </summary>
    PlayerInput wanted;

    ScriptedInput Input => screen.Input;

    PlayerControls Controls => PlayerControls.Instance!;

    /// <summary>Another one after each death.</summary>
    GunController? Gun => Controls.Player?.Weaponry.CurrentWeapon as GunController;

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Every_screen_opens_and_closes_by_its_key_and_leaves_the_player_in_control()
    {
        // Controls and the views are reached through instances that are taken to exist, so nothing
        // is touched before the match runs.
        screen.Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Controls.InputObserver += seen => wanted = seen;

        // Run and shoot.
        Input.Press(Key.W);
        // W stays down until the end of the test. A MoveY of 1 therefore shows that the keys reach
        // the player, and an empty input that a screen holds them back.
        ExpectInControl();
        screen.Until(() => Gun?.CurrentState == GunState.Ready, 10);
        short rounds = Gun!.MagazineAmmo;
        Input.Press(MouseButton.Left);
        // While the player is dead, Gun is null and the comparison false, so the wait goes on into
        // the next life with the button still held.
        screen.Until(() => Gun?.MagazineAmmo < rounds, 10);
        Input.Release(MouseButton.Left);

        // The scoreboard is read while running.
        Input.Press(Key.Tab);
        screen.Step(2);
        Assert.True(IsOpen<StatisticsView>());
        ExpectInControl();
        Input.Release(Key.Tab);
        screen.Step(2);
        Assert.False(IsOpen<StatisticsView>());

        // The menu takes mouse and keys, and gives them back.
        screen.Strike(Key.Escape);
        Assert.True(IsOpen<PauseView>());
        ExpectNoControl();
        screen.Strike(Key.Escape);
        Assert.False(IsOpen<PauseView>());
        ExpectInControl();

        // Settings lead back to it, messages into the fight.
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Pause.Settings);
        // The settings take the place of the menu instead of lying on it, so both conditions have
        // to hold.
        Assert.True(SettingsController.Instance is { IsOpen: true } && !IsOpen<PauseView>());
        ExpectNoControl();
        screen.Strike(Key.Escape);
        Assert.True(IsOpen<PauseView>() && !SettingsController.Instance!.IsOpen);
        screen.Click(LocalizedTerms.Menu.Messages);
        Assert.True(MessagesController.Instance is { IsOpen: true });
        ExpectNoControl();
        screen.Strike(Key.Escape);
        Assert.False(IsOpen<PauseView>() || MessagesController.Instance!.IsOpen);
        ExpectInControl();

        // A question that is answered with Escape changes nothing.
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Pause.Leave);
        Assert.NotNull(screen.World.FindComponent<Dialog>());
        ExpectNoControl();
        screen.Strike(Key.Escape);
        // The dialog may take some frames to go, so the views are checked only after it can't be
        // found any more.
        screen.Until(() => screen.World.FindComponent<Dialog>() == null, 1);
        Assert.False(IsOpen<PauseView>());
        ExpectInControl();

        // From the choice of sides, Escape and the own side lead back into the fight.
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Pause.ChangeTeam);
        Assert.True(IsOpen<TeamSelectView>());
        screen.Strike(Key.Escape);
        Assert.False(IsOpen<TeamSelectView>() || IsOpen<PauseView>());
        ExpectInControl();
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Pause.ChangeTeam);
        screen.Click(LocalizedTerms.Match.Stay);
        Assert.False(IsOpen<TeamSelectView>());
        ExpectInControl();
    }

    [Fact]
    public void No_key_is_silent_and_nothing_that_it_opens_lies_on_something_else()
    {
        // No W is held in this test: moving would end the protection, and a death in the middle
        // would close or change what is being checked.
        BeUntouchable();
        Controls.InputObserver += seen => wanted = seen;

        // The wheel leads through the weapons and round.
        screen.Until(() => Gun?.SlotIndex == WeaponIds.PrimarySlot, 10);
        // One notch for each step: from the primary weapon to the pistol, to the knife and back to
        // the primary, which shows that the wheel goes round.
        foreach (byte slot in (byte[])[WeaponIds.PistolSlot, WeaponIds.KnifeSlot, WeaponIds.PrimarySlot])
        {
            Input.Scroll(new(0, -1));
            screen.Step(2);
            Assert.Equal(slot, Controls.Player!.Weaponry.CurrentWeapon!.SlotIndex);
        }

        // The scoreboard makes room for the shop, and the shop's key closes it, too.
        StartLife();
        Input.Press(Key.Tab);
        screen.Step(2);
        screen.Strike(Key.B);
        Assert.True(IsOpen<WeaponBuyView>());
        Assert.False(IsOpen<StatisticsView>());
        // Tab is let go before the shop closes, so the scoreboard has no held key that could bring
        // it back.
        Input.Release(Key.Tab);
        screen.Strike(Key.B);
        Assert.False(IsOpen<WeaponBuyView>());
        Assert.True(screen.World.Input.IsCursorCaptured);

        // A number chooses the kind, the next one buys.
        StartLife();
        screen.Strike(Key.B);
        screen.Strike(Key.D1);
        screen.Strike(Key.D2);
        screen.Strike(Key.B);
        // The first kind and its second weapon must give a P350. The shop is closed by then, and
        // the wait lasts until the gun is in the player's hand.
        screen.Until(() => Gun?.Parameters.Id == WeaponId.P350, 5);

        // Map and scoreboard take turns.
        Input.Press(Key.Tab);
        screen.Step(2);
        Input.Press(Key.Q);
        screen.Step(2);
        // Tab is still down here: the key pressed last wins, and the scoreboard yields to the map.
        Assert.False(IsOpen<StatisticsView>());
        GameView views = GameController.Instance!.GameView;
        Assert.True(views.GetView<RadarView>().ShowsMap);

        // What is told meanwhile doesn't come up on the map.
        views.GetView<AlertView>().ShowAlert("An alert");
        views.GetView<GameStateView>().SetText("A line");
        views.GetView<GameStateView>().Show();
        screen.Step(30);
        // Both texts were set while the map was open. That they are seen after the keys are let go
        // shows that they were held back and not dropped.
        Assert.False(screen.IsSeen("An alert") || screen.IsSeen("A line"));
        Input.Release(Key.Tab);
        Input.Release(Key.Q);
        screen.Step(2);
        Assert.False(views.GetView<RadarView>().ShowsMap);
        Assert.True(screen.IsSeen("An alert") && screen.IsSeen("A line"));
        views.GetView<GameStateView>().Hide();

        // The right button frees the pointer for the rows of the scoreboard, and doesn't aim.
        Input.Press(Key.Tab);
        screen.Step(2);
        Input.Press(MouseButton.Right);
        screen.Step(1);
        // Checked while the right button is still down, because after its release Aim would be
        // false anyway.
        Assert.False(wanted.Aim);
        Input.Release(MouseButton.Right);
        screen.Step(2);
        // The pointer stays free after the button is let go, as long as Tab holds the scoreboard
        // open. Only so can a row be clicked.
        Assert.False(screen.World.Input.IsCursorCaptured);
        // Somebody else with a side is needed, as the click looks for the name in a row. First
        // throws if the room has nobody like that.
        RelayPlayer other = RelayNetwork.Client.Room!.Players.First(static player => !player.IsLocal && player.HasTeam());
        screen.Click(other.NickName);
        Assert.True(screen.Shows(LocalizedTerms.PlayerActions.Mute));
        Input.Release(Key.Tab);
        screen.Step(2);
        // Letting go of Tab has to take the actions for the chosen player away together with the
        // scoreboard, and capture the pointer again.
        Assert.False(screen.Shows(LocalizedTerms.PlayerActions.Mute));
        Assert.True(screen.World.Input.IsCursorCaptured);

        // Enter sends what is written, and with nothing written it leads back into the fight. Beside the field it leads there.
        screen.Strike(Key.M);
        TextField field = GameController.Instance.GameView.GetView<ChatView>().Owner.GetAllBelow<TextField>().Single();
        field.Unfocus();
        screen.Strike(Key.Enter);
        Assert.True(field.IsFocused);
        screen.Strike(Key.Enter);
        Assert.False(IsOpen<ChatView>());

        // Escape comes a moment after the shop has closed by itself.
        StartLife();
        screen.Strike(Key.B);
        // Nothing closes the shop here but the end of its time, so the Escape that follows was
        // meant for the shop and mustn't open the menu.
        screen.Until(() => !IsOpen<WeaponBuyView>(), 20);
        screen.Strike(Key.Escape);
        Assert.False(IsOpen<PauseView>());
        screen.Strike(Key.B);
        Assert.False(IsOpen<WeaponBuyView>());
        // The notice names the duration from the rules of the running match, so the expected text
        // is built from the same value.
        Assert.True(screen.Shows(LocalizedTerms.Deathmatch.ShopHours.With(((DeathmatchSettings)GameController.Instance.Settings).WeaponBuyDuration)));
        screen.Strike(Key.V);
        Assert.True(screen.Shows(LocalizedTerms.Voice.IsOff));
    }

    /// <summary>
    /// Tries 6 × 6 pairs of keys. In the 30 pairs of different keys, the second is pressed twice
    /// and the screens are counted while it is down and after it is let go, which makes four checks
    /// for each pair. Pairs of the same key only check the way back.
    /// </summary>
    [Fact]
    public void Whatever_key_comes_while_something_is_open_one_thing_is_open_at_most_and_Escape_leads_back()
    {
        // With 1000 seconds to buy, the shop doesn't close by itself during the pairs. This comes
        // before BeUntouchable, which waits until the match runs.
        GameModeResources.Replace(GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { WeaponBuyDuration = 1000 }));
        BeUntouchable();
        Key[] keys = [Key.B, Key.M, Key.Tab, Key.Q, Key.Escape, Key.Enter];
        foreach (Key opener in keys)
        {
            foreach (Key key in keys)
            {
                // Scoreboard and map are open only while their key is down, so these two stay
                // pressed until the second key has been tried. The others open by a single strike.
                bool isHeld = opener is Key.Tab or Key.Q;
                if (isHeld)
                    Input.Press(opener);
                else
                    screen.Strike(opener);
                screen.Step(2);
                for (int press = 1; press <= 2 && key != opener; press++)
                {
                    Input.Press(key);
                    screen.Step(3);
                    ExpectOneScreen($"{key} held after {opener}, press {press}");
                    Input.Release(key);
                    screen.Step(3);
                    ExpectOneScreen($"{key} let go after {opener}, press {press}");
                }

                Input.Release(opener);
                screen.Step(2);
                // Escape is struck only while something is open, since in the fight it would open
                // the menu itself. Two strikes have to be enough.
                for (int i = 0; i < 2 && CountScreens() > 0; i++)
                    screen.Strike(Key.Escape);
                Assert.True(CountScreens() == 0 && screen.World.Input.IsCursorCaptured, $"After {opener} and {key}, Escape doesn't lead back into the fight.");
            }
        }

        void ExpectOneScreen(string moment) => Assert.True(CountScreens() <= 1, $"{moment}: {CountScreens()} screens are open.");

        // The map is asked for by ShowsMap, because the radar's view can be active without showing
        // it.
        static int CountScreens() => new[]
        {
            IsOpen<WeaponBuyView>(), IsOpen<ChatView>(), IsOpen<PauseView>(), IsOpen<TeamSelectView>(), IsOpen<StatisticsView>(),
            GameController.Instance!.GameView.GetView<RadarView>().ShowsMap,
        }.Count(static isOpen => isOpen);
    }

    [Fact]
    public void A_person_changes_sides_in_a_full_match_and_a_bot_makes_room()
    {
        BeUntouchable();
        // Only with five on each side is the match full, so that the change needs a bot to give
        // way.
        screen.Until(() => CountSide(Team.Ct) == 5 && CountSide(Team.Tr) == 5, 10);
        Team wish = GameController.LocalTeam.Opposite();
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Pause.ChangeTeam);
        // The new life begins while the choice is open, which must survive it.
        StartLife();
        Assert.True(IsOpen<TeamSelectView>(), "A new life has closed the choice of sides.");
        for (int click = 0; click < 2; click++)
            screen.Click(wish == Team.Ct ? LocalizedTerms.Match.Defenders : LocalizedTerms.Match.Attackers);
        // The side in the room and the side of the body may change at different moments, so both
        // are waited for.
        screen.Until(() => GameController.LocalTeam == wish && Controls.Player?.Team == wish, 10);
        // With five on each side, the change alone would make it six against four. The wait ends
        // when the bots have evened that out, and the next check makes sure that it wasn't the
        // person who was moved back.
        screen.Until(() => CountSide(Team.Ct) == 5 && CountSide(Team.Tr) == 5, 10);
        Assert.Equal(wish, GameController.LocalTeam);
        Assert.False(IsOpen<TeamSelectView>());

        static int CountSide(Team side) => RelayNetwork.Client.Room!.Players.CountOfTeam(side);
    }

    [Fact]
    public void Who_still_reads_the_scoreboard_when_the_match_ends_keeps_the_result_after_letting_go()
    {
        // The scene has only just begun to load, and whoever makes the room decides when a state is over.
        GameModeResources.Replace(GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { DeathMatchDuration = 5 }));
        screen.Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        // Held from the running match into its end, so that the scoreboard is already open when
        // the result comes.
        Input.Press(Key.Tab);
        screen.Until(static () => GameController.Instance!.CurrentStateId == GameStateId.Statistics, 20);
        // During the match this release would close the view. Now it shows the result and has to
        // stay.
        Input.Release(Key.Tab);
        screen.Step(3);
        Assert.True(IsOpen<StatisticsView>());
    }

    [Fact]
    public void The_keys_for_newcomers_make_room_for_a_fight_and_come_back_after_it()
    {
        BeUntouchable();
        TutorialView.ShowToNewcomers(GameController.Instance!.GameView);
        screen.Until(AreKeysSeen, 60);   // no enemy is in sight
        screen.Until(() => Gun?.CurrentState == GunState.Ready, 10);
        short rounds = Gun!.MagazineAmmo;
        Input.Press(MouseButton.Left);
        screen.Until(() => Gun?.MagazineAmmo < rounds, 10);
        Input.Release(MouseButton.Left);
        screen.Step(2);
        Assert.False(AreKeysSeen());
        // The list returns only when the fight is over, which may take much longer than its
        // disappearance, hence the long limit.
        screen.Until(AreKeysSeen, 60);

        // The line for moving stands for the whole list, as nothing in this test presses a key
        // that would remove it.
        bool AreKeysSeen() => screen.IsSeen(LocalizedTerms.Tutorial.Move);
    }

    [Fact]
    public void What_newcomers_have_tried_leaves_their_list_of_keys_and_the_list_goes_with_the_last()
    {
        BeUntouchable();   // with a life, the list goes
        TutorialView.ShowToNewcomers(GameController.Instance!.GameView);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Try(Key.Space, LocalizedTerms.Tutorial.Jump);
        Try(Key.W, LocalizedTerms.Tutorial.Move);
        // A line whose key hasn't been tried is still there, so the list loses its lines one by
        // one.
        Assert.True(screen.Shows(LocalizedTerms.Tutorial.Crouch));
        foreach (Key key in (Key[])[Key.LeftControl, Key.R, Key.D1, Key.B, Key.Q, Key.Tab])
            Try(key, null);
        Input.Press(MouseButton.Right);   // some first guns have a sight
        screen.Step(1);
        Input.Release(MouseButton.Right);
        // Inactive ones are included, so a list that is only hidden still counts as there. The
        // wait ends when the component is gone.
        screen.Until(() => screen.World.FindComponent<TutorialView>(includeInactive: true) == null, 10);

        // Screens that a key has opened are closed again. The dead have no list.
        void Try(Key key, string? meaning)
        {
            // A key that is struck while the player is dead wouldn't count as tried.
            screen.Until(() => Controls.Player != null, 10);
            screen.Step(3);
            screen.Strike(key);
            // An open shop would take the number keys and others that come next, so it is closed
            // at once.
            if (key == Key.B)
                screen.Strike(Key.Escape);
            if (meaning != null)
                screen.Until(() => !screen.Shows(meaning), 2);
        }
    }

    /// <summary>
    /// A view under an inactive parent counts as closed, too. Needs a running GameController.
    /// </summary>
    static bool IsOpen<T>()
        where T : View => GameController.Instance!.GameView.GetView<T>().Owner.ActiveInHierarchy;

    /// <summary>In the fight, with keyboard and mouse, as long as the player neither moves nor shoots.</summary>
    void BeUntouchable()
    {
        GameModeResources.Replace(GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { UntouchableDuration = 1000 }));
        screen.Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        // A running match doesn't promise a body yet. StartLife returns only when there is one.
        StartLife();
    }

    /// <summary>The shop is open then.</summary>
    void StartLife()
    {
        GameController.Instance!.RequestDie();
        // The old body has to be gone first, or the next wait would be content with it and return
        // before the new life.
        screen.Until(() => Controls.Player == null, 5);
        screen.Until(() => Controls.Player != null, 10);
        screen.Step(10);
    }

    /// <summary>A bot may have been faster: then the next life counts.</summary>
    void ExpectInControl()
    {
        screen.Until(() => Controls.Player != null, 10);
        screen.Step(3);
        Assert.True(screen.World.Input.IsCursorCaptured);
        Assert.Equal(1, wanted.MoveY);
    }

    /// <summary>
    /// Needs W held, too: every field of the input must have its default value although the key is
    /// down. The wait for a body makes sure that the emptiness doesn't come from a death.
    /// </summary>
    void ExpectNoControl()
    {
        screen.Until(() => Controls.Player != null, 10);
        screen.Step(3);
        Assert.False(screen.World.Input.IsCursorCaptured);
        Assert.Equal(new PlayerInput(), wanted);
    }
}
