using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Lets the camera's player hear bullets that pass within reach of their eyes.</summary>
public sealed class BulletTraceCameraTrigger : Component
{
    ImpactSounds sounds = null!;

    public required TraceSoundParameters Parameters { get; init; }

    public override void OnCreated() => sounds = new ImpactSounds(World.Audio, Parameters.Event, Parameters.Count);

    public override void OnDestroyed() => sounds.Release();

    public void PlayNearMiss(Vector3 start, Vector3 end)
    {
        if (FindPassage(start, end, Transform.Position, Parameters.Radius) is { } place && OcclusionControl.Instance.IsLineClear(place))
            sounds.Play(place);
    }

    /// <summary>The middle of the part of a way that lies within a sphere, or null if the way misses it.</summary>
    internal static Vector3? FindPassage(Vector3 start, Vector3 end, Vector3 center, float radius)
    {
        Vector3 way = end - start;
        float length = way.Length();
        if (length == 0)
            return null;
        way /= length;
        float nearest = Vector3.Dot(center - start, way);
        float missed = Vector3.DistanceSquared(start + (way * nearest), center);
        if (missed > radius * radius)
            return null;
        float half = MathF.Sqrt((radius * radius) - missed);
        float entry = nearest - half;
        float exit = Math.Min(nearest + half, length);

        // A shot from within, such as that of somebody who stands beside, never comes in.
        return entry < 0 || entry > length ? null : start + (way * ((entry + exit) / 2));
    }
}
