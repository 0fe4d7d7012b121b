namespace Quorvane.Zandrove.Player;

/// <summary>
/// Pitch and yaw at several moments between two updates of the stream, so that copies turn as smoothly as their owner did
/// and not in straight pieces.
/// </summary>
public sealed class AimSampleBuffer
{
    public const int Capacity = 20;

    /// <summary>
    /// Samples nearer to each other add nothing. With 15 updates a second the buffer lasts at every frame rate. In seconds.
    /// </summary>
    const float LeastSpacing = 0.005f;

    /// <summary>Degrees. An angle that changes less than this in all samples is sent once.</summary>
    const float Still = 0.0001f;

    readonly float[] times = new float[Capacity];
    readonly float[] pitches = new float[Capacity];
    readonly float[] yaws = new float[Capacity];

    public int Count { get; private set; }

    public ReadOnlySpan<float> Times => times.AsSpan(0, Count);

    public ReadOnlySpan<float> Pitches => pitches.AsSpan(0, Count);

    public ReadOnlySpan<float> Yaws => yaws.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <summary>Takes a sample, unless one was taken a moment ago.</summary>
    public void Add(float time, float pitch, float yaw)
    {
        if (Count == 0 || time - times[Count - 1] >= LeastSpacing)
            AddLast(time, pitch, yaw);
    }

    /// <summary>Takes the sample with which an update ends. In a full buffer it replaces the last one.</summary>
    public void AddLast(float time, float pitch, float yaw)
    {
        if (Count == Capacity)
            Count--;
        times[Count] = time;
        pitches[Count] = pitch;
        yaws[Count] = yaw;
        Count++;
    }

    public void Serialize(NetWriter writer)
    {
        writer.Int(Count);
        if (Count == 0)
            return;
        WriteAngles(writer, Pitches);
        WriteAngles(writer, Yaws);
        foreach (float time in Times)
            writer.Float(time);
    }

    /// <summary>Every update has samples: one without is refused.</summary>
    public void Deserialize(ref NetReader reader)
    {
        Count = reader.Int();
        if (Count is < 1 or > Capacity)
            reader.Fail();
        if (reader.Failed)
            Count = 0;
        ReadAngles(ref reader, pitches.AsSpan(0, Count));
        ReadAngles(ref reader, yaws.AsSpan(0, Count));
        for (int i = 0; i < Count; i++)
            times[i] = reader.Float();
    }

    static void WriteAngles(NetWriter writer, ReadOnlySpan<float> angles)
    {
        bool isStill = true;
        foreach (float angle in angles)
            isStill &= MathF.Abs(angle - angles[0]) <= Still;
        writer.Bool(isStill);
        foreach (float angle in isStill ? angles[..1] : angles)
            writer.Float(angle);
    }

    static void ReadAngles(ref NetReader reader, Span<float> angles)
    {
        bool isStill = reader.Bool();
        for (int i = 0; i < angles.Length; i++)
            angles[i] = isStill && i > 0 ? angles[0] : reader.Float();
    }
}
