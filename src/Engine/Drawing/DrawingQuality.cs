namespace Quorvane.Engine;

/// <summary>How much is spent on the picture. A player's settings choose it.</summary>
public sealed record DrawingQuality
{
    /// <summary>Share of the window's width and height that the world is drawn with; the canvases stay sharp.</summary>
    public float ResolutionScale { get; init; } = 1;

    /// <summary>Pixels that are left out of textures in the world: 0 is none, 1 halves their sides, 2 quarters them.</summary>
    public int TextureReduction { get; init; }

    /// <summary>0 is the most detailed. Each level brings the simple meshes of characters nearer; 3 shows nothing else.</summary>
    public int DetailLevel { get; init; }

    public EffectQuality Effects { get; init; } = EffectQuality.Full;

    /// <summary>
    /// Samples for each pixel at the edges of things: 0, 2, 4 or 8. Null leaves it to the machine: 4 with a graphics card, none where
    /// the processor draws, since a frame would take it more than twice as long.
    /// </summary>
    public int? Antialiasing { get; init; }
}

public enum EffectQuality
{
    /// <summary>No shadows of moving things, and half of the particles.</summary>
    Low,

    /// <summary>Coarser shadows.</summary>
    Medium,

    Full,
}
