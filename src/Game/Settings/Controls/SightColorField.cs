using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>Steps through the colours of the crosshair, each as "#RRGGBB".</summary>
public sealed class SightColorField : SelectField<string>
{
    static readonly Logger Log = Logger.Create(typeof(SightColorField));

    protected override void ShowValue(Image image, string value)
    {
        if (Color.TryParse(value, out Color color))
            image.Color = color;
        else
            Log.Error($"\"{value}\" is no colour; it must look like \"#64E08A\".");
    }
}
