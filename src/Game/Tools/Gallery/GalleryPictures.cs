/*
 * Fills one column with the icons of Icons.All, ten ways to show a picture, and a list that
 * scrolls. The sample pictures aren't loaded but computed: PaintPortrait and PaintFrame choose a
 * colour for each pixel, and Write stores it. Fill makes textures of them, and four of the cells
 * share the one portrait.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>Icons, ways to show a picture, and a list.</summary>
static class GalleryPictures
{
    const float Cell = 44;

    public static void Fill(SceneObject column)
    {
        SceneObject icons = column.AddElement("Icons", Rectangle.FittedHeight());
        icons.Add(new GridLayout { CellSize = new(24), Spacing = new(5, 5), Alignment = Corner.Top });
        foreach (var (name, icon) in Icons.All)
            icons.AddImage(name, Rectangle.Sized(24, 24), icon, Colors.Text);

        var portrait = new Texture(PaintPortrait());
        SceneObject pictures = column.AddElement("Pictures", Rectangle.FittedHeight());
        pictures.Add(new GridLayout { CellSize = new(Cell), Spacing = new(8, 8), Alignment = Corner.Top });
        Add(pictures, "Raw").Add(new RawImage { Texture = portrait });
        SceneObject round = Add(pictures, "Round");
        // The mask sits on the cell and the portrait on a child of it. Its radius is the whole
        // cell width, 44, where half of that is enough for a circle.
        round.Add(new Mask { Radius = Cell });
        round.AddElement("Face", Rectangle.Fill()).Add(new RawImage { Texture = portrait });
        SceneObject turned = Add(pictures, "Turned");
        // An inset of 7 leaves a square of 30. Turned by 20 degrees it needs about 38.5 each way,
        // so its corners stay within the cell of 44.
        turned.AddElement("Face", Rectangle.Fill(7)).With(new RawImage { Texture = portrait }).Get<Rectangle>()!.Rotation = 20;
        // Part counts in fractions of the texture: the middle half each way, which is pixels 32 to
        // 96 of 128.
        Add(pictures, "Part").Add(new RawImage { Texture = portrait, Part = new Area(0.25f, 0.25f, 0.5f, 0.5f) });
        // Edges of 5 leave 2 of the 12 pixels to stretch. The painted lines are 4 deep, so they
        // lie wholly within the edges and keep their thickness.
        Add(pictures, "Sliced").Add(new Image { Sprite = new PictureSprite(new Texture(PaintFrame()), null, new Edges(5)) });

        Add(pictures, "Ring").Add(new Image { Sprite = Shapes.Ring, Color = Colors.Ct.Light });
        Add(pictures, "Clock").Add(new Image { Sprite = RoundedShape.Pill, Color = Colors.Accent, Fill = FillMode.Clockwise, FillAmount = 0.7f });
        Add(pictures, "Counter").Add(new Image { Sprite = Shapes.Ring, Color = Colors.Good, Fill = FillMode.CounterClockwise, FillAmount = 0.3f });
        Add(pictures, "Bar").Add(new Image { Sprite = Shapes.Control, Color = Colors.Tr.Light, Fill = FillMode.FromBottom, FillAmount = 0.6f });
        SceneObject faded = Add(pictures, "Faded");
        faded.Add(new CanvasGroup { Alpha = 0.35f });
        faded.AddImage("Icon", Rectangle.Fill(), Icons.Star, Colors.Accent);

        ScrollArea list = column.AddScrollList("List", Rectangle.Sized(0, 0, grow: 1));
        SceneObject content = list.Content!.Owner;
        string[] names = ["Marlow", "Vesna", "Ildikó", "Brandt", "Νίκος", "Зоя", "Okafor", "Jae-won", "Łucja"];
        // Sides alternate, beginning with Ct. Only the second player, Vesna, is chosen.
        for (int i = 0; i < names.Length; i++)
            AddPlayer(content, names[i], i % 2 == 0 ? Colors.Ct : Colors.Tr, isChosen: i == 1);
    }

    static SceneObject Add(SceneObject grid, string name) => grid.AddElement(name, Rectangle.Sized(Cell, Cell));

    static void AddPlayer(SceneObject list, string name, SideColors side, bool isChosen)
    {
        SceneObject row = list.AddElement(name, Rectangle.Sized(0, 34));
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.Raised });
        // Without Stretch = false the icon of 18 would be drawn out to the row's height of 34.
        row.Add(new HorizontalLayout { Padding = new Edges(Space.Small, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        row.AddImage("Side", Rectangle.Sized(18, 18), Icons.Player, side.Light);
        row.AddText("Name", Rectangle.Sized(0, 34, grow: 1), name, TextStyles.Strong);
        row.AddText("State", Rectangle.Fitted(), isChosen ? "In a match" : "Online", TextStyles.Small, isChosen ? Colors.Accent : Colors.Good);
        if (isChosen)
            row.SetSelected(true);
    }

    static Picture PaintPortrait()
    {
        const int size = 128;
        var picture = new Picture(size, size);
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                float fromHead = MathF.Sqrt(((x - 64) * (x - 64)) + ((y - 54) * (y - 54)));
                // The centre of the body lies below the picture, at 142 of 128, so only the top of
                // the circle shows, from about row 88 down.
                float fromBody = MathF.Sqrt(((x - 64) * (x - 64)) + ((y - 142) * (y - 142)));
                // The head is tested first and would win where both circles meet. Within it, rows
                // 47 to 59 form a lighter band. The cast matters for the background: whole numbers
                // would give 0 in each row and no blend.
                Color color = fromHead < 27 ? (y is > 46 and < 60 ? Colors.Ct.Light : Colors.Text)
                    : fromBody < 54 ? Colors.Ct.Deep
                    : Color.Blend(Color.Hex(0xE9B872), Color.Hex(0xD77B4F), y / (float)size);
                Write(picture, x, y, color);
            }
        }

        return picture;
    }

    static Picture PaintFrame()
    {
        const int size = 12;
        var picture = new Picture(size, size);
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                // Steps to the nearest border, 0 at the rim and 5 in the middle. Pixel (3, 7) has
                // min(3, 8) = 3 and min(7, 4) = 4, so 3, and gets the second colour.
                int edge = Math.Min(Math.Min(x, size - 1 - x), Math.Min(y, size - 1 - y));
                Write(picture, x, y, edge < 2 ? Colors.Accent : edge < 4 ? Colors.Night : Colors.Ct.Deep);
            }
        }

        return picture;
    }

    static void Write(Picture picture, int x, int y, Color color)
    {
        // Pixels lie row by row with four bytes each, red first. In a picture 12 wide, (3, 2)
        // begins at (24 + 3) * 4 = 108. An x beyond the width would hit the next row, so callers
        // keep to the size.
        int at = ((y * picture.Width) + x) * 4;
        (picture.Pixels[at], picture.Pixels[at + 1], picture.Pixels[at + 2], picture.Pixels[at + 3]) = (color.R, color.G, color.B, color.A);
    }
}
