namespace Quorvane.Engine;

/// <summary>One page of the atlas: white pixels, each with its coverage as alpha. Shapes stand on shelves of equal height.</summary>
sealed class AtlasPage
{
    /// <summary>Where shapes begin, below the block of full pixels.</summary>
    public const int FirstRow = 5;

    readonly List<(int Y, int Height, int Used)> shelves = [];
    int usedHeight;

    public AtlasPage() => Clear();

    /// <summary>Two bytes a pixel: brightness and alpha.</summary>
    public byte[] Pixels { get; } = new byte[ShapeAtlas.PageWidth * ShapeAtlas.PageHeight * 2];

    /// <summary>The rows that changed since the page was last copied to graphics memory.</summary>
    public (int First, int End) ChangedRows { get; private set; }

    public void MarkCopied() => ChangedRows = (ShapeAtlas.PageHeight, 0);

    public void Clear()
    {
        shelves.Clear();
        for (int i = 0; i < Pixels.Length; i += 2)
        {
            Pixels[i] = 255;
            Pixels[i + 1] = 0;
        }

        // A block of full pixels in the corner serves everything that is filled with one colour.
        for (int y = 0; y < 4; y++)
        {
            for (int x = 0; x < 4; x++)
                Pixels[(((y * ShapeAtlas.PageWidth) + x) * 2) + 1] = 255;
        }

        usedHeight = FirstRow;
        ChangedRows = (0, ShapeAtlas.PageHeight);
    }

    public bool TryReserve(int width, int height, out int x, out int y)
    {
        // One empty pixel around each shape keeps neighbours out when a shape is drawn scaled.
        width++;
        height++;
        for (int i = 0; i < shelves.Count; i++)
        {
            var (shelfY, shelfHeight, used) = shelves[i];
            if (height > shelfHeight || height < shelfHeight * 0.7f || used + width > ShapeAtlas.PageWidth)
                continue;
            (x, y) = (used, shelfY);
            shelves[i] = (shelfY, shelfHeight, used + width);
            return true;
        }

        int rounded = (height + 3) & ~3;
        (x, y) = (1, usedHeight);
        if (usedHeight + rounded > ShapeAtlas.PageHeight || width >= ShapeAtlas.PageWidth)
            return false;
        shelves.Add((usedHeight, rounded, 1 + width));
        usedHeight += rounded;
        return true;
    }

    public void Write(Raster raster, int x, int y)
    {
        ReadOnlySpan<float> coverage = raster.Coverage;
        for (int row = 0; row < raster.Height; row++)
        {
            int to = ((((y + row) * ShapeAtlas.PageWidth) + x) * 2) + 1;
            for (int i = 0; i < raster.Width; i++, to += 2)
                Pixels[to] = (byte)((coverage[(row * raster.Width) + i] * 255) + 0.5f);
        }

        ChangedRows = (Math.Min(ChangedRows.First, y), Math.Max(ChangedRows.End, y + raster.Height));
    }
}
