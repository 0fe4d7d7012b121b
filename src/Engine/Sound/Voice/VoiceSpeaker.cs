namespace Quorvane.Engine;

/// <summary>
/// Plays somebody's voice as it arrives: short pieces of one channel at 8,000 samples a second. It begins when a few pieces
/// are there, so that later ones may come a little late.
/// </summary>
public sealed unsafe class VoiceSpeaker : IDisposable
{
    public const int SampleRate = 8000;

    const int PieceCount = 16;

    /// <summary>A fifth of a second, as pieces usually are.</summary>
    const int PiecesToBegin = 3;

    readonly Audio audio;
    readonly Queue<uint> free = new();

    /// <summary>Null in silence.</summary>
    SoundOutput? output;
    uint source;

    public VoiceSpeaker(Audio audio)
    {
        this.audio = audio;
        Open();
    }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Appends a piece. When a second of speech is waiting already, it is dropped: late words would stay late.</summary>
    public void Write(ReadOnlySpan<short> samples)
    {
        if (!IsOpen)
            Open();   // headphones may have been put on since
        if (!IsOpen || samples.Length == 0)
            return;
        output!.Use();
        TakeBackPlayed();
        if (!free.TryDequeue(out uint buffer))
            return;
        int state, queued;
        Al.Get(source, Al.SourceState, &state);
        if (state != Al.Playing)
            Al.Rewind(source);
        fixed (short* first = samples)
            Al.FillBuffer(buffer, Al.Mono16, first, samples.Length * sizeof(short), SampleRate);
        Al.QueueBuffers(source, 1, &buffer);

        Al.Set(source, Al.Gain, Volume * audio.MasterVolume);
        Al.Get(source, Al.BuffersQueued, &queued);
        if (state != Al.Playing && queued >= PiecesToBegin)
            Al.Play(source);
    }

    /// <summary>No more pieces come for now: what waits for more is played.</summary>
    public void Finish()
    {
        if (!IsOpen)
            return;
        output!.Use();
        TakeBackPlayed();
        int state, queued;
        Al.Get(source, Al.SourceState, &state);
        Al.Get(source, Al.BuffersQueued, &queued);
        if (state != Al.Playing && queued > 0)
            Al.Play(source);
    }

    public void Dispose()
    {
        if (!IsOpen)
            return;
        output!.Use();
        Al.Stop(source);
        TakeBackPlayed();
        uint last = source;
        Al.DeleteSources(1, &last);
        while (free.TryDequeue(out uint buffer))
            Al.DeleteBuffers(1, &buffer);
    }

    void Open()
    {
        output = audio.Output;
        free.Clear();
        if (output == null)
            return;
        output.Use();
        uint made;
        Al.MakeSources(1, &made);
        source = made;
        Al.Set(source, Al.SourceRelative, 1);
        Al.Set(source, Al.DirectChannels, Al.RemixUnmatched);   // over the radio, not from a place in the world
        for (int i = 0; i < PieceCount; i++)
        {
            uint buffer;
            Al.MakeBuffers(1, &buffer);
            free.Enqueue(buffer);
        }
    }

    // The player may have changed the device meanwhile; then the old one has taken everything with it.
    bool IsOpen => output != null && audio.Output == output;

    void TakeBackPlayed()
    {
        int played;
        Al.Get(source, Al.BuffersProcessed, &played);
        for (; played > 0; played--)
        {
            uint buffer;
            Al.UnqueueBuffers(source, 1, &buffer);
            free.Enqueue(buffer);
        }
    }
}
