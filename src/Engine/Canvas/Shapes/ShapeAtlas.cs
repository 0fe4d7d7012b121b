namespace Quorvane.Engine;

/// <summary>Names a rasterised shape: what it is of, and two numbers for its size and variant.</summary>
readonly record struct ShapeKey(object Source, int Variant, int Size);

/// <summary>Where a shape lies in the atlas, in pixels, and how far its upper left corner is from its origin.</summary>
readonly record struct ShapePlace(int Page, int X, int Y, int Width, int Height, int OffsetX, int OffsetY);

/// <summary>
/// Letters, icons and corners, rasterised when they are first needed, at the very size at which they are shown. Many
/// share one page, so that a whole screen is drawn in few calls.
/// </summary>
sealed class ShapeAtlas
{
    public const int PageWidth = 2048;
    public const int PageHeight = 1024;
    const int MostPages = 4;

    readonly Dictionary<ShapeKey, ShapePlace> places = [];
    readonly List<AtlasPage> pages = [];

    public IReadOnlyList<AtlasPage> Pages => pages;

    /// <summary>True when no page has room left: the next frame starts with an empty atlas.</summary>
    public bool IsFull { get; private set; }

    public bool TryFind(in ShapeKey key, out ShapePlace place) => places.TryGetValue(key, out place);

    /// <summary>Keeps the coverage that was just rasterised.</summary>
    public ShapePlace Add(in ShapeKey key, Raster raster, int offsetX, int offsetY)
    {
        int page = 0;
        int x = 0, y = 0;
        while (page < pages.Count && !pages[page].TryReserve(raster.Width, raster.Height, out x, out y))
            page++;
        if (page == pages.Count)
        {
            if (raster.Width >= PageWidth || raster.Height >= PageHeight - AtlasPage.FirstRow)
                throw new ArgumentException($"A shape of {raster.Width} × {raster.Height} pixels doesn't fit into the atlas.");
            if (pages.Count == MostPages)
            {
                IsFull = true;
                return default;
            }

            pages.Add(new AtlasPage());
            pages[page].TryReserve(raster.Width, raster.Height, out x, out y);
        }

        pages[page].Write(raster, x, y);
        var place = new ShapePlace(page, x, y, raster.Width, raster.Height, offsetX, offsetY);
        places.Add(key, place);
        return place;
    }

    public void Clear()
    {
        places.Clear();
        foreach (AtlasPage page in pages)
            page.Clear();
        IsFull = false;
    }
}
