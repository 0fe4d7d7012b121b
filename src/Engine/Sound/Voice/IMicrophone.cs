namespace Quorvane.Engine;

/// <summary>Where the player's voice comes from: one channel at <see cref="VoiceSpeaker.SampleRate"/>.</summary>
public interface IMicrophone : IDisposable
{
    /// <summary>Begins to listen. False when there is nothing to listen with.</summary>
    bool Start();

    void Stop();

    /// <summary>Takes what was heard since the last call, as much as fits.</summary>
    /// <returns>How many samples were written.</returns>
    int Read(Span<short> samples);
}
