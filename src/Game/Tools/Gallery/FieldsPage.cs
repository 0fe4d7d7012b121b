/*
 * Shows five kinds of settings fields on the left and a running list of their reports on the
 * right. Each field gets a handler from Report, then its range or options, and last its starting
 * value. Unlike in the settings tabs, the handlers are there before the values are set.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>The fields of settings screens. On the right stands what they report.</summary>
static class FieldsPage
{
    public static void Fill(SceneObject page)
    {
        page.Add(new HorizontalLayout { Spacing = Space.Medium });
        SceneObject column = page.AddColumn("Fields", "Settings");
        Text report = page.AddColumn("Reports", "Reports").AddText("Lines", Rectangle.Sized(0, 0, grow: 1), "", TextStyles.Body, Colors.TextSoft, Corner.TopLeft);
        // Reports are never removed, so the text outgrows its column; the oldest lines, at the
        // bottom, are cut off.
        report.Overflow = TextOverflow.Clip;

        var sensitivity = new FloatSlider { OnValueChanged = Report<float>("Sensitivity") };
        AddRow(column, "Sensitivity").AddNumberSlider("Field", Rectangle.Sized(0, 0, grow: 1), sensitivity, 0.1f, 4);
        sensitivity.Value = 1.25f;

        var volume = new IntSlider { OnValueChanged = Report<int>("Volume") };
        AddRow(column, "Volume").AddNumberSlider("Field", Rectangle.Sized(0, 0, grow: 1), volume, 0, 100);
        volume.Value = 80;

        var voice = new BooleanButtonGroup { OnValueChanged = Report<bool>("Voice chat") };
        AddRow(column, "Voice chat").AddRadioGroup("Field", Rectangle.Sized(0, 0, grow: 1), voice);
        voice.SetOptions([true, false]);
        voice.Value = true;

        var month = new RadioButtonGroup<int> { OnValueChanged = Report<int>("Month") };
        AddRow(column, "Month").AddRadioGroup("Field", Rectangle.Sized(0, 0, grow: 1), month);
        // The values stay numbers and only the captions are month names, so choosing the second
        // button reports "Month: 10".
        month.SetFormatter(DateText.MonthName);
        month.SetOptions([9, 10, 11]);
        month.Value = 10;

        var crosshair = new ColorField { OnValueChanged = Report<string>("Crosshair"), Options = ["#F5F2EA", "#F6BE3B", "#5FD68A", "#E24B3B"] };
        AddRow(column, "Crosshair").AddSelectField("Field", Rectangle.Sized(0, 0, grow: 1), crosshair);
        crosshair.Value = "#5FD68A";

        // Puts the newest line on top: moving the volume from 80 to 75 places "Volume: 75" above
        // the earlier lines. T has to match the field's own type of value.
        ValueChangedHandler<T> Report<T>(string name) => value => report.Prepend($"{name}: {value}\n");
    }

    static SceneObject AddRow(SceneObject column, string name)
    {
        SceneObject row = column.AddElement(name, Rectangle.Sized(0, Space.Control));
        row.Add(new HorizontalLayout { Spacing = Space.Medium });
        // The name takes a fixed width of 130, so the fields, which grow into the rest, line up
        // below each other.
        row.AddText("Name", Rectangle.Sized(130, 0), name, TextStyles.Body, Colors.TextSoft);
        return row;
    }

    sealed class ColorField : SelectField<string>
    {
        protected override void ShowValue(Image image, string value)
        {
            image.Sprite = Icons.Target;
            // A text that is no colour shows a white target instead of failing.
            image.Color = Color.TryParse(value, out Color color) ? color : Color.White;
        }
    }
}
