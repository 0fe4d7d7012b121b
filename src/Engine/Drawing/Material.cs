namespace Quorvane.Engine;

/// <summary>How a mesh answers to light.</summary>
public enum Shading
{
    /// <summary>Lit by sun and sky at its place.</summary>
    Lit,

    /// <summary>Shows its colours as they are, such as lamps and screens.</summary>
    Unlit,

    /// <summary>Lets through what lies behind it.</summary>
    Glass,
}

/// <summary>A look that can be given to a renderer in place of the model's own.</summary>
public sealed class Material : EngineObject
{
    public string Name { get; init; } = "";

    public Shading Shading { get; init; }

    /// <summary>Multiplies the mesh's colours.</summary>
    public Color Tint { get; set; } = Color.White;

    /// <summary>Has faded away: drawing it would change no pixel.</summary>
    internal bool IsInvisible => Tint.A == 0 && Shading == Shading.Glass;

    /// <summary>Multiplies the mesh's colours where the mesh has texture coordinates.</summary>
    public Texture? Texture { get; set; }

    /// <summary>The texture hides the mesh's own colours where it is opaque, like paint, instead of multiplying them.</summary>
    public bool CoversColors { get; init; }

    public override string ToString() => Name;
}
