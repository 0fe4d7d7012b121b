using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>Input of the window: the only place that turns its coordinates, whose origin is at the top.</summary>
sealed class WindowInput : IInputSource, IDisposable
{
    [SharedByWorlds("The keys that there are.")]
    static readonly Key[] Keys = Enum.GetValues<Key>();

    readonly ButtonPresses presses = ButtonPresses.Listen();
    bool isCaptured;

    public unsafe string Clipboard
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    public void Read(InputState state)
    {
        state.HasFocus = Raylib.IsWindowFocused();
        foreach (Key key in Keys)
        {
            if (key == Key.None)
                continue;
            state.SetKey(key, Raylib.IsKeyDown((KeyboardKey)key));
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                state.RepeatKey(key);
        }

        // A key may be up again by now.
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (key < InputState.KeyCount)
                state.PressKey((Key)key);
        }

        // The window library keeps no such list of buttons.
        bool isNew = false;
        for (var button = MouseButton.Left; button <= MouseButton.Extra; button++)
        {
            state.SetButton(button, Raylib.IsMouseButtonDown((Raylib_cs.MouseButton)button));
            isNew |= Raylib.IsMouseButtonPressed((Raylib_cs.MouseButton)button);
        }

        // What the window knows already must not be heard a frame later, as a second press.
        if (isNew)
            presses.CatchUp();
        while (presses.TryTake(out MouseButton pressed))
        {
            // Another window may lie above this one.
            if (state.HasFocus && (isCaptured || Raylib.IsCursorOnScreen()))
                state.PressButton(pressed);
        }

        state.MousePosition = ToPixels(Raylib.GetMousePosition());
        Vector2 motion = Raylib.GetMouseDelta();
        state.MouseMotion = new Vector2(motion.X, -motion.Y);
        state.Wheel = Raylib.GetMouseWheelMoveV();

        Span<char> letter = stackalloc char[2];
        for (int code = Raylib.GetCharPressed(); code != 0; code = Raylib.GetCharPressed())
        {
            if (System.Text.Rune.TryCreate(code, out var rune))
                state.Type(letter[..rune.EncodeToUtf16(letter)]);
        }

        for (int i = 0; i < Raylib.GetTouchPointCount(); i++)
            state.AddFinger(Raylib.GetTouchPointId(i), ToPixels(Raylib.GetTouchPosition(i)));
    }

    public void Dispose() => presses.Dispose();

    public void CaptureCursor(bool captured)
    {
        isCaptured = captured;
        if (captured)
        {
            // Once free, the cursor returns to where it was caught, and the window library reports that as motion. From the
            // middle it has no way to go: otherwise the view would turn between two lives of somebody who used a menu.
            Raylib.SetMousePosition(Raylib.GetScreenWidth() / 2, Raylib.GetScreenHeight() / 2);
            Raylib.DisableCursor();
        }
        else
        {
            Raylib.EnableCursor();
        }
    }

    /// <summary>On dense screens the window counts in larger units than the picture.</summary>
    static Vector2 ToPixels(Vector2 point)
    {
        var scale = new Vector2(
            Raylib.GetRenderWidth() / (float)Math.Max(1, Raylib.GetScreenWidth()),
            Raylib.GetRenderHeight() / (float)Math.Max(1, Raylib.GetScreenHeight()));
        return new Vector2(point.X * scale.X, Raylib.GetRenderHeight() - (point.Y * scale.Y));
    }
}
