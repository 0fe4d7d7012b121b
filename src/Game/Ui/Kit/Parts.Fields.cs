using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>One option beside the other.</summary>
    public static void AddRadioGroup<T>(this SceneObject parent, string name, Rectangle place, RadioButtonGroup<T> group)
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new HorizontalLayout { Spacing = Space.Tight });
        SceneObject option = item.AddElement("Option", Rectangle.Sized(0, 0, grow: 1));
        Image ground = option.Add(new Image { Sprite = Shapes.Control });
        option.Add(new Button { Colors = ButtonLook.OptionStates });
        option.Add(new ButtonClickPlay());
        Text caption = option.AddText("Caption", Rectangle.Fill(new Edges(Space.Small, 0)), "", TextStyles.Button, null, Corner.Center);
        caption.Overflow = TextOverflow.Dots;
        group.Prefab = option.Add(new RadioButtonGroupTemplate { Text = caption, Image = ground });
        item.Add(group);
    }

    /// <summary>A slider with its number in a text field beside it.</summary>
    public static void AddNumberSlider<T>(this SceneObject parent, string name, Rectangle place, NumberSlider<T> slider, float min, float max)
        where T : struct
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new HorizontalLayout { Spacing = Space.Medium });
        slider.Slider = item.AddSlider("Slider", Rectangle.Sized(0, 0, grow: 1), min, max, min, wholeNumbers: slider is IntSlider);
        slider.NumText = item.AddTextField("Number", Rectangle.Sized(72, 0));
        item.Add(slider);
    }

    /// <summary>An option as a picture between two arrows.</summary>
    public static void AddSelectField<T>(this SceneObject parent, string name, Rectangle place, SelectField<T> field)
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new HorizontalLayout { Spacing = Space.Small });
        field.LeftButton = item.AddButton("Left", Rectangle.Sized(Space.Control, 0), "", ButtonLook.Normal, Icons.Left);
        SceneObject frame = item.AddElement("Frame", Rectangle.Sized(0, 0, grow: 1));
        frame.Add(new Image { Sprite = Shapes.Control, Color = Colors.Sunken });
        field.Image = frame.AddImage("Picture", Rectangle.Fill(Space.Small));
        field.Image.KeepProportions = true;
        field.RightButton = item.AddButton("Right", Rectangle.Sized(Space.Control, 0), "", ButtonLook.Normal, Icons.Right);
        item.Add(field);
    }
}
