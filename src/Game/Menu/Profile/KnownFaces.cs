using Quorvane.Engine;

namespace Quorvane.Zandrove.Profile;

/// <summary>Recognises the game's own faces among players' pictures, which have been made smaller and packed meanwhile.</summary>
static class KnownFaces
{
    const int Side = 8;

    /// <summary>Between the same face twice it is below 4, between two of them above 20. Of 255, for each colour of each part.</summary>
    const int MostDifference = 10;

    public static string PathOf(string face) => $"data/backend/avatars/{face}.png";

    /// <summary>On any thread.</summary>
    public static string? Find(byte[] file, IEnumerable<string> faces)
    {
        if (!Picture.TryDecode(file, out Picture? picture, out _, TextureUtil.MostPixels))
            return null;
        byte[] seen = picture.Resized(Side, Side).Pixels;
        return faces.FirstOrDefault(face => Difference(seen, Assets.Load<Picture>(PathOf(face)).Resized(Side, Side).Pixels) < MostDifference);
    }

    static double Difference(byte[] a, byte[] b) => a.Zip(b, static (x, y) => Math.Abs(x - y)).Average();
}
