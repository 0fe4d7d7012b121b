using System.Numerics;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What others are told of the gun, and how they repeat its shots. Repeated shots hurt nobody.</summary>
public sealed partial class GunController
{
    const int MostShotsKept = 10;

    /// <summary>Each shot is told so long, in all updates of that time: one in twenty was never seen when a single one brought it.</summary>
    const float SecondsToTell = 0.2f;

    /// <summary>By then the shot of a hit has come, or it never will.</summary>
    const float SecondsToExpect = 1;

    /// <summary>Metres between a hit and the way of its bullet, which ends where it last met a wall.</summary>
    const float Rounding = 0.005f;

    /// <summary>The slower a gun, the harder it throws its shooter back: against a rifle that fires so often, and within these limits.</summary>
    const float SecondsOfRifle = 0.11f, LeastBlow = 0.9f, MostBlow = 2.2f;

    readonly GunSnapshot snapshot = new();

    /// <summary>What the others are told, the oldest first.</summary>
    readonly List<GunShotRecord> outgoing = [];

    /// <summary>Received, the oldest first. Some wait until their time is shown.</summary>
    readonly List<GunShotRecord> received = [];

    /// <summary>One hit of each shot that was shown before it was received, and when.</summary>
    readonly List<(HitData Hit, float Time)> shownHits = [];
    Action? replayShots;
    float replayedUntil;
    float receivedUntil;
    float toldUntil;

    /// <summary>On copies: its carrier's time of the last shot that is known, which may not be shown yet.</summary>
    public float LastKnownShotTime => receivedUntil;

    public override WeaponSnapshot BuildSnapshot()
    {
        int old = 0;
        while (old < outgoing.Count && outgoing[old].Time < Time - SecondsToTell)
            old++;
        outgoing.RemoveRange(0, old);
        toldUntil = Time;
        Describe(snapshot);
        return snapshot;
    }

    /// <summary>
    /// For a gun that is put away or thrown right after it has fired: the next updates still have to show it. Null when there is nothing to tell.
    /// </summary>
    /// <param name="onlyUntold">Not when one update has told it already.</param>
    public GunSnapshot? DescribeLastShots(bool onlyUntold)
    {
        if (outgoing.Count == 0 || outgoing[^1].Time <= (onlyUntold ? toldUntil : Time - SecondsToTell))
            return null;
        var last = new GunSnapshot();
        Describe(last);
        return last;
    }

    public override void SetSnapshot(WeaponSnapshot snapshot)
    {
        base.SetSnapshot(snapshot);
        var told = (GunSnapshot)snapshot;
        MagazineAmmo = told.MagazineAmmo;
        ReserveAmmo = told.ReserveAmmo;
        (state.Current, state.ChangeTime) = (told.GunState, told.GunStateTime);
        (aim.Current, aim.ChangeTime) = (told.AimState, told.AimStateTime);
        RememberShots(told.Shots);

        // Flashes and streaks begin at the muzzle, so they wait for the bones of this moment. Nobody sees those of a hidden player.
        replayShots ??= ReplayShots;
        AimController bones = Carrier.Aim;
        bool isPosed = !Carrier.Occlusion.IsVisible || (IsFirstPerson ? bones.IsFirstPersonAimAppliedAt(Time) : bones.IsThirdPersonAimAppliedAt(Time));
        if (isPosed)
            ReplayShots();
        else if (IsFirstPerson)
            PendingFirstPersonAction = replayShots;
        else
            PendingThirdPersonAction = replayShots;
    }

    /// <summary>Each shot comes in several snapshots, and states between two of them bring it again and again.</summary>
    public void RememberShots(List<GunShotRecord> shots)
    {
        foreach (GunShotRecord shot in shots)
        {
            if (shot.Time <= receivedUntil)
                continue;
            receivedUntil = shot.Time;
            received.Add(shot);
            Carrier.Aim.ExpectShot();
        }

        if (received.Count > MostShotsKept)
            received.RemoveRange(0, received.Count - MostShotsKept);
    }

