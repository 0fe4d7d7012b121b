namespace Quorvane.Zandrove.Player;

/// <summary>A movement event on its way to the other clients.</summary>
/// <param name="Kind">A number of another version names no event and is passed over.</param>
/// <param name="Time">When it happened, on the sender's own clock.</param>
/// <param name="Value">Seconds of the fall for a landing, otherwise 0.</param>
public record struct MovementSample(MovementEventKind Kind, float Time, float Value) : INetRecord
{
    public const int Bytes = 9;

    public readonly void Serialize(NetWriter writer)
    {
        writer.Byte((byte)Kind);
        writer.Float(Time);
        writer.Float(Value);
    }

    public void Deserialize(ref NetReader reader)
    {
        Kind = (MovementEventKind)reader.Byte();
        Time = reader.Float();
        Value = reader.Float();
    }
}
