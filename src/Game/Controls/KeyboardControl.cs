using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Game;

namespace Quorvane.Zandrove.Controls;

/// <summary>Plays with keyboard and mouse.</summary>
public sealed class KeyboardControl : Component
{
    /// <summary>
    /// At a sensitivity of 1. A mouse that counts 800 to the inch turns the player once round in 29 cm. Nothing smooths or
    /// accelerates the motion: the same way of the hand always gives the same turn.
    /// </summary>
    internal const float DegreesPerCount = 0.04f;

    internal static readonly System.Collections.Immutable.ImmutableArray<Key> SlotKeys = [Key.D1, Key.D2, Key.D3, Key.D4, Key.D5];

    /// <summary>What is left of a notch. Touch pads turn the wheel by parts of one.</summary>
    float turned;

    bool isCrouching;

    /// <summary>What the player wants in this frame. Their settings scale the view's motion later.</summary>
    public PlayerInput ReadKeyboardInput()
    {
        Input input = World.Input;
        return new PlayerInput
        {
            MoveX = input.Axis(Key.D, Key.A),
            MoveY = input.Axis(Key.W, Key.S),
            Crouch = ReadCrouch(input),
            Jump = input.WentDown(Key.Space),
            Fire = input.IsDown(MouseButton.Left),
            Aim = input.WentDown(MouseButton.Right),
            Reload = input.WentDown(Key.R),
            Inspect = input.WentDown(Key.F),
            Use = input.IsDown(Key.E),
            Drop = input.WentDown(Key.G),
            SelectSlot = PressedSlot(input),
            LookDelta = new Vector2(input.MouseMotion.Y, input.MouseMotion.X) * DegreesPerCount,
        };
    }

    /// <summary>By how many notches the wheel has come towards the player.</summary>
    public int ReadWheel()
    {
        turned -= World.Input.Wheel.Y;
        int notches = (int)turned;
        turned -= notches;
        return notches;
    }

    /// <summary>A new life begins on one's feet.</summary>
    public void StandUp() => isCrouching = false;

    /// <summary>While the key is down or, for those who want it so, until it is pressed again or they jump.</summary>
    bool ReadCrouch(Input input)
    {
        if (!GameSettingsStore.Instance.Current.CrouchStays)
            isCrouching = input.IsDown(Key.LeftControl);
        else if (input.WentDown(Key.LeftControl))
            isCrouching = !isCrouching;
        else if (input.WentDown(Key.Space))
            isCrouching = false;
        return isCrouching;
    }

    /// <summary>The highest one that was pressed.</summary>
    static int PressedSlot(Input input)
    {
        for (int slot = SlotKeys.Length; slot > 0; slot--)
        {
            if (input.WentDown(SlotKeys[slot - 1]))
                return slot;
        }

        return PlayerInput.NoSlot;
    }
}
