/*
 * Builds the rows of the settings and the controls that stand in them. AddSetting makes a row and
 * returns the room at its right, which can be the parent for the other methods. Those take a field
 * component that the caller has made, build the scene objects it works with, store them in its
 * properties and add the field itself last.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>A row of settings: its name at the left, and at the right the room for its control, which the result is.</summary>
    /// <param name="width">Of that room.</param>
    public static SceneObject AddSetting(this SceneObject parent, string name, Func<string> caption, float width = 440, float height = 64)
    {
        SceneObject row = parent.AddElement(name, Rectangle.Sized(0, height));
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.Card });
        row.Add(new HorizontalLayout { Padding = new Edges(20, 0, 14, 0), Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        // Starts at width 0 and grows, so the name gets what the control, padding and spacing
        // leave over; a longer one ends in dots instead of pushing the control aside.
        Text text = row.AddText("Name", Rectangle.Sized(0, height, grow: 1), caption, TextStyles.Row);
        text.Overflow = TextOverflow.Dots;
        return row.AddElement("Control", Rectangle.Sized(width, 44));
    }

    /// <summary>One option beside the other.</summary>
    public static void AddRadioGroup<T>(this SceneObject parent, string name, Rectangle place, RadioButtonGroup<T> group)
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new HorizontalLayout { Spacing = Space.Tight });
        // Each copy starts at width 0 with the same grow, so the options share the place equally,
        // however long their captions are.
        group.Prefab = item.AddOption(Rectangle.Sized(0, 0, grow: 1), Space.Small);
        item.Add(group);
    }

    /// <summary>A slider with its number in a text field beside it.</summary>
    public static void AddNumberSlider<T>(this SceneObject parent, string name, Rectangle place, NumberSlider<T> slider, float min, float max)
        where T : struct
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new HorizontalLayout { Spacing = Space.Medium });
        // Whole steps depend on the type of the component, not on T: only an IntSlider gets them.
        slider.Slider = item.AddSlider("Slider", Rectangle.Sized(0, 0, grow: 1), min, max, min, wholeNumbers: slider is IntSlider);
        slider.NumText = item.AddTextField("Number", Rectangle.Sized(94, 0));
        (slider.NumText.Content!.Alignment, slider.NumText.Content.Style) = (Corner.Center, TextStyles.Row);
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
        // Comes after both arrows and the picture are set, because SelectField.OnCreated
        // subscribes to the buttons and would fail on null.
        item.Add(field);
    }
}
