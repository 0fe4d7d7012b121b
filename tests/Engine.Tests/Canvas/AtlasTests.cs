/*
 * Tests the atlas in which the painter keeps the drawn forms of letters and shapes. One test
 * floods it with text sizes from a second canvas and checks that the letters of the first canvas
 * keep their pixels. The other paints shapes far larger than a page. Both work through
 * Canvases.Paint and read the result from the canvas's Picture, whose vertices say which part of
 * which page is shown.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

public sealed class AtlasTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    public void Dispose() => canvas.Dispose();

    /// <summary>Sizes that change all the time fill the atlas. What stands still must go on showing its own letters.</summary>
    [Fact]
    public void Letters_survive_an_atlas_that_starts_over()
    {
        // The changing text has its own canvas, so the picture of the fixture's canvas holds
        // nothing but the still letters.
        var other = new SceneObject("Other").Add(new Canvas { ReferenceSize = new Vector2(1000, 500) });
        canvas.Add("Still", Rectangle.Fill()).Add(new Text("Still here", new TextStyle(20)));
        Text changing = canvas.Add("Changing", Rectangle.Fill(), other.Owner).Add(new Text("0123456789abcdefgh"));
        CanvasSet canvases = canvas.World.Canvases;
        canvases.Paint();
        int[] before = Coverage();
        int emptied = 0;
        // 130 sizes of 18 different characters each, from 30 to 417, need far more room than the
        // letters at rest.
        for (int size = 30; size < 420; size += 3)
        {
            changing.Style = new TextStyle(size);
            // Has to be read before Paint, which starts a full atlas over.
            bool wasFull = canvases.Painter.Atlas.IsFull;
            canvases.Paint();
            emptied += wasFull ? 1 : 0;
            Assert.Equal(before, Coverage());
        }

        // At least one restart, or nothing was tested; and clearly fewer than the 130 paints, or
        // the atlas would keep hardly anything.
        Assert.InRange(emptied, 1, 100);

        // How much is covered by each letter of the still text.
        int[] Coverage()
        {
            // Six vertices make one letter, two triangles, and numbers 0 and 2 are opposite
            // corners. Their U and V times the page size give the pixels. A letter may move to
            // another spot when the atlas starts over, so the sums are compared and not the
            // places.
            CanvasVertex[] vertices = canvas.Canvas.Picture.Vertices.ToArray();
            AtlasPage page = canvases.Painter.Atlas.Pages[canvas.Canvas.Picture.Calls[0].Page];
            return [.. vertices.Chunk(6).Select(letter =>
            {
                int sum = 0;
                for (int y = (int)MathF.Round(letter[0].V * ShapeAtlas.PageHeight); y < (int)MathF.Round(letter[2].V * ShapeAtlas.PageHeight); y++)
                {
                    // A pixel has two bytes, and the second one is added up.
                    for (int x = (int)MathF.Round(letter[0].U * ShapeAtlas.PageWidth); x < (int)MathF.Round(letter[2].U * ShapeAtlas.PageWidth); x++)
                        sum += page.Pixels[(((y * ShapeAtlas.PageWidth) + x) * 2) + 1];
                }

                return sum;
            })];
        }
    }

    [Fact]
    public void Shapes_larger_than_the_atlas_are_drawn_enlarged()
    {
        // Drawing and reference size are the same, so one unit stays one pixel and the shapes
        // really are asked for at this size.
        canvas.World.Drawing.Resize(7680, 4320);
        canvas.Canvas.ReferenceSize = new Vector2(7680, 4320);
        canvas.Add("Scope", Rectangle.Fill()).Add(new Image { Sprite = new RoundedShape(10000, outline: 8) });
        canvas.Add("Icon", Rectangle.Fill()).Add(new Image { Sprite = new Icon("M2 2L22 22", 2) });
        canvas.Add("Letter", Rectangle.Fill()).Add(new Text("O", new TextStyle(4000)));
        canvas.World.Canvases.Paint();
        Assert.False(canvas.World.Canvases.Painter.Atlas.IsFull);
        // However small a shape is kept in the atlas, what is drawn must still reach the full
        // height of the canvas.
        Assert.Equal(4320, canvas.Canvas.Picture.Vertices.ToArray().Max(v => v.Y));
    }
}
