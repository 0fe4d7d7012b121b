using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What others are told of the gun, and how they repeat its shots. Repeated shots hurt nobody.</summary>
public sealed partial class GunController
{
    const int MostShotsKept = 10;

    readonly GunSnapshot snapshot = new();

    /// <summary>Fired since the last snapshot.</summary>
    readonly List<GunShotRecord> outgoing = [];

    /// <summary>Received, the oldest first. Some wait until their time is shown.</summary>
    readonly List<GunShotRecord> received = [];
    Action? replayShots;
    float replayedUntil;
    float receivedUntil;

    public override WeaponSnapshot BuildSnapshot()
    {
        snapshot.Time = Time;
        snapshot.MagazineAmmo = MagazineAmmo;
        snapshot.ReserveAmmo = ReserveAmmo;
        (snapshot.GunState, snapshot.GunStateTime) = (state.Current, state.ChangeTime);
        (snapshot.AimState, snapshot.AimStateTime) = (aim.Current, aim.ChangeTime);
        snapshot.Shots.Clear();
        snapshot.Shots.AddRange(outgoing);
        outgoing.Clear();
        return snapshot;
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

    /// <summary>States between two snapshots bring the same shots again and again.</summary>
    void RememberShots(List<GunShotRecord> shots)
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

    void ReplayShots()
    {
        bool hasShot = false;
        foreach (GunShotRecord shot in received)
        {
            if (shot.Time <= replayedUntil || shot.Time >= Time)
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

        if (hasShot)
        {
            isFiring = true;
            EmitMuzzleFlash();
            sounds.PlayShot(IsFirstPerson && IsLowAmmo, Time - LastShotTime);
            Carrier.BodyAnim.SetActiveWeaponId((int)Id);
            Carrier.BodyAnim.Shoot();
        }
        else if (isFiring)
        {
            StopFiring();
        }

        UpdateSpread();
        UpdateAim(hasInput: false);
        ApplyViewRecoil();
        ShowTraces();
    }

    void ForgetShots()
    {
        outgoing.Clear();
        received.Clear();
        traces.Clear();
        replayedUntil = -1;
        receivedUntil = -1;
    }
}
