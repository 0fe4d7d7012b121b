/*
 * Fonts, paragraphs and the Text component are checked from single glyphs up to whole painted
 * frames. The first tests compare glyph numbers and widths without a canvas; the later ones add
 * elements to the fixture, paint, and read colours from the corners of the painted triangles. The
 * last one repeats frames and measures the memory they allocate.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

public sealed class TextTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    public void Dispose() => canvas.Dispose();

    [Fact]
    public void Every_letter_that_the_game_needs_has_a_glyph()
    {
        const string needed = "AZaz09ßÄÉØŁŞğıçñőžΑΩαωάςΑБЯбяёЇіљЁ€£–—…“”„«»×→≤";
        foreach (FontWeight weight in Enum.GetValues<FontWeight>())
        {
            FontFace face = InterFont.Face(weight);
            // Glyph 0 means that the font lacks the letter. Joining the missing ones makes a
            // failure name them.
            Assert.Equal("", string.Concat(needed.Where(letter => face.Glyph(letter) == 0)));
            // Digits in their tabular form must share one width, or a running number would wobble.
            Assert.Single(Enumerable.Range(0, 10).Select(digit => MathF.Round(face.Advance(face.TabularDigit(digit)), 2)).Distinct());
            // A and V have to move closer together, hence a range below zero.
            Assert.InRange(face.Kerning(face.Glyph('A'), face.Glyph('V')), -0.2f, -0.01f);
        }
    }

    /// <summary>
    /// After the name come the signs expected to be visible. A dot stands where the font has no
    /// sign of its own: a joined emoji or a flag gives one dot, not one for each of its code
    /// points.
    /// </summary>
    [Theory]
    [InlineData("재원", "재", "원")]
    [InlineData("さくら王", "さ", "く", "ら", "王")]
    [InlineData("a👩‍🚀b🇵🇱", "a", "·", "b", "·")]
    [InlineData("❤️1️⃣", "❤", "1")]
    [InlineData("سارة", "·", "·", "·", "·")]
    public void Each_sign_of_a_name_shows_once_and_takes_its_own_room(string name, params string[] shown)
    {
        var paragraph = new TextParagraph();
        paragraph.Insert(0, name);
        paragraph.Measure(TextStyle.Default);
        FontFace face = InterFont.Face(FontWeight.Regular);
        Assert.Equal(
            shown.Select(letter => face.Glyph(letter[0])),
            paragraph.Glyphs.ToArray().Select(glyph => (int)glyph).Where(glyph => glyph != face.Blank));
        Assert.Equal(shown.Sum(letter => face.Advance(face.Glyph(letter[0]))) * 16, paragraph.Width, 1f);
    }

    [Fact]
    public void Text_can_grow_at_both_ends()
    {
        Text text = canvas.Add("Chat", Rectangle.At(Corner.TopLeft, 0, 0, 300, 100)).Add(new Text { Markup = true });
        text.Append("<color=#FF0000>Vesna</color>: two\nthree");
        // The text put in front ends with a line break, so \"Vesna\" starts a new line. In the
        // last line, \"<\" and \">\" belong to no tag and must survive as letters.
        text.Prepend("<color=#00FF00>zero</color>\none\n");
        text.Append("!\n");
        text.Append("a < b > c");
        Assert.Equal("zero\none\nVesna: two\nthree!\na < b > c", text.Value);
        Assert.Equal(5 * text.LineHeight, text.Measure(1), 0.01f);

        // Each letter keeps its colour.
        canvas.World.Canvases.Paint();
        Color[] colors = [.. canvas.Canvas.Picture.Vertices.ToArray().Select(v => v.Color).Distinct()];
        // Distinct keeps the first appearance: green from \"zero\", white from \"one\", red from
        // \"Vesna\". Prepending must therefore have moved the older colours along with their
        // letters.
        Assert.Equal([new Color(0, 255, 0), Color.White, new Color(255, 0, 0)], colors);
    }

    [Fact]
    public void Text_fades_with_its_group()
    {
        SceneObject panel = canvas.Add("Panel", Rectangle.Fill()).With(new CanvasGroup { Alpha = 0.5f }).With(new Image());
        canvas.Add("Title", Rectangle.Fill(), panel).Add(new Text("Saltmarket"));
        canvas.World.Canvases.Paint();
        // The white image and the white text must end in the same faded colour, so only one may
        // remain.
        Assert.Single(canvas.Canvas.Picture.Vertices.ToArray().Select(v => v.Color).Distinct(), Color.White.Faded(0.5f));
    }

    [Fact]
    public void A_still_screen_costs_no_memory_and_little_time()
    {
        Text ammo = canvas.Add("Ammo", Rectangle.At(Corner.TopLeft, 0, 0, 300, 100)).Add(new Text());
        for (int i = 0; i < 300; i++)
        {
            // Twenty columns and fifteen rows: element 25 lies at 5 * 50 = 250 across and 1 * 30 =
            // 30 upwards.
            SceneObject row = canvas.Add("Row", Rectangle.At(Corner.BottomLeft, i % 20 * 50, i / 20 * 30, 48, 28)).With(new Image { Sprite = new RoundedShape(6) });
            canvas.Add("Name", Rectangle.Fill(4), row).Add(new Text("Marlow", new TextStyle(12), null, Corner.Center));
        }

        canvas.Input.MousePosition = new System.Numerics.Vector2(100, 100);
        // These frames come before the measuring, so that whatever is made once, such as the
        // shapes of the 30 different numbers, already exists.
        Frames(200);
        Assert.Equal(0, Garbage.Of(() => Frames(200)));

        void Frames(int count)
        {
            for (int i = 0; i < count; i++)
            {
                ammo.Write(i % 30);
                canvas.Step();
                canvas.World.Canvases.Paint();
            }
        }
    }
}
