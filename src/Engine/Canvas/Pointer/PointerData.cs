using System.Numerics;

namespace Quorvane.Engine;

/// <summary>What a finger or the mouse does. Positions are screen pixels from the lower left corner. Valid during the call.</summary>
public sealed class PointerData
{
    internal PointerData(int finger) => Finger = finger;

    /// <summary>See <see cref="Touch"/>.</summary>
    public int Finger { get; }

    public Vector2 Position { get; internal set; }

    /// <summary>Since the last call.</summary>
    public Vector2 Motion { get; internal set; }

    /// <summary>Where the finger came down.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Turns of the wheel in this frame; positive is up or left.</summary>
    public Vector2 Wheel { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>The topmost element under the pointer now, or null.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>The state of the canvases for which <see cref="Over"/> was found.</summary>
    internal int SeenChanges { get; set; } = -1;

    internal SceneObject? DownTarget { get; set; }

    internal SceneObject? ClickTarget { get; set; }

    internal SceneObject? DragTarget { get; set; }
}
