/*
 * Immutable values for layout, with y pointing up: Area derives its far edges and centre from
 * corner and size, and Edges adds opposite distances together.
 */
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>An upright rectangle, measured from its lower left corner.</summary>
public readonly record struct Area(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;

    public float Top => Y + Height;

    public Vector2 Size => new(Width, Height);

    public Vector2 Center => new(X + (Width / 2), Y + (Height / 2));

    /// <summary>
    /// Left and bottom edges count as inside, right and top don't, so a point on a shared edge
    /// isn't in both neighbours.
    /// </summary>
    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;
}

/// <summary>Distances from the four edges, in canvas units.</summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top)
{
    public Edges(float all)
        : this(all, all, all, all)
    {
    }

    public Edges(float horizontal, float vertical)
        : this(horizontal, vertical, horizontal, vertical)
    {
    }

    public float Width => Left + Right;

    public float Height => Bottom + Top;
}
