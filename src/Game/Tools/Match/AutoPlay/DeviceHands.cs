using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>Presses the keys and moves the mouse so that <see cref="KeyboardControl"/> reads from them what a player wants.</summary>
sealed class DeviceHands
{
    /// <summary>Four keys lead in eight directions. The next one begins half-way, at 22.5°.</summary>
    static readonly float NextDirection = MathF.Sin(MathF.PI / 8);

    Stroke jump;
    Stroke aim;
    Stroke reload;
    Stroke inspect;
    Stroke drop;
    Stroke slot;
    Key slotKey;

    /// <summary>A mouse counts in whole steps. What is less waits for the next one.</summary>
    Vector2 rest;

    /// <param name="degreesPerCount">By which the view turns with one step of the mouse.</param>
    public void Press(in PlayerInput wanted, float degreesPerCount, InputState devices)
    {
        var way = new Vector2(wanted.MoveX, wanted.MoveY);
        float least = Math.Max(way.Length() * NextDirection, 0.1f);
        Hold(devices, Key.D, way.X > least);
        Hold(devices, Key.A, way.X < -least);
        Hold(devices, Key.W, way.Y > least);
        Hold(devices, Key.S, way.Y < -least);
        Hold(devices, Key.LeftControl, wanted.Crouch);
        Hold(devices, Key.E, wanted.Use);
        Hold(devices, Key.Space, jump.Next(wanted.Jump));
        Hold(devices, Key.R, reload.Next(wanted.Reload));
        Hold(devices, Key.F, inspect.Next(wanted.Inspect));
        Hold(devices, Key.G, drop.Next(wanted.Drop));
        if (wanted.Fire)
            devices.SetButton(MouseButton.Left, true);
        if (aim.Next(wanted.Aim))
            devices.SetButton(MouseButton.Right, true);
        if (slot.Next(wanted.SelectSlot != PlayerInput.NoSlot))
        {
            // The finger stays on the key that it has struck.
            slotKey = slotKey == Key.None ? KeyboardControl.SlotKeys[wanted.SelectSlot - 1] : slotKey;
            devices.SetKey(slotKey, true);
        }
        else
        {
            slotKey = Key.None;
        }

        rest += new Vector2(wanted.LookDelta.Y, wanted.LookDelta.X) / degreesPerCount;
        var steps = new Vector2(MathF.Round(rest.X), MathF.Round(rest.Y));
        rest -= steps;
        devices.MouseMotion += steps;
    }

    /// <summary>A person may press keys beside it.</summary>
    static void Hold(InputState devices, Key key, bool isDown)
    {
        if (isDown)
            devices.SetKey(World.Current.Input.ChosenKeys.GetValueOrDefault(key, key), true);
    }
}
