using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Pixels in memory: four bytes each (red, green, blue, alpha), rows from the top.</summary>
public sealed partial class Picture
{
    public Picture(int width, int height, byte[]? pixels = null)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        pixels ??= new byte[width * height * 4];
        if (pixels.Length != width * height * 4)
            throw new ArgumentException($"{width} × {height} pixels take {width * height * 4} bytes, not {pixels.Length}.");
        Width = width;
        Height = height;
        Pixels = pixels;
    }

    public int Width { get; }

    public int Height { get; }

    public byte[] Pixels { get; }

    /// <summary>The smallest area beside which all is clear. What is filled up to an edge of the picture goes on beyond it: the radar shows more than its map.</summary>
    internal PixelArea FindFilled()
    {
        const uint opacity = 0xFF000000;
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(Pixels);
        int left = Width, right = 0, top = Height, bottom = 0;
        for (int y = 0; y < Height; y++)
        {
            ReadOnlySpan<uint> row = pixels.Slice(y * Width, Width);
            int first = 0, end = Width;
            while (first < Width && (row[first] & opacity) == 0)
                first++;
            if (first == Width)
                continue;
            while ((row[end - 1] & opacity) == 0)
                end--;
            (left, right) = (Math.Min(left, first), Math.Max(right, end));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }

        PixelArea all = PixelArea.Everything;
        return new PixelArea(
            left == 0 ? all.Left : left,
            top == 0 ? all.Top : top,
            right == Width ? all.Right : right,
            bottom == Height ? all.Bottom : bottom);
    }
}
