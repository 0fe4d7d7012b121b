namespace Quorvane.Zandrove.Player;

/// <summary>
/// The animator's block of the player's stream: the state of each layer and the values that steer blends. Switches and
/// triggers don't travel; each client sets them itself.
/// </summary>
public sealed class BodyAnimSnapshotMessage : Snapshot
{
    /// <summary>As many as the player's animator has.</summary>
    public const int LayerCount = 2;

    public const int MostFloats = 16;

    const float Steps = 1000;

    readonly AnimatorLayerState[] layers = [new() { Layer = 0 }, new() { Layer = 1 }];
    readonly float[] floats = new float[MostFloats];
    int layerCount;
    int floatCount;

    /// <summary>Empty before the first capture.</summary>
    public ReadOnlySpan<AnimatorLayerState> Layers => layers.AsSpan(0, layerCount);

    /// <summary>In the order of the animator's parameters, without those that are not synchronized.</summary>
    public Span<float> Floats => floats.AsSpan(0, floatCount);

    /// <summary>Makes room for another state, which the caller fills in.</summary>
    public void Resize(int newLayerCount, int newFloatCount)
    {
        layerCount = newLayerCount;
        floatCount = newFloatCount;
    }

    public override void Serialize(NetWriter writer)
    {
        writer.Byte((byte)layerCount);
        writer.Byte((byte)floatCount);
        foreach (float value in Floats)
            writer.Short((short)Math.Clamp(value * Steps, short.MinValue, short.MaxValue));
        foreach (AnimatorLayerState layer in Layers)
            layer.Serialize(writer);
    }

    public override void Deserialize(ref NetReader reader)
    {
        layerCount = reader.Byte();
        floatCount = reader.Byte();
        if (layerCount > LayerCount || floatCount > MostFloats)
            reader.Fail();
        if (reader.Failed)
            layerCount = floatCount = 0;
        for (int i = 0; i < floatCount; i++)
            floats[i] = reader.Short() / Steps;
        foreach (AnimatorLayerState layer in Layers)
        {
            layer.Deserialize(ref reader);
            layer.SampleTime = Time;
        }
    }
}
