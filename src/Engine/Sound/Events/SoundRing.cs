namespace Quorvane.Engine;

/// <summary>
/// One event that may be heard some times at once. Each time is made when it is first needed: a match has two hundred guns, and most of them
/// are never fired.
/// </summary>
public sealed class SoundRing
{
    readonly Audio audio;
    readonly string path;
    readonly SoundInstance?[] instances;
    int last;

    /// <param name="count">The next one after so many begins anew what is the oldest then.</param>
    public SoundRing(Audio audio, string path, int count)
    {
        audio.Prepare(path);
        this.audio = audio;
        this.path = path;
        instances = new SoundInstance?[audio.World.Options.IsWatched ? count : 1];   // where nobody listens, nothing is heard at once
    }

    /// <summary>What was started last, or null.</summary>
    public SoundInstance? Last => instances[last];

    public SoundInstance Next()
    {
        last = (last + 1) % instances.Length;
        return instances[last] ??= audio.Create(path);
    }

    public void Release()
    {
        foreach (SoundInstance? instance in instances)
            instance?.Release();
    }
}
