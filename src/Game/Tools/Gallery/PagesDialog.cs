/*
 * Builds the dialog that leads to all gallery pages. Add makes the tree under an inactive root,
 * with one column for each group of GalleryPages, a heading on top and a row for each page, then
 * the languages and the close button. A click on a row loads the scene of its page. The close
 * button is handed to the dialog when everything else stands.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>The way to all other pages, a column for each group, and to other languages.</summary>
sealed class PagesDialog : BaseDialog
{
    const float MostRowHeight = 32;

    public static PagesDialog Add(SceneObject parent)
    {
        SceneObject root = new SceneObject("Pages", parent, active: false).With(Rectangle.Fill());
        root.Add(new Image { Color = Colors.Shade });
        SceneObject panel = root.AddFloatingPanel("Panel", Rectangle.Fill(Space.Small));
        SceneObject columns = panel.AddElement("Columns", Rectangle.Fill(new Edges(Space.Medium, Space.Medium, Space.Medium, Space.Small)));
        columns.Add(new HorizontalLayout { Spacing = Space.Tight });
        // Copied to an array because the groups are gone through twice: once for the tallest
        // column, once to build.
        IGrouping<string, string>[] groups = [.. GalleryPages.Groups];
        // The tallest column has to fit into 660 with its heading, hence the one added. With 10
        // pages, 660 / 11 = 60 is cut to 32; with 29 pages the rows shrink to 660 / 30 = 22. There
        // must be a group, since Max throws on an empty sequence.
        float rowHeight = Math.Min(MostRowHeight, 660f / (groups.Max(static group => group.Count()) + 1));
        foreach (IGrouping<string, string> group in groups)
        {
            SceneObject column = columns.AddElement(group.Key, Rectangle.Sized(0, 0, grow: 1));
            column.Add(new VerticalLayout());
            column.AddText("Group", Rectangle.Sized(0, rowHeight), $"  {group.Key}", TextStyles.Caption, Colors.Accent);
            foreach (string page in group)
                AddPage(column, page, rowHeight);
        }

        GalleryScene.AddLanguages(panel, Rectangle.At(Corner.BottomRight, Space.Small, Space.Small, 130, Space.Control));
        CloseButton close = panel.AddEscape("Close", Rectangle.At(Corner.TopRight, Space.Small, Space.Small, 0, 0));
        return root.Add(new PagesDialog { CloseButton = close });
    }

    static void AddPage(SceneObject column, string page, float height)
    {
        SceneObject row = column.AddElement(page, Rectangle.Sized(0, height));
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.Chosen });
        var button = new Button { Colors = ButtonLook.MenuStates };
        button.Clicked += () => row.World.Scenes.Load(GalleryPages.SceneOf(page));
        row.Add(button);
        row.AddText("Name", Rectangle.Fill(new Edges(Space.Small, 0)), page, TextStyles.Small).Overflow = TextOverflow.Dots;
    }
}
