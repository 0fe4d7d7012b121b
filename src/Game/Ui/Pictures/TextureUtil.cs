using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Makes textures out of what players upload.</summary>
public static class TextureUtil
{
    /// <summary>More than any avatar needs; a small file may unfold into far more.</summary>
    public const int MostPixels = 2048 * 2048;

    static readonly Logger Log = Logger.Create(typeof(TextureUtil));

    /// <summary>Decodes a PNG or JPEG file. Null for anything else, and for a picture that is too large; the log says why.</summary>
    public static Texture? LoadTexture(ReadOnlySpan<byte> bytes)
    {
        if (Picture.TryDecode(bytes, out Picture? picture, out string? problem, mostPixels: MostPixels))
            return new Texture(picture);
        Log.Warning($"A picture was refused: {problem}");
        return null;
    }

    /// <summary>Resizes a texture in place.</summary>
    public static void ScaleBilinear(Texture texture, int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        ArgumentOutOfRangeException.ThrowIfGreaterThan((long)width * height, MostPixels);
        texture.Replace(texture.Picture.Resized(width, height));
    }
}
