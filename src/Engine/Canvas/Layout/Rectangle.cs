using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Where a canvas element lies, in canvas units, y up. Two anchors name points of the parent's rectangle, as parts of its
/// size; <see cref="Position"/> leads from there to the element's own pivot. Apart, the anchors stretch the element with
/// its parent. All resolved values are right at once after any change: reading them lays out what they depend on.
/// The object's <see cref="Transform"/> plays no part, and a new parent leaves these settings as they are.
/// </summary>
public sealed partial class Rectangle : Component
{
    Vector2 anchorMin = new(0.5f);
    Vector2 anchorMax = new(0.5f);
    Vector2 pivot = new(0.5f);
    Vector2 position;
    Vector2 sizeDelta = new(100);
    Vector2 scale = Vector2.One;
    float rotation;
    float grow;
    bool fitWidth;
    bool fitHeight;
    bool ignoresLayout;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Change(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Change(ref anchorMax, value);
    }

    /// <summary>The element's own fixed point as a part of its size: it turns, scales and is placed around it.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            if (position == value)
                return;
            Vector2 way = value - position;
            position = value;

            // What lies inside moves along without a new layout, so that scrolling stays cheap.
            if (!IsPlacedByGroup)
                place += way;
            MarkChanged();
        }
    }

    /// <summary>How much larger the element is than the distance of its anchors: its size, where the anchors coincide.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            if (sizeDelta == value)
                return;
            sizeDelta = value;
            SizeChanged();
        }
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;
            rotation = value;
            MarkChanged();
        }
    }

    public Vector2 Scale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            MarkChanged();
        }
    }

    /// <summary>Takes the width from the content: a text, a picture, or the children of a layout group.</summary>
    public bool FitWidth
    {
        get => fitWidth;
        set => Change(ref fitWidth, value);
    }

    public bool FitHeight
    {
        get => fitHeight;
        set => Change(ref fitHeight, value);
    }

    /// <summary>The element's share of the room that is left over in a horizontal or vertical layout group; 0 takes none.</summary>
    public float Grow
    {
        get => grow;
        set => Change(ref grow, value);
    }

    /// <summary>Keeps its own place inside a layout group.</summary>
    public bool IgnoresLayout
    {
        get => ignoresLayout;
        set => Change(ref ignoresLayout, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    [NotCloned]
    public Vector2 OffsetMin
    {
        get => position - (sizeDelta * pivot);
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    [NotCloned]
    public Vector2 OffsetMax
    {
        get => position + (sizeDelta * (Vector2.One - pivot));
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The resolved size.</summary>
    public Vector2 Size
    {
        get
        {
            Resolve();
            return size;
        }
    }

    /// <summary>Setting it keeps the anchors and changes <see cref="SizeDelta"/>.</summary>
    [NotCloned]
    public float Width
    {
        get
        {
            Resolve(0);
            return size.X;
        }

        set => SizeDelta = sizeDelta with { X = value - AnchorDistance(0) };
    }

    /// <summary>Setting it keeps the anchors and changes <see cref="SizeDelta"/>.</summary>
    [NotCloned]
    public float Height
    {
        get
        {
            Resolve(1);
            return size.Y;
        }

        set => SizeDelta = sizeDelta with { Y = value - AnchorDistance(1) };
    }

    /// <summary>The element's own area, measured from its pivot.</summary>
    public Area Area
    {
        get
        {
            Vector2 now = Size;
            return new Area(-pivot.X * now.X, -pivot.Y * now.Y, now.X, now.Y);
        }
    }

    /// <summary>The pivot on the screen, in pixels from the lower left corner.</summary>
    [NotCloned]
    public Vector2 ScreenPosition
    {
        get => ToScreen(default);
        set
        {
            if (Parent is not { } parent)
                return;
            Resolve();
            Vector2 inParent = parent.FromScreen(value) + (parent.pivot * parent.Size);
            Position += inParent - (place + (pivot * size));
        }
    }

    /// <summary>The nearest rectangle above, or null for a canvas.</summary>
    public Rectangle? Parent => parent;

    /// <summary>The canvas on which the element lies, or null.</summary>
    public Canvas? Canvas
    {
        get
        {
            Rectangle top = this;
            while (top.parent != null)
                top = top.parent;
            return top.ownCanvas;
        }
    }

    /// <summary>A point on the screen as seen from the pivot.</summary>
    public Vector2 FromScreen(Vector2 screenPoint) =>
        Matrix3x2.Invert(PivotToScreen, out Matrix3x2 inverse) ? Vector2.Transform(screenPoint, inverse) : default;

    /// <summary>A point that is measured from the pivot, on the screen.</summary>
    public Vector2 ToScreen(Vector2 point) => Vector2.Transform(point, PivotToScreen);

    /// <summary>Fills the parent but for a margin.</summary>
    public static Rectangle Fill(float margin = 0) => Fill(new Edges(margin));

    public static Rectangle Fill(Edges margin) => Between(Vector2.Zero, Vector2.One, margin);

    /// <summary>Stretches between two anchors but for a margin: (0, 0) and (1, 0.5) is the lower half.</summary>
    public static Rectangle Between(Vector2 anchorMin, Vector2 anchorMax, Edges margin = default) => new()
    {
        AnchorMin = anchorMin,
        AnchorMax = anchorMax,
        SizeDelta = new Vector2(-margin.Width, -margin.Height),
        Position = new Vector2((margin.Left - margin.Right) / 2, (margin.Bottom - margin.Top) / 2),
    };

    /// <summary>
    /// A fixed size at a corner, an edge or the middle of the parent. The distances lead inwards from there; in the
    /// middle they lead right and up.
    /// </summary>
    public static Rectangle At(Corner corner, float x, float y, float width, float height)
    {
        Vector2 anchor = corner.ToAnchor();
        return new Rectangle
        {
            AnchorMin = anchor,
            AnchorMax = anchor,
            Pivot = anchor,
            Position = new Vector2(anchor.X == 1 ? -x : x, anchor.Y == 1 ? -y : y),
            SizeDelta = new Vector2(width, height),
        };
    }

    /// <summary>Stretches along one edge of the parent with a fixed thickness.</summary>
    public static Rectangle Along(Side side, float thickness, float distance = 0, float margin = 0) => side switch
    {
        Side.Left => new() { AnchorMin = new(0, 0), AnchorMax = new(0, 1), Pivot = new(0, 0.5f), Position = new(distance, 0), SizeDelta = new(thickness, -2 * margin) },
        Side.Right => new() { AnchorMin = new(1, 0), AnchorMax = new(1, 1), Pivot = new(1, 0.5f), Position = new(-distance, 0), SizeDelta = new(thickness, -2 * margin) },
        Side.Top => new() { AnchorMin = new(0, 1), AnchorMax = new(1, 1), Pivot = new(0.5f, 1), Position = new(0, -distance), SizeDelta = new(-2 * margin, thickness) },
        _ => new() { AnchorMin = new(0, 0), AnchorMax = new(1, 0), Pivot = new(0.5f, 0), Position = new(0, distance), SizeDelta = new(-2 * margin, thickness) },
    };

    /// <summary>A fixed size for a child of a layout group, which finds its place.</summary>
    public static Rectangle Sized(float width, float height, float grow = 0) =>
        new() { SizeDelta = new Vector2(width, height), Grow = grow };

    /// <summary>As large as its content, for a child of a layout group.</summary>
    public static Rectangle Fitted() => new() { FitWidth = true, FitHeight = true };

    /// <summary>As high as its content, for wrapped texts and groups in a column, which gives them its width.</summary>
    public static Rectangle FittedHeight(float width = 0) => new() { SizeDelta = new Vector2(width, 0), FitHeight = true };

    void SetOffsets(Vector2 lowerLeft, Vector2 upperRight)
    {
        SizeDelta = upperRight - lowerLeft;
        Position = lowerLeft + (sizeDelta * pivot);
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SizeChanged();
    }
}

/// <summary>Nine points of a rectangle.</summary>
public enum Corner
{
    BottomLeft,
    Bottom,
    BottomRight,
    Left,
    Center,
    Right,
    TopLeft,
    Top,
    TopRight,
}

public enum Side
{
    Left,
    Right,
    Bottom,
    Top,
}

public static class CornerExtensions
{
    /// <summary>The point as parts of the rectangle's size, (0, 0) at the lower left.</summary>
    public static Vector2 ToAnchor(this Corner corner) => new((int)corner % 3 / 2f, (int)corner / 3 / 2f);
}
