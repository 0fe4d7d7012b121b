using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Many pictures in one, to be looked at side by side.</summary>
static class PictureSheet
{
    const int Gap = 4;

    /// <summary>Pictures of one size in rows, on white.</summary>
    /// <param name="crop">The same part of each: left, top, width, height. Null for all of it.</param>
    public static Picture LayOut(IReadOnlyList<Picture> pictures, int columns, int[]? crop = null)
    {
        var (left, top, width, height) = crop == null ? (0, 0, pictures[0].Width, pictures[0].Height) : (crop[0], crop[1], crop[2], crop[3]);
        int rows = (pictures.Count + columns - 1) / columns;
        var sheet = new Picture(((width + Gap) * columns) - Gap, ((height + Gap) * rows) - Gap);
        sheet.Pixels.AsSpan().Fill(255);
        for (int i = 0; i < pictures.Count; i++)
        {
            for (int y = 0; y < height; y++)
            {
                int to = (((i / columns * (height + Gap)) + y) * sheet.Width) + (i % columns * (width + Gap));
                pictures[i].Pixels.AsSpan((((top + y) * pictures[i].Width) + left) * 4, width * 4).CopyTo(sheet.Pixels.AsSpan(to * 4));
            }
        }

        return sheet;
    }
}
