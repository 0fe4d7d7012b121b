using System.Globalization;

namespace Quorvane.Zandrove;

/// <summary>Chooses a whole number.</summary>
public sealed class IntSlider : NumberSlider<int>
{
    /// <summary>Reports the value also when it is the same again.</summary>
    protected override void SetValue(int newValue)
    {
        if (!Move(newValue))
            Take();
    }

    protected override int FromSlider(float position) => (int)position;

    protected override float ToSlider(int value) => value;

    protected override bool TryParse(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    protected override string Format(int value) => value.ToString(CultureInfo.InvariantCulture);
}
