using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// The loudspeakers, or memory that stands in for them. It owns a fixed number of voices; whoever wants to be heard gets
/// one of them for as long as it sounds.
/// </summary>
public sealed unsafe partial class SoundOutput : IDisposable
{
    /// <summary>As many sounds as are heard at once. Mixing them costs under one percent of a processor core.</summary>
    public const int VoiceCount = 64;

    public const int SampleRate = 48000;

    /// <summary>Some sounds may be louder than they were recorded.</summary>
    const float GreatestGain = 4;

    /// <summary>
    /// Of everything: a round in which few shots fall would be much quieter than other games. The limiter takes the peaks of near shots.
    /// </summary>
    const float Loudness = 1.4f;

    /// <summary>Decibels of dullness that nobody hears.</summary>
    const float LeastChange = 0.25f;

    readonly nint device;
    readonly nint context;
    readonly uint[] sources = new uint[VoiceCount];
    readonly Dictionary<SoundClip, (uint Buffer, GCHandle Samples)> buffers = [];
    readonly delegate* unmanaged<uint, long, void> playAtTime;
    readonly delegate* unmanaged<uint, int, void*, int, int, void> fillInPlace;
    readonly delegate* unmanaged<uint, int, float, void> setFilter;
    readonly float[] dullness = new float[VoiceCount];
    readonly uint filter;
    bool isClosed;

    SoundOutput(nint device, ReadOnlySpan<int> attributes)
    {
        this.device = device;
        fixed (int* first = attributes)
            context = Al.CreateContext(device, first);
        if (context == 0)
        {
            Al.CloseDevice(device);
            throw new IOException("The sound device refused to play.");
        }

        Use();
        playAtTime = (delegate* unmanaged<uint, long, void>)Al.FindCall("alSourcePlayAtTimeSOFT");
        fillInPlace = (delegate* unmanaged<uint, int, void*, int, int, void>)Al.FindCall("alBufferDataStatic");
        setFilter = (delegate* unmanaged<uint, int, float, void>)Al.FindCall("alFilterf");
        if (playAtTime == null || fillInPlace == null || setFilter == null)
            throw new InvalidOperationException("The sound library is too old. Use the one that comes with the game.");
        Al.Disable(Al.StopsWithDevice);   // the wind goes on when the headphones are plugged in again
        filter = MakeFilter();
        Al.SetListener(Al.Gain, Loudness);
        fixed (uint* first = sources)
            Al.MakeSources(VoiceCount, first);
        foreach (uint source in sources)
        {
            // The game works out loudness by distance itself, so that it is the same with and without a device.
            Al.Set(source, Al.RolloffFactor, 0f);
            Al.Set(source, Al.MaxGain, GreatestGain);
        }
    }

    /// <summary>The system's default device, or null when there is none.</summary>
    /// <exception cref="IOException">It doesn't play now: another program may have it for itself.</exception>
    public static SoundOutput? OpenDevice()
    {
        Al.SilenceSystemMessages();
        int choice = Volatile.Read(ref choices);
        nint device = Al.OpenDevice(null);
        if (device == 0)
            return null;
        HearOfDevices();
        var output = new SoundOutput(device, DeviceAttributes) { knownChoices = choice };
        output.FilterForHeadphones();
        return output;
    }

    /// <summary>Plays into memory, faster than real time, where <see cref="Render"/> takes it out.</summary>
    public static SoundOutput OpenMemory() => new(
        Al.OpenLoopback(null),
        [Al.Frequency, SampleRate, Al.FormatChannels, Al.StereoChannels, Al.FormatType, Al.ShortType, Al.Limiter, 1, Al.HeadphoneFilter, 0, 0]);

    /// <summary>The next samples of an output in memory: left and right in turn.</summary>
    public short[] Render(float seconds)
    {
        int frames = (int)(seconds * SampleRate);
        var samples = new short[frames * 2];
        fixed (short* first = samples)
            Al.RenderSamples(device, first, frames);
        return samples;
    }

    public void Dispose()
    {
        if (isClosed)
            return;
        isClosed = true;
        Use();
        fixed (uint* first = sources)
            Al.DeleteSources(VoiceCount, first);
        foreach (var (buffer, samples) in buffers.Values)
        {
            Al.DeleteBuffers(1, &buffer);
            samples.Free();
        }

        fixed (uint* last = &filter)
            ((delegate* unmanaged<int, uint*, void>)Al.FindCall("alDeleteFilters"))(1, last);
        Al.SetThreadContext(0);
        Al.DestroyContext(context);
        Al.CloseDevice(device);
    }

    /// <summary>Makes this output the one that the thread's next calls mean.</summary>
    internal void Use() => Al.SetThreadContext(context);

    /// <summary>Seconds that were played since the output was opened. It moves on piece by piece, as the samples are mixed.</summary>
    internal double Clock
    {
        get
        {
            long nanoseconds;
            Al.GetDeviceTime(device, Al.DeviceClock, 1, &nanoseconds);
            return nanoseconds * 1e-9;
        }
    }

