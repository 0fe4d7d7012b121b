using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Everything of which screens are made, in all its states, on a ground as bright as the world. Look at it after a change
/// to the canvas or to the look: <c>./run shot Gallery --out gallery.png</c>.
/// </summary>
public static class GalleryScene
{
    public static void Build(Scene scene)
    {
        var root = new SceneObject("Canvas");
        root.Add(new Canvas());
        AddBrightGround(root);

        SceneObject columns = root.AddElement("Columns", Rectangle.Fill(new Edges(Space.Screen, 92, Space.Screen, 82)));
        columns.Add(new HorizontalLayout { Spacing = Space.Medium });
        GalleryControls.Fill(AddColumn(columns, "Controls"));
        GalleryTexts.Fill(AddColumn(columns, "Texts"));
        GalleryPictures.Fill(AddColumn(columns, "Pictures"));
        GalleryHud.Fill(root);
    }

    static SceneObject AddColumn(SceneObject columns, string name)
    {
        SceneObject column = columns.AddPanel(name, Rectangle.Sized(0, 0, grow: 1));
        column.Add(new VerticalLayout { Padding = new Edges(Space.Medium), Spacing = Space.Small });
        return column;
    }

    /// <summary>Sky, plaster and pavement: the hardest ground for white text.</summary>
    static void AddBrightGround(SceneObject root)
    {
        root.AddImage("Sky", Rectangle.Between(new(0, 0.55f), new(1, 1)), null, Color.Hex(0x6FB4E8));
        root.AddImage("Wall", Rectangle.Between(new(0, 0.3f), new(1, 0.55f)), null, Color.Hex(0xF3E9D8));
        root.AddImage("Ground", Rectangle.Between(new(0, 0), new(1, 0.3f)), null, Color.Hex(0xE2CBA6));
    }
}
