using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// One box, mesh or other shape of a collider, as the simulation knows it. A level has many, other colliders have one.
/// </summary>
sealed class ColliderPart(Collider collider, params RigidBodyShape[] shapes)
{
    public readonly Collider Collider = collider;

    /// <summary>A mesh has one for each triangle.</summary>
    public readonly RigidBodyShape[] Shapes = shapes;

    public required int Layer { get; init; }

    public required string Surface { get; init; }

    public bool IsTrigger { get; init; }

    /// <summary>The mover that carries this part: it doesn't stand in its own way.</summary>
    public CharacterMover? Mover { get; init; }

    /// <summary>Relative to the collider's object, in metres of the world.</summary>
    public Vector3 Offset { get; init; }

    public Quaternion Turn { get; init; } = Quaternion.Identity;

    /// <summary>Holds the shapes while they are in the simulation, unless a rigid body does.</summary>
    public Body? Holder { get; set; }

    public static ColliderPart? Of(IDynamicTreeProxy? proxy) =>
        proxy is RigidBodyShape shape ? shape.RigidBody.Tag as ColliderPart ?? (shape as BodyShape)?.Part : null;
}

/// <summary>A shape of a rigid body, which may have several, each with a layer and surface of its own.</summary>
sealed class BodyShape(ColliderPart part, RigidBodyShape shape, Vector3 offset, Quaternion turn)
    : TransformedShape(shape, offset, Jitter2.LinearMath.JMatrix.CreateFromQuaternion(turn))
{
    public ColliderPart Part => part;
}
