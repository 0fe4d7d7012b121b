using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Quorvane.Engine;

/// <summary>The steps that a move is made of. Positions are those of the object.</summary>
public sealed partial class CharacterMover
{
    const float TinyMove = 1e-5f;
    const float TinyStep = 1e-4f;

    /// <summary>What comes nearer than this is pushed away.</summary>
    const float NarrowGap = Skin / 2;

    readonly List<IDynamicTreeProxy> near = new(64);
    DynamicTree.SweepCastFilterPre? isInTheWay;
    DynamicTree.SweepCastFilterPost? isOutside;
    DynamicTree.RayCastFilterPre? isBelow;
    DynamicTree.RayCastFilterPost? isHit;
    Physics physics = null!;
    int obstacleLayers;
    float steepestUp;
    Vector3 castFrom;
    Vector3 castWay;

    /// <summary>What a sweep of the capsule met, or how far it went without.</summary>
    struct Obstacle
    {
        /// <summary>The way to the obstacle, without the skin.</summary>
        public float Free;

        /// <summary>Points from the obstacle to the capsule.</summary>
        public Vector3 Normal;

        public Vector3 Point;
    }

    /// <summary>The walls that one slide along the ground met.</summary>
    struct Walls
    {
        /// <summary>More than one after a corner.</summary>
        public int Directions;

        /// <summary>The height of the lowest contact.</summary>
        public float Lowest;
    }

    void Prepare()
    {
        physics = World.Physics;
        physics.TakeChanges();
        obstacleLayers = physics.LayersMeeting(Owner.Layer);
        steepestUp = MathF.Cos(float.DegreesToRadians(SlopeLimit)) - 1e-3f;
        isInTheWay ??= IsInTheWay;
        isOutside ??= Physics.IsOutside;
        isBelow ??= IsObstacle;
        isHit ??= Physics.IsOutside;
    }

    bool IsObstacle(IDynamicTreeProxy proxy) =>
        ColliderPart.Of(proxy) is { IsTrigger: false, IsCopy: false } part && part.Collider?.Carrier != this && (obstacleLayers & (1 << part.Layer)) != 0;

    bool IsInTheWay(IDynamicTreeProxy proxy) =>
        IsObstacle(proxy) && (proxy is not TriangleShape triangle || Reaches(triangle, castFrom, castWay, 0));

    /// <summary>
    /// Whether the capsule gets to a triangle's plane at all, from its front. Meshes have many triangles near the capsule,
    /// and this settles most of them for a fraction of a full test.
    /// </summary>
    bool Reaches(TriangleShape triangle, Vector3 middle, Vector3 way, float gap)
    {
        ref readonly TriangleMesh.Triangle corners = ref triangle.Mesh.Indices[triangle.Index];
        ref readonly var place = ref triangle.RigidBody.Data;
        Vector3 normal = JVector.Transform(corners.Normal, place.Orientation);
        Vector3 corner = JVector.Transform(triangle.Mesh.Vertices[corners.IndexA], place.Orientation) + place.Position;
        float approach = -Vector3.Dot(normal, way);
        if (approach < 0)
            return false;
        float distance = Vector3.Dot(normal, middle - corner) - (HalfCylinder * MathF.Abs(normal.Y)) - Radius;
        return distance <= approach + gap;
    }

    /// <summary>The whole move, if no wall is in its way; otherwise nothing has changed.</summary>
    bool TryMoveFreely(Vector3 start, Vector3 displacement, out Vector3 position)
    {
        var flat = new Vector3(displacement.X, 0, displacement.Z);
        if (IsGrounded && displacement.Y <= 0)
        {
            position = SlideOnGround(start, flat, GroundNormal, stopsAtWalls: true, out Walls walls);
            if (walls.Directions > 0)
                return false;
            position = StayOnGround(position, displacement.Y);
            return true;
        }

        position = start + flat;
        float length = flat.Length();
        if (Cast(start, flat / length, length, out _))
            return false;
        position = Fall(position, displacement.Y);
        return true;
    }

