using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Keeps the cameras that show a death out of walls.</summary>
static class CameraRoom
{
    /// <summary>Around a camera, in metres.</summary>
    const float Around = 0.2f;

    /// <summary>Nearer than this a player fills the picture, in metres.</summary>
    const float AroundPlayers = 0.6f;

    /// <summary>How far a camera can go: up to what lies on these layers, or to something that only shows, such as an awning.</summary>
    public static float FreeWay(World world, Vector3 from, Vector3 direction, float length, int layers)
    {
        bool isBounded = world.Physics.CastSphere(from, Around, direction, length, out RayHit hit, layers, triggers: true);
        if (isBounded && hit.Distance < 0.01f)   // begins beside a wall, and may lead along it
            isBounded = world.Physics.CastSphere(from, Around / 2, direction, length, out hit, layers, triggers: true);
        if (isBounded)
            length = hit.Distance;
        if (world.Physics.CastSphere(from, AroundPlayers, direction, length, out hit, layers & (1 << Layers.PlayerBody), triggers: true) && hit.Distance > 0)
            length = hit.Distance;   // whoever stands beside the dead is in the way of no camera that leaves
        if (world.Drawing.Level?.TrySee(from, direction, length + Around, out Vector3 seen, out _) == true)
            length = Math.Max(0, Vector3.Distance(from, seen) - Around);
        return length;
    }

    /// <summary>
    /// Whether no collider hides a place. What is nearer to it than <paramref name="margin"/> may be a part of it. A look at what is drawn
    /// would cost a hundred times as much, and colliders are as large.
    /// </summary>
    public static bool Sees(World world, Vector3 eye, Vector3 place, float margin, int layers)
    {
        Vector3 way = place - eye;
        float length = way.Length();
        return length <= margin || !world.Physics.CastRay(eye, way / length, length - margin, out _, layers, triggers: true);
    }
}
