namespace Quorvane.Engine;

/// <summary>Speaks a recorded clip again and again, at the speed of a clock: for tests and simulated players.</summary>
public sealed class ClipMicrophone(SoundClip clip, TimeProvider time) : IMicrophone
{
    long started;
    long spoken;
    bool isOn;

    public bool Start()
    {
        isOn = true;
        started = time.GetTimestamp();
        spoken = 0;
        return true;
    }

    public void Stop() => isOn = false;

    public int Read(Span<short> samples)
    {
        if (!isOn)
            return 0;
        long due = (long)(time.GetElapsedTime(started).TotalSeconds * VoiceSpeaker.SampleRate) - spoken;
        int count = (int)Math.Min(due, samples.Length);
        int frames = clip.Samples.Length / clip.Channels;
        for (int i = 0; i < count; i++)
            samples[i] = clip.Samples[(spoken++ * clip.SampleRate / VoiceSpeaker.SampleRate) % frames * clip.Channels];
        return count;
    }

    public void Dispose() => Stop();
}
