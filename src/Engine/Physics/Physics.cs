using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// The solid side of a world. Colliders report their changes here; they are taken over in one go before the next query or
/// physics step, so that a query always sees the world as the game left it.
/// </summary>
public sealed partial class Physics
{
    /// <summary>A layer mask that leaves nothing out. Bit n stands for layer n.</summary>
    public const int AllLayers = -1;

    const int ManyShapes = 200;

    readonly World world;
    readonly Jitter2.World simulation;
    readonly DynamicTree tree;
    readonly List<Collider> queue = [];
    readonly int[] meetingLayers = new int[32];
    int shapesSinceSorting;

    internal Physics(World world)
    {
        this.world = world;
        Array.Fill(meetingLayers, AllLayers);

        // Ragdolls come to rest with several short steps; one long step leaves them trembling.
        simulation = new Jitter2.World { SubstepCount = 4, SolverIterations = (4, 2) };
        if (world.Options.RealTime == null)
            simulation.SolveMode = SolveMode.Deterministic;
        tree = simulation.DynamicTree;
        tree.Filter = MayTouch;

        isCandidate = IsCandidate;
        isSweepCandidate = IsCandidate;
        isOutside = IsOutside;
        isSweepOutside = IsOutside;
        keepHit = KeepHit;

        world.AddTurn(FrameStage.PhysicsStep, Step);
        world.Disposing += simulation.Dispose;
    }

    /// <summary>Whether things on two layers touch, notice each other as triggers, and stop movers. All do at first.</summary>
    public void SetLayersMeet(int a, int b, bool meet)
    {
        SetBit(ref meetingLayers[a], b, meet);
        SetBit(ref meetingLayers[b], a, meet);

        static void SetBit(ref int row, int bit, bool on) => row = on ? row | (1 << bit) : row & ~(1 << bit);
    }

    public bool LayersMeet(int a, int b) => (meetingLayers[a] & (1 << b)) != 0;

    /// <summary>The layers that meet this one, as a mask.</summary>
    public int LayersMeeting(int layer) => meetingLayers[layer];

    internal DynamicTree Tree => tree;

    internal void Queue(Collider collider)
    {
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        queue.Add(collider);
    }

    internal void Remove(Collider collider) => RemoveShapes(collider);

    internal void RemoveShapes(Collider collider)
    {
        foreach (ColliderPart part in collider.Parts)
        {
            if (part.Holder != null)
                simulation.Remove(part.Holder);
            part.Holder = null;
        }

        collider.Parts.Clear();
    }

    /// <summary>Takes over what changed since the last query.</summary>
    internal void TakeChanges()
    {
        if (queue.Count == 0)
            return;

        for (int i = 0; i < queue.Count; i++)
        {
            Collider collider = queue[i];
            collider.IsQueued = false;
            if (!collider.IsRunning || collider.IsDestroyed)
                continue;
            try
            {
                Place(collider);
            }
            catch (Exception e)
            {
                // Wrong sizes or corners: the collider stays out, everything else goes on.
                RemoveShapes(collider);
                collider.Report("The shape", e);
            }
        }

        queue.Clear();
        if (shapesSinceSorting >= ManyShapes)
        {
            // Shapes that came in the order of a file make a poor search tree; sorting it once saves a third of each ray.
            shapesSinceSorting = 0;
            tree.Optimize();
        }
    }

    void Place(Collider collider)
    {
        SceneObject owner = collider.Owner;
        Vector3 scale = owner.Transform.Scale;
        if (collider.IsOutdated || scale != collider.BuiltScale || owner.Layer != collider.BuiltLayer)
        {
            RemoveShapes(collider);
            collider.IsOutdated = false;
            collider.BuiltScale = scale;
            collider.BuiltLayer = owner.Layer;
            collider.BuiltMover = owner.GetAbove<CharacterMover>();
            collider.Build(scale);
        }

        Vector3 position = owner.Transform.Position;
        Quaternion rotation = owner.Transform.Rotation;
        foreach (ColliderPart part in collider.Parts)
        {
            Vector3 partPosition = position + Vector3.Transform(part.Offset, rotation);
            Quaternion partRotation = rotation * part.Turn;
            if (part.Holder is { } holder)
            {
                if (partPosition == (Vector3)holder.Position && partRotation == (Quaternion)holder.Orientation)
                    continue;
                holder.Data.Orientation = partRotation;
                holder.Position = partPosition;   // also updates the search tree, for both
            }
            else
            {
                AddStatic(part, partPosition, partRotation);
            }
        }
    }

    void AddStatic(ColliderPart part, Vector3 position, Quaternion rotation)
    {
        Body holder = simulation.CreateRigidBody();
        holder.MotionType = MotionType.Static;
        holder.Tag = part;
        holder.Data.Orientation = rotation;
        holder.Position = position;
        holder.AddShapes(part.Shapes, MassInertiaUpdateMode.Preserve);
        part.Holder = holder;
        shapesSinceSorting += part.Shapes.Length;
    }

    /// <summary>Decides about a pair of shapes before the simulation looks at it: only what can push something counts.</summary>
    bool MayTouch(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is not RigidBodyShape shapeA || b is not RigidBodyShape shapeB || shapeA.RigidBody == shapeB.RigidBody)
            return false;
        if (shapeA.RigidBody.MotionType == MotionType.Static && shapeB.RigidBody.MotionType == MotionType.Static)
            return false;
        return ColliderPart.Of(a) is { IsTrigger: false } partA
            && ColliderPart.Of(b) is { IsTrigger: false } partB
            && LayersMeet(partA.Layer, partB.Layer);
    }

    void Step(float seconds)
    {
        TakeChanges();
    }
}
