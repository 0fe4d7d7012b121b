using Quorvane.Engine;

namespace Quorvane.Zandrove.Tests.Match.Level;

static class PictureDifferences
{
    /// <summary>Two pictures of the same view differ a little in a few pixels.</summary>
    const int Tolerance = 8;

    public static int Count(Picture a, Picture b)
    {
        int count = 0;
        for (int i = 0; i < a.Pixels.Length; i += 4)
            count += Math.Abs(a.Pixels[i] - b.Pixels[i]) > Tolerance ? 1 : 0;
        return count;
    }
}
