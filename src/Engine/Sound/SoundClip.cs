using System.Collections.Concurrent;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>A recorded sound in memory. With two channels, left and right samples come in turn.</summary>
public sealed class SoundClip(short[] samples, int channels, int sampleRate)
{
    /// <summary>Where the clips are, and how their files end. Data files name them without either.</summary>
    const string Folder = "sounds/";
    const string Ending = ".ogg";

    /// <summary>A name is looked up whenever its clip starts; joining the path each time would feed the collector.</summary>
    [SharedByWorlds("A name's path never changes.")]
    static readonly ConcurrentDictionary<string, string> Paths = new();

    public short[] Samples => samples;

    public int Channels => channels;

    public int SampleRate => sampleRate;

    public float Seconds => samples.Length / (float)(channels * sampleRate);

    /// <summary>A clip of the assets by its name: <c>steps/wood_1</c>.</summary>
    public static SoundClip Load(string name) => Assets.Load<SoundClip>(Paths.GetOrAdd(name, PathOf));

    /// <summary>See <see cref="Assets.Forget"/>.</summary>
    internal static void Forget(string name) => Assets.Forget<SoundClip>(PathOf(name));

    /// <summary>The path of a clip's file in the assets.</summary>
    public static string PathOf(string name) => $"{Folder}{name}{Ending}";

    internal static unsafe SoundClip Read(string path)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);   // it would report every clip
        byte[] file = File.ReadAllBytes(AssetFolder.PathOf(path));
        Wave wave = Raylib.LoadWaveFromMemory(System.IO.Path.GetExtension(path), file);
        if (wave.Data == null || wave.Channels is not (1 or 2) || wave.SampleCount == 0)
        {
            Raylib.UnloadWave(wave);
            throw new AssetException($"assets/{path} is no sound that can be read; make it again with content/build.");
        }

        Raylib.WaveFormat(ref wave, (int)wave.SampleRate, 16, (int)wave.Channels);
        short[] samples = new ReadOnlySpan<short>(wave.Data, (int)(wave.SampleCount * wave.Channels)).ToArray();
        var clip = new SoundClip(samples, (int)wave.Channels, (int)wave.SampleRate);
        Raylib.UnloadWave(wave);
        return clip;
    }
}
