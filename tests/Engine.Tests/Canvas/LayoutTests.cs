/*
 * Checks layout by numbers that can be worked out by hand, on the fixture's canvas of 1000 × 500
 * units. Objects are added with a Rectangle, some parents get a layout component, and sizes and
 * places are read back. Mostly there is no step in between: reading alone must bring the layout up
 * to date after a change. Screen coordinates have their origin at the bottom left, so things
 * further down a column have a smaller Y.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

public sealed class LayoutTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    public void Dispose() => canvas.Dispose();

    [Fact]
    public void Elements_follow_their_anchors_at_once()
    {
        SceneObject panel = canvas.Add("Panel", Rectangle.Fill(new Edges(100, 50, 100, 50)));
        SceneObject badge = canvas.Add("Badge", Rectangle.At(Corner.TopRight, 10, 20, 80, 30), panel);
        Assert.Equal(new Vector2(800, 400), panel.Get<Rectangle>()!.Size);
        // The panel ends at 900 and 450, and the badge's own top right corner lies 10 and 20
        // inside that.
        Assert.Equal(new Vector2(890, 430), badge.Get<Rectangle>()!.ScreenPosition);

        // Moves the right edge to 1000 - 300 = 700, and the badge follows to 690 without being
        // touched.
        panel.Get<Rectangle>()!.OffsetMax = new Vector2(-300, -50);
        Assert.Equal(new Vector2(690, 430), badge.Get<Rectangle>()!.ScreenPosition);

        // KeepLocal keeps the distances of 10 and 20, now measured from the root's corner: 990 and
        // 480.
        badge.SetParent(canvas.Root, PoseChange.KeepLocal);
        Assert.Equal(new Vector2(990, 480), badge.Get<Rectangle>()!.ScreenPosition);

        badge.Get<Rectangle>()!.ScreenPosition = new Vector2(300, 200);
        Assert.Equal(new Vector2(300, 200), badge.Get<Rectangle>()!.ScreenPosition);
    }

    /// <summary>
    /// With 1 the height decides: 1000 pixels for 500 units make a scale of 2, so 1000 pixels of
    /// width are 500 units. With 0 the width decides: 2000 for 1000 is again 2, which leaves 250
    /// units of height.
    /// </summary>
    [Theory]
    [InlineData(1, 2000, 500, 2000, 500)]
    [InlineData(0, 2000, 500, 1000, 250)]
    [InlineData(1, 1000, 1000, 500, 500)]
    public void The_reference_size_fits_by_height_or_by_width(float matchHeight, int width, int height, float unitsWide, float unitsHigh)
    {
        canvas.Canvas.MatchHeight = matchHeight;
        canvas.World.Drawing.Resize(width, height);
        canvas.Step();
        Assert.Equal(new Vector2(unitsWide, unitsHigh), canvas.Canvas.Rectangle.Size);
    }

    [Fact]
    public void A_column_takes_the_height_of_its_active_rows()
    {
        SceneObject column = canvas.Add("Column", Rectangle.At(Corner.TopLeft, 0, 0, 200, 0));
        column.Add(new VerticalLayout { Spacing = 10, Padding = new Edges(5) });
        column.Get<Rectangle>()!.FitHeight = true;
        SceneObject[] rows = [.. Enumerable.Range(0, 3).Select(i => canvas.Add($"Row{i}", Rectangle.Sized(50, 30), column))];
        // Three rows of 30, two gaps of 10 and 5 of padding at top and bottom.
        Assert.Equal(120, column.Get<Rectangle>()!.Height);
        // The rows ask for 50 but are stretched to the column's 200 less the padding.
        Assert.Equal(190, rows[2].Get<Rectangle>()!.Width);
        // The lower edge of the last row: 500 - 5 - 3 × 30 - 2 × 10.
        Assert.Equal(385, rows[2].Get<Rectangle>()!.ToScreen(default).Y + rows[2].Get<Rectangle>()!.Area.Y, 0.01f);

        rows[0].Active = false;
        // A hidden row gives up its gap as well: 2 × 30 + 10 + 10.
        Assert.Equal(80, column.Get<Rectangle>()!.Height);
        rows[2].SiblingIndex = 0;
        Assert.Equal(465, rows[2].Get<Rectangle>()!.ToScreen(default).Y + rows[2].Get<Rectangle>()!.Area.Y, 0.01f);
        canvas.World.Destroy(rows[1]);
        // The destroyed row counts no longer, even though no frame has passed: 30 + 10.
        Assert.Equal(40, column.Get<Rectangle>()!.Height);
    }

    [Fact]
    public void Room_left_in_a_row_goes_to_those_that_grow()
    {
        SceneObject row = canvas.Add("Row", Rectangle.At(Corner.TopLeft, 0, 0, 500, 40));
        row.Add(new HorizontalLayout { Spacing = 10 });
        canvas.Add("Fixed", Rectangle.Sized(90, 40), row);
        SceneObject wide = canvas.Add("Wide", Rectangle.Sized(0, 40, grow: 3), row);
        SceneObject narrow = canvas.Add("Narrow", Rectangle.Sized(0, 40, grow: 1), row);
        // 500 - 90 - 2 × 10 leaves 390, split 3 to 1.
        Assert.Equal((292.5f, 97.5f), (wide.Get<Rectangle>()!.Width, narrow.Get<Rectangle>()!.Width));
    }

    [Fact]
    public void Texts_of_a_row_that_is_too_narrow_share_the_loss()
    {
        SceneObject row = canvas.Add("Row", Rectangle.At(Corner.TopLeft, 0, 0, 100, 30)).With(new HorizontalLayout { Spacing = 4 });
        Rectangle icon = canvas.Add("Icon", Rectangle.Sized(20, 20), row).Get<Rectangle>()!;
        Rectangle name = AddText("A long name that fits nowhere");
        Rectangle state = AddText("In a match");
        Assert.Equal(20, icon.Width);
        // The icon has a fixed size and gives up nothing. The texts share what remains after it
        // and two gaps of 4.
        Assert.Equal(100 - 20 - 8, name.Width + state.Width, 0.1f);
        // The short text must neither vanish nor end up wider than the long one.
        Assert.InRange(state.Width, 10, name.Width);

        Rectangle AddText(string text)
        {
            Rectangle place = canvas.Add("Text", Rectangle.Fitted(), row).Get<Rectangle>()!;
            place.Owner.Add(new Text(text));
            return place;
        }
    }

    [Fact]
    public void A_wrapped_text_makes_its_row_higher_when_the_column_gets_narrower()
    {
        SceneObject column = canvas.Add("Column", Rectangle.At(Corner.TopLeft, 0, 0, 600, 0));
        column.Get<Rectangle>()!.FitHeight = true;
        column.Add(new VerticalLayout());
        var text = new Text("The bomb has been planted at site B, and nobody is there.", new TextStyle(20)) { Wrap = true };
        canvas.Add("Text", Rectangle.FittedHeight(), column).Add(text);
        float oneLine = column.Get<Rectangle>()!.Height;
        // The change has to go down and come back up: the narrower column narrows the text, which
        // breaks into three lines, and its new height raises the column.
        column.Get<Rectangle>()!.Width = 200;
        Assert.Equal(oneLine * 3, column.Get<Rectangle>()!.Height, 0.01f);
        text.Value = "Short";
        Assert.Equal(oneLine, column.Get<Rectangle>()!.Height, 0.01f);
    }

    [Fact]
    public void A_grid_breaks_rows_where_its_width_ends()
    {
        SceneObject grid = canvas.Add("Grid", Rectangle.At(Corner.TopLeft, 0, 0, 320, 0));
        grid.Get<Rectangle>()!.FitHeight = true;
        grid.Add(new GridLayout { CellSize = new Vector2(100, 50), Spacing = new Vector2(10, 5) });
        SceneObject[] cells = [.. Enumerable.Range(0, 4).Select(i => canvas.Add($"Cell{i}", Rectangle.Sized(1, 1), grid))];
        // Three cells and two gaps, 3 × 100 + 2 × 10, fill the 320 exactly, so the fourth starts a
        // second row: 2 × 50 + 5.
        Assert.Equal(105, grid.Get<Rectangle>()!.Height);
        // The middle of the fourth cell: 500 - 50 - 5 - 25 = 420. The cells' own size of 1 × 1
        // gives way to CellSize.
        Assert.Equal(new Vector2(50, 420), cells[3].Get<Rectangle>()!.ScreenPosition);
    }

    [Fact]
    public void A_clone_lies_where_its_template_lay()
    {
        SceneObject panel = canvas.Add("Panel", Rectangle.At(Corner.Center, 40, 30, 200, 100));
        panel.Add(new Image { Color = Color.Black });
        // Initialisers run in the order written, so Markup is on when Value is set.
        canvas.Add("Inner", Rectangle.Fill(10), panel).Add(new Text { Markup = true, Value = "<color=#FF0000>Hello</color>" });
        SceneObject copy = panel.Clone(canvas.Root);
        Assert.Equal(panel.Get<Rectangle>()!.ScreenPosition, copy.Get<Rectangle>()!.ScreenPosition);
        Assert.Equal(new Vector2(180, 80), copy.FindChild("Inner")!.Get<Rectangle>()!.Size);
        var text = copy.FindChild("Inner")!.Require<Text>();
        // Appending shows that the copied text can still be changed. Value gives the letters
        // without the colour tags.
        text.Append("!");
        Assert.Equal("Hello!", text.Value);
    }
}