    /// <summary>One move on the ground: along it, or up a step if one is in the way.</summary>
    Vector3 Walk(Vector3 start, Vector3 displacement)
    {
        var flat = new Vector3(displacement.X, 0, displacement.Z);
        Vector3 position = SlideOnGround(start, flat, GroundNormal, stopsAtWalls: false, out Walls walls);

        // A wall that the upright side of the raised capsule would meet again is too high for a step.
        bool maybeStep = walls.Directions > 0 && walls.Lowest <= start.Y + bottom + StepLimit + Radius;
        if (maybeStep && ClimbStep(start, flat, FlatDistance(start, position), isCorner: walls.Directions > 1, out Vector3 above))
            position = above;
        return StayOnGround(position, displacement.Y);
    }

    /// <summary>Goes down to where the ground continues, or begins to fall where it doesn't.</summary>
    Vector3 StayOnGround(Vector3 position, float fall)
    {
        if (Cast(position, -Vector3.UnitY, StepLimit + Skin, out Obstacle ground))
        {
            Vector3 landed = position - new Vector3(0, ground.Free, 0);
            if (IsWalkable(landed, ground))
            {
                if (ground.Normal.Y < 0.999f && IsOverLedge(landed) && SurfaceUnder(landed, ground, out Vector3 surface))
                {
                    // Rolling over the edge would start the fall with a push downwards.
                    GroundNormal = surface;
                    landed.Y = Math.Clamp(ground.Point.Y + Skin - bottom, landed.Y, Math.Max(landed.Y, position.Y));
                }

                return landed;
            }
        }

        return Fall(position, fall);
    }

    /// <summary>One move in the air: aside first, then up or down.</summary>
    Vector3 Fly(Vector3 start, Vector3 displacement) =>
        Fall(SlideInAir(start, new Vector3(displacement.X, 0, displacement.Z)), displacement.Y);

    Vector3 Fall(Vector3 position, float height)
    {
        IsGrounded = false;
        float length = MathF.Abs(height);
        if (length < TinyMove && height > 0)
            return position;

        var direction = new Vector3(0, height > 0 ? 1 : -1, 0);
        if (!Cast(position, direction, length, out Obstacle obstacle))
            return position + (direction * length);

        position += direction * obstacle.Free;
        if (height > 0)
            return position;
        if (IsWalkable(position, obstacle))
        {
            IsGrounded = true;
            return position;
        }

        // Too steep to stand on: what is left of the fall goes down along it.
        Vector3 rest = direction * (length - obstacle.Free);
        return SlideInAir(position, rest - (obstacle.Normal * Vector3.Dot(rest, obstacle.Normal)));
    }

    /// <summary>
    /// Goes the whole flat way, up and down with the ground, as long as no wall is in the way. The round end of the capsule
    /// meets step edges with a slanted normal; where that is too steep to stand on, it counts as an upright wall. Otherwise
    /// each frame would lift the capsule a little, and the path would depend on how many frames there are.
    /// </summary>
    Vector3 SlideOnGround(Vector3 position, Vector3 flat, Vector3 ground, bool stopsAtWalls, out Walls walls)
    {
        walls = new Walls { Lowest = float.PositiveInfinity };
        Vector3 wanted = flat;
        Vector3 wall = default;
        for (int bend = 0; bend < 6; bend++)
        {
            var way = new Vector3(flat.X, -((ground.X * flat.X) + (ground.Z * flat.Z)) / ground.Y, flat.Z);
            float length = way.Length();
            if (length < TinyMove)
                break;
            if (!Cast(position, way / length, length, out Obstacle obstacle))
                return position + way;

            float done = obstacle.Free / length;
            position += way * done;
            flat *= 1 - done;
            if (obstacle.Normal.Y >= steepestUp)
            {
                ground = obstacle.Normal;
                continue;
            }

            walls.Lowest = Math.Min(walls.Lowest, obstacle.Point.Y);
            var normal = new Vector3(obstacle.Normal.X, 0, obstacle.Normal.Z);
            float flatLength = normal.Length();
            normal /= Math.Max(flatLength, 1e-6f);
            bool isOther = wall == default || Vector3.Dot(wall, normal) < 0.999f;
            if (isOther)
                walls.Directions++;
            if (stopsAtWalls || flatLength < 1e-6f)
                break;
            flat -= normal * Vector3.Dot(flat, normal);

            // Between two walls, or turned back, there is no way on.
            if ((isOther && Vector3.Dot(flat, wall) < 0) || Vector3.Dot(flat, wanted) <= 0)
                break;
            wall = normal;
        }

        return position;
    }

