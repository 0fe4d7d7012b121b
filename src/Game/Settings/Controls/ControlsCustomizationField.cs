using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>A slider that stays beside the chosen control.</summary>
public sealed class ControlsCustomizationField : Field<float>, IPointerClick
{
    const float Width = 280;
    const float Height = 48;

    /// <summary>Between the control's frame and the slider.</summary>
    const float Gap = 20;

    Slider slider = null!;
    Text number = null!;
    Func<string> describe = null!;
    Rectangle? target;
    bool isAbove;

    /// <param name="describe">What stands beside the slider.</param>
    public static ControlsCustomizationField Add(SceneObject parent, string name, Icon icon, bool isAbove, Func<string> describe)
    {
        SceneObject item = parent.AddElement(name, Rectangle.At(Corner.Center, 0, 0, Width, Height));
        item.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Dialog });
        item.Add(new HorizontalLayout { Padding = new Edges(Space.Large, 0), Spacing = 14, Alignment = Corner.Left, Stretch = false });
        item.AddImage("Icon", Rectangle.Sized(18, 18), icon, Colors.TextSoft);
        Slider slider = item.AddSlider("Slider", Rectangle.Sized(0, 32, grow: 1), 0, 1, 0);
        Text number = item.AddText("Number", Rectangle.Sized(56, 24), "", TextStyles.Button, null, Corner.Right);
        var field = item.Add(new ControlsCustomizationField { slider = slider, number = number, describe = describe, isAbove = isAbove });
        slider.ValueChanged += value => field.Value = value;
        item.Active = false;
        return field;
    }

    public void Attach(Rectangle target)
    {
        this.target = target;
        Show();
        Place();
    }

    public void Detach()
    {
        target = null;
        OnValueChanged = null;
        Hide();
    }

    /// <summary>Above or below the control, and never beyond an edge of the window.</summary>
    public void Place()
    {
        if (target == null)
            return;
        number.Value = describe();
        float way = Gap + ((Height + (target.Height * target.Scale.Y)) / 2);
        Vector2 wanted = target.Position + new Vector2(0, isAbove ? way : -way);
        Vector2 held = ControlsSettingsStore.HoldInside(Rectangle, wanted);

        // At the upper and lower edge it would lie on the control, so it goes to the other slider's far side.
        if (MathF.Abs(held.Y - wanted.Y) > 1)
            held = ControlsSettingsStore.HoldInside(Rectangle, target.Position + new Vector2(0, (isAbove ? -1 : 1) * (way + Height + Space.Small)));
        Rectangle.Position = held;
    }

    /// <summary>So that a click on the slider doesn't go on to the ground, which lets go of what is chosen.</summary>
    void IPointerClick.OnPointerClick(PointerData pointer)
    {
    }

    protected override void SetValue(float newValue)
    {
        slider.Value = newValue;
        base.SetValue(newValue);
    }
}
