using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>The body's counterpart in the simulation. It lies at the centre of mass and turns with the object.</summary>
public sealed partial class RigidBody
{
    // Thin limbs with joints tremble for ever; as if their mass lay this far out, they come to rest.
    const float LeastGyration = 0.1f;

    readonly List<ColliderPart> parts = [];
    readonly List<Joint> joints = [];
    Vector3 centerOfMass;
    bool hasNewShapes;
    bool hasNewMass;
    bool hasMoved;
    bool hasNewPlace;

    // Where the simulation had the body before the last step.
    Vector3 lastPosition;
    Quaternion lastRotation;

    // Where the object was put, and what its transform made of that, which differs by rounding.
    (Vector3, Quaternion) aim;
    (Vector3, Quaternion) shown;

    internal bool IsQueued;

    internal Body? Simulated { get; private set; }

    /// <summary>Whether the simulation moves the body now.</summary>
    internal bool IsSimulated { get; private set; }

    /// <summary>The part of the world whose levels the simulation knows on account of this body.</summary>
    internal JBoundingBox Surroundings { get; set; }

    internal Vector3 VelocityBeforeStep { get; private set; }

    internal Vector3 SpinBeforeStep { get; private set; }

    internal void BeginStep()
    {
        if (Simulated is not { } body)
            return;
        (VelocityBeforeStep, SpinBeforeStep) = (body.Velocity, body.AngularVelocity);
        (lastPosition, lastRotation) = (body.Position, body.Orientation);
    }

    /// <summary>The box that the body can't leave in so many seconds.</summary>
    internal JBoundingBox ReachWithin(float seconds)
    {
        JBoundingBox reach = JBoundingBox.SmallBox;
        foreach (RigidBodyShape shape in Simulated!.Shapes)
            reach = JBoundingBox.CreateMerged(reach, shape.WorldBoundingBox);
        var way = new JVector(Simulated.Velocity.Length() * seconds);
        return new JBoundingBox(reach.Min - way, reach.Max + way);
    }

    internal void Add(Joint joint) => joints.Add(joint);

    internal void Remove(Joint joint) => joints.Remove(joint);

    internal bool IsJoinedTo(RigidBody other)
    {
        foreach (Joint joint in joints)
        {
            if (joint.Joins(this, other))
                return true;
        }

        return false;
    }

    /// <summary>First the settings, so that shapes come to a body of the right kind.</summary>
    internal void TakeSettings()
    {
        if (Simulated is not { } body || IsDestroyed)
            return;

        bool shouldSimulate = !IsKinematic;
        if (shouldSimulate != IsSimulated)
        {
            IsSimulated = shouldSimulate;
            World.Physics.CountSimulated(shouldSimulate ? 1 : -1);
            hasMoved = hasNewPlace = true;
            if (!shouldSimulate)
                Release();
            body.MotionType = shouldSimulate ? MotionType.Dynamic : MotionType.Static;
        }

        float step = World.Options.PhysicsStep;
        body.Damping = (Math.Clamp(Drag * step, 0, 1), Math.Clamp(AngularDrag * step, 0, 1));
        body.AffectedByGravity = UsesGravity;
        body.Friction = Math.Max(Friction, 0);
        body.Restitution = Math.Clamp(Bounce, 0, 1);
        body.EnableCcd = IsContinuous && IsSimulated;
    }

    /// <summary>Takes over a collider's part, or notices that it lies elsewhere on the body now.</summary>
    internal void Carry(ColliderPart part, Vector3 position, Quaternion rotation)
    {
        Quaternion back = Quaternion.Conjugate(Transform.Rotation);
        Vector3 place = Vector3.Transform(position - Transform.Position, back);
        Quaternion turn = back * rotation;
        if (part.SimulatedBy == this
            && Vector3.DistanceSquared(place, part.PlaceOnBody) < 1e-8f
            && MathF.Abs(Quaternion.Dot(turn, part.TurnOnBody)) > 0.999999f)
        {
            return;
        }

        if (part.SimulatedBy != this)
        {
            World.Physics.Unplace(part);
            part.SimulatedBy = this;
            parts.Add(part);
        }

        (part.PlaceOnBody, part.TurnOnBody) = (place, turn);
        hasNewShapes = true;
        World.Physics.Queue(this);
    }

