using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>A choice with what was chosen on it. Who can't change it reads it just as well.</summary>
sealed class OptionButton : Button
{
    /// <summary>Below it, there is only room for the words.</summary>
    const float NarrowWidth = 150;

    Image icon = null!;
    Text value = null!;

    public static OptionButton Add(SceneObject parent, string name, Func<string> caption)
    {
        SceneObject item = parent.AddElement(name, Rectangle.Sized(0, 0, grow: 1));
        item.Add(new Image { Sprite = Shapes.Control, Color = Color.Hex(0xCFE3F2, 0.24f) });
        SceneObject line = item.AddElement("Line", Rectangle.Fill(new Edges(10, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        Image icon = line.AddImage("Icon", Rectangle.Sized(30, 30));
        icon.KeepProportions = true;
        SceneObject texts = line.AddElement("Texts", Rectangle.Sized(0, 36, grow: 1));
        texts.AddText("Caption", Rectangle.Along(Side.Top, 16), caption, TextStyles.Small with { Size = 12 }, Look.Colors.TextSoft);
        Text value = texts.AddText("Value", Rectangle.At(Corner.BottomLeft, 0, 0, 0, 20), "", TextStyles.Strong);
        value.Owner.Add(new FittingText { Style = TextStyles.Strong, LeastSize = 11, MostWidth = () => texts.Require<Rectangle>().Width });
        item.Add(new ButtonClickPlay());
        return item.Add(new OptionButton { icon = icon, value = value, Colors = States });
    }

    /// <summary>At rest as dark as what can't be changed; the ground is given at its brightest.</summary>
    static StateColors States { get; } = new(
        new Color(255, 255, 255, 96), Color.White, new Color(255, 255, 255, 150), new Color(255, 255, 255, 96), Motion.Answer);

    public override void LateUpdate(float seconds)
    {
        icon.Owner.Active = Rectangle.Width >= NarrowWidth;
    }

    public void Set(Sprite? picture, Color color, string chosen, bool canChange)
    {
        (icon.Sprite, icon.Color, value.Value, Interactable) = (picture, color, chosen, canChange);
    }
}
