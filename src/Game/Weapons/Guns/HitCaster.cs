using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Follows a bullet or blade through the world: everything that it meets takes some of its power, until none is left. Of a
/// player the ray first meets a capsule; only then the parts of the body are posed and tried.
/// </summary>
public sealed class HitCaster(Physics physics)
{
    /// <summary>Metres.</summary>
    public const float Farthest = 1000;

    public const int BulletLayers = (int)Layers.BulletMask | (1 << Layers.PlayerBody);

    /// <summary>So far inside a thing a ray goes on, so that it doesn't meet the same side again. Metres.</summary>
    public const float Inside = 0.001f;

    /// <summary>No bullet has power for more.</summary>
    const int MostThings = 64;

    /// <summary>Longer than anybody's capsule is high, in metres.</summary>
    const float LongestBody = 2.5f;

    readonly HitCastResult result = new();
    readonly List<PlayerHitController> opened = [];
    readonly RayHit[] around = new RayHit[16];

    /// <param name="shooter">Is never hit.</param>
    /// <param name="distance">How far away the first thing may be.</param>
    /// <returns>The same object every time: it holds until the next cast.</returns>
    public HitCastResult CastHit(Vector3 start, Vector3 direction, HitParameters parameters, PlayerHitController? shooter, float distance = Farthest)
    {
        direction = Vector3.Normalize(direction);
        result.Begin(start, start + (direction * Farthest));
        try
        {
            OpenAround(start, direction, shooter);
            Follow(start, direction, parameters, shooter, distance);
        }
        finally
        {
            foreach (PlayerHitController victim in opened)
                victim.DisableBoneHit();
            opened.Clear();
        }

        return result;
    }

    void Follow(Vector3 start, Vector3 direction, HitParameters parameters, PlayerHitController? shooter, float reach)
    {
        float power = parameters.PenetrationPower;
        Vector3 from = start;
        for (int i = 0; i < MostThings; i++)
        {
            bool hasMet = MeetNext(from, direction, reach, shooter, out RayHit hit, out PlayerHitbox? part);
            if (!hasMet && part == null)
                return;

            Vector3 point = part == null ? hit.Point : from + (direction * hit.Distance);
            SurfaceType surface = part == null ? SurfaceTags.TypeOfTag(hit.Surface) : SurfaceType.Character;
            float way = Vector3.Distance(start, point);
            if (part != null)
            {
                float share = parameters.PenetrationPower > 0 ? power / parameters.PenetrationPower : 1;
                Close(part.Owner);
                result.AddHitboxHit(part.Owner, MakeHitboxHit(part, parameters, start, point, direction, share, way));
            }
            else if (surface != SurfaceType.Unknown)
            {
                result.AddSurfaceHit(new SurfaceHit(point, hit.Normal, surface));
            }

            if (SurfacePenetration.IsThinSurface(surface))
                power -= SurfacePenetration.PenetrationCost(surface, 0);
            else if (physics.CastOut(hit, direction, SurfacePenetration.DeepestWay(surface, power), out RayHit exit))
                power -= PassThrough(surface, exit, power);
            else
                return;
            if (power <= 0)
                return;
            from = point + (direction * Inside);
            reach = Farthest - way;
        }
    }

    /// <summary>Marks the far side, if the bullet reaches it.</summary>
    float PassThrough(SurfaceType surface, in RayHit exit, float power)
    {
        float cost = SurfacePenetration.PenetrationCost(surface, exit.Distance);
        if (cost < power && surface != SurfaceType.Unknown)
            result.AddSurfaceHit(new SurfaceHit(exit.Point, exit.Normal, surface));
        return cost;
    }

    /// <summary>Finds the next surface, or the part of a body that lies before it.</summary>
    /// <param name="hit">Of a part only the distance counts.</param>
    bool MeetNext(Vector3 from, Vector3 direction, float reach, PlayerHitController? shooter, out RayHit hit, out PlayerHitbox? part)
    {
        float passed = 0;
        bool hasMet;
        while ((hasMet = physics.CastRay(from + (direction * passed), direction, reach - passed, out hit, BulletLayers, triggers: true)) && hit.Layer == Layers.PlayerBody)
        {
            Open(hit, shooter);
            passed += hit.Distance + Inside;
        }

        part = null;
        float distance = hasMet ? passed + hit.Distance : reach;
        foreach (PlayerHitController victim in opened)
            part = victim.CastRay(from, direction, ref distance) ?? part;
        hit = hit with { Distance = distance };
        return hasMet;
    }

    /// <summary>A ray doesn't meet what it begins in: of two who run into each other, the eye of one is inside the other's capsule.</summary>
    void OpenAround(Vector3 start, Vector3 direction, PlayerHitController? shooter)
    {
        int count = physics.CastRayThrough(start - (direction * LongestBody), direction, LongestBody, around, 1 << Layers.PlayerBody, triggers: true);
        foreach (ref readonly RayHit body in around.AsSpan(0, count))
            Open(body, shooter);
        Array.Clear(around, 0, count);
    }

    void Open(in RayHit body, PlayerHitController? shooter)
    {
        var victim = body.Object.Parent!.Require<PlayerHitController>();
        if (victim == shooter || opened.Contains(victim))
            return;
        victim.EnableBoneHit();
        opened.Add(victim);
    }

    void Close(PlayerHitController victim)
    {
        victim.DisableBoneHit();
        opened.Remove(victim);
    }

    static HitboxHit MakeHitboxHit(PlayerHitbox part, HitParameters parameters, Vector3 start, Vector3 point, Vector3 direction, float share, float distance) => new(
        start,
        point,
        parameters.Impulse * share,
        (int)(parameters.DamageFor(part, direction, distance) * share),
        parameters.ArmorPenetration,
        part.Bone,
        Penetrated: share < 0.99999f);
}
