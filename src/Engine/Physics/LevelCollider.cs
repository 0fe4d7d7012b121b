using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// All that stands still in a level, in one component. A hit tells the layer and surface of the part that was hit. To move it takes as long as
/// to make it, and no <see cref="RigidBody"/> carries it.
/// </summary>
public sealed class LevelCollider : Collider
{
    LevelSolids? solids;

    public LevelSolids? Solids
    {
        get => solids;
        set => Change(ref solids, value);
    }

    /// <summary>What queries search.</summary>
    internal StandingLevel? Standing { get; set; }

    /// <summary>The shapes that the simulation has copies of, since bodies came near.</summary>
    internal HashSet<RigidBodyShape> Copied { get; } = [];

    /// <summary>What holds the copies, by the part that they belong to.</summary>
    internal Dictionary<ColliderPart, ColliderPart> Copies { get; } = [];

    internal override bool IsBuiltInPlace => true;

    internal override void Build(Vector3 scale)
    {
        if (Solids != null)
            World.Physics.Add(this, StandingLevel.Of(Solids, new LevelPlace(Transform.Position, Transform.Rotation, scale, Owner.Layer)));
    }
}
