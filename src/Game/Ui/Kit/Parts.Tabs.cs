/*
 * Builds screens, bars of tabs, the tabs themselves and the larger places of a sidebar. AddTabBar
 * makes the row or column, and the AddTabButton methods put tabs below its object. Tabs and
 * sidebar places are made alike: images and texts come first, parts for a passing state start
 * hidden, and the last component gets them as fields. Both take their number from AddCount, which
 * gives back the text inside a hidden pill, so whoever shows a number must also switch on the
 * text's parent.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>Ways from one screen to the next.</summary>
public static partial class Parts
{
    /// <summary>A hidden screen as large as its parent. <see cref="TabController{T}.Init"/> makes it usable.</summary>
    public static T AddScreen<T>(this SceneObject parent, T screen)
        where T : TabController<T> => new SceneObject(typeof(T).Name, parent, active: false).With(Rectangle.Fill()).Add(screen);

    /// <summary>A row or column of tabs; add them with <see cref="AddTabButton"/>.</summary>
    public static TabBar AddTabBar(this SceneObject parent, string name, Rectangle place, bool isColumn = false)
    {
        SceneObject item = parent.AddElement(name, place);
        item.With(isColumn ? new VerticalLayout { Spacing = Space.Tight } : new HorizontalLayout { Spacing = Space.Tight });
        return item.Add(new TabBar());
    }

    /// <summary>The tabs of a place of the menu, above its contents.</summary>
    public static TabBar AddMenuTabs(this SceneObject screen) =>
        screen.AddTabBar("Tabs", Rectangle.At(Corner.TopLeft, Space.MenuLeft, 20, Space.MenuColumn, Space.Control));

    /// <summary>A tab as wide as its caption.</summary>
    public static SimpleTabButton AddTabButton(this TabBar bar, string name, Func<string> caption, Icon? icon = null) =>
        bar.AddTabButton(name, new Rectangle { SizeDelta = new(0, Space.Control), FitWidth = true }, caption, icon);

    /// <summary>
    /// The caller's place decides the width here. The contents keep their own size and stand in the
    /// middle, and a caption that lacks room ends in dots.
    /// </summary>
    public static SimpleTabButton AddTabButton(this TabBar bar, string name, Rectangle place, Func<string> caption, Icon? icon = null)
    {
        const float padding = 18;
        SceneObject item = bar.Owner.AddElement(name, place);
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.Tab });
        item.Add(new HorizontalLayout { Padding = new Edges(padding, 0), Spacing = Space.Small, Alignment = Corner.Center, Stretch = false });
        Rectangle all = Rectangle.Fill();
        // The tab lays its children out in a row. The mark has to ignore that to cover the whole
        // tab instead of standing beside the caption.
        all.IgnoresLayout = true;
        Image mark = item.AddImage("Mark", all, Shapes.Control, Colors.Tab);
        var button = new ButtonEx { Colors = ButtonLook.Quiet.States, CaptionColors = ButtonLook.Quiet.Captions };
        if (icon != null)
            button.Icon = item.AddImage("Icon", Rectangle.Sized(18, 18), icon, Colors.Text);
        Text text = item.AddText("Caption", Rectangle.Fitted(), caption, TextStyles.Tab);
        text.Overflow = TextOverflow.Dots;
        // The size of zero does not matter: AddCount sets the height to 20 and lets the number
        // decide the width.
        Text count = item.AddCount("Count", Rectangle.Sized(0, 0));
        Image dot = item.AddImage("Dot", Rectangle.Sized(8, 8), RoundedShape.Pill, Colors.Accent);
        dot.Owner.Active = false;
        item.Add(button);
        item.Add(new ButtonClickPlay());
        return item.Add(new SimpleTabButton { Text = text, Mark = mark.Owner, NotificationCountText = count, Badge = dot.Owner });
    }

    /// <summary>A place of the sidebar.</summary>
    /// <param name="place">Of the size that <see cref="SidebarButton"/> says.</param>
    public static SidebarButton AddPlace(this SceneObject sidebar, string name, Rectangle place, Func<string> caption, Icon icon)
    {
        const float faceSize = 28;
        SceneObject item = sidebar.AddElement(name, place);
        item.Add(new Image { Color = ButtonLook.Normal.Fill });
        Image ground = item.AddImage("Open", Rectangle.Fill(), null, Colors.Chosen);
        Image bar = item.AddImage("Bar", Rectangle.Along(Side.Left, 4), null, Colors.Accent);
        Image sign = item.AddImage("Icon", Rectangle.At(Corner.Top, 0, 14, 26, 26), icon, Colors.Text);
        // The face can take the place of the icon without a shift: 13 + 28 / 2 and 14 + 26 / 2
        // both put the middle at 27.
        AvatarImage face = item.AddAvatar("Face", Rectangle.At(Corner.Top, 0, 13, faceSize, faceSize));
        // AddAvatar gives back the component on the inner picture. Its parent is the frame, so
        // this hides the silhouette and the ground as well.
        face.Owner.Parent!.Active = false;
        Text text = item.AddText("Caption", Rectangle.Along(Side.Top, 16, 46, Space.Hair), caption, TextStyles.Caption, null, Corner.Center);
        text.Overflow = TextOverflow.Dots;
        Text count = item.AddCount("Count", Rectangle.At(Corner.TopLeft, 48, 8, 0, 0));
        // Covers the whole place while it is shown. The time reaches from 14 to 44 and the words
        // below it from 46 to 62, just where the usual caption stands.
        SceneObject search = item.AddImage("Search", Rectangle.Fill(), null, Colors.Accent).Owner;
        Text time = search.AddText("Time", Rectangle.Along(Side.Top, 30, 14), "",
            TextStyles.HudMedium with { Size = 24, Weight = FontWeight.Bold, LetterSpacing = -0.02f }, Colors.OnAccent, Corner.Center);
        Text searching = search.AddText("Caption", Rectangle.Along(Side.Top, 16, 46, Space.Hair), "", TextStyles.Caption, Colors.OnAccent, Corner.Center);
        searching.Overflow = TextOverflow.Dots;
        search.Active = false;
        item.Add(new ButtonEx { Colors = ButtonLook.Quiet.States, CaptionColors = ButtonLook.Quiet.Captions, Icon = sign });
        item.Add(new ButtonClickPlay());
        return item.Add(new SidebarButton
        {
            Ground = ground, Bar = bar, Sign = sign, Caption = text, Face = face, NotificationCountText = count, Search = search, SearchTime = time, SearchCaption = searching,
        });
    }

    /// <summary>How much is new, in a pill as wide as its number. Its parent is the pill: hide that when there is nothing new.</summary>
    public static Text AddCount(this SceneObject parent, string name, Rectangle place)
    {
        const float height = 20;
        // This changes the caller's own rectangle, so give each pill a new one. A height set
        // before is overruled.
        place.FitWidth = true;
        place.Height = height;
        SceneObject pill = parent.AddImage(name, place, new RoundedShape(height / 2), Colors.Accent).Owner;   // at least a circle
        pill.Add(new HorizontalLayout { Padding = new Edges(6, 0), Alignment = Corner.Center });
        pill.Active = false;
        return pill.AddText("Count", Rectangle.Fitted(), "", TextStyles.Caption with { Weight = FontWeight.Bold }, Colors.OnAccent, Corner.Center);
    }
}
