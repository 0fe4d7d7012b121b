/*
 * Checks two sources of PlayerInput, the keyboard with the mouse and the random simulator. Both
 * are read after a step of the world, since input scripted before a step is what the player wants
 * in that frame.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls;

public sealed class InputSourceTests
{
    [Fact]
    public void Keys_and_mouse_say_what_the_player_wants()
    {
        using var world = new TestWorld();
        var devices = (ScriptedInput)world.World.Input.Source;
        KeyboardControl keyboard = new SceneObject("Controls").Add(new KeyboardControl());
        // D2 and D4 go down together, and the wanted SelectSlot is 4.
        foreach (Key key in (Key[])[Key.W, Key.A, Key.Space, Key.LeftControl, Key.E, Key.R, Key.D2, Key.D4])
            devices.Press(key);
        devices.Press(MouseButton.Left);
        devices.Press(MouseButton.Right);
        // The axes change places: 100 to the right become 4 in LookDelta.Y, and 50 up become 2 in
        // LookDelta.X.
        devices.MoveMouse(new Vector2(100, 50));
        world.Step();
        PlayerInput first = keyboard.ReadKeyboardInput();
        Assert.Equal(
            new PlayerInput
            {
                MoveX = -1, MoveY = 1, Crouch = true, Jump = true, Fire = true, Aim = true, Reload = true, Use = true, SelectSlot = 4,
                LookDelta = new Vector2(2, 4),   // up and to the right
            },
            first);

        // Held, most keys count only once.
        world.Step();
        // Jump, Aim, Reload and SelectSlot are gone though nothing was released, and LookDelta is
        // zero again because the mouse rested.
        Assert.Equal(
            new PlayerInput { MoveX = -1, MoveY = 1, Crouch = true, Fire = true, Use = true },
            keyboard.ReadKeyboardInput());
    }

    [Fact]
    public void Random_input_goes_everywhere()
    {
        using var world = new TestWorld();
        RandomInputsSimulator simulator = new SceneObject("Controls").Add(new RandomInputsSimulator());
        Vector2 least = default;
        Vector2 most = default;
        int shots = 0;
        for (int frame = 0; frame < 60 * 120; frame++)
        {
            world.Step();
            PlayerInput input = simulator.ReadSimulatedInput();
            var move = new Vector2(input.MoveX, input.MoveY);
            // Standing still is exactly zero; otherwise the direction has length 1, so a diagonal
            // is no faster.
            Assert.True(move == default || MathF.Abs(move.Length() - 1) < 1e-4f);
            least = Vector2.Min(least, move);
            most = Vector2.Max(most, move);
            shots += input.Fire ? 1 : 0;
        }

        Assert.True(least.X < -0.9f && least.Y < -0.9f && most.X > 0.9f && most.Y > 0.9f, $"only from {least} to {most}");
        // Of 7200 frames, that is between 14 and 25 in a hundred.
        Assert.InRange(shots, 1000, 1800);
    }
}
