using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// One thing that can sound: made once, started as often as needed. It takes a voice only while it is heard. Starting it
/// again begins anew.
/// </summary>
public sealed class SoundInstance : IVoiceOwner
{
    readonly Audio audio;
    readonly SoundEventData? data;
    readonly string[] names;
    readonly float[] values;
    int voice = Audio.NoVoice;
    int lastClip = -1;
    float startVolume = 1;
    float startPitch = 1;

    internal SoundInstance(Audio audio, string path, SoundEventData? data)
    {
        this.audio = audio;
        this.data = data;
        Path = path;
        names = data == null ? [] : [.. data.VolumeBy.Keys.Union(data.PitchBy.Keys).Union(data.VariantParameter is { } p ? [p] : [])];
        values = new float[names.Length];
    }

    public string Path { get; }

    /// <summary>Where it sounds, or null for a sound that comes from nowhere. It may change while it is heard.</summary>
    public Vector3? Position { get; set; }

    /// <summary>Multiplies the volume that the event's data give.</summary>
    public float Volume { get; set; } = 1;

    public bool IsPlaying => voice != Audio.NoVoice;

    /// <summary>Sets a parameter by its name, also while the sound is heard. One that the event doesn't use changes nothing.</summary>
    public void Set(string parameter, float value)
    {
        int index = Array.IndexOf(names, parameter);
        if (index >= 0)
            values[index] = value;
    }

    public void Start()
    {
        if (data == null)
            return;
        string[] clips = ChooseVariant();
        if (clips.Length == 0)
            return;
        int chosen = clips.Length == 1 ? 0 : audio.World.Random.Range(0, lastClip < 0 ? clips.Length : clips.Length - 1);
        if (clips.Length > 1 && lastClip >= 0 && chosen >= lastClip)
            chosen++;
        lastClip = Math.Min(chosen, clips.Length - 1);

        startVolume = 1 + audio.World.Random.Range(-data.VolumeSpread, data.VolumeSpread);
        startPitch = 1 + audio.World.Random.Range(-data.PitchSpread, data.PitchSpread);
        voice = audio.Play(this, voice, clips[lastClip], data.Loops, 0, float.PositiveInfinity);
    }

    /// <summary>Silences it at once.</summary>
    public void Stop()
    {
        if (voice != Audio.NoVoice)
            audio.Stop(voice);
    }

    /// <summary>Nobody will use it any more. What sounds now ends by itself; what would repeat for ever stops.</summary>
    public void Release()
    {
        if (data?.Loops == true)
            Stop();
    }

    void IVoiceOwner.OnSilent() => voice = Audio.NoVoice;

    VoiceShape IVoiceOwner.Shape
    {
        get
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

            if (Position is { } place)
                volume *= Audibility(Vector3.Distance(place, audio.Ears), data.Near, data.Far);
            return new VoiceShape(volume, pitch, Position, data.Group);
        }
    }

    /// <summary>Full up to the near distance, then halved with each doubling, and faded out towards the far one.</summary>
    internal static float Audibility(float distance, float near, float far)
    {
        if (distance >= far)
            return 0;
        float fade = 1 - Math.Clamp((distance - near) / (far - near), 0, 1);
        return near / Math.Max(near, distance) * Math.Min(1, fade * 2);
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
}
