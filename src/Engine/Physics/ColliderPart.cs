using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// One box, mesh or other shape of a collider, as the simulation knows it. A level has many, other colliders have one.
/// </summary>
/// <param name="collider">Null for a part of a <see cref="StandingLevel"/>, which each world knows by a component of its own.</param>
sealed class ColliderPart(Collider? collider, params RigidBodyShape[] shapes)
{
    public readonly Collider? Collider = collider;

    /// <summary>A mesh has one for each triangle.</summary>
    public readonly RigidBodyShape[] Shapes = shapes;

    public required int Layer { get; init; }

    public required string Surface { get; init; }

    public bool IsTrigger { get; init; }

    public StandingLevel? Level { get; init; }

    /// <summary>Of a part of a level, for bodies alone: queries find the level itself.</summary>
    public bool IsCopy { get; init; }

    /// <summary>Relative to the collider's object, in metres of the world.</summary>
    public Vector3 Offset { get; init; }

    public Quaternion Turn { get; init; } = Quaternion.Identity;

    /// <summary>Holds the shapes while they follow their object.</summary>
    public Body? Holder { get; set; }

    /// <summary>Holds the shape while the simulation moves its object.</summary>
    public RigidBody? SimulatedBy { get; set; }

    public BodyShape? SimulatedShape { get; set; }

    /// <summary>Relative to the body's object.</summary>
    public Vector3 PlaceOnBody { get; set; }

    public Quaternion TurnOnBody { get; set; }

    /// <summary>Triangles have no inside and triggers no weight, so a falling body isn't made of them. They follow it.</summary>
    public bool CanBeSimulated => !IsTrigger && Shapes is [not TriangleShape];

    public static ColliderPart? Of(IDynamicTreeProxy? proxy) => proxy is RigidBodyShape shape ? Of(shape) : null;

    public static ColliderPart? Of(RigidBodyShape shape) => shape.RigidBody.Tag as ColliderPart ?? (shape as BodyShape)?.Part;
}

/// <summary>A shape of a simulated body, which may have several, each with a layer and surface of its own.</summary>
sealed class BodyShape(ColliderPart part, Vector3 position, Quaternion rotation)
    : TransformedShape(part.Shapes[0], position, JMatrix.CreateFromQuaternion(rotation))
{
    public ColliderPart Part => part;
}