    /// <param name="voice">Which of the voices.</param>
    /// <param name="clip">What it plays.</param>
    /// <param name="loops">Again and again.</param>
    /// <param name="offsetSeconds">Left out at the beginning.</param>
    /// <param name="start">When it begins, to the sample, on <see cref="Clock"/>. What is past means now.</param>
    internal void Play(int voice, SoundClip clip, bool loops, float offsetSeconds, double start)
    {
        uint source = sources[voice];
        Al.Stop(source);
        Al.Set(source, Al.Buffer, (int)BufferOf(clip));
        Al.Set(source, Al.Looping, loops ? 1 : 0);
        if (offsetSeconds > 0)
            Al.Set(source, Al.SecondsOffset, offsetSeconds);
        if (start > 0)
            playAtTime(source, (long)(start * 1e9));
        else
            Al.Play(source);
    }

    internal void Stop(int voice)
    {
        Al.Stop(sources[voice]);
        Al.Set(sources[voice], Al.Buffer, 0);
    }

    /// <summary>For a clip that no voice plays any more.</summary>
    internal void Forget(SoundClip clip)
    {
        if (!buffers.Remove(clip, out var known))
            return;
        Al.DeleteBuffers(1, &known.Buffer);
        known.Samples.Free();
    }

    internal bool IsPlaying(int voice)
    {
        int state;
        Al.Get(sources[voice], Al.SourceState, &state);
        return state == Al.Playing;
    }

    /// <summary>Without a position the sound comes from nowhere, as loud in both ears.</summary>
    /// <param name="voice">Which of the voices.</param>
    /// <param name="gain">From 0 to 1, or a little more.</param>
    /// <param name="dull">Decibels that are missing at 5 kHz.</param>
    /// <param name="pitch">1 for the recorded one.</param>
    /// <param name="position">In the world.</param>
    internal void Shape(int voice, float gain, float dull, float pitch, Vector3? position)
    {
        uint source = sources[voice];
        if (MathF.Abs(dull - dullness[voice]) > LeastChange || (dull == 0 && dullness[voice] != 0))
            Dull(voice, dull);
        Al.Set(source, Al.DirectChannels, position == null ? Al.RemixUnmatched : 0);
        Al.Set(source, Al.Gain, gain);
        Al.Set(source, Al.Pitch, pitch);
        Al.Set(source, Al.SourceRelative, position == null ? 1 : 0);
        Vector3 place = position ?? Vector3.Zero;
        Al.Set(source, Al.Position, place.X, place.Y, -place.Z);
    }

    /// <summary>The source keeps what the filter is set to at that moment, so all can share one.</summary>
    void Dull(int voice, float decibels)
    {
        dullness[voice] = decibels;

        // The library counts the loss far above 5 kHz; there it is half of it.
        setFilter(filter, Al.LowPassHighs, MathF.Pow(10, -2 * decibels / 20));
        Al.Set(sources[voice], Al.DirectFilter, decibels == 0 ? 0 : (int)filter);
    }

    uint MakeFilter()
    {
        uint made;
        ((delegate* unmanaged<int, uint*, void>)Al.FindCall("alGenFilters"))(1, &made);
        ((delegate* unmanaged<uint, int, int, void>)Al.FindCall("alFilteri"))(made, Al.FilterType, Al.LowPass);
        return made;
    }

    /// <summary>
    /// Two channels may be headphones: each ear then hears as it would in the world, later, quieter and duller on the far side. On
    /// loudspeakers this does no harm. More channels are loudspeakers all round, which need no filter.
    /// </summary>
    void FilterForHeadphones()
    {
        int mode;
        Al.GetDeviceNumber(device, Al.OutputMode, 1, &mode);
        if (mode is not (Al.PlainStereo or Al.StereoChannels) || Al.FindDeviceCall(device, "alcResetDeviceSOFT") is not (not 0 and var reset))
            return;
        int* attributes = stackalloc int[] { Al.Frequency, SampleRate, Al.Limiter, 1, Al.HeadphoneFilter, 1, 0 };
        ((delegate* unmanaged<nint, int*, byte>)reset)(device, attributes);
    }

    /// <summary>Where the ears are. The library's world is right-handed, so every z changes its sign.</summary>
    internal void Listen(Vector3 position, Vector3 forward, Vector3 up)
    {
        Al.SetListener(Al.Position, position.X, position.Y, -position.Z);
        float* directions = stackalloc float[] { forward.X, forward.Y, -forward.Z, up.X, up.Y, -up.Z };
        Al.SetListener(Al.Orientation, directions);
    }

    /// <summary>The library plays out of the clip's own memory, so that no sound is there twice.</summary>
    uint BufferOf(SoundClip clip)
    {
        if (buffers.TryGetValue(clip, out var known))
            return known.Buffer;
        uint buffer;
        Al.MakeBuffers(1, &buffer);
        var samples = GCHandle.Alloc(clip.Samples, GCHandleType.Pinned);
        fillInPlace(buffer, clip.Channels == 1 ? Al.Mono16 : Al.Stereo16, (void*)samples.AddrOfPinnedObject(), clip.Samples.Length * sizeof(short), clip.SampleRate);
        buffers.Add(clip, (buffer, samples));
        return buffer;
    }
}
