using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Keeps the cameras that show a death out of walls.</summary>
static class CameraRoom
{
    /// <summary>Around a camera, in metres. What is nearer than 0.12 would be cut open at the edges of the picture.</summary>
    const float Around = 0.15f;

    /// <summary>Half of a body that lies there, in metres.</summary>
    const float AroundPlayers = 0.3f;

    /// <summary>How far a camera can go: up to a wall, or to something that only shows, such as an awning or leaves.</summary>
    public static float FreeWay(World world, Vector3 from, Vector3 direction, float length)
    {
        length = FreeOfWalls(world.Physics, from, direction, length);
        if (world.Drawing.Level is not { } level)
            return length;
        Vector3 side = Vector3.Cross(direction, MathF.Abs(direction.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY);
        side /= side.Length();
        Vector3 top = Vector3.Cross(side, direction);
        foreach (Vector3 edge in (ReadOnlySpan<Vector3>)[default, side, -side, top, -top])
        {
            bool isInside = edge != default && level.TrySee(from, edge, Around, out _, out _);
            if (!isInside && level.TrySee(from + (edge * Around), direction, length + Around, out Vector3 seen, out _))
                length = Math.Max(0, Vector3.Distance(from + (edge * Around), seen) - Around);
        }

        return length;
    }

    /// <summary>A way that begins beside a wall may lead along it.</summary>
    static float FreeOfWalls(Physics physics, Vector3 from, Vector3 direction, float length)
    {
        const int walls = (int)Layers.BulletMask;
        for (float radius = Around; radius > Around / 3; radius /= 2)
        {
            if (!physics.CastSphere(from, radius, direction, length, out RayHit hit, walls, triggers: true))
                return length;
            if (hit.Distance > 0.01f)
                return hit.Distance;
        }

        return physics.CastRay(from, direction, length + Around, out RayHit wall, walls, triggers: true) ? Math.Max(0, wall.Distance - Around) : length;
    }

    /// <summary>How far one sees along a way: a thin look, for a flight that passes through doors.</summary>
    public static float SeenWay(World world, Vector3 from, Vector3 direction, float length)
    {
        if (world.Physics.CastRay(from, direction, length, out RayHit wall, (int)Layers.BulletMask, triggers: true))
            length = Math.Max(0, wall.Distance - Around);
        if (world.Drawing.Level?.TrySee(from, direction, length, out Vector3 seen, out _) == true)
            length = Math.Max(0, Vector3.Distance(from, seen) - Around);
        return length;
    }

    /// <summary>Whether somebody hides half of a body from a camera.</summary>
    public static bool IsPlayerBetween(World world, Vector3 body, Vector3 eye)
    {
        Vector3 way = eye - body;
        float length = way.Length();
        if (length < 0.01f)
            return false;
        return world.Physics.CastSphere(body, AroundPlayers, way / length, length, out RayHit hit, 1 << Layers.PlayerBody, triggers: true) && hit.Distance > 0;
    }

    /// <summary>Whether nothing of the level hides a place. What is nearer to it than <paramref name="margin"/> may be a part of it.</summary>
    public static bool Sees(World world, Vector3 eye, Vector3 place, float margin)
    {
        Vector3 way = place - eye;
        float length = way.Length();
        if (length <= margin)
            return true;
        way /= length;
        return !world.Physics.CastRay(eye, way, length - margin, out _, (int)Layers.BulletMask, triggers: true)
            && world.Drawing.Level?.TrySee(eye, way, length - margin, out _, out _) != true;
    }
}
