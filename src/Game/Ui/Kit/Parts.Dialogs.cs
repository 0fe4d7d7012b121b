using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>What lies over a screen for a while.</summary>
public static partial class Parts
{
    /// <summary>
    /// The frame of a <see cref="BaseDialog"/>, hidden, in the middle of the screen: the world behind is dark, the thing that it is
    /// about stands at the left, and an <c>Esc</c> cap closes it.
    /// </summary>
    /// <param name="thingWidth">0 for a dialog without a thing.</param>
    public static DialogFrame AddDialogFrame(this SceneObject parent, string name, float width, float height, float thingWidth = 0)
    {
        const float padding = 32;
        SceneObject root = new SceneObject(name, parent, active: false).With(Rectangle.Fill());
        root.Get<Rectangle>()!.IgnoresLayout = true;
        root.Add(new Image { Color = Colors.Shade });
        root.Add(new WantsCursor());
        SceneObject panel = root.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 0, width, height));
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        ThingView? thing = thingWidth > 0 ? panel.AddThingView("Thing", Rectangle.Along(Side.Left, thingWidth), thingWidth, height) : null;
        SceneObject content = panel.AddElement("Content", Rectangle.Fill(new Edges(thingWidth + padding, padding, padding, 26)));
        CloseButton close = panel.AddEscape("Close", Rectangle.At(Corner.TopRight, 16, 16, 0, 0));
        return new DialogFrame(root, panel, content, thing, close);
    }

    /// <summary>A thing before the colour of its rarity, as large as its place, with its name at the lower left.</summary>
    /// <param name="width">At most so large are the facets.</param>
    public static ThingView AddThingView(this SceneObject parent, string name, Rectangle place, float width, float height)
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Mask());
        Image ground = item.Add(new Image { TakesPointer = false });
        item.AddFacets(width, height);
        Image glow = item.AddImage("Glow", Rectangle.Between(new(-0.3f, -0.05f), new(1.3f, 1.2f)), Glow);
        Image picture = item.AddImage("Picture", Rectangle.Between(new(0, 0.24f), new(1, 0.94f), new Edges(10, 0)));
        picture.KeepProportions = true;
        Text kind = item.AddText("Kind", Rectangle.Along(Side.Bottom, 20, 60, Space.Wide), "", TextStyles.Strong, Colors.Text.WithAlpha(0.8f));
        Text title = item.AddText("Name", Rectangle.Along(Side.Bottom, 40, 20, Space.Wide), "", TextStyles.Name);
        title.Overflow = TextOverflow.Dots;
        Image line = item.AddImage("Line", Rectangle.Along(Side.Bottom, 5));
        return item.Add(new ThingView { Ground = ground, Glow = glow, Picture = picture, KindText = kind, NameText = title, Line = line });
    }

    /// <summary>A white cap with the name of its key: Escape and a click on it close what it stands on.</summary>
    public static CloseButton AddEscape(this SceneObject parent, string name, Rectangle place)
    {
        SceneObject cap = parent.AddKey(name, place, "Esc");
        cap.Get<Image>()!.TakesPointer = true;
        cap.Add(new Button { Colors = ButtonLook.ChosenStates });
        return cap.Add(new CloseButton());
    }
}
