/*
 * Fills one kept snapshot for a moment between two others, handing the state in hand to an
 * interpolator for its weapon category. Each call overwrites and returns the same object, which
 * shares its list and kit state with the later snapshot, so treat it as read-only and use it
 * before the next call.
 */
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>What is carried is that of the later state; what is in hand is blended while it stays the same weapon.</summary>
public sealed class WeaponryInterpolator : Interpolator<WeaponrySnapshot>
{
    readonly WeaponrySnapshot result = new();
    WeaponSnapshotInterpolator? weapon;

    public override WeaponrySnapshot Interpolate(WeaponrySnapshot from, WeaponrySnapshot to, float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        result.Time = float.Lerp(from.Time, to.Time, progress);
        result.Entries = to.Entries;
        result.CurrentSlot = to.CurrentSlot;
        result.CurrentCategory = to.CurrentCategory;
        result.KitWeaponId = to.KitWeaponId;
        result.KitCategory = to.KitCategory;
        result.KitSnapshot = to.KitSnapshot;
        result.CurrentSnapshot = to.CurrentSnapshot;
        if (to.CurrentSnapshot == null || WeaponSnapshotRegistry.GetInterpolator(to.CurrentCategory, weapon) is not { } blend)
            return result;

        weapon = blend;
        // After a switch the later state is blended with itself, so two weapons' values don't mix.
        bool isSameWeapon = from.CurrentSnapshot != null && from.CurrentWeapon == to.CurrentWeapon;
        result.CurrentSnapshot = blend.Interpolate(isSameWeapon ? from.CurrentSnapshot! : to.CurrentSnapshot, to.CurrentSnapshot, progress);
        // The interpolator may hand back the later snapshot itself, whose own time must stay.
        if (result.CurrentSnapshot != to.CurrentSnapshot)
            result.CurrentSnapshot.Time = result.Time;
        return result;
    }
}
