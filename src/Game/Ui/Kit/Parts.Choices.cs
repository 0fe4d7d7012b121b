using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>What the player switches and chooses.</summary>
public static partial class Parts
{
    /// <summary>Switches something on and off. It stands in the middle of its place.</summary>
    /// <param name="height">Among other controls of a row it is lower than in the settings.</param>
    public static Toggle AddToggle(this SceneObject parent, string name, Rectangle place, float height = 36)
    {
        float width = height * 16 / 9, margin = height * 5 / 36, knob = height - (2 * margin);
        SceneObject item = parent.AddElement(name, place);
        SceneObject track = item.AddElement("Track", Rectangle.At(Corner.Center, 0, 0, width, height));
        Image ground = track.Add(new Image { Sprite = RoundedShape.Pill });
        Image edge = track.AddImage("Edge", Rectangle.Fill(), new RoundedShape(height, outline: 1.5f));
        Image mark = track.AddImage("Knob", Rectangle.At(Corner.Center, 0, 0, knob, knob), RoundedShape.Pill);
        item.Add(new Button { Target = ground, Colors = ButtonLook.ChosenStates });
        item.Add(new ButtonClickPlay());
        return item.Add(new Toggle { Ground = ground, Edge = edge, Knob = mark, Reach = (width / 2) - margin - (knob / 2) });
    }

    /// <summary>A few kinds of one list, joined to one control. As wide as its captions, where its place fits its content.</summary>
    public static void AddSegments<T>(this SceneObject parent, string name, Rectangle place, RadioButtonGroup<T> group)
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.Night.WithAlpha(0.72f) });
        item.Add(new HorizontalLayout());
        group.Prefab = item.AddOption(new Rectangle { FitWidth = true, Grow = 1 }, Space.Large);
        (group.Prefab.SelectedImageColor, group.Prefab.SelectedTextColor) = (Colors.Tab, Colors.Text);
        group.Prefab.UnselectedImageColor = Color.Clear;
        item.Add(group);
    }

    /// <summary>Something by which a list is narrowed down. A click removes it.</summary>
    /// <param name="color">Of a small square before the text; none without one.</param>
    public static ChipView AddChip(this SceneObject parent, string name, string text = "", Color? color = null)
    {
        const float height = 32;
        SceneObject item = parent.AddElement(name, new Rectangle { SizeDelta = new(0, height), FitWidth = true });
        item.Add(new Image { Sprite = new RoundedShape(height / 2), Color = ButtonLook.Normal.Fill });
        item.Add(new HorizontalLayout { Padding = new Edges(14, 0, 10, 0), Spacing = 6, Alignment = Corner.Center, Stretch = false });
        item.Add(new Button { Colors = ButtonLook.Normal.States });
        item.Add(new ButtonClickPlay());
        Image swatch = item.AddImage("Color", Rectangle.Sized(10, 10), Shapes.Small);
        Text caption = item.AddText("Caption", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold });
        item.AddImage("Cross", Rectangle.Sized(14, 14), Icons.Close, Colors.TextSoft);
        ChipView chip = item.Add(new ChipView { Caption = caption, Swatch = swatch });
        chip.Show(text, color);
        return chip;
    }

    /// <summary>One option of a group that copies it for each.</summary>
    static RadioButtonGroupTemplate AddOption(this SceneObject parent, Rectangle place, float padding)
    {
        SceneObject option = parent.AddElement("Option", place);
        Image ground = option.Add(new Image { Sprite = Shapes.Control });
        option.Add(new HorizontalLayout { Padding = new Edges(padding, 0), Alignment = Corner.Center, Stretch = false });
        option.Add(new ButtonEx { Colors = null, CaptionColors = ButtonLook.OptionCaptions });
        option.Add(new ButtonClickPlay());
        Text caption = option.AddText("Caption", Rectangle.Fitted(), "", TextStyles.Button);
        caption.Overflow = TextOverflow.Dots;
        return option.Add(new RadioButtonGroupTemplate { Text = caption, Image = ground });
    }
}
