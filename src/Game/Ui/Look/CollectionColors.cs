using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>The colours of what belongs together: things by their collection, levels by their rank.</summary>
public static class CollectionColors
{
    public static Color Origin { get; } = Color.Hex(0x3E9AB8);

    public static Color Furious { get; } = Color.Hex(0xD9442F);

    /// <summary>Of its whole screen or card, under facets; the pointer brings it to 62 %.</summary>
    public static Color Wide(this Color collection, float share = 0.46f) => Color.Blend(Colors.Night, collection, share);

    /// <param name="rank">From 0, iron, to 5, crimson. Each rank has four levels.</param>
    public static Color OfRank(int rank) => rank switch
    {
        <= 0 => Color.Hex(0x6E7C88),
        1 => Color.Hex(0xA8683A),
        2 => Color.Hex(0x9FB0BD),
        3 => Color.Hex(0xD8972A),
        4 => Color.Hex(0x2F9DB8),
        _ => Color.Hex(0xC2452F),
    };
}
