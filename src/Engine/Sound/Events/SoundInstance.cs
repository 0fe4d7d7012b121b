using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// One thing that can sound: made once, started as often as needed. It takes a voice only while it is heard. Starting it
/// again begins anew.
/// </summary>
public sealed class SoundInstance
{
    readonly Audio audio;
    readonly SoundEventData? data;
    readonly string[] names;
    readonly float[] values;
    readonly Sounding body;
    readonly Sounding? ending;

    internal SoundInstance(Audio audio, string path, SoundEventData? data)
    {
        this.audio = audio;
        this.data = data;
        Path = path;
        names = data == null ? [] : [.. data.VolumeBy.Keys.Union(data.PitchBy.Keys).Union(data.VariantParameter is { } p ? [p] : [])];
        values = new float[names.Length];
        body = new Sounding(this);
        if (data?.Ending.Length > 0)
            ending = new Sounding(this);
    }

    public string Path { get; }

    /// <summary>Where it sounds, or null for a sound that comes from nowhere. It may change while it is heard.</summary>
    public Vector3? Position { get; set; }

    /// <summary>Multiplies the volume that the event's data give.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>It is heard, be it only its ending.</summary>
    public bool IsPlaying => body.IsHeard || ending?.IsHeard == true;

    /// <summary>It was ended and is still heard.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>Sets a parameter by its name, also while the sound is heard. One that the event doesn't use changes nothing.</summary>
    public void Set(string parameter, float value)
    {
        int index = Array.IndexOf(names, parameter);
        if (index >= 0)
            values[index] = value;
    }

    /// <summary>Begins. A loop that is just fading out comes back instead, from where it is.</summary>
    public void Start() => Start(null);

    /// <summary>Begins at a place, or comes from nowhere.</summary>
    public void StartAt(Vector3? place)
    {
        Position = place;
        Start();
    }

    /// <summary>
    /// Begins so many seconds after the start of this frame, exact to the sample: for sounds that follow each other in a
    /// rhythm, which frames would make uneven.
    /// </summary>
    public void StartIn(float seconds) => Start(seconds);

    /// <summary>Lets it go: it fades out, and its ending is heard, if it has one. What is silent stays silent.</summary>
    public void End()
    {
        if (!body.IsHeard || IsEnding)
            return;
        IsEnding = true;
        ending?.Play(data!.Ending, default);
        audio.FadeOut(body.Voice, data!.FadeOut);
    }

    /// <summary>Silences it at once.</summary>
    public void Stop()
    {
        body.Stop();
        ending?.Stop();
    }

    /// <summary>Nobody will use it any more. What sounds now ends by itself; what would repeat for ever is ended.</summary>
    public void Release()
    {
        if (data?.Loops == true)
            End();
    }

    /// <summary>Full up to the near distance, then halved with each doubling, and faded out towards the far one.</summary>
    internal static float Audibility(float distance, float near, float far)
    {
        if (distance >= far)
            return 0;
        float fade = 1 - Math.Clamp((distance - near) / (far - near), 0, 1);
        return near / Math.Max(near, distance) * Math.Min(1, fade * 2);
    }

    void Start(float? delay)
    {
        if (data == null)
            return;
        bool comesBack = data.Loops && IsEnding && body.IsHeard;
        IsEnding = false;
        if (comesBack)
            audio.FadeIn(body.Voice, data.FadeIn);
        else
            body.Play(ChooseVariant(), new ClipStart(data.Loops, FadeIn: data.FadeIn, Delay: delay));
    }

    string[] ChooseVariant()
    {
        if (data!.VariantParameter is not { } parameter)
            return data.Clips;
        float value = values[Array.IndexOf(names, parameter)];
        string[] clips = data.Clips;
        foreach (SoundVariant variant in data.Variants)
        {
            if (variant.From <= value)
                clips = variant.Clips;
        }

        return clips;
    }

    VoiceShape Shape(float startVolume, float startPitch)
    {
        float volume = data!.Volume * startVolume * Volume;
        float pitch = data.Pitch * startPitch;
        for (int i = 0; i < names.Length; i++)
        {
            if (data.VolumeBy.TryGetValue(names[i], out Curve? volumes))
                volume *= volumes.Evaluate(values[i]);
            if (data.PitchBy.TryGetValue(names[i], out Curve? pitches))
                pitch *= pitches.Evaluate(values[i]);
        }

        if (Position is not { } place)
            return new VoiceShape(volume, pitch, null);
        float distance = Vector3.Distance(place, audio.Ears);
        volume *= Audibility(distance, data.Near, data.Far);
        return new VoiceShape(volume, pitch, place)
        {
            Wall = data.Wall,
            Dull = Math.Min(distance * data.DullPerMetre, SoundEventData.MostDull),
        };
    }

    /// <summary>The body of the sound, or its ending: each has a voice of its own while it is heard.</summary>
    sealed class Sounding(SoundInstance sound) : IVoiceOwner
    {
        int lastClip = -1;
        float startVolume = 1;
        float startPitch = 1;

        public int Voice { get; private set; } = Audio.NoVoice;

        public bool IsHeard => Voice != Audio.NoVoice;

        VoiceShape IVoiceOwner.Shape => sound.Shape(startVolume, startPitch);

        void IVoiceOwner.OnSilent()
        {
            Voice = Audio.NoVoice;
            sound.IsEnding = sound.IsEnding && sound.IsPlaying;
        }

        public void Play(string[] clips, in ClipStart start)
        {
            if (clips.Length == 0)
                return;
            Audio audio = sound.audio;
            SoundEventData data = sound.data!;
            int chosen = clips.Length == 1 ? 0 : audio.World.Random.Range(0, lastClip < 0 ? clips.Length : clips.Length - 1);
            if (clips.Length > 1 && lastClip >= 0 && chosen >= lastClip)
                chosen++;
            lastClip = Math.Min(chosen, clips.Length - 1);

            startVolume = 1 + audio.World.Random.Range(-data.VolumeSpread, data.VolumeSpread);
            startPitch = 1 + audio.World.Random.Range(-data.PitchSpread, data.PitchSpread);
            Voice = audio.Play(this, Voice, clips[lastClip], start);
        }

        public void Stop()
        {
            if (IsHeard)
                sound.audio.Stop(Voice);
        }
    }
}
