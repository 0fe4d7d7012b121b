/*
 * Collects what one cast of HitCaster meets and passes the body hits on to their victims. Begin
 * empties it for each cast, the Add methods fill it along the way, and SendHits must run before
 * the next cast reuses it.
 */
using System.Numerics;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What a bullet met on its way, the nearest first.</summary>
public sealed class HitCastResult
{
    readonly List<SurfaceHit> surfaceHits = [];
    readonly List<(PlayerHitController Victim, HitboxHit Hit)> bodyHits = [];

    public Vector3 StartPoint { get; private set; }

    /// <summary>The last surface, or far away where there was none. Bodies don't move it.</summary>
    public Vector3 EndPoint { get; private set; }

    public IReadOnlyList<SurfaceHit> SurfaceHits => surfaceHits;

    public IReadOnlyList<(PlayerHitController Victim, HitboxHit Hit)> BodyHits => bodyHits;

    /// <summary>
    /// A copy, since bullet records outlive the next Begin, which clears the list.
    /// </summary>
    public SurfaceHit[] CopySurfaceHits() => [.. surfaceHits];

    /// <summary>Tells each victim of all its hits.</summary>
    public void SendHits(Vector3 direction, WeaponController weapon, PlayerHitController shooter)
    {
        for (int i = 0; i < bodyHits.Count; i++)
        {
            PlayerHitController victim = bodyHits[i].Victim;
            // Only a victim's first entry sends: with hits on A, B, A the third finds index 0 and
            // is skipped, as A already got both.
            if (bodyHits.FindIndex(h => h.Victim == victim) < i)
                continue;   // told already
            victim.Hit(
                new HitData
                {
                    VictimPosition = victim.Transform.Position,
                    Origin = StartPoint,
                    Direction = direction,
                    WeaponId = weapon.Id,
                    SkinId = weapon.SkinId,
                    Hits = [.. bodyHits.Where(h => h.Victim == victim).Select(h => h.Hit)],
                },
                shooter);
        }
    }

    /// <summary>
    /// The end given here stays only if no surface is added.
    /// </summary>
    internal void Begin(Vector3 start, Vector3 end)
    {
        surfaceHits.Clear();
        bodyHits.Clear();
        StartPoint = start;
        EndPoint = end;
    }

    internal void AddSurfaceHit(SurfaceHit hit)
    {
        surfaceHits.Add(hit);
        // Relies on surfaces being added in the order of the way, far sides included: the last one
        // added ends the bullet.
        EndPoint = hit.Point;
    }

    internal void AddHitboxHit(PlayerHitController victim, HitboxHit hit) => bodyHits.Add((victim, hit));
}
