using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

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

    public static SimpleTabButton AddTabButton(this TabBar bar, string name, Rectangle place, Func<string> caption, Icon? icon = null)
    {
        ButtonEx button = bar.Owner.AddButton(name, place, caption, ButtonLook.Quiet, icon);
        SceneObject item = button.Owner;
        Image mark = item.AddImage("Mark", Rectangle.Along(Side.Bottom, 2), null, Colors.Accent);
        SceneObject badge = item.AddElement("Badge", Rectangle.At(Corner.TopRight, 4, 2, 0, 16));
        badge.Get<Rectangle>()!.FitWidth = true;
        badge.Add(new HorizontalLayout { Padding = new Edges(6, 0) });
        badge.Add(new Image { Sprite = new RoundedShape(8), Color = Colors.Danger, TakesPointer = false });
        Text count = badge.AddText("Count", Rectangle.Fitted(), "", TextStyles.Label with { LetterSpacing = 0 }, null, Corner.Center);
        Image dot = item.AddImage("Dot", Rectangle.At(Corner.TopRight, 8, 6, 8, 8), RoundedShape.Pill, Colors.Danger);
        badge.Active = dot.Owner.Active = false;
        return item.Add(new SimpleTabButton { Text = button.Text, Mark = mark.Owner, NotificationCountText = count, Badge = dot.Owner });
    }
}
