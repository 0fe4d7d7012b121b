using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Quorvane.Engine;

/// <summary>
/// Rays and sweeps. None of them allocates or reports a shape that the origin lies in. A direction need not have length 1;
/// one without a length hits nothing.
/// </summary>
public sealed partial class Physics
{
    // Delegates are made once, and what they need lies in fields: a closure for each ray would feed the collector.
    readonly DynamicTree.RayCastFilterPre isCandidate;
    readonly DynamicTree.RayCastFilterPost isOutside;
    readonly DynamicTree.RayCastFilterPost keepHit;
    readonly DynamicTree.SweepCastFilterPre isSweepCandidate;
    readonly DynamicTree.SweepCastFilterPost isSweepOutside;
    readonly List<DynamicTree.RayCastResult> hitsOnTheWay = [];
    int queryLayers;
    bool queryTriggers;
    ColliderPart? queryPart;

    /// <summary>Finds the nearest collider on a ray.</summary>
    public bool CastRay(Vector3 origin, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers, bool triggers = false)
    {
        hit = default;
        if (!Begin(ref direction, layers, triggers))
            return false;
        if (!RayCast(origin, direction, distance, isCandidate, isOutside, out DynamicTree.RayCastResult found))
            return false;
        hit = Hit(found.Entity, origin + (direction * found.Lambda), found.Normal, found.Lambda);
        return true;
    }

    /// <summary>Finds the nearest collider between two points.</summary>
    public bool CastLine(Vector3 from, Vector3 to, out RayHit hit, int layers = AllLayers, bool triggers = false) =>
        CastRay(from, to - from, Vector3.Distance(from, to), out hit, layers, triggers);

    /// <summary>
    /// Finds every collider on a ray, nearest first, and returns how many; those that don't fit are the farthest. A mesh
    /// counts each time the ray enters it.
    /// </summary>
    public int CastRayThrough(Vector3 origin, Vector3 direction, float distance, Span<RayHit> hits, int layers = AllLayers, bool triggers = false)
    {
        if (hits.Length == 0 || !Begin(ref direction, layers, triggers))
            return 0;

        hitsOnTheWay.Clear();
        RayCast(origin, direction, distance, isCandidate, keepHit, out _);
        hitsOnTheWay.Sort(static (a, b) => a.Lambda.CompareTo(b.Lambda));
        int count = Math.Min(hits.Length, hitsOnTheWay.Count);
        for (int i = 0; i < count; i++)
        {
            DynamicTree.RayCastResult found = hitsOnTheWay[i];
            hits[i] = Hit(found.Entity, origin + (direction * found.Lambda), found.Normal, found.Lambda);
        }

        return count;
    }

    /// <summary>
    /// Finds where a ray that has met something leaves it again. The exit's normal points out of it, along the ray.
    /// </summary>
    /// <returns>False when it is thicker than the given distance, or has no far side.</returns>
    public bool CastOut(in RayHit entered, Vector3 direction, float distance, out RayHit exit)
    {
        exit = default;
        if (entered.Part == null || !Begin(ref direction, AllLayers, triggers: true))
            return false;

        // From behind: of all the places where it could be left, the one next to the entry comes last.
        Vector3 far = entered.Point + (direction * distance);
        queryPart = entered.Part;
        hitsOnTheWay.Clear();
        RayCast(far, -direction, distance, isCandidate, keepHit, out _);
        queryPart = null;
        DynamicTree.RayCastResult? nearest = null;
        foreach (DynamicTree.RayCastResult found in hitsOnTheWay)
        {
            if (nearest == null || found.Lambda > nearest.Value.Lambda)
                nearest = found;
        }

        if (nearest is not { } left)
            return false;
        exit = Hit(left.Entity, far - (direction * left.Lambda), left.Normal, distance - left.Lambda);
        return true;
    }

    /// <summary>Moves a ball along a direction and finds what it touches first.</summary>
    public bool CastSphere(Vector3 center, float radius, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers, bool triggers = false) =>
        Sweep(SupportPrimitives.CreateSphere(radius), center, Quaternion.Identity, direction, distance, out hit, layers, triggers);

    /// <summary>Moves an upright capsule; its height includes the round ends.</summary>
    public bool CastCapsule(Vector3 center, float radius, float height, Vector3 direction, float distance, out RayHit hit, int layers = AllLayers, bool triggers = false) =>
        Sweep(SupportPrimitives.CreateCapsule(radius, Math.Max((height / 2) - radius, 0)), center, Quaternion.Identity, direction, distance, out hit, layers, triggers);

    bool Sweep<T>(in T shape, Vector3 center, Quaternion rotation, Vector3 direction, float distance, out RayHit hit, int layers, bool triggers)
        where T : ISupportMappable
    {
        hit = default;
        if (!Begin(ref direction, layers, triggers))
            return false;
        if (!SweepCast(shape, center, rotation, direction, distance, isSweepCandidate, isSweepOutside, out DynamicTree.SweepCastResult found))
            return false;

        // A sweep's normal points into what it hit, unlike a ray's.
        hit = Hit(found.Entity, found.PointB, -found.Normal, found.Lambda);
        return true;
    }

    bool Begin(ref Vector3 direction, int layers, bool triggers)
    {
        TakeChanges();
        queryLayers = layers;
        queryTriggers = triggers;
        float length = direction.Length();
        direction /= length;
        return length > 0 && float.IsFinite(length);
    }

    bool IsCandidate(IDynamicTreeProxy proxy) =>
        ColliderPart.Of(proxy) is { IsCopy: false } part && (queryLayers & (1 << part.Layer)) != 0 && (queryTriggers || !part.IsTrigger)
        && (queryPart == null || queryPart == part);

    // Around the origin of a query a shape reports no way and no normal.
    internal static bool IsOutside(DynamicTree.RayCastResult hit) => hit.Lambda > 0 || hit.Normal != JVector.Zero;

    internal static bool IsOutside(DynamicTree.SweepCastResult hit) => hit.Lambda > 0 || hit.Normal != JVector.Zero;

    /// <summary>Takes a note of the hit and refuses it, so that the search goes on to the end of the ray.</summary>
    bool KeepHit(DynamicTree.RayCastResult hit)
    {
        if (IsOutside(hit))
            hitsOnTheWay.Add(hit);
        return false;
    }

    RayHit Hit(IDynamicTreeProxy? proxy, Vector3 point, Vector3 normal, float distance)
    {
        ColliderPart part = ColliderPart.Of(proxy)!;
        return new RayHit(ColliderOf(part), point, normal, distance, part.Layer, part.Surface) { Part = part };
    }
}
