using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>The clips that one world has at hand. They are read beside the game, those that somebody waits for first.</summary>
sealed class ClipShelf(World world)
{
    readonly Dictionary<string, SoundClip> clips = [];
    readonly Dictionary<string, Task<SoundClip>> awaited = [];
    readonly HashSet<string> unreadable = [];
    readonly HashSet<string> wanted = [];
    Task<List<(string Name, SoundClip Clip)>>? preparing;

    /// <summary>Finds a clip by its name, on any thread. Tests put their own here.</summary>
    public Func<string, SoundClip> Load { get; set; } = SoundClip.Load;

    /// <summary>Looks for a clip that shall sound now.</summary>
    /// <param name="name">Its name, as data files write it.</param>
    /// <param name="clip">Null while it is still being read.</param>
    /// <returns>False when it can't be read; the log tells it once.</returns>
    public bool Find(string name, out SoundClip? clip)
    {
        if (clips.TryGetValue(name, out clip))
            return true;
        if (unreadable.Contains(name))
            return false;

        if (!awaited.TryGetValue(name, out Task<SoundClip>? reading))
            awaited.Add(name, reading = BeginToRead(name));

        if (!reading.IsCompleted)
            return true;

        awaited.Remove(name);
        if (reading.IsCompletedSuccessfully)
        {
            clips[name] = clip = reading.Result;
            return true;
        }

        unreadable.Add(name);
        world.Log.LogError("{Message}", reading.Exception!.InnerException!.Message);
        return false;
    }

    /// <summary>The next who wants to hear the clip waits until it is read again.</summary>
    public void Forget(string name)
    {
        clips.Remove(name);
        SoundClip.Forget(name);
    }

    /// <summary>These will be needed soon.</summary>
    public void Prepare(IEnumerable<string> names) => wanted.UnionWith(names);

    /// <summary>Puts on the shelf what was read meanwhile, and has the next ones read.</summary>
    public void Step()
    {
        if (preparing is { IsCompleted: true })
        {
            foreach (var (name, clip) in preparing.Result)
                clips.TryAdd(name, clip);
            preparing = null;
        }

        if (preparing == null && wanted.Count > 0)
            ReadWanted();
    }

    /// <summary>On its own, like the next one, since the captured values would cost memory for each sound that starts.</summary>
    Task<SoundClip> BeginToRead(string name)
    {
        Func<string, SoundClip> load = Load;
        return world.Background.Run(() => load(name));
    }

    void ReadWanted()
    {
        string[] next = [.. wanted.Where(name => !clips.ContainsKey(name))];
        wanted.Clear();
        Func<string, SoundClip> load = Load;
        preparing = world.Background.Run(() => Read(next, load));
    }

    static List<(string Name, SoundClip Clip)> Read(string[] names, Func<string, SoundClip> load)
    {
        var read = new List<(string, SoundClip)>(names.Length);
        foreach (string name in names)
        {
            try
            {
                read.Add((name, load(name)));
            }
            catch (AssetException)
            {
                // Whoever wants to hear it is told.
            }
        }

        return read;
    }
}
