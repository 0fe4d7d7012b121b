/*
 * Keeps a fraction while its text shows whole hundredths: "45 %" is read as 0.45.
 */
using System.Globalization;

namespace Quorvane.Zandrove;

/// <summary>Chooses a part of a whole, from 0 to 1, which the player reads and writes in hundredths.</summary>
public sealed class PercentSlider : NumberSlider<float>
{
    protected override void SetValue(float newValue)
    {
        // If the slider didn't move, the value is taken only where it differs from the slider's.
        if (!Move(newValue) && Value != Slider.Value)
            Take();
    }

    protected override float FromSlider(float position) => position;

    protected override float ToSlider(float value) => value;

    protected override bool TryParse(string text, out float value)
    {
        bool isNumber = float.TryParse(text.Replace(',', '.').TrimEnd(' ', '%'), NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
        value /= 100;
        return isNumber;
    }

    /// <summary>
    /// 0.456 shows as "46 %"; TakeText compares this text, so leaving it untouched keeps 0.456.
    /// </summary>
    protected override string Format(float value) => $"{MathF.Round(value * 100).ToString(CultureInfo.InvariantCulture)} %";
}
