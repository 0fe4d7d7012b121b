using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// A shape that rays, movers and bodies meet. It follows its object, and every change (moving, switching on or off,
/// another size or layer) holds for the very next query.
/// </summary>
public abstract class Collider : Component, ITransformFollower
{
    Vector3 center;
    bool isTrigger;
    string surface = "";

    /// <summary>The middle of the shape, relative to the object.</summary>
    public Vector3 Center
    {
        get => center;
        set => Change(ref center, value);
    }

    /// <summary>A trigger notices what enters it and stops nothing. Rays pass through unless they ask for triggers.</summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set => Change(ref isTrigger, value);
    }

    /// <summary>What it is made of: decides about sounds, marks and bullets.</summary>
    public string Surface
    {
        get => surface;
        set => Change(ref surface, value);
    }

    internal List<ColliderPart> Parts { get; } = [];

    /// <summary>True while it waits for its changes to reach the simulation.</summary>
    internal bool IsQueued;

    /// <summary>The shapes themselves changed, and not only their place.</summary>
    internal bool IsOutdated;

    // What the shapes were made for.
    internal int BuiltLayer;
    internal int BuiltHierarchy;
    internal Vector3 BuiltScale;

    /// <summary>The mover above it. A mover doesn't stand in its own way.</summary>
    internal CharacterMover? Carrier;

    /// <summary>The body that it belongs to.</summary>
    internal RigidBody? Body;

    /// <summary>It waits to be searched for new overlaps.</summary>
    internal bool IsUnsearched;

    internal List<Overlap> Overlaps { get; } = [];

    /// <summary>Only things that can move set off triggers; a level doesn't touch itself.</summary>
    internal bool Moves => Body != null || this is CharacterMover;

    internal bool CanOverlap => IsTrigger || Moves;

    public override void OnEnabled()
    {
        IsOutdated = true;
        Transform.Follow(this);
        World.Physics.Queue(this);
    }

    public override void OnDisabled()
    {
        Transform.Unfollow(this);
        World.Physics.Remove(this);
    }

    /// <summary>Its shapes don't follow the object, but are made where it stands.</summary>
    internal virtual bool IsBuiltInPlace => false;

    void ITransformFollower.OnTransformChanged()
    {
        IsOutdated |= IsBuiltInPlace;
        World.Physics.Queue(this);
    }

    /// <summary>Makes the shapes for an object of this scale.</summary>
    internal abstract void Build(Vector3 scale);

    internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        if (IsRunning)
            World.Physics.RemoveShapes(this);
    }

    internal Overlap? OverlapWith(Collider other)
    {
        foreach (Overlap overlap in Overlaps)
        {
            if (overlap.Other(this) == other)
                return overlap;
        }

        return null;
    }

    private protected void Change<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return;
        setting = value;
        IsOutdated = true;
        if (IsRunning)
            World.Physics.Queue(this);
    }

    private protected void AddPart(Vector3 scale, params RigidBodyShape[] shapes) => AddPart(scale, Quaternion.Identity, shapes);

    private protected void AddPart(Vector3 scale, Quaternion turn, params RigidBodyShape[] shapes) => Parts.Add(new ColliderPart(this, shapes)
    {
        Layer = Owner.Layer,
        Surface = Surface,
        IsTrigger = IsTrigger,
        Offset = Center * scale,
        Turn = turn,
    });
}
