/*
 * A button that shows whether its list is sorted by it, and which way. A click works out the next
 * state, shows it through SetState and then passes the direction to Clicked. SetState itself calls
 * nobody, so an owner can reset the button without setting off another sort.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Sorts a list by one thing. The second click turns the order round.</summary>
public sealed class OrderButtonView : View
{
    Image ground = null!;
    Image arrow = null!;
    ButtonEx button = null!;
    bool isSelected;
    OrderDirection direction;

    public Action<OrderDirection>? Clicked { get; set; }

    public static OrderButtonView Add(SceneObject parent, string name, Func<string> caption)
    {
        const float padding = 14;
        SceneObject item = parent.AddElement(name, new Rectangle { SizeDelta = new(0, Space.Control), FitWidth = true });
        var view = new OrderButtonView { ground = item.Add(new Image { Sprite = Shapes.Control }) };
        item.Add(new HorizontalLayout { Padding = new Edges(padding, 0), Spacing = Space.Small, Alignment = Corner.Center, Stretch = false });
        item.AddText("Caption", Rectangle.Fitted(), caption, TextStyles.Button);
        view.arrow = item.AddImage("Direction", Rectangle.Sized(16, 16), Icons.Down, Colors.Text);
        // OnCreated uses ground, arrow and button, so all three are filled before the view is
        // added at the end.
        view.button = item.Add(new ButtonEx { Colors = ButtonLook.ChosenStates, CaptionColors = ButtonLook.OptionCaptions });
        item.Add(new ButtonClickPlay());
        return item.Add(view);
    }

    public override void OnCreated()
    {
        SetState(false, OrderDirection.Desc);
        button.Clicked += OnClick;
    }

    public void OnClick()
    {
        // The first click gives Desc, the second Asc, the third Desc again. After a reset from
        // outside, isSelected is false and the next click starts with Desc once more.
        SetState(true, isSelected && direction == OrderDirection.Desc ? OrderDirection.Asc : OrderDirection.Desc);
        Clicked?.Invoke(direction);
    }

    /// <summary>
    /// Sets the look and the remembered state together. The arrow shows only on the selected
    /// button, though its sprite is kept up to date either way.
    /// </summary>
    public void SetState(bool selected, OrderDirection newDirection)
    {
        (isSelected, direction) = (selected, newDirection);
        ground.Color = selected ? Colors.Tab : Color.Hex(0xCFE3F2, 0.12f);
        button.CaptionColors = selected ? ButtonLook.ChosenStates : ButtonLook.OptionCaptions;
        arrow.Owner.Active = selected;
        arrow.Sprite = newDirection == OrderDirection.Asc ? Icons.Up : Icons.Down;
    }
}
