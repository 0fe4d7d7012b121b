using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Replaces each colour of the picture by the one that a lookup texture holds for it. The texture is 256 × 16 pixels:
/// sixteen squares side by side, with red growing to the right, green downwards and blue from square to square.
/// </summary>
public sealed class ColorGrading
{
    /// <summary>Null leaves the colours as they are.</summary>
    public Texture? Lookup
    {
        get;
        set
        {
            field = value;

            // Smaller copies would mix colours that have nothing to do with each other.
            value?.IsShownLarge = true;
        }
    }

    /// <summary>From 0 (own colours) to 1 (only those of the lookup).</summary>
    public float Blend { get; set; }

    /// <summary>
    /// A circle that keeps its own colours: its middle, from 0 to 1 from the lower left corner, and its radius as a part of the picture's height.
    /// 0 for none.
    /// </summary>
    public Vector3 Spared { get; set; }

    internal bool IsVisible => Lookup.Exists() && Blend > 0;
}
