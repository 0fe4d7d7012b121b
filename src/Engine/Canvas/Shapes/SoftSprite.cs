using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// A white picture without details that is shown large: a shade behind text, the dark edge of a view. It is drawn as a net of
/// triangles between whose corners the opacity changes evenly. Where the processor draws, that takes a third of the time of a
/// stretched picture, and nothing where it is clear.
/// </summary>
public sealed class SoftSprite : Sprite
{
    readonly ImmutableArray<float> opacity;

    /// <param name="picture">Only its opacity counts.</param>
    /// <param name="columns">Of the net. Between two of them nobody must see that the opacity changes along a straight line.</param>
    public SoftSprite(Picture picture, int columns, int rows)
    {
        NativeSize = new Vector2(picture.Width, picture.Height);
        Columns = columns;
        Rows = rows;
        opacity = [.. Enumerable.Range(0, (columns + 1) * (rows + 1)).Select(i =>
            Read(picture, (float)(i % (columns + 1)) / columns, (float)(i / (columns + 1)) / rows))];
    }

    public override Vector2 NativeSize { get; }

    public int Columns { get; }

    public int Rows { get; }

    /// <summary>At a corner of the net, counted from the upper left one. From 0 to 1.</summary>
    public float OpacityAt(int column, int row) => opacity[(row * (Columns + 1)) + column];

    internal override void Draw(Painter painter, Area area, Color color) => painter.Soft(this, area, color);

    /// <summary>Between four pixels, as the graphics card reads a texture.</summary>
    static float Read(Picture picture, float x, float y)
    {
        float column = Math.Clamp((x * picture.Width) - 0.5f, 0, picture.Width - 1);
        float row = Math.Clamp((y * picture.Height) - 0.5f, 0, picture.Height - 1);
        int left = (int)column, top = (int)row;
        int right = Math.Min(left + 1, picture.Width - 1), bottom = Math.Min(top + 1, picture.Height - 1);
        return float.Lerp(
            float.Lerp(At(left, top), At(right, top), column - left),
            float.Lerp(At(left, bottom), At(right, bottom), column - left),
            row - top);

        float At(int x, int y) => picture.Pixels[(((y * picture.Width) + x) * 4) + 3] / 255f;
    }
}