    internal void Drop(ColliderPart part)
    {
        parts.Remove(part);
        if (part.SimulatedShape != null)
            Simulated?.RemoveShape(part.SimulatedShape, MassInertiaUpdateMode.Preserve);
        (part.SimulatedBy, part.SimulatedShape) = (null, null);
        hasNewShapes = true;
        if (IsRunning)
            World.Physics.Queue(this);
    }

    /// <summary>Then the shapes that colliders brought meanwhile, and the place of the object if somebody moved it.</summary>
    internal void TakeShapes()
    {
        IsQueued = false;
        if (Simulated is not { } body || IsDestroyed)
            return;

        if (IsSimulated && hasNewShapes)
        {
            hasNewShapes = false;
            hasNewMass = true;
            hasMoved = hasNewPlace = true;
            body.ClearShapes(MassInertiaUpdateMode.Preserve);
            centerOfMass = FindCenterOfMass();
            foreach (ColliderPart part in parts)
            {
                part.SimulatedShape = new BodyShape(part, part.PlaceOnBody - centerOfMass, part.TurnOnBody);
                body.AddShape(part.SimulatedShape, MassInertiaUpdateMode.Preserve);
            }

            foreach (Joint joint in joints)
                World.Physics.Queue(joint);
        }

        if (IsSimulated && hasNewMass)
        {
            hasNewMass = false;
            SetMass(body);
        }

        if (!hasMoved)
            return;
        hasMoved = false;
        var (position, rotation) = (Transform.Position, Transform.Rotation);
        if (!hasNewPlace && (position, rotation) == shown)
            return;   // only its scale or its layer changed
        hasNewPlace = false;
        body.Data.Orientation = rotation;
        body.Position = position + Vector3.Transform(centerOfMass, rotation);
        (lastPosition, lastRotation) = (body.Position, rotation);
        aim = shown = (position, rotation);
    }

    /// <summary>
    /// Brings the object to where its body is, between the last two steps: frames and steps don't fall together, and what
    /// jumps from step to step seems to stutter.
    /// </summary>
    /// <param name="progress">From 0, the step before the last, to 1, the last step.</param>
    internal void MoveObject(float progress)
    {
        if (!IsSimulated || Simulated is not { } body)
            return;
        var (center, rotation) = ((Vector3)body.Position, (Quaternion)body.Orientation);
        if (center != lastPosition || rotation != lastRotation)
            (center, rotation) = (Vector3.Lerp(lastPosition, center, progress), Quaternion.Slerp(lastRotation, rotation, progress));
        Vector3 position = center - Vector3.Transform(centerOfMass, rotation);
        if (!hasMoved && aim == (position, rotation))
            return;
        aim = (position, rotation);
        Transform.SetPose(position, rotation);
        shown = (Transform.Position, Transform.Rotation);   // only after a read does the transform tell of the next change
        hasMoved = false;
    }

    void Release()
    {
        while (parts.Count > 0)
            Drop(parts[^1]);
    }

    /// <summary>Has all colliders of this body find their place again.</summary>
    void UpdateShapes()
    {
        Physics physics = World.Physics;
        if (IsRunning)
            physics.Queue(this);
        foreach (Collider collider in Owner.GetAllBelow<Collider>())
        {
            collider.IsOutdated = true;
            physics.Queue(collider);
        }
    }

    void SetMass(Body body)
    {
        float kilograms = Math.Max(Mass, 0.001f);
        body.SetMassInertia(kilograms);
        if (joints.Count == 0)
            return;

        JSymmetricMatrix inertia = body.InverseInertia;
        float most = 1 / (kilograms * LeastGyration * LeastGyration);
        inertia.M11 = Math.Min(inertia.M11, most);
        inertia.M22 = Math.Min(inertia.M22, most);
        inertia.M33 = Math.Min(inertia.M33, most);
        body.SetMassInertia(inertia, 1 / kilograms, true);
    }

    Vector3 FindCenterOfMass()
    {
        Vector3 sum = default;
        float total = 0;
        foreach (ColliderPart part in parts)
        {
            part.Shapes[0].CalculateMassInertia(out _, out JVector center, out float weight);
            sum += (part.PlaceOnBody + Vector3.Transform(center, part.TurnOnBody)) * weight;
            total += weight;
        }

        return total > 0 ? sum / total : default;
    }
}
