using System.Numerics;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// What one world lets its player hear. Everything works without a device too: it is silent, and sounds end when they
/// would.
/// </summary>
public sealed class Audio
{
    internal const int NoVoice = -1;

    /// <summary>Seconds that may pass from a frame's start until its sounds reach the output. Exact starts are later by them.</summary>
    const double FrameWork = 0.005;

    readonly Voice[] voices = new Voice[SoundOutput.VoiceCount];
    readonly float[] groupVolumes = [1, 1, 1, 1, 1];
    readonly HashSet<string> missing = [];
    readonly Dictionary<string, SoundClip> clips = [];
    ClipPlayer? plain;
    SoundOutput? output;
    double frameStart;
    double outputLead;

    internal Audio(World world)
    {
        World = world;
        world.AddTurn(FrameStage.Input, CompareClocks);
        world.AddTurn(FrameStage.BeforeDraw, _ => Step());
        world.Disposing += () => output?.Dispose();
    }

    /// <summary>Loudness of everything, from 0 to 1.</summary>
    public float MasterVolume
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    } = 1;

    /// <summary>Whose ears the player has. Without it, those of the first camera.</summary>
    public Transform? Listener { get; set; }

    /// <summary>Null in silence.</summary>
    public SoundOutput? Output
    {
        get => output;
        set
        {
            for (int i = 0; i < voices.Length; i++)
                Stop(i);
            output?.Dispose();
            output = value;
            outputLead = double.NegativeInfinity;
        }
    }

    internal World World { get; }

    /// <summary>Finds a clip by its name. Tests put their own here.</summary>
    internal Func<string, SoundClip> LoadClip { get; set; } = SoundClip.Load;

    /// <summary>Where the player hears from.</summary>
    internal Vector3 Ears { get; private set; }

    /// <summary>Opens the system's sound device. Without one the game goes on in silence and says so once.</summary>
    public void OpenDevice()
    {
        try
        {
            Output = SoundOutput.OpenDevice();
            if (Output == null)
                World.Log.LogWarning("There is no sound device; the game is silent");
        }
        catch (Exception e) when (e is InvalidOperationException or DllNotFoundException)
        {
            World.Log.LogWarning(e, "The sound device can't be used; the game is silent");
        }
    }

    public float GetVolume(SoundGroup group) => groupVolumes[(int)group];

    public void SetVolume(SoundGroup group, float volume) => groupVolumes[(int)group] = Math.Clamp(volume, 0, 1);

    /// <summary>Makes a sound event ready. One that no data file defines stays silent; the log names it once.</summary>
    public SoundInstance Create(string path)
    {
        SoundEventData? data = SoundEvents.Find(path);
        if (data == null && missing.Add(path))
            World.Log.LogError("There is no sound event \"{Path}\"; define it in a file under assets/data/sounds", path);
        return new SoundInstance(this, path, data);
    }

    /// <summary>Plays a clip of the interface once, beside others.</summary>
    public void PlayOnce(string clip) => (plain ??= new ClipPlayer(this, SoundGroup.Interface)).Play(clip);

    /// <summary>Gives the owner a voice and starts a clip on it. The voice that it has already begins anew.</summary>
    /// <param name="owner">Who is heard.</param>
    /// <param name="voice">The owner's voice, or <see cref="NoVoice"/>.</param>
    /// <param name="clipName">Its name, as data files write it.</param>
    /// <param name="loops">Begins again at its end, until it is stopped.</param>
    /// <param name="offset">Seconds that are left out at the beginning.</param>
    /// <param name="length">Seconds after which it stops.</param>
    /// <param name="fadeIn">Seconds until it has its full loudness.</param>
    /// <param name="delay">Seconds from the frame's start until it begins, exact to the sample. Null means as soon as possible.</param>
    internal int Play(IVoiceOwner owner, int voice, string clipName, bool loops, float offset, float length, float fadeIn = 0, float? delay = null)
    {
        if (FindClip(clipName) is not { } clip)
            return NoVoice;

        VoiceShape shape = owner.Shape;
        if (voice == NoVoice)
            voice = TakeVoice(shape.Volume);
        if (voice == NoVoice)
            return NoVoice;

        double end = loops ? double.PositiveInfinity : (clip.Seconds - offset) / shape.Pitch;
        voices[voice] = new Voice(owner, shape.Volume, World.Clock.RealSeconds + (delay ?? 0) + Math.Min(end, length), float.IsFinite(length))
        {
            Fade = fadeIn > 0 ? 0 : 1,
            FadeSpeed = SpeedOf(fadeIn),
        };
        if (output != null)
        {
            output.Use();
            Shape(voice, shape);
            output.Play(voice, clip, loops, offset, delay is { } wait ? frameStart + outputLead + FrameWork + wait : 0);
        }

        return voice;
    }

    /// <summary>Lets a voice get quieter until it is silent, and then free.</summary>
    internal void FadeOut(int voice, float seconds)
    {
        if (seconds > 0)
            voices[voice].FadeSpeed = -SpeedOf(seconds);
        else
            Stop(voice);
    }

    /// <summary>Brings a voice back that is fading out.</summary>
    internal void FadeIn(int voice, float seconds) => voices[voice].FadeSpeed = SpeedOf(seconds);

    internal void Stop(int voice)
    {
        if (voices[voice].Owner is not { } owner)
            return;
        output?.Use();
        output?.Stop(voice);
        voices[voice] = default;
        owner.OnSilent();
    }

    /// <summary>
    /// The output's clock moves on only when it mixes the next piece, so it is read too early by up to one piece. The
    /// greatest lead over the world's clock is the true one; it may shrink slowly, as no two clocks run alike.
    /// </summary>
    void CompareClocks(float seconds)
    {
        if (output == null)
            return;
        frameStart = World.Clock.RealSeconds;
        double lead = output.Clock - frameStart;
        const double Drift = 0.001, Stall = 0.2;
        outputLead = lead < outputLead - Stall ? lead : Math.Max(lead, outputLead - seconds * Drift);
    }

    void Step()
    {
        Transform? ears = Listener.Exists() ? Listener : World.Drawing.Cameras is [var first, ..] ? first.Transform : null;
        if (ears != null)
            Ears = ears.Position;
        output?.Use();
        if (ears != null)
            output?.Listen(ears.Position, ears.Forward, ears.Up);

        double now = World.Clock.RealSeconds;
        for (int i = 0; i < voices.Length; i++)
        {
            if (voices[i].Owner is not { } owner)
                continue;
            voices[i].Fade = Math.Clamp(voices[i].Fade + voices[i].FadeSpeed * World.Clock.RealFrameTime, 0, 1);
            bool hasFaded = voices[i] is { Fade: 0, FadeSpeed: < 0 };
            bool hasEnded = hasFaded || (now >= voices[i].End && (output == null || voices[i].IsCut));
            if (hasEnded || output?.IsPlaying(i) == false)
            {
                Stop(i);
                continue;
            }

            VoiceShape shape = owner.Shape;
            voices[i].Volume = shape.Volume;
            if (output != null)
                Shape(i, shape);
        }
    }

    /// <summary>The clip of this name, or null when it can't be read; the log says so once.</summary>
    SoundClip? FindClip(string name)
    {
        if (clips.TryGetValue(name, out SoundClip? clip))
            return clip;
        if (missing.Contains(name))
            return null;
        try
        {
            clip = LoadClip(name);
            clips.Add(name, clip);
        }
        catch (AssetException e)
        {
            missing.Add(name);
            World.Log.LogError("{Message}", e.Message);
        }

        return clip;
    }

    void Shape(int voice, VoiceShape shape)
    {
        float volume = shape.Volume * voices[voice].Fade * groupVolumes[(int)shape.Group] * MasterVolume;
        output!.Shape(voice, volume, shape.Pitch, shape.Position);
    }

    /// <summary>Of a fade that takes so many seconds: how much it changes in one.</summary>
    static float SpeedOf(float seconds) => 1 / Math.Max(seconds, WorldClock.ShortestFrame);

    /// <summary>
    /// A free voice, else that of the quietest sound that is quieter than the new one. Loops go last: a shot is soon over
    /// anyway, but the wind would be gone for the rest of the match.
    /// </summary>
    int TakeVoice(float volume)
    {
        int quietest = NoVoice;
        for (int i = 0; i < voices.Length; i++)
        {
            if (voices[i].Owner == null)
                return i;
            if (voices[i].Volume < volume && (quietest == NoVoice || voices[i].Rank.CompareTo(voices[quietest].Rank) < 0))
                quietest = i;
        }

        if (quietest != NoVoice)
            Stop(quietest);
        return quietest;
    }

    /// <param name="Owner">Who is heard, or null for a free voice.</param>
    /// <param name="Volume">As it was last.</param>
    /// <param name="End">When it ends, in real seconds of the world.</param>
    /// <param name="IsCut">It ends before its clip does.</param>
    record struct Voice(IVoiceOwner? Owner, float Volume, double End, bool IsCut)
    {
        /// <summary>How far it is faded in, from 0 to 1.</summary>
        public float Fade { get; set; }

        /// <summary>The change of <see cref="Fade"/> in a second.</summary>
        public float FadeSpeed { get; set; }

        /// <summary>The lowest gives way first.</summary>
        public readonly (bool Loops, float Volume) Rank => (double.IsInfinity(End), Volume);
    }
}
