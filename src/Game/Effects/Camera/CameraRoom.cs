using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Keeps the cameras that show a death out of walls.</summary>
static class CameraRoom
{
    /// <summary>Around a camera, in metres. What is nearer than 0.12 would be cut open at the edges of the picture.</summary>
    const float Around = 0.15f;

    /// <summary>What is nearer than this part of the way to somebody stands before them, and not around them.</summary>
    const float RightBefore = 0.45f;

    /// <summary>Half of a body that lies there, in metres.</summary>
    const float AroundPlayers = 0.3f;

    /// <summary>Half the width of somebody with their arms, and their height with a helmet, in metres.</summary>
    const float Shoulder = 0.4f, Tall = 2;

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

    /// <summary>How much of a picture isn't filled by something right before the camera, from 0 to 1.</summary>
    /// <param name="middle">Of the picture: whom it shows.</param>
    /// <param name="fieldOfView">Vertical, in degrees.</param>
    public static float ClearPart(World world, Vector3 eye, Vector3 middle, float fieldOfView)
    {
        ReadOnlySpan<Vector2> parts = [new(0, -0.7f), new(-0.35f, 0), new(0.35f, 0), new(-0.35f, -0.7f), new(0.35f, -0.7f),
            new(-0.8f, 0), new(0.8f, 0), new(-0.8f, -0.7f), new(0.8f, -0.7f), new(-0.6f, 0.6f), new(0.6f, 0.6f)];
        Quaternion look = Rotations.Look(middle - eye, Vector3.UnitY);
        float reach = Vector3.Distance(eye, middle) * RightBefore, height = MathF.Tan(float.DegreesToRadians(fieldOfView / 2)), width = height * world.Drawing.Width / world.Drawing.Height;
        int clear = 0;
        foreach (Vector2 part in parts)
            clear += SeenWay(world, eye, Vector3.Transform(Vector3.Normalize(new(part.X * width, part.Y * height, 1)), look), reach) == reach ? 1 : 0;
        return clear / (float)parts.Length;
    }

    /// <summary>Whether somebody else stands between an eye and a place on a player, or so near to that line that one would take them for the player.</summary>
    public static bool IsPlayerBefore(Vector3 eye, Vector3 place, PlayerController player)
    {
        Vector3 way = place - eye;
        float length = (way with { Y = 0 }).Length();
        if (length < AroundPlayers)
            return false;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 there = other.Transform.Position - eye;
            float ahead = ((there.X * way.X) + (there.Z * way.Z)) / length, aside = ((there.X * way.Z) - (there.Z * way.X)) / length;
            float above = (way.Y * ahead / length) - there.Y;   // of the line over their feet
            if (other != player && other.Health > 0 && ahead > 0 && ahead < length && MathF.Abs(aside) < Shoulder && above is > 0 and < Tall)
                return true;
        }

        return false;
    }

    /// <summary>Whether a face and both shoulders are seen: of somebody behind the corner of a house, half tells nobody who it is.</summary>
    public static bool SeesWhole(World world, Vector3 eye, Vector3 face)
    {
        const float inHead = 0.45f, shoulder = 0.25f, below = 0.25f;
        Vector3 way = face - eye, side = new Vector3(way.Z, 0, -way.X) * (shoulder / Math.Max(0.01f, (way with { Y = 0 }).Length())), chest = face - (Vector3.UnitY * below);
        return Sees(world, eye, face, inHead) && Sees(world, eye, chest + side, shoulder) && Sees(world, eye, chest - side, shoulder);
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
