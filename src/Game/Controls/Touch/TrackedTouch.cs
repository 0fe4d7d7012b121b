using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>A finger from the moment when it came down until it has gone.</summary>
public sealed class TrackedTouch(int touchId, int fingerId, Rectangle area, float startTime)
{
    /// <summary>Never used again for another touch.</summary>
    public int TouchId => touchId;

    public int FingerId => fingerId;

    /// <summary>Covers the screen; positions are measured in it.</summary>
    public Rectangle Area => area;

    /// <summary>Engine time.</summary>
    public float StartTime => startTime;

    /// <summary>Pixels from the lower left corner of the screen.</summary>
    public Vector2 Position { get; internal set; }

    public TouchPhase Phase { get; internal set; }

    /// <summary>Some zone has taken it for itself.</summary>
    public bool IsClaimed { get; internal set; }

    /// <summary>It came down on a button, whatever else it also does.</summary>
    public bool IsOnButton { get; internal set; }

    /// <summary>In canvas units from the middle of <see cref="Area"/>, y up.</summary>
    public Vector2 AreaPosition => area.FromScreen(Position);

    public bool IsDown => Phase < TouchPhase.Ended;
}
