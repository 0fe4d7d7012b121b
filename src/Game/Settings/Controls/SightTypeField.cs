using Quorvane.Engine;
using Quorvane.Zandrove.Controls;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>Steps through the crosshairs, and shows each as it is in a match.</summary>
public sealed class SightTypeField : SelectField<SightStyle>
{
    public required CrosshairImage Crosshair { get; init; }

    /// <summary>A text that names no colour changes nothing.</summary>
    public void SetTint(string color)
    {
        if (Color.TryParse(color, out Color parsed))
            Crosshair.Color = parsed;
    }

    protected override void ShowValue(Image image, SightStyle value) => Crosshair.Style = value;
}
