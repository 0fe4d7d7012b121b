using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>Where a player wants to go in one frame.</summary>
/// <param name="Move">Sideways and forward, each from −1 to 1.</param>
/// <param name="Crouch">Held.</param>
/// <param name="Jump">Pressed.</param>
public readonly record struct MovementInput(Vector2 Move, bool Crouch, bool Jump);
