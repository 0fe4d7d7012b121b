/*
 * What the painter puts out is checked without a graphics card. Compare paints the canvas once and
 * works out for each pixel of a square how much of it the shape should cover. ShownAt then adds up
 * what the painted triangles contribute there, using TryFind for the hit, MaskAt for the mask and
 * AtlasAt for the stored shape. A gap between parts makes the sum too small and an overlap makes
 * it too large. The two tests of pictures look at the corners of the triangles instead.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

/// <summary>Shapes are drawn in parts, so that nobody fills pixels in vain. Together they must show each pixel once.</summary>
public sealed class ShapePartTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    public void Dispose() => canvas.Dispose();

    /// <summary>
    /// The cases are a circle (radius half the size), a pill, small corners, turned pictures, and a
    /// size that is no whole number of pixels.
    /// </summary>
    [Theory]
    [InlineData(184, 184, 92, 0)]
    [InlineData(301, 60, 30, 0)]
    [InlineData(240, 130, 8, 0)]
    [InlineData(32, 32, 4, 0)]
    [InlineData(184, 184, 92, 30)]
    [InlineData(240.4f, 131.3f, 41.7f, 200)]
    public void A_mask_shows_each_pixel_once(float width, float height, float radius, float turn)
    {
        SceneObject shape = canvas.Add("Shape", Rectangle.At(Corner.TopLeft, 10, 10, width, height));
        shape.Add(new Mask { Radius = radius });
        // The picture is far larger than the shape and shares its centre, so it covers the shape
        // at any turn and only the mask decides what is seen.
        SceneObject picture = canvas.Add("Picture", Rectangle.At(Corner.Center, 0, 0, 900, 900), shape);
        picture.Rectangle!.Rotation = turn;
        picture.Add(new Image { Color = new Color(255, 0, 0, 128) });
        // Coverage runs from 1 at half a pixel inside the edge over 0.5 on it to 0 at half a pixel
        // outside.
        Compare(new Vector2(width, height), distance => Math.Clamp(0.5f - distance, 0, 1), radius, 0.001f);
    }

    [Theory]
    [InlineData(184, 92, 3)]
    [InlineData(70, 35, 2)]
    [InlineData(90, 26, 9)]
    public void A_line_around_a_round_shape_has_no_gaps(float size, float radius, float line)
    {
        canvas.Add("Shape", Rectangle.At(Corner.TopLeft, 10, 10, size, size)).Add(new Image { Sprite = new RoundedShape(radius, line) });
        // The line lies inside the edge: the full shape minus the same shape moved inwards by the
        // line's width. With a line of 3, a pixel at distance -1.5 gets 1 - 0 = 1, and one at -3.5
        // gets 1 - 1 = 0.
        Compare(new Vector2(size), distance => Math.Clamp(0.5f - distance, 0, 1) - Math.Clamp(0.5f - distance - line, 0, 1), radius, 0.01f);
    }

    [Fact]
    public void A_full_picture_goes_on_beyond_its_edges()
    {
        // Two by two pixels at four bytes each make 16 bytes; all are 255, so no edge of this
        // picture is clear.
        var full = new Picture(2, 2, [.. Enumerable.Repeat((byte)255, 16)]);
        var map = new Texture(full, () => full);
        map.ForgetPixels();
        // The part starts one picture width before the picture and is three wide, so most of it
        // lies beyond the edges. The corners must nevertheless span the whole shape, from 10 to
        // 310.
        canvas.Add("Shape", Rectangle.At(Corner.TopLeft, 10, 10, 300, 300)).Add(new RawImage { Texture = map, Part = new Area(-1, -1, 3, 3) });
        using (canvas.World.Enter())
        {
            // PreparePixels may need several frames; it is asked again after each step until it
            // says that the pixels are there.
            while (!map.PreparePixels())
                canvas.Step();
        }

        canvas.World.Canvases.Paint();
        Assert.Equal(10, canvas.Canvas.Picture.Vertices.ToArray().Min(static v => v.X));
        Assert.Equal(310, canvas.Canvas.Picture.Vertices.ToArray().Max(static v => v.X));
    }

    [Fact]
    public void Clear_edges_of_a_picture_are_left_out_and_the_rest_stays_in_place()
    {
        Texture cone = Assets.Load<PictureSprite>("pictures/interface/view_cone.png").Texture;   // a third of it is filled, above the middle
        canvas.Add("Shape", Rectangle.At(Corner.TopLeft, 10, 10, 301, 201)).Add(new Image { Sprite = new PictureSprite(cone) });
        using (canvas.World.Enter())
        {
            while (!cone.PreparePixels())
                canvas.Step();
        }

        canvas.World.Canvases.Paint();
        // Corners 0 and 2 lie opposite one another, so their differences give the width and height
        // of what is drawn.
        CanvasVertex first = canvas.Canvas.Picture.Vertices[0], last = canvas.Canvas.Picture.Vertices[2];
        // Less than half of the full area may be drawn, which shows that clear edges were cut off.
        Assert.True((last.X - first.X) * (last.Y - first.Y) < 301 * 201 / 2);
        foreach (CanvasVertex corner in canvas.Canvas.Picture.Vertices)
        {
            // A cut corner has to keep the place in the picture that belongs to its position, or
            // the picture would be stretched. A corner at 160.5 needs a U of (160.5 - 10) / 301 =
            // 0.5.
            Assert.Equal((corner.X - 10) / 301, corner.U, 0.001f);
            Assert.Equal((corner.Y - 10) / 201, corner.V, 0.001f);
        }
    }

    /// <param name="size">Of the shape that lies 10 pixels from the upper left corner.</param>
    /// <param name="wanted">How much of a pixel is covered, so far outside of the shape.</param>
    /// <param name="radius">Of its corners.</param>
    /// <param name="tolerance">Shapes are kept as bytes.</param>
    void Compare(Vector2 size, Func<float, float> wanted, float radius, float tolerance)
    {
        canvas.Add("Elsewhere", Rectangle.At(Corner.BottomRight, 0, 0, 20, 20)).Add(new Image { Sprite = RoundedShape.Pill });   // masks need a page of shapes
        canvas.World.Canvases.Paint();
        // Edges are expected on whole pixels. A width of 240.4 ends at floor(250.9) = 250, so the
        // shape is 240 wide; a width of 184 ends at floor(194.5) = 194 and keeps its size.
        Vector2 least = new(10), greatest = new(MathF.Floor(10.5f + size.X), MathF.Floor(10.5f + size.Y));
        Vector2 half = (greatest - least) / 2;
        // The widest shape ends at 311, so 330 leaves a margin in which nothing may show. The
        // helper shape must stay out of this square, as ShownAt counts each draw call.
        for (int y = 0; y < 330; y++)
        {
            for (int x = 0; x < 330; x++)
            {
                var pixel = new Vector2(x + 0.5f, y + 0.5f);
                Vector2 beyond = Vector2.Abs(pixel - ((least + greatest) / 2)) - half + new Vector2(radius);
                // Signed distance to the rounded edge, negative inside. For 240 by 130 with a
                // radius of 8, the middle of the right edge has beyond = (8, -57) and gives 8 + 0
                // - 8 = 0. The centre has (-112, -57) and gives 0 - 57 - 8 = -65, the way to the
                // nearest edge.
                float distance = Vector2.Max(beyond, default).Length() + MathF.Min(MathF.Max(beyond.X, beyond.Y), 0) - radius;
                float shown = ShownAt(pixel);
                Assert.True(MathF.Abs(shown - wanted(distance)) <= tolerance, $"{shown} instead of {wanted(distance)} at {pixel}");
            }
        }
    }

    /// <summary>The sum of all triangles there: of two that lie on one another, both count.</summary>
    float ShownAt(Vector2 pixel)
    {
        float sum = 0;
        foreach (DrawCall call in canvas.Canvas.Picture.Calls)
        {
            ReadOnlySpan<CanvasVertex> corners = canvas.Canvas.Picture.Vertices.Slice(call.First, call.Count);
            for (int i = 0; i < corners.Length; i += 3)
            {
                if (TryFind(pixel, corners[i], corners[i + 1], corners[i + 2], out Vector2 place))
                    sum += MaskAt(call.Mask, pixel) * (call.Page < 0 ? 1 : AtlasAt(call.Page, place));
            }
        }

        return sum;
    }

    static float MaskAt(in RoundMask mask, Vector2 pixel)
    {
        // A default mask stands for none. Without this case its size of zero would hide nearly
        // everything.
        if (mask == default)
            return 1;
        Vector2 beyond = Vector2.Abs(pixel - new Vector2(mask.CenterX, mask.CenterY)) - new Vector2(mask.HalfWidth, mask.HalfHeight) + new Vector2(mask.Radius);
        // The same distance as in Compare, turned into coverage, but taken from the numbers that
        // the painter put into the draw call.
        return Math.Clamp(0.5f - Vector2.Max(beyond, default).Length() - MathF.Min(MathF.Max(beyond.X, beyond.Y), 0) + mask.Radius, 0, 1);
    }

    float AtlasAt(int page, Vector2 place)
    {
        // The pixel that holds the place is read as it is, without blending in its neighbours.
        int x = (int)(place.X * ShapeAtlas.PageWidth), y = (int)(place.Y * ShapeAtlas.PageHeight);
        // Each pixel takes two bytes, and the second one is the coverage, from 0 to 255.
        return canvas.World.Canvases.Painter.Atlas.Pages[page].Pixels[(((y * ShapeAtlas.PageWidth) + x) * 2) + 1] / 255f;
    }

    /// <summary>As a graphics card decides it: of two triangles that share a side, one gets the pixels on it.</summary>
    static bool TryFind(Vector2 pixel, in CanvasVertex a, in CanvasVertex b, in CanvasVertex c, out Vector2 place)
    {
        double ab = Side(a, b, pixel), bc = Side(b, c, pixel), ca = Side(c, a, pixel), all = ab + bc + ca;
        // Each corner weighs as much as the side opposite to it: bc for a, ca for b, ab for c. A
        // triangle without area divides by zero, which yields no usable place but does no harm,
        // since the method then returns false.
        place = new Vector2((float)(((bc * a.U) + (ca * b.U) + (ab * c.U)) / all), (float)(((bc * a.V) + (ca * b.V) + (ab * c.V)) / all));
        // The sign of the sum tells which way round the triangle runs. For the other direction the
        // sides are reversed and negated, so that IsInside sees them as it expects.
        return all > 0
            ? IsInside(ab, a, b) && IsInside(bc, b, c) && IsInside(ca, c, a)
            : all < 0 && IsInside(-ab, b, a) && IsInside(-bc, c, b) && IsInside(-ca, a, c);
    }

    /// <summary>
    /// Positive on one side of the line, negative on the other and zero on it. Doubles keep the
    /// products of floats from being rounded, which the test for exactly zero depends on.
    /// </summary>
    static double Side(in CanvasVertex from, in CanvasVertex to, Vector2 pixel) =>
        (((double)to.X - from.X) * ((double)pixel.Y - from.Y)) - (((double)to.Y - from.Y) * ((double)pixel.X - from.X));

    /// <summary>
    /// Two neighbours of the same winding run along their common side in opposite directions, so
    /// the condition holds for just one of them. With Y growing downwards, left and top sides own
    /// their pixels.
    /// </summary>
    static bool IsInside(double side, in CanvasVertex from, in CanvasVertex to) =>
        side > 0 || (side == 0 && (to.Y < from.Y || (to.Y == from.Y && to.X > from.X)));
}
