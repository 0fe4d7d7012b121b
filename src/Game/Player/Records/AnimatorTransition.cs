namespace Quorvane.Zandrove.Player;

/// <summary>A transition of an animator that is forced on the copies of a player.</summary>
/// <param name="Name">The animator state that it leads to.</param>
/// <param name="Duration">Seconds.</param>
/// <param name="Offset">Where the state begins, as a fraction of its length.</param>
public record struct AnimatorTransition(string Name, float Duration, float Offset) : INetRecord
{
    public readonly void Serialize(NetWriter writer)
    {
        writer.Text(Name);
        writer.Float(Duration);
        writer.Float(Offset);
    }

    public void Deserialize(ref NetReader reader)
    {
        Name = reader.Text();
        Duration = reader.Float();
        Offset = reader.Float();
    }
}
