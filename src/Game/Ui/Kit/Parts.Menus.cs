/*
 * Builds a popup menu as a floating panel with two arrows and one row, and hands these parts to
 * the menu component. The menu's fields are filled first and the component joins the panel last,
 * so it starts with its arrows and its row in place.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>A menu that opens beside a click. It is hidden until then.</summary>
    public static T AddPopupMenu<T>(this SceneObject parent, string name, T menu, float width = 212)
        where T : PopupMenu
    {
        SceneObject panel = parent.AddFloatingPanel(name, Rectangle.Sized(width, 0));
        Rectangle place = panel.Get<Rectangle>()!;
        (place.FitHeight, place.IgnoresLayout) = (true, true);
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Tight) });
        // Each pivot lies on the flat side of its triangle: 0.75 of 24 is 18, and 0.25 of 24 is 6.
        menu.LeftArrow = panel.AddArrow("Left arrow", 0.75f, "M18 2L8 12L18 22Z");
        menu.RightArrow = panel.AddArrow("Right arrow", 0.25f, "M6 2L16 12L6 22Z");

        SceneObject row = panel.AddElement("Item", Rectangle.Sized(0, Space.Control));
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.Chosen });
        row.Add(new Button { Colors = ButtonLook.MenuStates });
        Text caption = row.AddText("Caption", Rectangle.Fill(new Edges(Space.Medium, 0)), "", TextStyles.Button);
        caption.Overflow = TextOverflow.Dots;
        Image line = row.AddImage("Line", Rectangle.Along(Side.Bottom, 1, 0, Space.Small), null, Colors.Line);
        menu.ItemView = row.Add(new PopupItemView { Caption = caption, SplitLine = line.Owner });
        return panel.Add(menu);
    }

    static Rectangle AddArrow(this SceneObject menu, string name, float pivot, string path)
    {
        // The panel stacks its children in a column, so the arrow must ignore the layout or it
        // would take a row there.
        Rectangle place = new() { SizeDelta = new(24), Pivot = new(pivot, 0.5f), IgnoresLayout = true };
        menu.AddImage(name, place, new Icon(path), Colors.Dialog);
        return place;
    }
}
