namespace Quorvane.Zandrove.Player;

/// <summary>How a player moves. The numbers travel between clients.</summary>
public enum MovementStateType
{
    Jump = 1,
    Walk = 2,
    Idle = 3,
    Crouch = 4,
}
