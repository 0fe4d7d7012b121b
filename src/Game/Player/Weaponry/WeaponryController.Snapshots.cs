using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>What the others are told of a player's weapons, and how a copy follows it.</summary>
public sealed partial class WeaponryController
{
    /// <summary>Seconds after a shot. See <see cref="IsStillAimed"/>.</summary>
    const float SecondsAimed = 0.4f;

    /// <summary>As long as a flash burns, others see a gun that its owner puts away. The next one must be up when it may fire.</summary>
    const float SecondsOfFlash = 0.15f;

    readonly WeaponrySnapshot snapshot = new();

    /// <summary>
    /// The gun that has just fired and is not in hand any more. Others see it for a moment longer: they would miss the shot, or see it leave a gun that
    /// hangs down already.
    /// </summary>
    (WeaponrySlotEntry Gun, GunSnapshot State)? lastShots;

    public WeaponrySnapshot GetSnapshot()
    {
        snapshot.Time = time;
        snapshot.Entries.Clear();
        foreach (WeaponController weapon in weapons)
            snapshot.Entries.Add(new WeaponrySlotEntry(weapon.SlotIndex, weapon.Id, weapon.SkinId));
        snapshot.CurrentSlot = CurrentWeapon?.SlotIndex ?? NoSlot;
        snapshot.CurrentCategory = CurrentWeapon?.Category ?? WeaponCategory.None;
        snapshot.CurrentSnapshot = CurrentWeapon?.BuildSnapshot();
        if (lastShots is var (gun, state))
        {
            ShowOnceMore(gun, state);
            bool isCarried = slots[gun.Slot]?.Id == gun.WeaponId;   // what was dropped is seen on the ground
            if (!isCarried || time > state.Shots[^1].Time + SecondsOfFlash)
                lastShots = null;
        }

        snapshot.KitWeaponId = Kit?.Id ?? default;
        snapshot.KitCategory = Kit?.Category ?? WeaponCategory.None;
        snapshot.KitSnapshot = Kit?.BuildSnapshot();
        return snapshot;
    }

    /// <summary>Whether this match has all the weapons that a received state names.</summary>
    public bool Accepts(WeaponrySnapshot received)
    {
        WeaponManager match = WeaponManager.Instance;
        foreach (WeaponrySlotEntry entry in received.Entries)
        {
            if (match.GetParameters(entry.WeaponId) == null)
                return false;
        }

        return received.KitSnapshot == null || match.GetParameters(received.KitWeaponId) != null;
    }

    /// <summary>
    /// Whether others go on seeing the gun that has just fired, though its owner has got another one for the hit: killers lowered their guns before
    /// their flash had gone.
    /// </summary>
    public bool IsStillAimed(WeaponrySnapshot played) =>
        !IsFps && player.Occlusion.IsVisible && !WeaponDropManager.Exists && CurrentWeapon is GunController gun
        && played.Time - gun.LastKnownShotTime < SecondsAimed
        && !played.Has(gun.Id)
        && played.CurrentSnapshot is not GunSnapshot { Shots.Count: > 0 };

    /// <summary>Whether an update shows the gun in hand only for its last shots: the owner's hands take the next one already.</summary>
    public bool IsShownForShots(PlayerSnapshot played) =>
        CurrentWeapon is GunController gun && played.Weaponry.CurrentWeapon == gun.Id
        && played.Weaponry.CurrentSnapshot is GunSnapshot { Shots.Count: > 0 }
        && !BodyAnimController.IsInWeaponState(played.BodyAnim, gun.Name);

    public void SetSnapshot(WeaponrySnapshot played)
    {
        time = played.Time;
        if (IsStillAimed(played))
        {
            WeaponSnapshot same = CurrentWeapon!.BuildSnapshot();
            same.Time = time;
            CurrentWeapon.SetSnapshot(same);
            return;
        }

        bool hasChanged = FollowSlots(played);
        hasChanged |= FollowHand(played);
        if (hasChanged)
            ShowWeapons();
        if (played.CurrentSnapshot is { } state)
            CurrentWeapon?.SetSnapshot(state);
        FollowKit(played);
        if (IsFps)
            ShowArms();
    }

    /// <summary>For a body that goes before all of its states were shown.</summary>
    public void RememberShots(WeaponrySnapshot later)
    {
        if (CurrentWeapon is GunController gun && later.CurrentWeapon == gun.Id && later.CurrentSnapshot is GunSnapshot state)
            gun.RememberShots(state.Shots);
    }

    void ShowOnceMore(WeaponrySlotEntry gun, GunSnapshot state)
    {
        snapshot.Entries.RemoveAll(entry => entry.Slot == gun.Slot);
        snapshot.Entries.Add(gun);
        snapshot.CurrentSlot = gun.Slot;
        snapshot.CurrentCategory = WeaponCategory.Gun;
        snapshot.CurrentSnapshot = state;
        state.Time = time;
    }

    void KeepLastShots(WeaponController weapon, bool isCarried)
    {
        if (weapon is GunController gun && NetView.IsMine && gun.DescribeLastShots(onlyUntold: !isCarried) is { } state)
            lastShots = (new WeaponrySlotEntry(gun.SlotIndex, gun.Id, gun.SkinId), state);
    }

    bool FollowSlots(WeaponrySnapshot played)
    {
        bool hasChanged = false;
        for (byte slot = 0; slot < slots.Length; slot++)
        {
            WeaponController? carried = slots[slot];
            WeaponrySlotEntry? told = null;
            foreach (WeaponrySlotEntry entry in played.Entries)
            {
                if (entry.Slot == slot)
                    told = entry;
            }

            if (carried?.Id == told?.WeaponId && carried?.SkinId == told?.SkinId)
                continue;
            hasChanged = true;
            if (carried != null && told != null && carried == CurrentWeapon)
                LetFall(carried);
            Remove(slot);
            if (told is { } wanted)
                Store(WeaponManager.Instance.Get(wanted.WeaponId, wanted.SkinId));
        }

        return hasChanged;
    }

    /// <summary>
    /// Whoever gets another gun in place of the one in hand throws that aside, as others see it: one became the other between two pictures. Right before
    /// their feet, they stood in it.
    /// </summary>
    void LetFall(WeaponController weapon)
    {
        const float speed = 0.5f;   // as a share of a throw's
        if (!IsFps && player.Occlusion.IsVisible && weapon.SlotState == WeaponSlotState.Primary)
            FallenWeapons.Instance.Drop(weapon, Transform.Position, Transform.Right * speed);
    }

    /// <summary>The hands follow the animator's own block.</summary>
    bool FollowHand(WeaponrySnapshot played)
    {
        currentSlot = played.CurrentSlot;
        CurrentWeapon = currentSlot < slots.Length ? slots[currentSlot] : null;
        bool hasChanged = false;
        foreach (WeaponController weapon in weapons)
        {
            if (weapon == CurrentWeapon || weapon.SlotState == WeaponSlotState.Secondary)
                continue;
            weapon.Holster();
            hasChanged = true;
        }

        if (CurrentWeapon is not { } next || next.SlotState == WeaponSlotState.Primary)
            return hasChanged;
        next.Activate(time);
        TellChange(next);
        return true;
    }

    void FollowKit(WeaponrySnapshot played)
    {
        if (played.KitSnapshot is not { } state)
        {
            SetKit(null);
            return;
        }

        if (Kit?.Id != played.KitWeaponId)
        {
            SetKit((KitController)WeaponManager.Instance.Get(played.KitWeaponId, 0));
            Kit!.AttachToPlayer(player);
        }

        Kit.SetSnapshot(state);
    }
}
