namespace Quorvane.Zandrove.Weapons;

public sealed class GunSnapshotInterpolator : WeaponSnapshotInterpolator
{
    readonly GunSnapshot result = new();

    /// <summary>A state counts from the moment in which the gun came into it, not from the snapshot that tells of it.</summary>
    public override WeaponSnapshot Interpolate(WeaponSnapshot from, WeaponSnapshot to, float progress)
    {
        var (earlier, later) = ((GunSnapshot)from, (GunSnapshot)to);
        result.Time = float.Lerp(earlier.Time, later.Time, progress);
        result.Shots = later.Shots;
        result.MagazineAmmo = later.MagazineAmmo;
        result.ReserveAmmo = later.ReserveAmmo;

        GunSnapshot gun = earlier.GunState == later.GunState || result.Time > later.GunStateTime ? later : earlier;
        (result.GunState, result.GunStateTime) = (gun.GunState, gun.GunStateTime);
        GunSnapshot aim = earlier.AimState == later.AimState || result.Time > later.AimStateTime ? later : earlier;
        (result.AimState, result.AimStateTime) = (aim.AimState, aim.AimStateTime);
        return result;
    }
}
