/*
 * Copies the local player's movement and the relay's ping into the overlay on each update, after
 * the panel keys have been checked. Without a local player the keys still work, but nothing is
 * written. The slot filled on creation backs the static accessor, which passes over a tool that no
 * longer exists.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// The way to the debug overlay from anywhere, and what it shows of this client's player. F1 to F4 switch its panels.
/// </summary>
public sealed class PlayerDebugTool : Component
{
    static readonly Slot<PlayerDebugTool> Current = new();
    static readonly ImmutableArray<Key> PanelKeys = [Key.F1, Key.F2, Key.F3, Key.F4];

    MovementStateType lastState;
    int changes;

    /// <summary>Null in a scene without the tool.</summary>
    public static PlayerDebugTool? Instance => Current.Value is { } tool && tool.Exists() ? tool : null;

    public required UI_PlayerDebug Overlay { get; init; }

    public override void OnCreated() => Current.Value = this;

    public override void Start()
    {
        // TogglePanel only flips a panel, so this reverses the state the overlay built it in. The
        // overlay's OnCreated must have filled its panels by then.
        for (int panel = 1; panel <= PanelKeys.Length; panel++)
            Overlay.TogglePanel(panel);
    }

    public override void Update(float seconds)
    {
        for (int i = 0; i < PanelKeys.Length; i++)
        {
            if (World.Input.WentDown(PanelKeys[i]))
                Overlay.TogglePanel(i + 1);
        }

        if (PlayerManager.Instance.LocalPlayer is not { } player)
            return;
        MovementData data = player.Movement.Data;
        Overlay.SetMovementState(player.Movement.StateType);
        if (player.Movement.StateType != lastState)
        {
            lastState = player.Movement.StateType;
            Overlay.AddTick();
            Overlay.SetCounter(++changes);
        }

        Overlay.SetBarValue(1, data.HorizontalSpeed);
        // Falling fills the bar as rising does: with the default range of 0 to 6, −3 gives one
        // half.
        Overlay.SetBarValue(2, MathF.Abs(data.Velocity.Y));
        Overlay.SetBarValue(3, data.Stance);
        Overlay.SetBarValue(4, data.AirPose);
        // Show stamps its row with the current frame, so the next GetFreeRow finds another one.
        // Keep each pair together; once all rows are taken, the first is overwritten.
        Overlay.GetFreeRow().Show("Speed, m/s", data.HorizontalSpeed, UI_LogData.Type.Text);
        Overlay.GetFreeRow().Show("Height, m", data.Position.Y, UI_LogData.Type.Text);
        Overlay.GetFreeRow().Show("Ping, ms", RelayNetwork.Client.Ping, UI_LogData.Type.Text);
        Overlay.GetFreeRow().Show("Sideways", data.MoveInput.X, UI_LogData.Type.Slider);
        Overlay.GetFreeRow().Show("Forward", data.MoveInput.Y, UI_LogData.Type.Slider);
    }
}
