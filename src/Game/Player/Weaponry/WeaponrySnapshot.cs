/*
 * Carries a player's weapons over the network: the entries, then the state in hand, then the kit.
 * Serialize and Deserialize must keep the same order of fields, since a category byte tells the
 * reader which state follows. Deserialize checks slots and categories against the weapons and
 * fails the reader on a mismatch. The states it reads are kept per category and filled again, so
 * they hold only until the next Deserialize.
 */
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>A weapon in its slot.</summary>
public readonly record struct WeaponrySlotEntry(byte Slot, WeaponId WeaponId, int SkinId);

/// <summary>The weapons' block of the player's stream: what is carried, and the state of what is in hand.</summary>
public sealed class WeaponrySnapshot : Snapshot
{
    const int SlotCount = WeaponIds.BombSlot;

    /// <summary>One of each kind that was ever read, for the next one: players change weapons all the time.</summary>
    readonly WeaponSnapshot?[] read = new WeaponSnapshot?[Enum.GetValues<WeaponCategory>().Length];

    public List<WeaponrySlotEntry> Entries { get; set; } = new(SlotCount);

    /// <summary><see cref="WeaponryController.NoSlot"/> while nothing is in hand.</summary>
    public byte CurrentSlot { get; set; } = WeaponryController.NoSlot;

    /// <summary>Null while nothing is in hand.</summary>
    public WeaponSnapshot? CurrentSnapshot { get; set; }

    public WeaponCategory CurrentCategory { get; set; }

    public WeaponId KitWeaponId { get; set; }

    /// <summary>Null when no kit is carried.</summary>
    public WeaponSnapshot? KitSnapshot { get; set; }

    public WeaponCategory KitCategory { get; set; }

    public WeaponId? CurrentWeapon
    {
        get
        {
            foreach (WeaponrySlotEntry entry in Entries)
            {
                if (entry.Slot == CurrentSlot)
                    return entry.WeaponId;
            }

            return null;
        }
    }

    /// <summary>Whether a weapon is carried.</summary>
    public bool Has(WeaponId weapon)
    {
        foreach (WeaponrySlotEntry entry in Entries)
        {
            if (entry.WeaponId == weapon)
                return true;
        }

        return false;
    }

    public override void Serialize(NetWriter writer)
    {
        writer.Byte((byte)Entries.Count);
        writer.Byte(CurrentSlot);
        foreach (WeaponrySlotEntry entry in Entries)
        {
            writer.Byte(entry.Slot);
            writer.Byte((byte)entry.WeaponId);
            writer.Int(entry.SkinId);
        }

        writer.Byte((byte)CurrentCategory);
        // Without a state nothing is written here, so the category must then be None, or the
        // reader would take the next bytes for a state.
        CurrentSnapshot?.Serialize(writer);
        writer.Byte((byte)KitCategory);
        // The reader skips the id and the state only when the category just written is None.
        if (KitSnapshot == null)
            return;
        writer.Byte((byte)KitWeaponId);
        KitSnapshot.Serialize(writer);
    }

    public override void Deserialize(ref NetReader reader)
    {
        Entries.Clear();
        int count = reader.Byte();
        CurrentSlot = reader.Byte();
        // The loop below checks Failed, so too large a count reads no entries.
        if (count > SlotCount)
            reader.Fail();
        for (int i = 0; i < count && !reader.Failed; i++)
            ReadEntry(ref reader);

        WeaponCategory inHand = reader.ByteEnum<WeaponCategory>();
        // Needs the entries first, as CurrentWeapon looks the slot up in them. If no entry has
        // that slot, it is null and the category must be None.
        if (inHand != (CurrentWeapon?.CategoryOf() ?? WeaponCategory.None))
            reader.Fail();
        (CurrentCategory, CurrentSnapshot) = (inHand, Read(ref reader, inHand));

        WeaponCategory kit = reader.ByteEnum<WeaponCategory>();
        KitWeaponId = kit == WeaponCategory.None ? default : reader.ByteEnum<WeaponId>();
        // A kit is either absent or a DefuseKit whose id belongs to that category.
        if (kit != WeaponCategory.None && (kit != WeaponCategory.DefuseKit || KitWeaponId.CategoryOf() != kit))
            reader.Fail();
        (KitCategory, KitSnapshot) = (kit, Read(ref reader, kit));
    }

    void ReadEntry(ref NetReader reader)
    {
        byte slot = reader.Byte();
        WeaponId weapon = reader.ByteEnum<WeaponId>();
        int skin = reader.Int();
        foreach (WeaponrySlotEntry other in Entries)
        {
            if (other.Slot == slot)
                reader.Fail();
        }

        // A weapon fits one slot, and the defuse kit travels in the kit fields instead. The entry
        // is added even after a failure, so check the reader before using the list.
        if (slot != weapon.SlotIndexOf() || weapon == WeaponId.DefuseKit)
            reader.Fail();
        Entries.Add(new WeaponrySlotEntry(slot, weapon, skin));
    }

    WeaponSnapshot? Read(ref NetReader reader, WeaponCategory category)
    {
        if (category == WeaponCategory.None || reader.Failed)
            return null;
        // Indexing by category needs enum values that run from 0 without gaps.
        if ((read[(int)category] ??= WeaponSnapshotRegistry.CreateSnapshot(category)) is not { } state)
        {
            reader.Fail();
            return null;
        }

        // The state takes over this snapshot's time, which must therefore be set before
        // Deserialize.
        state.Time = Time;
        state.Deserialize(ref reader);
        return state;
    }
}
