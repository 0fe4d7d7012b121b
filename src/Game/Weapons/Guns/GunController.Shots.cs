using System.Numerics;
using System.Runtime.InteropServices;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Shots of the own player: cast here, shown here at once, and told to the others.</summary>
public sealed partial class GunController
{
    readonly List<BulletCast> casts = [];
    readonly List<BulletRecord> traces = [];
    BulletRecord? deadly;
    HitCaster caster = null!;

    void Fire(bool withSound)
    {
        if (MagazineAmmo < 1)
        {
            sounds.StopShots();
            if (withSound && !hasClicked)
                sounds.PlayEmpty();
            hasClicked = true;
            return;
        }

        // A burst keeps its rhythm at every frame rate, as long as no shot is more than a frame late.
        float due = LastShotTime + secondsPerShot;
        LastShotTime = isFiring && due > Time - DeltaTime ? due : Time;
        isFiring = true;
        ShotCount++;
        MagazineAmmo--;

        Vector3 direction = AimShot();
        var bullets = new BulletRecord[casts.Count];
        for (int i = 0; i < bullets.Length; i++)
            bullets[i] = CastBullet(direction, casts[i]);
        outgoing.Add(new GunShotRecord { Time = LastShotTime, Bullets = bullets });

        EmitMuzzleFlash();
        WeaponManager.Instance.ShotFired.Invoke(this);
        if (withSound)
            sounds.PlayShot(IsFirstPerson && IsLowAmmo, Time - LastShotTime);
        AnimationController.StartRecoil(Time);
        if (!IsCollimatorAiming)
            Carrier.BodyAnim.Shoot();
    }

    /// <param name="direction">That of the whole shot: pellets stray from it.</param>
    BulletRecord CastBullet(Vector3 direction, in BulletCast cast)
    {
        var parameters = new HitParameters(Parameters.PenetrationPower, Parameters.ArmorPenetration, Parameters.Impulse, Parameters.Damage);
        HitCastResult met = caster.CastHit(cast.Origin, cast.Direction, parameters, Carrier.HitController);
        var bullet = new BulletRecord { StartPoint = met.StartPoint, EndPoint = met.EndPoint, SurfaceHits = met.CopySurfaceHits(), Recoil = recoil.Sample() };
        met.SendHits(direction, this, Carrier.HitController);
        Show(bullet);
        return bullet;
    }

    void Show(BulletRecord bullet, bool hasTrace = true)
    {
        if (bullet.SurfaceHits.Length > 0)
            SurfaceImpactsEmitter.Instance.Emit(Id, bullet.SurfaceHits, ViewMode);
        else
            SurfaceImpactsEmitter.Instance.EmitSplash(bullet.StartPoint, bullet.EndPoint, ViewMode);
        if (IsFirstPerson)
            SurfaceImpactsEmitter.Instance.EmitLeaves(bullet.StartPoint, bullet.SurfaceHits.Length > 0 ? bullet.SurfaceHits[0].Point : bullet.EndPoint);
        if (hasTrace)
            traces.Add(bullet);
    }

    /// <summary>At the end of the gun's step, when it is known where the muzzle is.</summary>
    void ShowTraces()
    {
        // A friend's shell is one streak: nine were a fan across the picture, which one saw before the enemy. Of an enemy's, the outer half is enough.
        bool isShell = !IsFirstPerson && Parameters.AmmunitionType == AmmunitionType.ShotgunShell;
        Span<BulletRecord> all = CollectionsMarshal.AsSpan(traces);
        Span<BulletRecord> shown = !isShell ? all : Carrier.Team.IsOwn() ? all[..Math.Min(1, all.Length)] : all[(all.Length / 2)..];
        foreach (BulletRecord bullet in shown)
            BulletTraceEmitter.Instance.Emit(TraceStart(bullet.StartPoint), bullet.EndPoint, Parameters.BulletTraceType,
                Carrier.Team, !IsFirstPerson, IsCollimatorAiming, muzzle, shown.Length, kills: bullet == deadly);
        traces.Clear();
        deadly = null;
    }

    Vector3 TraceStart(Vector3 otherwise) => FindMuzzleInPicture() ?? (Carrier.Occlusion.IsVisible ? muzzle.Position : otherwise);

    /// <summary>Arms and world are drawn by two cameras: a streak begins where the shooter sees the muzzle, not where it is.</summary>
    /// <returns>Null for a gun in somebody else's hands.</returns>
    internal Vector3? FindMuzzleInPicture()
    {
        if (!IsFirstPerson || Carrier is not { MainCamera: { } eyes, FpsCamera: { } arms })
            return null;
        Vector3 place = arms.Camera.WorldToViewport(muzzle.Position);
        return eyes.Camera.ViewportToWorld(place with { Z = OwnStreaks.Depth });
    }

    void EmitMuzzleFlash()
    {
        if (IsShown && !Carrier.IsOutOfPicture)
            MuzzleFlashEmitter.Instance.Emit(Parameters.MuzzleFlashType, muzzle, Carrier.Team, IsFirstPerson, IsCollimatorAiming, Carrier.FpsCamera?.Camera);
    }
}
