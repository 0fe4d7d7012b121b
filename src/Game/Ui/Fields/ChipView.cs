/*
 * Shows a caption with an optional colour swatch, and looks up Clicked at each press, so the
 * handler can be set or replaced after creation.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>See <see cref="Kit.Parts.AddChip"/>.</summary>
public sealed class ChipView : View
{
    public Text? Caption { get; set; }

    public Image? Swatch { get; set; }

    [NotCloned]
    public Action? Clicked { get; set; }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke();

    public void Show(string text, Color? color = null)
    {
        Caption!.Value = text;
        // Without a colour the swatch is hidden.
        Swatch!.Owner.Active = color != null;
        Swatch.Color = color ?? Color.Clear;
    }
}
