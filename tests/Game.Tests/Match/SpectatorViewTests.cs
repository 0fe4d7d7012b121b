/*
 * Checks that key presses reach the callbacks of the spectator's view, D as next and A as
 * previous, and that they are held back while an object that wants the cursor is active.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public sealed class SpectatorViewTests
{
    [Fact]
    public void Keys_lead_to_the_others_unless_a_screen_is_open()
    {
        using var test = new TestWorld();
        var devices = (ScriptedInput)test.World.Input.Source;
        SpectatorView view = SpectatorView.Add(new SceneObject("Screens").With(new Canvas()));
        string steps = "";
        view.PreviousClicked = () => steps += "<";
        view.NextClicked = () => steps += ">";
        view.Show();
        Press(Key.D);
        Press(Key.A);
        Press(Key.D);
        SceneObject menu = new SceneObject("Menu").With(new WantsCursor());
        Press(Key.D);
        menu.Active = false;
        Press(Key.A);
        Assert.Equal("><><", steps);

        // The key is held for two steps and must still count once.
        void Press(Key key)
        {
            devices.Press(key);
            test.Step();
            test.Step();
            devices.Release(key);
            test.Step();
        }
    }
}
