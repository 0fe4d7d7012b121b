/*
 * Returns the target snapshot whole, ignoring progress, as knife snapshots carry only time.
 */
namespace Quorvane.Zandrove.Weapons;

public sealed class KnifeSnapshotInterpolator : WeaponSnapshotInterpolator
{
    public override WeaponSnapshot Interpolate(WeaponSnapshot from, WeaponSnapshot to, float progress) => to;
}
