using System.Globalization;

namespace Quorvane.Zandrove;

/// <summary>Chooses a number with fractions.</summary>
public sealed class FloatSlider : NumberSlider<float>
{
    /// <summary>Reports real changes only.</summary>
    protected override void SetValue(float newValue)
    {
        if (!Move(newValue) && Value != Slider.Value)
            Take();
    }

    protected override float FromSlider(float position) => position;

    protected override float ToSlider(float value) => value;

    // Half of the world writes a comma.
    protected override bool TryParse(string text, out float value) =>
        float.TryParse(text.Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);

    protected override string Format(float value) => value.ToString("0.00", CultureInfo.InvariantCulture);
}
