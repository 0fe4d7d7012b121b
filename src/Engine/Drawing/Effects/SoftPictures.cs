using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Small soft shapes that are quicker to work out than to load.</summary>
static class SoftPictures
{
    /// <summary>A round spot that fades out towards its edge.</summary>
    public static Texture Spot()
    {
        Texture spot = Make(32, 32, static at =>
        {
            float inside = 1 - Math.Min(1, at.Length());
            return inside * inside;
        });
        spot.IsShownLarge = true;
        return spot;
    }

    /// <summary>A line that fades out at its back end and its sides.</summary>
    public static Texture Streak() => Make(32, 8, static at => (1 - MathF.Abs(at.Y)) * (0.5f + (at.X / 2)));

    /// <param name="alphaAt">Opacity at a point whose coordinates go from −1 to 1.</param>
    static Texture Make(int width, int height, Func<Vector2, float> alphaAt)
    {
        var picture = new Picture(width, height);
        for (int i = 0; i < width * height; i++)
        {
            var at = new Vector2((((i % width) + 0.5f) / width * 2) - 1, (((i / width) + 0.5f) / height * 2) - 1);
            picture.Pixels.AsSpan(i * 4, 3).Fill(255);
            picture.Pixels[(i * 4) + 3] = (byte)(Math.Clamp(alphaAt(at), 0, 1) * 255);
        }

        return new Texture(picture);
    }
}
