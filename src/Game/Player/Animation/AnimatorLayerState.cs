namespace Quorvane.Zandrove.Player;

/// <summary>What one layer of an animator does at one moment.</summary>
public sealed class AnimatorLayerState : INetRecord
{
    /// <summary>Fractions travel in thousandths.</summary>
    const float Steps = 1000;

    /// <summary>Player's time for which the record stands.</summary>
    public float SampleTime { get; set; }

    public int Layer { get; set; }

    /// <summary>The layer came into its state by a named transition that copies should fade too.</summary>
    public bool InTransition { get; set; }

    public int StateHash { get; set; }

    /// <summary>In turns of the state. Only the fraction travels.</summary>
    public float NormalizedTime { get; set; }

    /// <summary>Player's time at which the layer came into the state.</summary>
    public float StateEnteredTime { get; set; }

    /// <summary>Turns a second.</summary>
    public float StateRate { get; set; }

    /// <summary>Seconds.</summary>
    public float TransitionDuration { get; set; }

    /// <summary>Where the state began, as a share of it.</summary>
    public float TransitionOffset { get; set; }

    /// <summary>It was received, not read from an animator.</summary>
    public bool FromSnapshot { get; set; }

    public void CopyFrom(AnimatorLayerState other)
    {
        SampleTime = other.SampleTime;
        Layer = other.Layer;
        InTransition = other.InTransition;
        StateHash = other.StateHash;
        NormalizedTime = other.NormalizedTime;
        StateEnteredTime = other.StateEnteredTime;
        StateRate = other.StateRate;
        TransitionDuration = other.TransitionDuration;
        TransitionOffset = other.TransitionOffset;
        FromSnapshot = other.FromSnapshot;
    }

    public void Serialize(NetWriter writer)
    {
        writer.Int(StateHash);
        writer.Short((short)((NormalizedTime - MathF.Truncate(NormalizedTime)) * Steps));
        writer.Float(StateEnteredTime);
        writer.Float(StateRate);
        writer.Bool(InTransition);
        if (!InTransition)
            return;
        writer.Float(TransitionDuration);
        writer.Float(TransitionOffset);
    }

    public void Deserialize(ref NetReader reader)
    {
        StateHash = reader.Int();
        NormalizedTime = reader.Short() / Steps;
        StateEnteredTime = reader.Float();
        StateRate = reader.Float();
        InTransition = reader.Bool();
        TransitionDuration = InTransition ? reader.Float() : 0;
        TransitionOffset = InTransition ? reader.Float() : 0;
        FromSnapshot = true;
    }
}
