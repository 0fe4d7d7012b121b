/*
 * Sends a defuse kit's state and progress as a snapshot: Serialize writes the state first, then
 * the progress, and Deserialize must read them in that order.
 */
namespace Quorvane.Zandrove.Weapons;

public sealed class DefuseKitSnapshot : WeaponSnapshot
{
    public DefuseKitState State { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set; }

    public override void Serialize(NetWriter writer)
    {
        writer.Int((int)State);
        writer.Float(Progress);
    }

    public override void Deserialize(ref NetReader reader)
    {
        State = reader.Enum<DefuseKitState>();
        Progress = reader.Float();
    }
}
