using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The moment at which a rigid body began to touch something.</summary>
/// <param name="Own">The collider of the object that is told.</param>
/// <param name="Other">What it touches.</param>
/// <param name="Point">In the world.</param>
/// <param name="RelativeVelocity">How fast the other side came closer, seen from this one, just before the impact.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 RelativeVelocity);
