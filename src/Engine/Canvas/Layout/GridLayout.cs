using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Children in cells of one size, row after row from the top left.</summary>
public sealed class GridLayout : LayoutGroup
{
    Vector2 cellSize = new(100);
    Vector2 spacing;
    int columns;

    public Vector2 CellSize
    {
        get => cellSize;
        set => SetSized(ref cellSize, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => SetSized(ref spacing, value);
    }

    /// <summary>A fixed number of columns; 0 takes as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set => SetSized(ref columns, value);
    }

    internal override float Measure(int axis)
    {
        int count = CountChildren();
        int across = axis == 0 && columns == 0 ? count : ColumnsNow();
        int cells = axis == 0 ? Math.Min(across, count) : (count + across - 1) / Math.Max(1, across);
        return PaddingOf(axis) + (cells * (cellSize[axis] + spacing[axis])) - (cells > 0 ? spacing[axis] : 0);
    }

    internal override void Arrange(int axis)
    {
        int across = ColumnsNow();
        int count = CountChildren();
        int cells = axis == 0 ? Math.Min(across, count) : (count + across - 1) / across;
        float step = cellSize[axis] + spacing[axis];
        float length = (cells * step) - spacing[axis];
        float start = StartOf(axis, axis == 0 ? Rectangle.Width : Rectangle.Height, length);
        int index = 0;
        foreach (SceneObject child in Owner.Children)
        {
            if (child.Rectangle is not { TakesPart: true } rectangle)
                continue;
            float at = axis == 0 ? start + (index % across * step) : start + length - (index / across * step) - cellSize.Y;
            rectangle.PlaceInGroup(axis, at, cellSize[axis]);
            index++;
        }
    }

    int ColumnsNow()
    {
        if (columns > 0)
            return columns;
        float room = Rectangle.Width - PaddingOf(0) + spacing.X;
        return Math.Max(1, (int)((room / (cellSize.X + spacing.X)) + 0.001f));
    }

    int CountChildren()
    {
        int count = 0;
        foreach (SceneObject child in Owner.Children)
        {
            if (child.Rectangle is { TakesPart: true })
                count++;
        }

        return count;
    }
}
