using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Lets whoever sits at the keyboard play in a test scene. A click catches the mouse, Escape frees it; meanwhile the player
/// stands still.
/// </summary>
public sealed class KeyboardPlayer : Component
{
    KeyboardControl keyboard = null!;

    public PlayerController? Player { get; set; }

    public override void OnCreated()
    {
        keyboard = Owner.GetOrAdd<KeyboardControl>();
        World.Input.IsCursorCaptured = true;
    }

    public override void OnDestroyed() => World.Input.IsCursorCaptured = false;

    public override void Update(float seconds)
    {
        Input input = World.Input;
        bool isPlaying = input.IsCursorCaptured;
        if (input.WentDown(Key.Escape))
            input.IsCursorCaptured = false;
        else if (input.WentDown(MouseButton.Left))
            input.IsCursorCaptured = true;
        if (!Player.Exists())
            return;

        PlayerInput wanted = isPlaying ? keyboard.ReadKeyboardInput() : new PlayerInput();
        wanted.LookDelta *= ControlsSettingsStore.Instance.Current.Sensitivity;
        Player.ApplyInput(wanted, seconds);
    }
}