    /// <summary>Follows a displacement and turns it along everything in the way.</summary>
    Vector3 SlideInAir(Vector3 position, Vector3 displacement)
    {
        Vector3 wanted = displacement;
        Vector3 lastNormal = default;
        for (int bend = 0; bend < 5; bend++)
        {
            float length = displacement.Length();
            if (length < TinyMove)
                break;

            Vector3 direction = displacement / length;
            if (!Cast(position, direction, length, out Obstacle obstacle))
                return position + displacement;

            position += direction * obstacle.Free;
            displacement = direction * (length - obstacle.Free);
            Vector3 normal = obstacle.Normal;
            if (bend > 0 && Vector3.Dot(lastNormal, normal) < 0.999f)
            {
                // Between two walls only the way along their common edge is free.
                Vector3 edge = Vector3.Cross(lastNormal, normal);
                if (edge.LengthSquared() < 1e-6f)
                    break;
                edge = Vector3.Normalize(edge);
                displacement = edge * Vector3.Dot(edge, displacement);
            }
            else
            {
                displacement -= normal * Vector3.Dot(displacement, normal);
            }

            if (Vector3.Dot(displacement, wanted) <= 0)
                break;
            lastNormal = normal;
        }

        return position;
    }

    /// <summary>
    /// Up, forward and down again. False if that gets no farther than <paramref name="reached"/>, or doesn't end on ground
    /// that is low and flat enough.
    /// </summary>
    bool ClimbStep(Vector3 start, Vector3 flat, float reached, bool isCorner, out Vector3 position)
    {
        // Most walls are higher than a step, and one look at that height settles it. In a corner it doesn't: one side may be
        // a step, and the way over it leads along the other.
        position = start;
        var raised = new Vector3(0, StepLimit, 0);
        float length = flat.Length();
        if (!isCorner && Cast(start + raised, flat / length, length, out Obstacle wall) && wall.Free <= reached + TinyStep)
            return false;

        float up = Room(start, Vector3.UnitY, StepLimit);
        position = SlideOnGround(start + new Vector3(0, up, 0), flat, Vector3.UnitY, stopsAtWalls: false, out _);
        if (FlatDistance(start, position) <= reached + TinyStep || !Cast(position, -Vector3.UnitY, up + Skin, out Obstacle ground))
            return false;

        position.Y -= ground.Free;
        return ground.Point.Y <= start.Y + bottom + StepLimit + Skin && IsWalkable(position, ground);
    }

    /// <summary>
    /// Whether the surface under a contact is flat enough to stand on. On an edge the capsule's own contact is slanted, so a
    /// short ray asks the surface itself.
    /// </summary>
    bool IsWalkable(Vector3 position, in Obstacle ground)
    {
        if (ground.Normal.Y >= steepestUp)
        {
            GroundNormal = ground.Normal;
            return true;
        }

        if (ground.Normal.Y <= 0 || !SurfaceUnder(position, ground, out Vector3 surface) || surface.Y < steepestUp)
            return false;
        GroundNormal = surface;
        return true;
    }

    /// <summary>The normal of the surface itself, a little behind the edge that the capsule touches.</summary>
    bool SurfaceUnder(Vector3 position, in Obstacle ground, out Vector3 surface)
    {
        var outwards = new Vector3(ground.Point.X - position.X, 0, ground.Point.Z - position.Z);
        float length = outwards.Length();
        if (length > 1e-4f)
            outwards *= 0.01f / length;
        bool found = Probe(ground.Point + outwards + new Vector3(0, 0.05f, 0), 0.1f, out JVector normal);
        surface = normal;
        return found;
    }

