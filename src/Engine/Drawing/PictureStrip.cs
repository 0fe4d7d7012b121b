namespace Quorvane.Engine;

public static class PictureStrip
{
    /// <summary>Pictures of one height side by side, in order.</summary>
    public static Picture Join(IReadOnlyList<Picture> pictures)
    {
        int height = pictures[0].Height;
        var strip = new Picture(pictures.Sum(p => p.Width), height);
        int left = 0;
        foreach (Picture picture in pictures)
        {
            for (int y = 0; y < height; y++)
                picture.Pixels.AsSpan(y * picture.Width * 4, picture.Width * 4).CopyTo(strip.Pixels.AsSpan(((y * strip.Width) + left) * 4));
            left += picture.Width;
        }

        return strip;
    }
}
