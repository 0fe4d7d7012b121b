using System.Numerics;

namespace Quorvane.Engine;

/// <summary>What the devices say in one frame. A source fills it; lengths are pixels, y up.</summary>
public sealed class InputState
{
    internal const int KeyCount = 350;
    internal const int ButtonCount = 5;

    internal readonly bool[] Keys = new bool[KeyCount];
    internal readonly bool[] Repeated = new bool[KeyCount];
    internal readonly bool[] Buttons = new bool[ButtonCount];
    internal readonly bool[] PressedKeys = new bool[KeyCount];
    internal readonly bool[] PressedButtons = new bool[ButtonCount];
    internal readonly List<char> Typed = [];
    internal readonly List<(int Finger, Vector2 Position)> Fingers = [];

    /// <summary>The player looks at this program, not at another one.</summary>
    public bool HasFocus { get; set; } = true;

    /// <summary>Where the mouse points.</summary>
    public Vector2 MousePosition { get; set; }

    /// <summary>How far the mouse moved, also at the edge of the screen or with a captured cursor.</summary>
    public Vector2 MouseMotion { get; set; }

    /// <summary>Turns of the wheel; positive scrolls up or left.</summary>
    public Vector2 Wheel { get; set; }

    public void SetKey(Key key, bool isDown) => Keys[(int)key] = isDown;

    /// <summary>
    /// The key went down since the last frame. It counts as down in this one, even if it is up again, and as pressed anew if it
    /// was down in the last one.
    /// </summary>
    public void PressKey(Key key) => Keys[(int)key] = PressedKeys[(int)key] = true;

    /// <summary>A key that is held prints again.</summary>
    public void RepeatKey(Key key) => Repeated[(int)key] = true;

    /// <summary>The buttons beside the two main ones count as keys, too.</summary>
    public void SetButton(MouseButton button, bool isDown)
    {
        Buttons[(int)button] = isDown;
        if (KeyOf(button) is not Key.None and var key)
            SetKey(key, isDown);
    }

    /// <summary>As <see cref="PressKey"/>.</summary>
    public void PressButton(MouseButton button)
    {
        Buttons[(int)button] = PressedButtons[(int)button] = true;
        if (KeyOf(button) is not Key.None and var key)
            PressKey(key);
    }

    /// <summary>Letters that were typed, after the layout of the keyboard was applied.</summary>
    public void Type(ReadOnlySpan<char> text)
    {
        foreach (char letter in text)
            Typed.Add(letter);
    }

    /// <summary>A finger that touches the screen in this frame.</summary>
    public void AddFinger(int finger, Vector2 position) => Fingers.Add((finger, position));

    /// <summary>Forgets what only happens at one moment; keys and buttons stay as they are.</summary>
    internal void BeginFrame()
    {
        Array.Clear(Repeated);
        Array.Clear(PressedKeys);
        Array.Clear(PressedButtons);
        Typed.Clear();
        Fingers.Clear();
        MouseMotion = default;
        Wheel = default;
    }

    static Key KeyOf(MouseButton button) => button switch
    {
        MouseButton.Middle => Key.MouseMiddle,
        MouseButton.Side => Key.MouseSide,
        MouseButton.Extra => Key.MouseExtra,
        _ => Key.None,
    };
}
