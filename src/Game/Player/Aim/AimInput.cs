using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>How far a player turns in one frame.</summary>
/// <param name="Delta">In degrees: x up, y to the right.</param>
public readonly record struct AimInput(Vector2 Delta);
