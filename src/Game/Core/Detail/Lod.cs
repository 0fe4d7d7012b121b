namespace Quorvane.Zandrove;

/// <summary>One detail level of a model.</summary>
/// <param name="Width">Share of the screen for which the level is made. Widths never fall from level to level.</param>
public readonly record struct Lod(float Width);

/// <summary>The detail levels of one way to show a model, most detailed first.</summary>
public sealed class LodLayer
{
    Lod[] lods = [];

    public Lod[] Lods
    {
        get => lods;
        set
        {
            lods = [.. value];
            for (int i = 1; i < lods.Length; i++)
                lods[i] = new Lod(Math.Max(lods[i].Width, lods[i - 1].Width));
        }
    }
}
