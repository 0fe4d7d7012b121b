using System.Numerics;
using Jitter2.Dynamics;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// Lets the simulation move an object: it falls, bounces and rolls. Its shape is made of the colliders on its object and
/// below, up to the next body. Moving the object by hand takes the body along. Give bodies shapes at least 12 cm thick and
/// ground of thick boxes: thin things fall through triangles.
/// </summary>
public sealed partial class RigidBody : Component, ITransformFollower
{
    float mass = 1;
    float drag;
    float angularDrag = 0.05f;
    float friction = 0.5f;
    float bounce;
    bool usesGravity = true;
    bool isKinematic;
    bool collides = true;
    bool isContinuous = true;

    /// <summary>Kilograms.</summary>
    public float Mass
    {
        get => mass;
        set => Change(ref mass, value);
    }

    /// <summary>The share of its speed that it loses each second.</summary>
    public float Drag
    {
        get => drag;
        set => Change(ref drag, value);
    }

    /// <summary>The share of its spin that it loses each second.</summary>
    public float AngularDrag
    {
        get => angularDrag;
        set => Change(ref angularDrag, value);
    }

    /// <summary>0 slides for ever; 1 hardly slides. The rougher one of two things counts.</summary>
    public float Friction
    {
        get => friction;
        set => Change(ref friction, value);
    }

    /// <summary>From 0, no bounce, to 1, back with the same speed.</summary>
    public float Bounce
    {
        get => bounce;
        set => Change(ref bounce, value);
    }

    public bool UsesGravity
    {
        get => usesGravity;
        set => Change(ref usesGravity, value);
    }

    /// <summary>Switched on, the body only follows its object, and nothing pushes it.</summary>
    public bool IsKinematic
    {
        get => isKinematic;
        set => ChangeShapes(ref isKinematic, value);
    }

    /// <summary>Switched off, its colliders are out of the world: no contacts, no triggers, no rays.</summary>
    public bool Collides
    {
        get => collides;
        set => ChangeShapes(ref collides, value);
    }

    /// <summary>Keeps a fast body from passing through things between two steps.</summary>
    public bool IsContinuous
    {
        get => isContinuous;
        set => Change(ref isContinuous, value);
    }

    /// <summary>Metres per second. Nothing moves a kinematic body: its velocity is 0.</summary>
    [NotCloned]
    public Vector3 Velocity
    {
        get => Simulated?.Velocity ?? default;
        set
        {
            if (Ready() is { } body)
                body.Velocity = value;
        }
    }

    /// <summary>Radians per second about each axis of the world.</summary>
    [NotCloned]
    public Vector3 AngularVelocity
    {
        get => Simulated?.AngularVelocity ?? default;
        set
        {
            if (Ready() is { } body)
                body.AngularVelocity = value;
        }
    }

    /// <summary>True once it has come to rest; a push wakes it.</summary>
    public bool IsAsleep => IsSimulated && Simulated is { IsActive: false };

    /// <summary>Changes the speed at once, by impulse ÷ mass.</summary>
    public void AddImpulse(Vector3 impulse) => Ready()?.ApplyImpulse(impulse);

    public override void OnEnabled()
    {
        Simulated = World.Physics.Add(this);
        Simulated.BeginCollide += NoteContact;
        Transform.Follow(this);
        hasMoved = hasNewPlace = true;
        hasNewMass = true;
        foreach (Joint joint in joints)
            World.Physics.Queue(joint);
        UpdateShapes();
    }

    public override void OnDisabled()
    {
        Transform.Unfollow(this);
        if (IsSimulated)
            World.Physics.CountSimulated(-1);
        IsSimulated = false;
        foreach (ColliderPart part in parts)
            (part.SimulatedBy, part.SimulatedShape) = (null, null);
        parts.Clear();
        World.Physics.Remove(this, Simulated!);
        Simulated = null;
        UpdateShapes();
    }

    void ITransformFollower.OnTransformChanged()
    {
        hasMoved = true;
        if (!World.Physics.IsMovingObjects)
            World.Physics.Queue(this);
    }

    void Change<T>(ref T setting, T value)
    {
        setting = value;
        hasNewMass = true;
        if (IsRunning)
            World.Physics.Queue(this);
    }

    void ChangeShapes(ref bool setting, bool value)
    {
        if (setting == value)
            return;
        setting = value;
        if (IsRunning)
            UpdateShapes();
    }

    /// <summary>The body with all changes taken over, or null if nothing can push it.</summary>
    Body? Ready()
    {
        if (!IsRunning)
            return null;
        World.Physics.TakeChanges();
        return IsSimulated ? Simulated : null;
    }

    void NoteContact(Arbiter arbiter)
    {
        try
        {
            World.Physics.NoteContact(this, arbiter);
        }
        catch (Exception e)
        {
            // Out of here it would leave the simulation half-stepped.
            Report("A contact", e);
        }
    }
}
