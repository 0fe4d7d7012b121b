using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Lets one look through somebody.</summary>
static class GlassLook
{
    /// <param name="look">What they wore before, which shines through. Null for the colours of the mesh.</param>
    public static Material Of(Material? look) => new() { Name = "Glass", Shading = Shading.Glass, Texture = look?.Texture, CoversColors = look?.CoversColors == true };
}
