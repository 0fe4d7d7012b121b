/*
 * Writes the aim data, then its samples, and reads them back in that order, which both sides must
 * share.
 */
namespace Quorvane.Zandrove.Player;

/// <summary>The aim's block of the player's stream.</summary>
public sealed class AimSnapshot : Snapshot
{
    public AimData Data { get; } = new();

    public AimSampleBuffer Samples { get; set; } = new();

    public override void Serialize(NetWriter writer)
    {
        Data.Serialize(writer);
        Samples.Serialize(writer);
    }

    public override void Deserialize(ref NetReader reader)
    {
        Data.Deserialize(ref reader);
        // A sample count outside 1 to 20 fails the reader.
        Samples.Deserialize(ref reader);
    }
}
