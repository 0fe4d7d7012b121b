using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Turns the elements of a canvas into triangles. Upright things are put on whole pixels, so that edges and letters are
/// sharp. Graphics draw in their own canvas units, measured from their pivot.
/// </summary>
public sealed partial class Painter
{
    readonly Raster raster = new();
    DrawList list = new();
    State state;
    float canvasScale = 1;
    PixelArea screen;

    internal ShapeAtlas Atlas { get; } = new();

    /// <summary>Pixels in one canvas unit, here.</summary>
    internal float Scale { get; private set; } = 1;

    /// <summary>True while nothing is turned or mirrored: then pixels and units have the same axes.</summary>
    internal bool IsUpright { get; private set; } = true;

    /// <summary>Starts over with an empty atlas if it was full. True means that everything must be painted again.</summary>
    internal bool BeginFrame()
    {
        if (!Atlas.IsFull)
            return false;
        Atlas.Clear();
        return true;
    }

    internal void Paint(Canvas canvas)
    {
        list = canvas.Picture;
        canvasScale = canvas.PixelsPerUnit;
        screen = PixelArea.OfScreen(canvas.World.Drawing);
        list.Clear(screen);
        var toPixels = new Matrix3x2(canvasScale, 0, 0, -canvasScale, 0, canvas.World.Drawing.Height);
        Visit(canvas.Owner, new State { Corner = toPixels, Alpha = 1, Clip = PixelArea.Everything });
    }

    /// <summary>Fills an area with one colour.</summary>
    public void Fill(Area area, Color color)
    {
        if (!TryColor(color, out Color shown))
            return;
        OuterQuad(ToPixels(area), new PixelArea(2, 2, 2, 2), PictureSource.Atlas(0), shown);
    }

    public void Draw(Sprite sprite, Area area, Color color)
    {
        if (TryColor(color, out Color shown))
            sprite.Draw(this, area, shown);
    }

    /// <summary>A texture, stretched over an area.</summary>
    public void Picture(Texture texture, Area area, Area part, Color color)
    {
        if (!TryColor(color, out Color shown))
            return;
        var from = new PixelArea(
            part.X * texture.Width, (1 - part.Top) * texture.Height, part.Right * texture.Width, (1 - part.Y) * texture.Height);
        OuterQuad(ToPixels(area), from, new PictureSource(texture, 0, texture.Width, texture.Height), shown);
    }

