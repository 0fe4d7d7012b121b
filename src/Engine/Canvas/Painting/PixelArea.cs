namespace Quorvane.Engine;

/// <summary>A rectangle in pixels, y down.</summary>
readonly record struct PixelArea(float Left, float Top, float Right, float Bottom)
{
    public static PixelArea Everything => new(-1e9f, -1e9f, 1e9f, 1e9f);

    /// <summary>In shares of something.</summary>
    public static PixelArea Whole => new(0, 0, 1, 1);

    public static PixelArea OfScreen(WorldDrawing drawing) => new(0, 0, drawing.Width, drawing.Height);

    public float Width => Right - Left;

    public float Height => Bottom - Top;

    public bool IsEmpty => Right <= Left || Bottom <= Top;

    public PixelArea Grown(float by) => new(Left - by, Top - by, Right + by, Bottom + by);

    public PixelArea Cut(in PixelArea by) =>
        new(MathF.Max(Left, by.Left), MathF.Max(Top, by.Top), MathF.Min(Right, by.Right), MathF.Min(Bottom, by.Bottom));
}

/// <summary>A texture, or a page of the atlas, with its size in pixels.</summary>
readonly record struct PictureSource(Texture? Texture, int Page, float Width, float Height)
{
    /// <summary>No texture at all, for large areas of one colour: cheaper where the processor draws.</summary>
    public const int Solid = -1;

    /// <summary>Nothing shines through: it is one colour without a texture, or what a camera saw.</summary>
    public const int Opaque = -2;

    public static PictureSource Atlas(int page) => new(null, page, ShapeAtlas.PageWidth, ShapeAtlas.PageHeight);
}
