using System.Collections.Immutable;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Keyboard, mouse and touches of one world, sampled at the start of each frame. While a text field has the keyboard,
/// no key is down for anybody else.
/// </summary>
public sealed class Input
{
    readonly World world;
    readonly InputState now = new();
    readonly bool[] keysBefore = new bool[InputState.KeyCount];
    readonly bool[] buttonsBefore = new bool[InputState.ButtonCount];
    readonly List<Touch> touches = [];
    readonly List<Touch> touchesBefore = [];
    bool wasTyping;

    internal Input(World world)
    {
        this.world = world;
        world.AddTurn(FrameStage.Input, _ => Sample());
    }

    public IInputSource Source
    {
        get;
        set
        {
            field = value;

            // A scene may have captured the cursor before the window was there.
            if (IsCursorCaptured)
                value.CaptureCursor(true);
        }
    } = new ScriptedInput();

    /// <summary>The player looks at this program, not at another one.</summary>
    public bool HasFocus => now.HasFocus;

    /// <summary>In pixels from the lower left corner of the screen.</summary>
    public Vector2 MousePosition => now.MousePosition;

    /// <summary>In pixels since the last frame, y up; also while the cursor is captured.</summary>
    public Vector2 MouseMotion => now.MouseMotion;

    public Vector2 Wheel => now.Wheel;

    /// <summary>Fingers on the screen, those that left it in this frame included. The mouse is one of them while its left button is down.</summary>
    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    /// <summary>Letters typed in this frame.</summary>
    public ReadOnlySpan<char> Typed => CollectionsMarshal.AsSpan(now.Typed);

    public string Clipboard
    {
        get => Source.Clipboard;
        set => Source.Clipboard = value;
    }

    /// <summary>
    /// Hides the cursor and lets the mouse turn without end. Meanwhile it is no finger and points at nothing on a canvas.
    /// </summary>
    public bool IsCursorCaptured
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Source.CaptureCursor(value);
        }
    }

    /// <summary>
    /// By the usual keys, those that the player wants in their place. Whoever asks for a usual key hears of the chosen one, except text fields,
    /// which want letters.
    /// </summary>
    public IReadOnlyDictionary<Key, Key> ChosenKeys { get; set; } = ImmutableDictionary<Key, Key>.Empty;

    /// <summary>A key that was pressed in this frame, whatever it means, or none.</summary>
    public Key AnyPressedKey
    {
        get
        {
            for (int key = 0; key < InputState.KeyCount && !IsTyping; key++)
            {
                if (WasPressed((Key)key))
                    return (Key)key;
            }

            return Key.None;
        }
    }

    /// <summary>True while a text field has the keyboard.</summary>
    public bool IsTyping => world.Canvases.FocusedField.Exists();

    public bool IsDown(Key key) => !IsTyping && now.Keys[(int)Chosen(key)];

    /// <summary>True in each frame in which it was pressed, also when it was down in the one before.</summary>
    public bool WentDown(Key key) => !IsTyping && WasPressed(Chosen(key));

    /// <summary>1, −1, or 0 for both and none.</summary>
    public int Axis(Key forward, Key back) => (IsDown(forward) ? 1 : 0) - (IsDown(back) ? 1 : 0);

    public bool IsDown(MouseButton button) => now.Buttons[(int)button];

    /// <summary>As with a key.</summary>
    public bool WentDown(MouseButton button) =>
        now.PressedButtons[(int)button] || (now.Buttons[(int)button] && !buttonsBefore[(int)button]);

    /// <summary>For text fields: the key was pressed in this frame, or is held and prints again.</summary>
    internal bool Prints(Key key) => now.Repeated[(int)key] || WasPressed(key);

    /// <summary>Together with the left Alt, Enter belongs to the window, and confirms nothing. The right one types letters.</summary>
    internal bool IsForWindow => IsDown(Key.LeftAlt);

    /// <summary>For text fields: true also in the frame of the release, whose other keys may have been pressed before it.</summary>
    internal bool IsHeld(Key key) => now.Keys[(int)key] || keysBefore[(int)key];

    /// <summary>True once when Escape was released, unless it ended the typing.</summary>
    internal bool TakeBack()
    {
        bool isTyping = IsTyping;
        bool isReleased = keysBefore[(int)Key.Escape] && (!now.Keys[(int)Key.Escape] || WasPressed(Key.Escape));
        bool takesBack = !wasTyping && !isTyping && isReleased;

        // The release that follows an Escape inside a text field belongs to the field.
        wasTyping = isTyping || (wasTyping && now.Keys[(int)Key.Escape] && !isReleased);
        return takesBack;
    }

    Key Chosen(Key usual) => ChosenKeys.TryGetValue(usual, out Key chosen) ? chosen : usual;

    /// <summary>On slow frames, quick taps leave a key down in one frame after the other.</summary>
    bool WasPressed(Key key) => now.PressedKeys[(int)key] || (now.Keys[(int)key] && !keysBefore[(int)key]);

    void Sample()
    {
        now.Keys.CopyTo(keysBefore, 0);
        now.Buttons.CopyTo(buttonsBefore, 0);
        touchesBefore.Clear();
        touchesBefore.AddRange(touches);
        touches.Clear();
        now.BeginFrame();
        Source.Read(now);
        if (now.Buttons[0] && !IsCursorCaptured)
            now.AddFinger(Touch.Mouse, now.MousePosition);

        foreach (var (finger, position) in now.Fingers)
            AddTouch(finger, position);
        foreach (Touch before in touchesBefore)
        {
            if (before.Phase >= TouchPhase.Ended || IsTouching(before.Finger))
                continue;
            bool isLifted = before.Finger != Touch.Mouse || !now.Buttons[0];
            touches.Add(before with { Phase = isLifted ? TouchPhase.Ended : TouchPhase.Canceled, Motion = default });
        }
    }

    void AddTouch(int finger, Vector2 position)
    {
        foreach (Touch before in touchesBefore)
        {
            if (before.Finger != finger || before.Phase >= TouchPhase.Ended)
                continue;
            if (finger == Touch.Mouse && WentDown(MouseButton.Left))
            {
                // Two clicks in two frames: the first one ends where it was.
                touches.Add(before with { Phase = TouchPhase.Ended, Motion = default });
                break;
            }

            Vector2 motion = position - before.Position;
            touches.Add(new Touch(finger, position, motion, motion == default ? TouchPhase.Stationary : TouchPhase.Moved));
            return;
        }

        touches.Add(new Touch(finger, position, default, TouchPhase.Began));
    }

    bool IsTouching(int finger)
    {
        foreach (Touch touch in touches)
        {
            if (touch.Finger == finger)
                return true;
        }

        return false;
    }
}

public sealed partial class World
{
    public Input Input => field ??= new Input(this);
}
