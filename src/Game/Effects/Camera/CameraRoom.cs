using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Keeps the cameras that show a death out of walls.</summary>
static class CameraRoom
{
    /// <summary>Around a camera, in metres.</summary>
    const float Around = 0.2f;

    /// <summary>How far a camera can go: up to what lies on these layers, or to something that only shows, such as an awning.</summary>
    public static float FreeWay(World world, Vector3 from, Vector3 direction, float length, int layers)
    {
        if (world.Physics.CastSphere(from, Around, direction, length, out RayHit hit, layers, triggers: true))
            length = hit.Distance;
        if (world.Drawing.Level?.TrySee(from, direction, length + Around, out Vector3 seen, out _) == true)
            length = Math.Max(0, Vector3.Distance(from, seen) - Around);
        return length;
    }
}
