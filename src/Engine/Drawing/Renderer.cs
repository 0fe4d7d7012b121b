using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Shows one mesh at its object's place. Cameras choose renderers by the layer of their object.</summary>
public abstract class Renderer : Component
{
    /// <summary>What is shown, or null for nothing.</summary>
    public ModelMesh? Mesh { get; set; }

    /// <summary>Takes the place of the look that the model file gives to the mesh.</summary>
    public Material? Material { get; set; }

    public bool CastsShadow { get; set; } = true;

    /// <summary>Makes it stand out from whatever is behind it. Null for no line.</summary>
    public Outline? Outline { get; set; }

    /// <summary>A box in the world around everything that is shown.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Which parts of its shadow the player's camera saw lately.</summary>
    internal ShadowSight ShadowSight { get; } = new();

    /// <summary>Where the light that falls on all of the mesh is measured.</summary>
    internal virtual Vector3 LightPoint => Transform.Position;

    public override void OnEnabled() => World.Drawing.Renderers.Add(this);

    public override void OnDisabled() => World.Drawing.Renderers.Remove(this);
}
