using System.Numerics;

namespace Quorvane.Zandrove.Match;

/// <summary>Where places of the world lie on a map, in canvas units from its middle.</summary>
/// <param name="Middle">The place that is the map's middle.</param>
/// <param name="Yaw">The direction that points up, in degrees.</param>
/// <param name="UnitsPerMetre">How large the map is.</param>
/// <param name="Radius">What lies as far away as this, or farther, stands at the rim.</param>
readonly record struct RadarProjection(Vector3 Middle, float Yaw, float UnitsPerMetre, float Radius)
{
    /// <returns>False for a place beyond the rim; the point then lies on it.</returns>
    public bool TryPlace(Vector3 place, out Vector2 point)
    {
        Vector3 way = (place - Middle) * UnitsPerMetre;
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(Yaw));
        point = new Vector2((way.X * cosine) - (way.Z * sine), (way.X * sine) + (way.Z * cosine));
        float distance = point.Length();
        if (distance < Radius)
            return true;
        point *= Radius / distance;
        return false;
    }

    /// <summary>The turn with which an upright arrow points from the middle to a point. Degrees, counter-clockwise.</summary>
    public static float TurnTowards(Vector2 point) => -float.RadiansToDegrees(MathF.Atan2(point.X, point.Y));
}
