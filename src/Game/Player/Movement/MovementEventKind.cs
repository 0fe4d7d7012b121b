namespace Quorvane.Zandrove.Player;

/// <summary>What happens to a body at one moment. The numbers travel between clients.</summary>
public enum MovementEventKind
{
    Crouched = 0,
    Jumped = 1,

    /// <summary>Its value is the time of the fall in seconds.</summary>
    Landed = 2,
    StoodUp = 3,
}
