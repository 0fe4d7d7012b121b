/*
 * Plays key presses into a scripted input and reads whether the keyboard control crouches, once
 * for each value of the setting. The setting is saved and the world stepped before the control is
 * made. The presses build on each other, so their order counts: each part starts from the state
 * that the one before has left.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Game;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls;

public sealed class CrouchKeyTests
{
    [Theory]
    [InlineData(false, "down up down")]
    [InlineData(true, "down down up")]
    public void Crouches_while_the_key_is_down_or_until_it_is_pressed_again(bool stays, string expected)
    {
        using var test = new TestWorld();
        SettingsBootstrap.Init(new PrefsJsonStore());
        UiTaskRunner.RunDetached(GameSettingsStore.Instance.Save(new GameSettings { CrouchStays = stays }));
        test.Step(30);
        KeyboardControl keyboard = new SceneObject("Keyboard").Add(new KeyboardControl());
        var input = (ScriptedInput)test.World.Input.Source;

        input.Press(Key.LeftControl);
        string pressed = Read();
        input.Release(Key.LeftControl);
        string released = Read();
        input.Press(Key.LeftControl);
        Assert.Equal(expected, $"{pressed} {released} {Read()}");
        input.Release(Key.LeftControl);
        Read();

        // Whoever stays down gets up to jump, and for the next life.
        input.Press(Key.LeftControl);
        Read();
        input.Release(Key.LeftControl);
        input.Press(Key.Space);
        Assert.Equal("up", Read());
        input.Press(Key.LeftControl);
        Read();
        keyboard.StandUp();
        input.Release(Key.LeftControl);
        Assert.Equal("up", Read());

        string Read()
        {
            // The step comes before the reading, so that a key pressed or released just above has
            // gone through a frame by then.
            test.Step();
            return keyboard.ReadKeyboardInput().Crouch ? "down" : "up";
        }
    }
}
