using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A small soft shape that is quicker to work out than to load.</summary>
static class SoftPictures
{
    /// <summary>A round spot that fades out towards its edge.</summary>
    public static Texture Spot()
    {
        const int size = 32;
        var picture = new Picture(size, size);
        for (int i = 0; i < size * size; i++)
        {
            var at = new Vector2((((i % size) + 0.5f) / size * 2) - 1, (((i / size) + 0.5f) / size * 2) - 1);   // from −1 to 1
            float inside = 1 - Math.Min(1, at.Length());
            picture.Pixels.AsSpan(i * 4, 3).Fill(255);
            picture.Pixels[(i * 4) + 3] = (byte)(inside * inside * 255);
        }

        return new Texture(picture) { IsShownLarge = true };
    }
}
