using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

/// <summary>A person with keyboard and mouse in a match against bots.</summary>
public sealed class KeysInAMatchTests : IDisposable
{
    readonly TestScreen screen = new("Match");
    PlayerInput wanted;

    ScriptedInput Input => screen.Input;

    PlayerControls Controls => PlayerControls.Instance!;

    /// <summary>Another one after each death.</summary>
    GunController? Gun => Controls.Player?.Weaponry.CurrentWeapon as GunController;

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Every_screen_opens_and_closes_by_its_key_and_leaves_the_player_in_control()
    {
        screen.Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Controls.InputObserver += seen => wanted = seen;

        // Run and shoot.
        Input.Press(Key.W);
        ExpectInControl();
        screen.Until(() => Gun?.CurrentState == GunState.Ready, 10);
        short rounds = Gun!.MagazineAmmo;
        Input.Press(MouseButton.Left);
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
        screen.Click(GameController.LocalTeam == Team.Ct ? LocalizedTerms.Match.JoinDefenders : LocalizedTerms.Match.JoinAttackers);
        Assert.False(IsOpen<TeamSelectView>());
        ExpectInControl();
    }

    [Fact]
    public void Who_still_reads_the_scoreboard_when_the_match_ends_keeps_the_result_after_letting_go()
    {
        // The scene has only just begun to load, and whoever makes the room decides when a state is over.
        GameModeResources.Replace(GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { DeathMatchDuration = 5 }));
        screen.Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Input.Press(Key.Tab);
        screen.Until(static () => GameController.Instance!.CurrentStateId == GameStateId.Statistics, 20);
        Input.Release(Key.Tab);
        screen.Step(3);
        Assert.True(IsOpen<StatisticsView>());
    }

    [Fact]
    public void What_newcomers_have_tried_leaves_their_list_of_keys_and_the_list_goes_with_the_last()
    {
        screen.Until(static () => GameController.Instance?.LocalPlayer != null, 30);
        TutorialView.ShowToNewcomers(GameController.Instance!.GameView.Owner, GameController.Instance);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Try(Key.Space, LocalizedTerms.Tutorial.Jump);
        Assert.True(screen.Shows(LocalizedTerms.Tutorial.Reload));
        foreach (Key key in (Key[])[Key.W, Key.LeftControl, Key.R, Key.D1, Key.E, Key.B, Key.Q, Key.M, Key.Tab])
            Try(key, null);
        screen.Until(() => screen.World.FindComponent<TutorialView>(includeInactive: true) == null, 10);

        // Screens that a key has opened are closed again. The dead have no list.
        void Try(Key key, string? meaning)
        {
            screen.Until(() => Controls.Player != null, 10);
            screen.Step(3);
            screen.Strike(key);
            if (key is Key.B or Key.M)
                screen.Strike(Key.Escape);
            if (meaning != null)
                screen.Until(() => !screen.Shows(meaning), 2);
        }
    }

    static bool IsOpen<T>()
        where T : View => GameController.Instance!.GameView.GetView<T>().Owner.ActiveInHierarchy;

    /// <summary>A bot may have been faster: then the next life counts.</summary>
    void ExpectInControl()
    {
        screen.Until(() => Controls.Player != null, 10);
        screen.Step(3);
        Assert.True(screen.World.Input.IsCursorCaptured);
        Assert.Equal(1, wanted.MoveY);
    }

    void ExpectNoControl()
    {
        screen.Until(() => Controls.Player != null, 10);
        screen.Step(3);
        Assert.False(screen.World.Input.IsCursorCaptured);
        Assert.Equal(new PlayerInput(), wanted);
    }
}
