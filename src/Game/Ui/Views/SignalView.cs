using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>How good the line to a region is, in three bars. See <see cref="Kit.Parts.AddSignal"/>.</summary>
public sealed class SignalView : View
{
    /// <summary>Milliseconds from which a line is no longer good, and no longer fair.</summary>
    const int Fair = 130;
    const int Poor = 250;

    /// <summary>From the lowest to the highest.</summary>
    public Image[] Bars { get; set; } = [];

    /// <param name="delay">In milliseconds; null while nobody knows.</param>
    public void Show(int? delay)
    {
        int count = delay switch { null => 0, < Fair => 3, < Poor => 2, _ => 1 };
        Color color = count switch { 3 => Colors.Good, 2 => Colors.Accent, _ => Colors.DangerText };
        for (int i = 0; i < Bars.Length; i++)
            Bars[i].Color = i < count ? color : Colors.Chosen;
    }
}
