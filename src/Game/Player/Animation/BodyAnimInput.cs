namespace Quorvane.Zandrove.Player;

/// <summary>Nothing: movement, aim and weapons steer the animator themselves.</summary>
public readonly record struct BodyAnimInput;
