using System.Numerics;

namespace Quorvane.Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>Taken away, by a captured cursor for example: no click follows.</summary>
    Canceled,
}

/// <summary>A finger on the screen in one frame, in pixels from the lower left corner.</summary>
/// <param name="Finger">The same number from the first touch to the last.</param>
/// <param name="Motion">Since the last frame.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Motion, TouchPhase Phase)
{
    /// <summary>The mouse counts as a finger while its left button is down.</summary>
    public const int Mouse = -1;
}
