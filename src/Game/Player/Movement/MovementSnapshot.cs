using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>Where a player is and how they move: one block of their stream.</summary>
public sealed class MovementSnapshot : Snapshot
{
    /// <summary>A player raises a handful of events between two updates at most.</summary>
    public const int SampleLimit = 32;

    public Vector3 Position { get; set; }

    /// <summary>Metres per second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Of the model, relative to the player object, in degrees.</summary>
    public Vector3 EulerAngles { get; set; }

    public MovementStateType StateType { get; set; } = MovementStateType.Walk;

    /// <summary>On the sender's own clock.</summary>
    public float StateEnterTime { get; set; }

    /// <summary>Events since the snapshot before. The array is never written to again, so that readers know it by its identity.</summary>
    public MovementSample[] Samples { get; set; } = [];

    public override void Serialize(NetWriter writer)
    {
        writer.Vector(Position);
        writer.Vector(EulerAngles);
        writer.Vector(Velocity);
        writer.Byte((byte)StateType);
        writer.Float(StateEnterTime);
        writer.Byte((byte)Samples.Length);
        foreach (MovementSample sample in Samples)
            sample.Serialize(writer);
    }

    public override void Deserialize(ref NetReader reader)
    {
        Position = reader.Vector3();
        EulerAngles = reader.Vector3();
        Velocity = reader.Vector3();
        StateType = reader.ByteEnum<MovementStateType>();
        StateEnterTime = reader.Float();
        int count = reader.Byte();
        if (count > SampleLimit || count * MovementSample.Bytes > reader.Remaining)
            reader.Fail();
        Samples = reader.Failed || count == 0 ? [] : new MovementSample[count];
        for (int i = 0; i < Samples.Length; i++)
            Samples[i] = reader.Record<MovementSample>();
    }
}
