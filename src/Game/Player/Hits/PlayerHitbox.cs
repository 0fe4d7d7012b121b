using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// One part of a player's body. It is no collider: rays are tried on the bone's pose, so that it costs nothing while nobody
/// shoots.
/// </summary>
public sealed class PlayerHitbox(PlayerHitController owner, HitboxEntry entry, Transform bone)
{
    public PlayerHitController Owner => owner;

    public BoneId Bone => entry.Bone;

    /// <summary>Where a ray enters it, in metres from the origin. One that begins inside doesn't enter.</summary>
    /// <param name="direction">Of length 1.</param>
    public bool CastRay(Vector3 origin, Vector3 direction, out float distance)
    {
        Quaternion back = Quaternion.Conjugate(bone.Rotation);
        Vector3 from = Vector3.Transform(origin - bone.Position, back) - entry.Center;
        Vector3 way = Vector3.Transform(direction, back);
        return entry.Shape == HitboxShape.Box
            ? EntersBox(from, way, entry.Size / 2, out distance)
            : EntersCapsule(from, way, entry.Direction, entry.Radius, Math.Max((entry.Height / 2) - entry.Radius, 0), out distance);
    }

    static bool EntersBox(Vector3 from, Vector3 way, Vector3 half, out float distance)
    {
        distance = float.NegativeInfinity;
        float exit = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(way[axis]) < 1e-8f)
            {
                if (MathF.Abs(from[axis]) > half[axis])
                    return false;
                continue;
            }

            float near = (-half[axis] - from[axis]) / way[axis];
            float far = (half[axis] - from[axis]) / way[axis];
            distance = Math.Max(distance, Math.Min(near, far));
            exit = Math.Min(exit, Math.Max(near, far));
        }

        return distance > 0 && distance <= exit;
    }

    /// <summary>A cylinder along one axis, closed by a ball at each end.</summary>
    static bool EntersCapsule(Vector3 from, Vector3 way, int axis, float radius, float halfLength, out float distance)
    {
        // Along the axis the rest is a question of a circle.
        float along = from[axis];
        float pace = way[axis];
        from[axis] = 0;
        way[axis] = 0;
        float a = Vector3.Dot(way, way);
        distance = float.PositiveInfinity;
        if (a > 1e-8f && Solve(a, Vector3.Dot(from, way), Vector3.Dot(from, from) - (radius * radius), out float side)
            && MathF.Abs(along + (side * pace)) <= halfLength)
        {
            distance = side;
        }
        else
        {
            for (int end = -1; end <= 1; end += 2)
            {
                float to = along - (end * halfLength);
                if (Solve(1, Vector3.Dot(from, way) + (to * pace), Vector3.Dot(from, from) + (to * to) - (radius * radius), out float ball))
                    distance = Math.Min(distance, ball);
            }
        }

        return distance > 0 && float.IsFinite(distance);
    }

    /// <summary>The first point of a line on a circle or ball.</summary>
    static bool Solve(float a, float b, float c, out float first)
    {
        float root = (b * b) - (a * c);
        first = root < 0 ? 0 : (-b - MathF.Sqrt(root)) / a;
        return root >= 0;
    }
}
