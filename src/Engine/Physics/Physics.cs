using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Quorvane.Engine;

/// <summary>
/// The solid side of a world. Colliders, bodies and joints report their changes here; they are taken over in one go before
/// the next query or physics step, so that a query always sees the world as the game left it.
/// </summary>
public sealed partial class Physics
{
    /// <summary>A layer mask that leaves nothing out. Bit n stands for layer n.</summary>
    public const int AllLayers = -1;

    readonly World world;
    readonly Jitter2.World simulation;
    readonly DynamicTree tree;
    readonly int[] meetingLayers = new int[32];

    internal Physics(World world)
    {
        this.world = world;
        Array.Fill(meetingLayers, AllLayers);

        // Ragdolls come to rest with several short steps; one long step leaves them trembling.
        simulation = new Jitter2.World { SubstepCount = 4, SolverIterations = (4, 2) };
        if (world.Options.RealTime == null)
            simulation.SolveMode = SolveMode.Deterministic;
        tree = simulation.DynamicTree;
        tree.Filter = MayPush;

        isCandidate = IsCandidate;
        isSweepCandidate = IsCandidate;
        isOutside = IsOutside;
        isSweepOutside = IsOutside;
        keepHit = KeepHit;

        world.AddTurn(FrameStage.PhysicsStep, Step);
        world.AddTurn(FrameStage.Animate, MoveObjects);
        world.Disposing += simulation.Dispose;
    }

    /// <summary>
    /// Whether things on two layers push each other, notice each other as triggers, and stop movers. All do at first. Say it
    /// before the things are there.
    /// </summary>
    public void SetLayersMeet(int a, int b, bool meet)
    {
        SetBit(ref meetingLayers[a], b, meet);
        SetBit(ref meetingLayers[b], a, meet);

        static void SetBit(ref int row, int bit, bool on) => row = on ? row | (1 << bit) : row & ~(1 << bit);
    }

    public bool LayersMeet(int a, int b) => (meetingLayers[a] & (1 << b)) != 0;

    /// <summary>The layers that meet this one, as a mask.</summary>
    public int LayersMeeting(int layer) => meetingLayers[layer];

    void Step(float seconds)
    {
        TakeChanges();
        if (simulatedBodies > 0)
            Simulate(seconds);

        UpdateOverlaps();
        TellContacts();
    }

    /// <summary>Decides about a pair of shapes before the simulation looks at it.</summary>
    bool MayPush(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        if (a is not RigidBodyShape shapeA || b is not RigidBodyShape shapeB || shapeA.RigidBody == shapeB.RigidBody)
            return false;
        if (shapeA.RigidBody.MotionType == MotionType.Static && shapeB.RigidBody.MotionType == MotionType.Static)
            return false;
        if (shapeA.RigidBody.Tag is RigidBody bodyA && shapeB.RigidBody.Tag is RigidBody bodyB && bodyA.IsJoinedTo(bodyB))
            return false;
        return ColliderPart.Of(a) is { IsTrigger: false } partA
            && ColliderPart.Of(b) is { IsTrigger: false } partB
            && LayersMeet(partA.Layer, partB.Layer);
    }
}
