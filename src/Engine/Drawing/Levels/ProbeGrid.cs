using System.Numerics;

namespace Quorvane.Engine;

/// <summary>How much sun and sky reach places of a level, for things that move: a grid of measured points at some heights.</summary>
public sealed class ProbeGrid
{
    readonly Vector2 corner;
    readonly float spacing;
    readonly int columns;
    readonly int rows;
    readonly float[] heights;
    readonly Vector2[] values;

    /// <param name="corner">Least x and z.</param>
    /// <param name="values">Shares of (sun, sky): for each height, rows along z of columns along x.</param>
    public ProbeGrid(Vector2 corner, float spacing, int columns, int rows, float[] heights, Vector2[] values)
    {
        if (columns < 2 || rows < 2 || heights.Length == 0 || spacing <= 0 || values.Length != columns * rows * heights.Length)
        {
            throw new InvalidDataException(
                $"A probe grid of {columns} × {rows} points at {heights.Length} heights takes {columns * rows * heights.Length} values, not {values.Length}.");
        }

        this.corner = corner;
        this.spacing = spacing;
        this.columns = columns;
        this.rows = rows;
        this.heights = heights;
        this.values = values;
    }

    /// <summary>Full daylight everywhere, for places without a level.</summary>
    [field: SharedByWorlds("Its values never change.")]
    public static ProbeGrid Open { get; } = new(default, 1, 2, 2, [0], [Vector2.One, Vector2.One, Vector2.One, Vector2.One]);

    /// <summary>Shares of sun and sky at a point, blended between the grid's. Points outside get the value at the edge.</summary>
    public (float Sun, float Sky) At(Vector3 point)
    {
        float x = Math.Clamp((point.X - corner.X) / spacing, 0, columns - 1.001f);
        float z = Math.Clamp((point.Z - corner.Y) / spacing, 0, rows - 1.001f);
        int floor = 0;
        for (int i = 1; i < heights.Length; i++)
        {
            if (MathF.Abs(heights[i] - point.Y) < MathF.Abs(heights[floor] - point.Y))
                floor = i;
        }

        int first = (((floor * rows) + (int)z) * columns) + (int)x;
        Vector2 near = Vector2.Lerp(values[first], values[first + 1], x - (int)x);
        Vector2 far = Vector2.Lerp(values[first + columns], values[first + columns + 1], x - (int)x);
        Vector2 light = Vector2.Lerp(near, far, z - (int)z);
        return (light.X, light.Y);
    }
}
