using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>What the player of this client wants in one frame. Controls fill it, the player object obeys.</summary>
public record struct PlayerInput()
{
    public const int NoSlot = -1;

    /// <summary>Sideways, from −1 (left) to 1.</summary>
    public float MoveX { get; set; }

    /// <summary>Forward, from −1 (back) to 1.</summary>
    public float MoveY { get; set; }

    /// <summary>Held.</summary>
    public bool Crouch { get; set; }

    public bool Jump { get; set; }

    /// <summary>Held.</summary>
    public bool Fire { get; set; }

    /// <summary>Pressed: looks through the sight, or away from it.</summary>
    public bool Aim { get; set; }

    public bool Reload { get; set; }

    public bool Inspect { get; set; }

    /// <summary>Held: plants, defuses.</summary>
    public bool Use { get; set; }

    public bool Drop { get; set; }

    /// <summary>Slot of the weapon to take in hand, or <see cref="NoSlot"/>.</summary>
    public int SelectSlot { get; set; } = NoSlot;

    /// <summary>Change of the view in degrees: x up, y to the right.</summary>
    public Vector2 LookDelta { get; set; }

    /// <summary>False when a number is none, or infinite: a view that took it in could never turn again.</summary>
    public readonly bool IsFinite => float.IsFinite(MoveX + MoveY + LookDelta.X + LookDelta.Y);
}
