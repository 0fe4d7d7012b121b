/*
 * Carries what a bomb's carrier does with it, and how far the planting is, as two values over the
 * network.
 */
namespace Quorvane.Zandrove.Weapons;

public sealed class BombSnapshot : WeaponSnapshot
{
    public BombState State { get; set; }

    /// <summary>How much of the planting is done; 1 is planted.</summary>
    public float Progress { get; set; }

    public override void Serialize(NetWriter writer)
    {
        writer.Int((int)State);
        writer.Float(Progress);
    }

    public override void Deserialize(ref NetReader reader)
    {
        // The order must match Serialize: state, then progress.
        State = reader.Enum<BombState>();
        Progress = reader.Float();
    }
}