    /// <summary>Nine parts: corners that keep their size, edges and a middle that are stretched.</summary>
    internal void Sliced(Area area, PictureSource source, PixelArea from, Edges border, float borderScale, Color color)
    {
        PixelArea to = ToPixels(area);
        if (border == default)
        {
            Quad(to, from, source, color);
            return;
        }

        // A border that doesn't fit shrinks with its corners' shape kept.
        float fit = MathF.Min(1, MathF.Min(to.Width / (border.Width * borderScale), to.Height / (border.Height * borderScale)));
        borderScale *= fit;
        Span<float> toX = [to.Left, Snap(to.Left + (border.Left * borderScale)), Snap(to.Right - (border.Right * borderScale)), to.Right];
        Span<float> toY = [to.Top, Snap(to.Top + (border.Top * borderScale)), Snap(to.Bottom - (border.Bottom * borderScale)), to.Bottom];
        Span<float> fromX = [from.Left, from.Left + border.Left, from.Right - border.Right, from.Right];
        Span<float> fromY = [from.Top, from.Top + border.Top, from.Bottom - border.Bottom, from.Bottom];
        for (int y = 0; y < 3; y++)
        {
            for (int x = 0; x < 3; x++)
            {
                Quad(
                    new PixelArea(toX[x], toY[y], toX[x + 1], toY[y + 1]),
                    new PixelArea(fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]),
                    source,
                    color);
            }
        }
    }

    /// <summary>Shows only a part of what is drawn until <see cref="EndCut"/>: the side to which the direction points.</summary>
    internal void Cut(Vector2 point, Vector2 direction, bool isSmooth = true)
    {
        Vector2 at = ToLocalPixel(point);
        Vector2 way = Vector2.Normalize(ToLocalPixel(point + direction) - at);
        cuts[cutCount++] = new CutLine(way, -Vector2.Dot(way, at), isSmooth ? EdgeHalf : 0);
    }

    internal void EndCut() => cutCount = 0;

    internal PixelArea Clip
    {
        get => state.Clip;
        set => state.Clip = value;
    }

    /// <summary>Draws nothing outside of an area until <see cref="Clip"/> gets its old value back, which this returns.</summary>
    internal PixelArea ClipTo(Area area)
    {
        PixelArea before = state.Clip;
        state.Clip = before.Cut(IsUpright ? ToPixels(area) : BoundsOnScreen(area));
        return before;
    }

    /// <summary>False when a strip between two heights lies outside of every mask. Saves the work for long scrolled texts.</summary>
    internal bool IsSeen(float top, float bottom) => !IsUpright ||
        (state.Pivot.M32 - (top * Scale) < state.Clip.Bottom && state.Pivot.M32 - (bottom * Scale) > state.Clip.Top);

    void Visit(SceneObject item, State before)
    {
        if (!item.Active || item.IsDestroyed)
            return;
        State inside = before;
        if (item.Rectangle is { } rectangle)
        {
            rectangle.Resolve();
            Matrix3x2 pivot = rectangle.PivotToParent * before.Corner;
            state = before with { Pivot = pivot };
            SetScale(pivot);
            PaintComponents(item);
            inside = state;
            inside.Corner = Matrix3x2.CreateTranslation(-rectangle.Pivot * rectangle.Size) * pivot;
        }

        foreach (SceneObject child in item.Children)
            Visit(child, inside);
    }

    void PaintComponents(SceneObject item)
    {
        foreach (Component component in item.Components)
        {
            if (component is CanvasGroup { Enabled: true } group)
                state.Alpha = group.AlphaBelow(state.Alpha);
        }

        IMask? mask = null;
        foreach (Component component in item.Components)
        {
            if (component is not CanvasElement { Enabled: true, IsDestroyed: false } element)
                continue;
            if (element is Graphic graphic && state.Alpha > 0)
                Paint(graphic);
            if (element is IMask found)
                mask = found;
        }

        if (mask != null)
            Apply(mask, item.Rectangle!.Area);
    }

    /// <summary>One graphic that fails leaves a gap, not an empty screen.</summary>
    void Paint(Graphic graphic)
    {
        PixelArea clip = state.Clip;
        try
        {
            graphic.Paint(this);
        }
        catch (Exception e)
        {
            graphic.Report(nameof(Graphic.Paint), e);
            state.Clip = clip;
            cutCount = 0;
        }
    }

    void Apply(IMask mask, Area area)
    {
        PixelArea pixels = IsUpright ? ToPixels(area) : BoundsOnScreen(area);
        state.Clip = state.Clip.Cut(pixels);
        float radius = MathF.Min(mask.Radius * Scale, MathF.Min(pixels.Width, pixels.Height) / 2);
        if (radius > 0)
        {
            state.Mask = new RoundMask(
                (pixels.Left + pixels.Right) / 2, (pixels.Top + pixels.Bottom) / 2, pixels.Width / 2, pixels.Height / 2, radius);
        }
    }

    PixelArea BoundsOnScreen(Area area)
    {
        Vector2 a = Vector2.Transform(new Vector2(area.X, area.Y), state.Pivot);
        Vector2 b = Vector2.Transform(new Vector2(area.Right, area.Y), state.Pivot);
        Vector2 c = Vector2.Transform(new Vector2(area.X, area.Top), state.Pivot);
        Vector2 d = Vector2.Transform(new Vector2(area.Right, area.Top), state.Pivot);
        Vector2 least = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        Vector2 greatest = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new PixelArea(least.X, least.Y, greatest.X, greatest.Y);
    }

    bool TryColor(Color color, out Color shown)
    {
        shown = color.Faded(state.Alpha);
        return shown.A > 0 && !state.Clip.IsEmpty;
    }

    void SetScale(in Matrix3x2 pivot)
    {
        IsUpright = pivot.M12 == 0 && pivot.M21 == 0 && pivot.M11 > 0 && pivot.M22 < 0 && MathF.Abs(pivot.M11 + pivot.M22) < 0.001f * pivot.M11;
        Scale = IsUpright ? pivot.M11 : MathF.Sqrt(MathF.Abs(pivot.GetDeterminant()));
        if (!IsUpright && Scale > 0)
            turn = Matrix3x2.CreateScale(1 / Scale, -1 / Scale) * pivot;
    }

    /// <summary>
    /// The area in pixels. Where the element is turned these are pixels along its own axes, which <see cref="turn"/>
    /// brings to the screen at the end.
    /// </summary>
    PixelArea ToPixels(Area area)
    {
        if (!IsUpright)
            return new PixelArea(area.X * Scale, -area.Top * Scale, area.Right * Scale, -area.Y * Scale);
        float left = Snap((area.X * Scale) + state.Pivot.M31);
        float right = Snap((area.Right * Scale) + state.Pivot.M31);
        float top = Snap(state.Pivot.M32 - (area.Top * Scale));
        float bottom = Snap(state.Pivot.M32 - (area.Y * Scale));

        // A thin line may fall between two pixels; it still fills one.
        if (right == left && area.Width > 0)
            right++;
        if (bottom == top && area.Height > 0)
            bottom++;
        return new PixelArea(left, top, right, bottom);
    }

    Vector2 ToLocalPixel(Vector2 point) => IsUpright
        ? new Vector2((point.X * Scale) + state.Pivot.M31, state.Pivot.M32 - (point.Y * Scale))
        : new Vector2(point.X * Scale, -point.Y * Scale);

    float Snap(float pixel) => IsUpright ? MathF.Floor(pixel + 0.5f) : pixel;

    /// <summary>What holds for an element and all below it.</summary>
    struct State
    {
        /// <summary>From the lower left corner of the rectangle to pixels, y down.</summary>
        public Matrix3x2 Corner;

        /// <summary>From its pivot.</summary>
        public Matrix3x2 Pivot;

        public float Alpha;
        public PixelArea Clip;
        public RoundMask Mask;
    }
}