    /// <summary>Whether there is no ground under the middle that the next step down could reach.</summary>
    bool IsOverLedge(Vector3 position) => !Probe(Middle(position), ((top - bottom) / 2) + StepLimit + Skin, out _);

    bool Probe(Vector3 from, float length, out JVector normal)
    {
        bool isFound = physics.RayCast(from, -Vector3.UnitY, length, isBelow!, isHit!, out DynamicTree.RayCastResult hit);
        normal = hit.Normal;
        return isFound;
    }

    bool Cast(Vector3 position, Vector3 direction, float length, out Obstacle obstacle)
    {
        obstacle = new Obstacle { Free = length };
        castFrom = Middle(position);
        castWay = direction * (length + (4 * Skin));
        SupportPrimitives.Capsule capsule = SupportPrimitives.CreateCapsule(Radius, HalfCylinder);
        if (!physics.SweepCast(capsule, castFrom, Quaternion.Identity, direction, length + (4 * Skin), isInTheWay!, isOutside!, out DynamicTree.SweepCastResult hit))
            return false;

        Vector3 outwards = hit.Normal;
        float facing = -Vector3.Dot(direction, outwards);
        if (facing < 0)
            (outwards, facing) = (-outwards, -facing);

        // Keeping the skin free costs more way the flatter the capsule meets the surface.
        float free = Math.Max(0, hit.Lambda - (Skin / Math.Max(facing, 0.25f)));
        if (free >= length)
            return false;
        obstacle = new Obstacle { Free = free, Normal = outwards, Point = hit.PointB };
        return true;
    }

    /// <summary>
    /// Keeps the skin free all around: something moved here, or a landing ended close to the next step. It never pushes
    /// through what lies behind. False if there is no room.
    /// </summary>
    bool PushOut(ref Vector3 position)
    {
        for (int i = 0; i < 4; i++)
        {
            float depth = DeepestOverlap(position, out Vector3 way);
            if (depth <= -NarrowGap)
                return true;
            position += way * Room(position, way, depth + Skin);
        }

        return DeepestOverlap(position, out _) <= -0.001f;
    }

    /// <summary>How deep the capsule lies in the worst obstacle; below 0 it is the distance to one that is too near.</summary>
    float DeepestOverlap(Vector3 position, out Vector3 wayOut)
    {
        Vector3 middle = Middle(position);
        var reach = new Vector3(Radius + NarrowGap, ((top - bottom) / 2) + NarrowGap, Radius + NarrowGap);
        var around = new JBoundingBox(middle - reach, middle + reach);
        near.Clear();
        physics.FindNear(around, near);

        float worst = -NarrowGap;
        wayOut = default;
        SupportPrimitives.Capsule capsule = SupportPrimitives.CreateCapsule(Radius, HalfCylinder);
        foreach (IDynamicTreeProxy proxy in near)
        {
            // The tree's boxes are wider than the shapes; the ground below should stay outside.
            var shape = (RigidBodyShape)proxy;
            if (JBoundingBox.Disjoint(around, shape.WorldBoundingBox) || !IsObstacle(proxy))
                continue;
            if (shape is TriangleShape triangle && !Reaches(triangle, middle, default, NarrowGap))
                continue;
            bool found = NarrowPhase.Collision(
                shape, capsule, shape.RigidBody.Orientation, JQuaternion.Identity, shape.RigidBody.Position, middle,
                out _, out _, out JVector normal, out float depth);
            if (found && depth > worst)
            {
                worst = depth;
                wayOut = normal;
            }
        }

        return worst;
    }

    float HalfCylinder => Math.Max(((top - bottom) / 2) - Radius, 0);

    Vector3 Middle(Vector3 position) => new(position.X, position.Y + ((bottom + top) / 2), position.Z);

    static float FlatDistance(Vector3 a, Vector3 b) => new Vector2(b.X - a.X, b.Z - a.Z).Length();
}