    /// <summary>For whoever was hit. That is told at once, but shots are shown a little late: one would be hurt before anybody fires.</summary>
    /// <param name="kills">Its line waits until the view has turned to the gun.</param>
    public void ShowShotOf(HitData hit, bool kills = false)
    {
        if (received.Exists(shot => shot.Time <= replayedUntil && HasFired(shot, hit)))
            return;
        var bullet = new BulletRecord { StartPoint = hit.Origin, EndPoint = hit.FirstHit.Point };
        traces.Add(bullet);
        if (kills)
            deadly = bullet;
        shownHits.RemoveAll(shown => shown.Time < Time - SecondsToExpect);
        if (shownHits.Exists(shown => shown.Hit.Origin == hit.Origin && shown.Hit.Direction == hit.Direction))
            return;   // another pellet of the same shell
        shownHits.Add((hit, Time));
        ShowFire(hit.FirstHit.Point, 0);
    }

    /// <summary>For a gun that goes before the time of its last shots has come.</summary>
    public void ShowWaitingShots()
    {
        if (received.Count > 0)
            ShowShotsBefore(float.MaxValue);
    }

    void Describe(GunSnapshot told)
    {
        told.Time = Time;
        told.MagazineAmmo = MagazineAmmo;
        told.ReserveAmmo = ReserveAmmo;
        (told.GunState, told.GunStateTime) = (state.Current, state.ChangeTime);
        (told.AimState, told.AimStateTime) = (aim.Current, aim.ChangeTime);
        told.Shots.Clear();
        told.Shots.AddRange(outgoing);
    }

    void ReplayShots()
    {
        if (!ShowShotsBefore(Time) && isFiring)
            StopFiring();
        UpdateSpread();
        UpdateAim(hasInput: false);
        ApplyViewRecoil();
        ShowTraces();
    }

    bool ShowShotsBefore(float end)
    {
        bool hasShot = false;
        Vector3 target = default;
        foreach (GunShotRecord shot in received)
        {
            if (shot.Time <= replayedUntil || shot.Time >= end)
                continue;
            replayedUntil = shot.Time;
            LastShotTime = shot.Time;
            bool wasShown = ForgetHitOf(shot);
            hasShot |= !wasShown;
            target = shot.Bullets[0].EndPoint;
            foreach (BulletRecord bullet in shot.Bullets)
            {
                ShotCount++;
                recoil.Restore(bullet.Recoil);
                Show(bullet, hasTrace: !wasShown);
            }
        }

        if (!hasShot)
            return false;
        isFiring = true;
        ShowFire(target, Math.Max(Time - LastShotTime, 0));
        return true;
    }

    /// <param name="target">Where the bullet ended.</param>
    /// <param name="ago">Seconds since the shot was due.</param>
    void ShowFire(Vector3 target, float ago)
    {
        Carrier.Aim.ShowShot(Math.Clamp(MathF.Sqrt(secondsPerShot / SecondsOfRifle), LeastBlow, MostBlow), muzzle, target);
        EmitMuzzleFlash();
        sounds.PlayShot(IsFirstPerson && IsLowAmmo, ago);
        Carrier.BodyAnim.SetActiveWeaponId((int)Id);
        Carrier.BodyAnim.Shoot();
    }

    /// <returns>Whether the shot was shown with its hit.</returns>
    bool ForgetHitOf(GunShotRecord shot)
    {
        for (int i = 0; i < shownHits.Count; i++)
        {
            if (!HasFired(shot, shownHits[i].Hit))
                continue;
            shownHits.RemoveAt(i);
            return true;
        }

        return false;
    }

    /// <summary>A hit doesn't name its shot, but it lies on the way of one of its bullets.</summary>
    static bool HasFired(GunShotRecord shot, HitData hit)
    {
        foreach (BulletRecord bullet in shot.Bullets)
        {
            Vector3 direction = Vector3.Normalize(bullet.EndPoint - bullet.StartPoint);
            if (bullet.StartPoint == hit.Origin && Vector3.Cross(direction, hit.FirstHit.Point - hit.Origin).Length() < Rounding)
                return true;
        }

        return false;
    }

    void ForgetShots()
    {
        outgoing.Clear();
        received.Clear();
        shownHits.Clear();
        traces.Clear();
        replayedUntil = -1;
        receivedUntil = -1;
        toldUntil = -1;
    }
}
