namespace Quorvane.Engine;

/// <summary>How a text is set.</summary>
/// <param name="Size">Font size in canvas units.</param>
/// <param name="LineHeight">Distance of lines as a multiple of the size.</param>
/// <param name="LetterSpacing">Added between letters, as a part of the size.</param>
/// <param name="EvenDigits">All digits take the same width, so that a running number stands still.</param>
public sealed record TextStyle(
    float Size, FontWeight Weight = FontWeight.Regular, float LineHeight = 1.35f, float LetterSpacing = 0, bool EvenDigits = false)
{
    public static TextStyle Default { get; } = new(16);
}
