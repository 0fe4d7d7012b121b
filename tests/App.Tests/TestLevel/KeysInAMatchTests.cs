/*
 * Plays a match against bots through scripted keys and clicks, and checks after each screen
 * whether the player steers again. The constructor loads the Match scene into its own world. The
 * helpers change the scripted input and then step that world, so game time passes only in Step.
 * The latest PlayerInput is kept in wanted, which ExpectInControl and ExpectNoControl examine. The
 * test is one long sequence: each part starts from the state the part before it left.
 */
using System.Numerics;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.TestLevel;

/// <summary>A person with keyboard and mouse in a match against bots.</summary>
public sealed class KeysInAMatchTests : IDisposable
{
    const float FrameTime = 1 / 60f;

    readonly ErrorLog log = new(keepsAll: true);
    readonly ScriptedInput input = new();
    readonly World world;
    readonly World.Scope scope;
    PlayerInput wanted;

    public KeysInAMatchTests()
    {
        GameScenes.Register();
        BotMatchScene.Register();
        world = new World(new WorldOptions { Log = log, Seed = 3 });
        scope = world.Enter();
        world.Drawing.Resize(1280, 720);
        world.Input.Source = input;
        world.Scenes.LoadNow("Match");
    }

    PlayerControls Controls => PlayerControls.Instance!;

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
        // Checked after both disposals, so an error logged while the world is torn down fails the
        // test too.
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Every_screen_opens_and_closes_by_its_key_and_leaves_the_player_in_control()
    {
        // The controller may not exist yet; a null state isn't Running, so the wait simply goes
        // on.
        Until(() => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        Controls.SetSourceType(InputSourceType.Keyboard);
        Controls.InputObserver += seen => wanted = seen;

        // Run and shoot.
        input.Press(Key.W);
        // W stays pressed to the end of the test. That is why MoveY must be 1 whenever the player
        // has control, and why an empty input proves that a screen holds the keys back.
        ExpectInControl();
        var gun = (GunController)Controls.Player!.Weaponry.CurrentWeapon!;
        Until(() => gun.CurrentState == GunState.Ready, 5);
        short rounds = gun.MagazineAmmo;
        input.Press(MouseButton.Left);
        Until(() => gun.MagazineAmmo < rounds, 1);
        input.Release(MouseButton.Left);

        // The scoreboard is read while running.
        input.Press(Key.Tab);
        Step(2);
        Assert.True(IsOpen<StatisticsView>());
        ExpectInControl();
        input.Release(Key.Tab);
        Step(2);
        Assert.False(IsOpen<StatisticsView>());

        // The menu takes mouse and keys, and gives them back.
        Strike(Key.Escape);
        Assert.True(IsOpen<PauseView>());
        ExpectNoControl();
        Strike(Key.Escape);
        Assert.False(IsOpen<PauseView>());
        ExpectInControl();

        // A question that is answered with Escape changes nothing.
        Strike(Key.Escape);
        Click(LocalizedTerms.Pause.Leave);
        Assert.NotNull(world.FindComponent<Dialog>());
        ExpectNoControl();
        Strike(Key.Escape);
        // One Escape closes the question and the menu behind it, so the next check expects no
        // PauseView.
        Until(() => world.FindComponent<Dialog>() == null, 1);
        Assert.False(IsOpen<PauseView>());
        ExpectInControl();

        // From the choice of sides, too, Escape leads to the menu; the own side leads back into the fight.
        Strike(Key.Escape);
        Click(LocalizedTerms.Pause.ChangeTeam);
        Assert.True(IsOpen<TeamSelectView>());
        Strike(Key.Escape);
        Assert.True(IsOpen<PauseView>());
        Strike(Key.Escape);
        // The second Escape left the menu for the choice of sides, whose buttons must be running
        // again for Click to find one.
        Click(GameController.LocalTeam == Team.Ct ? LocalizedTerms.Match.JoinDefenders : LocalizedTerms.Match.JoinAttackers);
        Assert.False(IsOpen<TeamSelectView>());
        ExpectInControl();
    }

    static bool IsOpen<T>()
        where T : View => GameController.Instance!.GameView.GetView<T>().Owner.ActiveInHierarchy;

    /// <summary>A bot may have been faster: then the next life counts.</summary>
    void ExpectInControl()
    {
        // Controls.Player is null between two lives, and the held key can't show in wanted until
        // there is a player.
        Until(() => Controls.Player != null, 10);
        Step(3);
        Assert.True(world.Input.IsCursorCaptured);
        Assert.Equal(1, wanted.MoveY);
    }

    void ExpectNoControl()
    {
        // Without a player the input could be empty for that reason alone, so this waits for one
        // first.
        Until(() => Controls.Player != null, 10);
        Step(3);
        Assert.False(world.Input.IsCursorCaptured);
        Assert.Equal(new PlayerInput(), wanted);
    }

    void Strike(Key key)
    {
        input.Press(key);
        Step(1);
        input.Release(key);
        Step(2);
    }

    void Click(string caption)
    {
        Text text = world.FindComponents<Text>().First(t => t.Value == caption && t.IsRunning);
        // The pointer moves a frame before the button goes down, so the press already finds it
        // over the text.
        input.MousePosition = text.Rectangle.ToScreen(text.Rectangle.Area.Center);
        Step(1);
        input.Press();
        Step(1);
        input.Release();
        Step(2);
    }

    void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            world.Step(FrameTime);
    }

    void Until(Func<bool> condition, float seconds)
    {
        // The condition is tested before the first step, so one that already holds costs no frame.
        // The limit counts simulated seconds: 60 allow about 3600 steps, however long they really
        // take.
        for (float time = 0; !condition(); time += FrameTime)
        {
            Assert.True(time < seconds, $"It didn't happen within {seconds} s.");
            Step(1);
        }
    }
}
