/*
 * Sends one moment as a single time and four blocks, which Serialize and Deserialize must go
 * through in the same order, as no marks are written between them.
 */
namespace Quorvane.Zandrove.Player;

/// <summary>All that copies of a player need to know of one moment.</summary>
public sealed class PlayerSnapshot : Snapshot
{
    public MovementSnapshot Movement { get; set; } = new();

    public BodyAnimSnapshotMessage BodyAnim { get; set; } = new();

    public AimSnapshot Aim { get; set; } = new();

    public WeaponrySnapshot Weaponry { get; set; } = new();

    public override void Serialize(NetWriter writer)
    {
        writer.Float(Time);
        Movement.Serialize(writer);
        BodyAnim.Serialize(writer);
        Aim.Serialize(writer);
        Weaponry.Serialize(writer);
    }

    public override void Deserialize(ref NetReader reader)
    {
        Time = reader.Float();
        // Blocks are filled again and again, so each takes the new time here or would keep an
        // earlier update's.
        Movement.Time = Time;
        BodyAnim.Time = Time;
        Aim.Time = Time;
        Weaponry.Time = Time;
        // Failure isn't checked between blocks: NetworkController looks at reader.Failed
        // afterwards and keeps a refused object for the next update.
        Movement.Deserialize(ref reader);
        BodyAnim.Deserialize(ref reader);
        Aim.Deserialize(ref reader);
        Weaponry.Deserialize(ref reader);
    }
}
