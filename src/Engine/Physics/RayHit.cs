using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Where a ray or a sweep met a collider.</summary>
/// <param name="Collider">The component that was hit.</param>
/// <param name="Point">The point of contact in the world.</param>
/// <param name="Normal">Points out of the surface that was hit.</param>
/// <param name="Distance">Metres from the origin; for a sweep, how far the shape went.</param>
/// <param name="Layer">Of the part that was hit: the parts of a level differ.</param>
/// <param name="Surface">What the part is made of, as its builder named it.</param>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance, int Layer, string Surface)
{
    public SceneObject Object => Collider.Owner;

    /// <summary>The very shape, where a collider has many.</summary>
    internal ColliderPart? Part { get; init; }
}
