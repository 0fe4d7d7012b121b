using Quorvane.Engine;

namespace Quorvane.Zandrove.Kit;

/// <summary>Lets a text be as wide as it likes up to a limit. What is longer gets smaller letters first, and then ends in dots.</summary>
public sealed class FittingText : CanvasElement
{
    Text text = null!;
    (string Text, float MostWidth) fitted;

    /// <summary>For a text that fits.</summary>
    public required TextStyle Style { get; init; }

    public required float LeastSize { get; init; }

    /// <summary>In canvas units.</summary>
    public required Func<float> MostWidth { get; init; }

    public override void OnCreated()
    {
        text = Require<Text>();
        text.Overflow = TextOverflow.Dots;
        Rectangle.FitWidth = true;   // until it has a place
    }

    public override void LateUpdate(float seconds)
    {
        var wanted = (text.Value, MostWidth());
        if (fitted == wanted || wanted.Item2 <= 0)
            return;
        fitted = wanted;
        text.Style = Style;
        float size = Math.Clamp(Style.Size * wanted.Item2 / Math.Max(1, text.NaturalWidth), LeastSize, Style.Size);
        text.Style = Style with { Size = size };
        Rectangle.FitWidth = text.NaturalWidth <= wanted.Item2;
        if (!Rectangle.FitWidth)
            Rectangle.Width = wanted.Item2;
    }
}
