using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Input that a program makes: for tests, recorded clicks and players without a window. What is set here counts from the
/// next frame on.
/// </summary>
public sealed class ScriptedInput : IInputSource
{
    readonly HashSet<Key> keys = [];
    readonly HashSet<MouseButton> buttons = [];
    readonly List<(int Finger, Vector2 Position)> fingers = [];
    readonly List<char> typed = [];
    Vector2 motion;
    Vector2 wheel;

    public Vector2 MousePosition { get; set; }

    public bool HasFocus { get; set; } = true;

    public bool IsCursorCaptured { get; private set; }

    public string Clipboard { get; set; } = "";

    public void Press(Key key) => keys.Add(key);

    public void Release(Key key) => keys.Remove(key);

    public void Press(MouseButton button = MouseButton.Left) => buttons.Add(button);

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
        state.HasFocus = HasFocus;
        state.MousePosition = MousePosition;
        state.MouseMotion = motion;
        state.Wheel = wheel;
        state.Type(CollectionsMarshal.AsSpan(typed));
        foreach (var (finger, position) in fingers)
            state.AddFinger(finger, position);
        typed.Clear();
        motion = default;
        wheel = default;
    }
}
