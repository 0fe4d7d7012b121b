/*
 * Gathers the colliders, bodies and joints that changed and brings the simulation up to date with
 * them in one pass. The Queue methods only list an object, once however often it changes;
 * TakeChanges works the lists off, and queries call it before they search. Each collider goes
 * through Take and Place, which builds its parts anew if need be, then hands each part to the
 * simulated body above it or to a static holder of its own. Unplace undoes both.
 */
using System.Numerics;
using Jitter2.Dynamics;

namespace Quorvane.Engine;

/// <summary>Takes over what the game changed.</summary>
public sealed partial class Physics
{
    /// <summary>
    /// Counts static shapes placed since the last sorting: after 150, another 60 make 210, so the
    /// tree is sorted and the count starts again at 0.
    /// </summary>
    const int ManyShapes = 200;

    readonly List<Collider> changedColliders = [];
    readonly List<RigidBody> changedBodies = [];
    readonly List<Joint> changedJoints = [];
    int shapesSinceSorting;

    internal void Queue(Collider collider)
    {
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        changedColliders.Add(collider);
    }

    internal void Queue(RigidBody body)
    {
        if (body.IsQueued)
            return;
        body.IsQueued = true;
        changedBodies.Add(body);
    }

    internal void Queue(Joint joint)
    {
        if (joint.IsQueued)
            return;
        joint.IsQueued = true;
        changedJoints.Add(joint);
    }

    internal void TakeChanges()
    {
        if (changedColliders.Count + changedBodies.Count + changedJoints.Count == 0)
            return;

        // A body changes its kind before it gets shapes, and joints need the finished bodies.
        for (int i = 0; i < changedBodies.Count; i++)
            changedBodies[i].TakeSettings();
        // By index, with the count read anew each time: a collider that is queued during the loop
        // is still taken in this pass, where a foreach would throw.
        for (int i = 0; i < changedColliders.Count; i++)
            Take(changedColliders[i]);
        changedColliders.Clear();
        for (int i = 0; i < changedBodies.Count; i++)
            changedBodies[i].TakeShapes();
        changedBodies.Clear();
        for (int i = 0; i < changedJoints.Count; i++)
            changedJoints[i].Connect(simulation);
        changedJoints.Clear();

        if (shapesSinceSorting >= ManyShapes)
        {
            // Shapes that came in the order of a file make a poor search tree; sorting it once saves a third of each ray.
            shapesSinceSorting = 0;
            tree.Optimize();
        }
    }

    /// <summary>Takes a collider out of the world. Whatever it touched as a trigger is told.</summary>
    internal void Remove(Collider collider)
    {
        RemoveShapes(collider);
        EndOverlaps(collider);
    }

    /// <summary>
    /// Leaves overlaps alone, unlike Remove, so a collider that is only rebuilt doesn't end them
    /// here.
    /// </summary>
    internal void RemoveShapes(Collider collider)
    {
        foreach (ColliderPart part in collider.Parts)
            Unplace(part);
        collider.Parts.Clear();
        if (collider is LevelCollider { Standing: not null } level)
            RemoveLevel(level);
        collider.IsOutdated = true;
    }

    void Take(Collider collider)
    {
        // Cleared before the work, so that a change made during it can queue the collider again.
        collider.IsQueued = false;
        if (!collider.IsRunning || collider.IsDestroyed)
            return;
        try
        {
            Place(collider);
            // One that can no longer overlap is still queued while it has overlaps left from
            // before.
            if (collider.CanOverlap || collider.Overlaps.Count > 0)
                QueueOverlaps(collider);
        }
        catch (Exception e)
        {
            // Wrong sizes or corners: the collider stays out until somebody changes them, everything else goes on.
            RemoveShapes(collider);
            // RemoveShapes has just set this. Left so, the next move would build the same faulty
            // shape and fail again.
            collider.IsOutdated = false;
            collider.Report("The shape", e);
        }
    }

    void Place(Collider collider)
    {
        SceneObject owner = collider.Owner;
        Transform transform = owner.Transform;
        // Looking up the hierarchy is only repeated when it has changed or the collider is
        // outdated.
        if (collider.IsOutdated || collider.BuiltHierarchy != world.HierarchyVersion)
        {
            collider.BuiltHierarchy = world.HierarchyVersion;
            collider.Carrier = owner.GetAbove<CharacterMover>();
            collider.Body = RunningBodyAbove(owner);
        }

        if (collider.IsOutdated || transform.Scale != collider.BuiltScale || owner.Layer != collider.BuiltLayer)
        {
            RemoveShapes(collider);
            // Must follow RemoveShapes, which marks the collider as outdated.
            collider.IsOutdated = false;
            collider.BuiltScale = transform.Scale;
            collider.BuiltLayer = owner.Layer;
            collider.Build(transform.Scale);
            NoteTriggers(collider);
        }

        RigidBody? body = collider.Body;
        Vector3 position = transform.Position;
        Quaternion rotation = transform.Rotation;
        foreach (ColliderPart part in collider.Parts)
        {
            Vector3 partPosition = position + Vector3.Transform(part.Offset, rotation);
            Quaternion partRotation = rotation * part.Turn;
            if (body is { Collides: false })
                Unplace(part);
            else if (body is { IsSimulated: true } && part.CanBeSimulated)
                body.Carry(part, partPosition, partRotation);
            else
                PlaceStatic(part, partPosition, partRotation);
        }
    }

    void PlaceStatic(ColliderPart part, Vector3 position, Quaternion rotation)
    {
        if (part.Holder is not { } holder)
        {
            // Without a holder the part may still hang on a simulated body, which has to drop it
            // first.
            Unplace(part);
            holder = simulation.CreateRigidBody();
            holder.MotionType = MotionType.Static;
            holder.Tag = part;
            holder.Data.Orientation = rotation;
            holder.Position = position;
            holder.AddShapes(part.Shapes, MassInertiaUpdateMode.Preserve);
            part.Holder = holder;
            shapesSinceSorting += part.Shapes.Length;
            return;
        }

        // A part that hasn't moved at all costs the search tree nothing.
        if (position == (Vector3)holder.Position && rotation == (Quaternion)holder.Orientation)
            return;
        holder.Data.Orientation = rotation;
        holder.Position = position;   // also brings the search tree up to date, for both
    }

    internal void Unplace(ColliderPart part)
    {
        if (part.Holder != null)
            simulation.Remove(part.Holder);
        part.Holder = null;
        part.SimulatedBy?.Drop(part);
    }

    /// <summary>
    /// Begins with the owner itself and passes over bodies that aren't running, so a part below a
    /// disabled body goes to the next running one above.
    /// </summary>
    static RigidBody? RunningBodyAbove(SceneObject owner)
    {
        for (SceneObject? item = owner; item != null; item = item.Parent)
        {
            if (item.Get<RigidBody>() is { IsRunning: true } body)
                return body;
        }

        return null;
    }
}
