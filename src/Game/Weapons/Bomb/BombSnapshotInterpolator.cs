/*
 * Hands on the later snapshot whole, so progress moves in steps.
 */
namespace Quorvane.Zandrove.Weapons;

public sealed class BombSnapshotInterpolator : WeaponSnapshotInterpolator
{
    public override WeaponSnapshot Interpolate(WeaponSnapshot from, WeaponSnapshot to, float progress) => to;
}
