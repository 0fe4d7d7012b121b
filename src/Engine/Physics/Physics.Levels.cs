using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Quorvane.Engine;

/// <summary>
/// Levels stand in search trees of their own, which all worlds share. Queries search those beside the world's own tree. The simulation knows
/// only the latter, so it gets a copy of each shape that a body comes near.
/// </summary>
public sealed partial class Physics
{
    /// <summary>Metres around a body in which the level is copied, so that this is rarely done again while it falls.</summary>
    const float Surroundings = 1;

    readonly List<LevelCollider> levels = [];

    internal void Add(LevelCollider level, StandingLevel standing)
    {
        level.Standing = standing;
        levels.Add(level);
        foreach (RigidBody body in bodies)
            body.Surroundings = default;
    }

    /// <summary>The nearest hit of a ray, in the world's own tree and in its levels.</summary>
    internal bool RayCast(
        Vector3 origin, Vector3 direction, float length, DynamicTree.RayCastFilterPre before, DynamicTree.RayCastFilterPost after, out DynamicTree.RayCastResult hit)
    {
        hit = default;
        bool isHit = tree.RayCast(origin, direction, length, before, after, out hit.Entity, out hit.Normal, out hit.Lambda);
        foreach (LevelCollider level in levels)
        {
            if (level.Standing!.Tree.RayCast(origin, direction, isHit ? hit.Lambda : length, before, after, out IDynamicTreeProxy? part, out JVector normal, out float way))
                (isHit, hit.Entity, hit.Normal, hit.Lambda) = (true, part, normal, way);
        }

        return isHit;
    }

    /// <summary>The same for a shape that is moved.</summary>
    internal bool SweepCast<T>(
        in T shape, Vector3 center, Quaternion rotation, Vector3 direction, float length, DynamicTree.SweepCastFilterPre before, DynamicTree.SweepCastFilterPost after, out DynamicTree.SweepCastResult hit)
        where T : ISupportMappable
    {
        hit = default;
        bool isHit = tree.SweepCast(shape, rotation, center, direction, length, before, after, out hit.Entity, out hit.PointA, out hit.PointB, out hit.Normal, out hit.Lambda);
        foreach (LevelCollider level in levels)
        {
            DynamicTree.SweepCastResult found = default;
            if (level.Standing!.Tree.SweepCast(
                shape, rotation, center, direction, isHit ? hit.Lambda : length, before, after, out found.Entity, out found.PointA, out found.PointB, out found.Normal, out found.Lambda))
            {
                (isHit, hit) = (true, found);
            }
        }

        return isHit;
    }

    /// <summary>Adds all that may touch a box. What is there as a copy comes twice.</summary>
    internal void FindNear(in JBoundingBox box, List<IDynamicTreeProxy> found)
    {
        tree.Query(found, box);
        foreach (LevelCollider level in levels)
            level.Standing!.Tree.Query(found, box);
    }

    /// <summary>The component that a part belongs to in this world.</summary>
    Collider ColliderOf(ColliderPart part)
    {
        if (part.Collider != null)
            return part.Collider;
        foreach (LevelCollider level in levels)
        {
            if (level.Standing == part.Level)
                return level;
        }

        throw new InvalidOperationException("A level was hit that isn't in this world.");
    }

    void RemoveLevel(LevelCollider level)
    {
        foreach (ColliderPart copy in level.Copies.Values)
            Unplace(copy);
        level.Copies.Clear();
        level.Copied.Clear();
        level.Standing = null;
        levels.Remove(level);
    }

    /// <summary>Has the simulation know what its bodies may touch in the next step.</summary>
    void CopyWhatIsNear(float seconds)
    {
        if (levels.Count == 0)
            return;
        foreach (RigidBody body in bodies)
        {
            if (!body.IsSimulated || !body.Simulated!.IsActive)
                continue;
            JBoundingBox reach = body.ReachWithin(seconds);
            if (JBoundingBox.Contains(body.Surroundings, reach))
                continue;
            body.Surroundings = new JBoundingBox(reach.Min - new JVector(Surroundings), reach.Max + new JVector(Surroundings));
            foreach (LevelCollider level in levels)
            {
                near.Clear();
                level.Standing!.Tree.Query(near, body.Surroundings);
                foreach (IDynamicTreeProxy shape in near)
                    Copy(level, (RigidBodyShape)shape);
            }
        }
    }

    void Copy(LevelCollider level, RigidBodyShape shape)
    {
        if (!level.Copied.Add(shape))
            return;
        ColliderPart part = ColliderPart.Of(shape)!;
        if (!level.Copies.TryGetValue(part, out ColliderPart? copy))
        {
            copy = new ColliderPart(level) { Layer = part.Layer, Surface = part.Surface, IsCopy = true, Holder = simulation.CreateRigidBody() };
            copy.Holder.MotionType = MotionType.Static;
            copy.Holder.Tag = copy;
            copy.Holder.Data.Orientation = shape.RigidBody.Orientation;
            copy.Holder.Position = shape.RigidBody.Position;
            level.Copies.Add(part, copy);
        }

        copy.Holder!.AddShape(
            shape is TriangleShape triangle ? new TriangleShape(triangle.Mesh, triangle.Index) : new BoxShape(((BoxShape)shape).Size),
            MassInertiaUpdateMode.Preserve);
    }
}
