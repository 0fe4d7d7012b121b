using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Input that a program makes: for tests, recorded clicks and players without a window. What is set here counts from the
/// next frame on. As with real devices, what is pressed and released between two frames is down for one.
/// </summary>
public sealed class ScriptedInput : IInputSource
{
    readonly HashSet<Key> keys = [];
    readonly HashSet<MouseButton> buttons = [];
    readonly HashSet<Key> pressedKeys = [];
    readonly HashSet<MouseButton> pressedButtons = [];
    readonly List<(int Finger, Vector2 Position)> fingers = [];
    readonly List<char> typed = [];
    Vector2 motion;
    Vector2 wheel;

    public Vector2 MousePosition { get; set; }

    public bool HasFocus { get; set; } = true;

    public bool IsCursorCaptured { get; private set; }

    public string Clipboard { get; set; } = "";

    public void Press(Key key)
    {
        if (keys.Add(key))
            pressedKeys.Add(key);
    }

    public void Release(Key key) => keys.Remove(key);

    public void Press(MouseButton button = MouseButton.Left)
    {
        if (buttons.Add(button))
            pressedButtons.Add(button);
    }

    public void Release(MouseButton button = MouseButton.Left) => buttons.Remove(button);

    public void Type(string text) => typed.AddRange(text);

    /// <summary>Turns the view: motion without a position.</summary>
    public void MoveMouse(Vector2 pixels) => motion += pixels;

    public void Scroll(Vector2 turns) => wheel += turns;

    /// <summary>Puts a finger on the screen or moves it.</summary>
    public void Touch(int finger, Vector2 position)
    {
        Lift(finger);
        fingers.Add((finger, position));
    }

    public void Lift(int finger) => fingers.RemoveAll(f => f.Finger == finger);

    public void CaptureCursor(bool captured) => IsCursorCaptured = captured;

    public void Read(InputState state)
    {
        Array.Clear(state.Keys);
        foreach (Key key in keys)
            state.SetKey(key, true);
        for (var button = MouseButton.Left; button <= MouseButton.Extra; button++)
            state.SetButton(button, buttons.Contains(button));
        foreach (Key key in pressedKeys)
            state.PressKey(key);
        foreach (MouseButton button in pressedButtons)
            state.PressButton(button);
        state.HasFocus = HasFocus;
        state.MousePosition = MousePosition;
        state.MouseMotion = motion;
        state.Wheel = wheel;
        state.Type(CollectionsMarshal.AsSpan(typed));
        foreach (var (finger, position) in fingers)
            state.AddFinger(finger, position);
        pressedKeys.Clear();
        pressedButtons.Clear();
        typed.Clear();
        motion = default;
        wheel = default;
    }
}
