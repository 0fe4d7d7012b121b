/*
 * Paints one option of a radio group as chosen or not and passes the clicks of its button on.
 * Parts.AddOption builds the object with the Button, ground and caption that this relies on, and
 * the group copies it for each option.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>One option of a <see cref="RadioButtonGroup{T}"/>.</summary>
public sealed class RadioButtonGroupTemplate : View
{
    public Text? Text { get; set; }

    public Image? Image { get; set; }

    public Color SelectedImageColor { get; set; } = Colors.Text;

    public Color SelectedTextColor { get; set; } = Colors.OnText;

    public Color UnselectedImageColor { get; set; } = Colors.Sunken;

    public Color UnselectedTextColor { get; set; } = Colors.Text;

    /// <summary>
    /// Looked up at each click, so it may be set after OnCreated; while it is null, a click does
    /// nothing.
    /// </summary>
    [NotCloned]
    public Action? ClickAction { get; set; }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => ClickAction?.Invoke();

    public void SetCaption(string caption) => Text!.Value = caption;

    public void SetSelected(bool selected)
    {
        Image!.Color = selected ? SelectedImageColor : UnselectedImageColor;
        Text!.Color = selected ? SelectedTextColor : UnselectedTextColor;
        this.GetRequiredComponent<ButtonEx>().CaptionColors = selected ? ButtonLook.ChosenStates : ButtonLook.OptionCaptions;
    }
}
