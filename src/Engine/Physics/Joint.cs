using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// Holds this object's body to another one like a limb: it swings in a cone and twists in a range. The pose in which the two
/// are connected is the joint's rest, from which all angles count. Joined bodies don't push each other.
/// </summary>
public sealed class Joint : Component
{
    /// <summary>Narrower cones never come to rest.</summary>
    public const float LeastSwing = 15;

    readonly List<Constraint> constraints = [];
    RigidBody? connectedBody;
    RigidBody? own;
    Vector3 restPosition;
    Quaternion restRotation;
    bool hasRest;

    internal bool IsQueued;

    /// <summary>The body that this one hangs on, for example the upper arm for a forearm.</summary>
    public RigidBody? ConnectedBody
    {
        get => connectedBody;
        set
        {
            Leave();
            connectedBody = value;
            hasRest = false;
            if (WasCreated)
                TakeRest();
            if (IsRunning)
                Enter();
        }
    }

    /// <summary>Where the joint sits, relative to this object.</summary>
    public Vector3 Anchor { get; set; }

    /// <summary>Along the limb, relative to this object, as bones lie. It twists about this axis.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitY;

    /// <summary>Across the limb, relative to this object. It swings about this axis by <see cref="Swing"/>.</summary>
    public Vector3 SwingAxis { get; set; } = Vector3.UnitX;

    /// <summary>Degrees to either side about <see cref="SwingAxis"/>.</summary>
    public float Swing { get; set; } = 40;

    /// <summary>Degrees to either side about the axis across both others.</summary>
    public float SideSwing { get; set; } = 40;

    /// <summary>Degrees.</summary>
    public float LeastTwist { get; set; } = -20;

    /// <summary>Degrees.</summary>
    public float GreatestTwist { get; set; } = 20;

    /// <summary>How strongly the joint resists turning, in newton metres for each kilogram of this body.</summary>
    public float Friction { get; set; } = 0.3f;

    public override void OnCreated()
    {
        own = Require<RigidBody>();
        TakeRest();
    }

    public override void OnEnabled() => Enter();

    public override void OnDisabled() => Leave();

    internal bool Joins(RigidBody a, RigidBody b) => (own == a && connectedBody == b) || (own == b && connectedBody == a);

    /// <summary>Makes the joint anew between the bodies as they are now.</summary>
    internal void Connect(Jitter2.World simulation)
    {
        IsQueued = false;
        Disconnect(simulation);
        if (!IsRunning || own?.Simulated is not { } limb || connectedBody?.Simulated is not { } body)
            return;

        // The constraints measure their rest from where the bodies are, so the limb goes there for a moment.
        (JVector position, JQuaternion rotation) = (limb.Data.Position, limb.Data.Orientation);
        Transform above = connectedBody.Transform;
        Quaternion rest = above.Rotation * restRotation;
        Vector3 origin = above.Position + Vector3.Transform(restPosition, above.Rotation);
        Vector3 center = Vector3.Transform((Vector3)position - Transform.Position, Quaternion.Conjugate(Transform.Rotation));
        limb.Data.Orientation = rest;
        limb.Data.Position = origin + Vector3.Transform(center, rest);

        AddConstraints(simulation, body, limb, origin, rest);
        (limb.Data.Position, limb.Data.Orientation) = (position, rotation);
    }

    void AddConstraints(Jitter2.World simulation, Body body, Body limb, Vector3 origin, Quaternion rest)
    {
        Vector3 axis = Vector3.Normalize(Vector3.Transform(Axis, rest));
        Vector3 swingAxis = Vector3.Transform(SwingAxis, rest);

        var socket = Add<BallSocket>(simulation, body, limb);
        socket.Initialize(origin + Vector3.Transform(Anchor * Transform.Scale, rest));

        var cone = Add<EllipticalConeLimit>(simulation, body, limb);
        cone.Initialize(axis, Vector3.Cross(swingAxis, axis), Cone(Swing), Cone(SideSwing));

        var twist = Add<TwistAngle>(simulation, body, limb);
        twist.Initialize(axis, axis, AngularLimit.FromDegree(LeastTwist, GreatestTwist));

        foreach (JVector about in (ReadOnlySpan<JVector>)[JVector.UnitX, JVector.UnitY, JVector.UnitZ])
        {
            var brake = Add<AngularMotor>(simulation, body, limb);
            brake.Initialize(about, about);
            brake.TargetVelocity = 0;
            brake.MaximumTorque = Friction * own!.Mass;
        }

        static AngularLimit Cone(float degrees) => AngularLimit.FromDegree(0, Math.Max(degrees, LeastSwing));
    }

    T Add<T>(Jitter2.World simulation, Body body, Body limb)
        where T : Constraint, new()
    {
        T constraint = simulation.CreateConstraint<T>(body, limb);
        constraints.Add(constraint);
        return constraint;
    }

    void Disconnect(Jitter2.World simulation)
    {
        // Those of a body that is gone went with it.
        foreach (Constraint constraint in constraints)
        {
            if (constraint.IsValid)
                simulation.Remove(constraint);
        }

        constraints.Clear();
    }

    void TakeRest()
    {
        if (hasRest || connectedBody == null)
            return;
        hasRest = true;
        Transform above = connectedBody.Transform;
        Quaternion back = Quaternion.Conjugate(above.Rotation);
        restPosition = Vector3.Transform(Transform.Position - above.Position, back);
        restRotation = back * Transform.Rotation;
    }

    void Enter()
    {
        own!.Add(this);
        connectedBody?.Add(this);
        World.Physics.Queue(this);
    }

    void Leave()
    {
        if (own == null)
            return;
        own.Remove(this);
        connectedBody?.Remove(this);
        World.Physics.Queue(this);
    }
}
