using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What others are told of the gun, and how they repeat its shots. Repeated shots hurt nobody.</summary>
public sealed partial class GunController
{
    const int MostShotsKept = 10;

    /// <summary>Each shot is told so long, in all updates of that time: one in twenty was never seen when a single one brought it.</summary>
    const float SecondsToTell = 0.2f;

    readonly GunSnapshot snapshot = new();

    /// <summary>What the others are told, the oldest first.</summary>
    readonly List<GunShotRecord> outgoing = [];

    /// <summary>Received, the oldest first. Some wait until their time is shown.</summary>
    readonly List<GunShotRecord> received = [];
    Action? replayShots;
    float replayedUntil;
    float receivedUntil;
    float toldUntil;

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
    /// For a gun that is put away or thrown right after it has fired: the next update still has to show it. Null when everybody was told.
    /// </summary>
    public GunSnapshot? DescribeUntoldShots()
    {
        if (outgoing.Count == 0 || outgoing[^1].Time <= toldUntil)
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
        }

        if (received.Count > MostShotsKept)
            received.RemoveRange(0, received.Count - MostShotsKept);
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
        foreach (GunShotRecord shot in received)
        {
            if (shot.Time <= replayedUntil || shot.Time >= end)
                continue;
            hasShot = true;
            replayedUntil = shot.Time;
            LastShotTime = shot.Time;
            foreach (BulletRecord bullet in shot.Bullets)
            {
                ShotCount++;
                recoil.Restore(bullet.Recoil);
                Show(bullet);
            }
        }

        if (!hasShot)
            return false;
        isFiring = true;
        EmitMuzzleFlash();
        sounds.PlayShot(IsFirstPerson && IsLowAmmo, Math.Max(Time - LastShotTime, 0));
        Carrier.BodyAnim.SetActiveWeaponId((int)Id);
        Carrier.BodyAnim.Shoot();
        return true;
    }

    void ForgetShots()
    {
        outgoing.Clear();
        received.Clear();
        traces.Clear();
        replayedUntil = -1;
        receivedUntil = -1;
        toldUntil = -1;
    }
}
