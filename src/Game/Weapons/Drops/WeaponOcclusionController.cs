/*
 * Gives the occlusion test the bounds of a dropped weapon's body and three points from them.
 * InitOccludee has to run first, since it finds the drop that GetBounds reads.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Whether a weapon on the ground can be seen.</summary>
public sealed class WeaponOcclusionController : ObjectOccludee
{
    /// <summary>
    /// Filled anew by each GetTestPoints call, so a span kept from an earlier call shows the later
    /// points.
    /// </summary>
    readonly Vector3[] points = new Vector3[3];

    public WeaponDropController Drop { get; private set; } = null!;

    public override void InitOccludee()
    {
        base.InitOccludee();
        Drop = this.GetRequiredComponent<WeaponDropController>();
    }

    public override Bounds GetBounds() => Drop.LodGroup.BodyRenderer.Bounds;

    /// <summary>The middle and both ends.</summary>
    public override ReadOnlySpan<Vector3> GetTestPoints(Vector3 cameraPosition)
    {
        Bounds bounds = GetBounds();
        (points[0], points[1], points[2]) = (bounds.Centre, bounds.Greatest, bounds.Least);
        return points;
    }
}
