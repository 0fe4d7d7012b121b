/*
 * Copies several pictures into one new picture, row by row, either side by side or in a grid. The
 * first picture sets the measures, so an empty list throws.
 */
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
            // A row of the strip is longer than one of the picture, so each is copied by itself,
            // starting left pixels in.
            for (int y = 0; y < height; y++)
                picture.Pixels.AsSpan(y * picture.Width * 4, picture.Width * 4).CopyTo(strip.Pixels.AsSpan(((y * strip.Width) + left) * 4));
            left += picture.Width;
        }

        return strip;
    }

    /// <summary>Pictures of one size in rows. What is left of the last row stays empty.</summary>
    public static Picture Sheet(IReadOnlyList<Picture> pictures, int columns)
    {
        int width = pictures[0].Width, height = pictures[0].Height;
        // Rounded up, so that a last row that isn't full has room: 7 pictures in 3 columns take (7
        // + 2) / 3 = 3 rows.
        var sheet = new Picture(width * columns, height * ((pictures.Count + columns - 1) / columns));
        for (int i = 0; i < pictures.Count; i++)
        {
            // In 3 columns, picture 5 goes to column 2 of row 1.
            int left = i % columns * width, top = i / columns * height;
            for (int y = 0; y < height; y++)
                pictures[i].Pixels.AsSpan(y * width * 4, width * 4).CopyTo(sheet.Pixels.AsSpan((((top + y) * sheet.Width) + left) * 4));
        }

        return sheet;
    }
}
