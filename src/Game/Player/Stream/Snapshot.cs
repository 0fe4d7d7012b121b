namespace Quorvane.Zandrove.Player;

/// <summary>A state at one moment, or one block of it.</summary>
public abstract class Snapshot : INetRecord
{
    /// <summary>Seconds on the sender's own clock. Blocks get it from the snapshot that they are part of.</summary>
    public float Time { get; set; }

    public abstract void Serialize(NetWriter writer);

    /// <summary>Refuses what no honest sender writes. Objects are read into again and again, so nothing old may remain.</summary>
    public abstract void Deserialize(ref NetReader reader);
}
