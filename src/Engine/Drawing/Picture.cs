using System.Numerics;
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

    /// <summary>What two pictures of the same size have in common: of the same view, taken a part of a pixel aside, one with smoother edges.</summary>
    public static Picture Mean(Picture first, Picture second)
    {
        var mean = new Picture(first.Width, first.Height);
        ReadOnlySpan<Vector<byte>> a = MemoryMarshal.Cast<byte, Vector<byte>>(first.Pixels), b = MemoryMarshal.Cast<byte, Vector<byte>>(second.Pixels);
        Span<Vector<byte>> between = MemoryMarshal.Cast<byte, Vector<byte>>(mean.Pixels.AsSpan());
        for (int i = 0; i < between.Length; i++)
            between[i] = (a[i] & b[i]) + ((a[i] ^ b[i]) >>> 1);   // half of the sum, which may have no room in a byte
        for (int i = between.Length * Vector<byte>.Count; i < mean.Pixels.Length; i++)
            mean.Pixels[i] = (byte)((first.Pixels[i] + second.Pixels[i]) / 2);
        return mean;
    }
}
