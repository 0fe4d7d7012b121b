using System.Numerics;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// What one world lets its player hear. Everything works without a device too: it is silent, and sounds end when they
/// would.
/// </summary>
public sealed partial class Audio
{
    internal const int NoVoice = -1;

    /// <summary>Seconds. The wind of a level takes 10 MB, and is heard again only when the player comes back to it.</summary>
    const float LongLoop = 30;

    /// <summary>Seconds that may pass from a frame's start until its sounds reach the output. Exact starts are later by them.</summary>
    const double FrameWork = 0.005;

    readonly Voice[] voices = new Voice[SoundOutput.VoiceCount];
    readonly HashSet<string> missing = [];
    readonly HashSet<string> prepared = [];
    ClipPlayer? plain;
    SoundOutput? output;
    double frameStart;
    double outputLead;

    internal Audio(World world)
    {
        World = world;
        Clips = new ClipShelf(world);
        world.AddTurn(FrameStage.Input, CompareClocks);
        world.AddTurn(FrameStage.BeforeDraw, _ => Step());
        world.Disposing += () =>
        {
            output?.Dispose();
            Microphone?.Dispose();
        };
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

    /// <summary>What the player talks into. Null in a world in which nobody sits.</summary>
    public IMicrophone? Microphone { get; set; }

    internal World World { get; }

    internal ClipShelf Clips { get; }

    /// <summary>Where the player hears from.</summary>
    public Vector3 Ears { get; private set; }

    /// <summary>
    /// Makes a sound event ready: its clips are read beside the game, so that its first start need not wait. One that no data
    /// file defines stays silent; the log names it once.
    /// </summary>
    public SoundInstance Create(string path)
    {
        Prepare(path);
        return new SoundInstance(this, path, SoundEvents.Find(path));
    }

    /// <summary>The same for an event that is needed later, if at all.</summary>
    public void Prepare(string path)
    {
        SoundEventData? data = SoundEvents.Find(path);
        if (data == null && missing.Add(path))
            World.Log.LogError("There is no sound event \"{Path}\"; define it in a file under assets/data/sounds", path);
        if (data != null && output != null && prepared.Add(path))
            Clips.Prepare(data.AllClips);
    }

    /// <summary>Plays a clip of the interface once, beside others.</summary>
    public void PlayOnce(string clip) => (plain ??= new ClipPlayer(this)).Play(clip);

    /// <summary>
    /// Gives the owner a voice and starts a clip on it. The voice that it has already begins anew. A clip that nobody has heard
    /// yet may have to be read first, and begins some frames later.
    /// </summary>
    internal int Play(IVoiceOwner owner, int voice, string clipName, in ClipStart start)
    {
        if (!World.Options.IsWatched || !Clips.Find(clipName, out SoundClip? clip))
            return NoVoice;

        VoiceShape shape = owner.Shape;
        if (voice == NoVoice)
            voice = TakeVoice(shape.Volume);
        if (voice == NoVoice)
            return NoVoice;

        voices[voice] = new Voice(owner, clipName, start)
        {
            Volume = shape.Volume,
            End = double.PositiveInfinity,
            Fade = start.FadeIn > 0 ? 0 : 1,
            FadeSpeed = SpeedOf(start.FadeIn),
        };
        if (clip != null)
            Begin(voice, clip, shape);
        else
            output?.Stop(voice);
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
        Voice last = voices[voice];
        voices[voice] = default;
        owner.OnSilent();
        if (last is { Start.Loops: true, IsAwaited: false })
            ForgetLong(last.Clip);
    }

    void ForgetLong(string name)
    {
        if (!Clips.Find(name, out SoundClip? clip) || clip is not { Seconds: > LongLoop })
            return;
        foreach (ref readonly Voice voice in voices.AsSpan())
        {
            if (voice.Clip == name)
                return;
        }

        output?.Forget(clip);
        Clips.Forget(name);
    }

    void Begin(int voice, SoundClip clip, in VoiceShape shape)
    {
        ClipStart start = voices[voice].Start;
        if (start.Offset >= clip.Seconds)
        {
            Stop(voice);   // it would be over by now
            return;
        }

        float delay = start.Delay ?? 0;
        double length = start.Loops ? double.PositiveInfinity : (clip.Seconds - start.Offset) / shape.Pitch;
        voices[voice].End = World.Clock.RealSeconds + delay + (start.Length > 0 ? Math.Min(length, start.Length) : length);
        voices[voice].IsAwaited = false;
        voices[voice].Hidden = LooksHidden(ref voices[voice], shape) ? 1 : 0;
        if (output == null)
            return;
        output.Use();
        Shape(voice, shape);
        output.Play(voice, clip, start.Loops, start.Offset, start.Delay == null ? 0 : frameStart + outputLead + FrameWork + delay);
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
        Clips.Step();
        FollowDevice();
        Transform? ears = Listener.Exists() ? Listener : World.Drawing.Cameras is [var first, ..] ? first.Transform : null;
        if (ears != null)
            Ears = ears.Position;
        output?.Use();
        if (ears != null)
            output?.Listen(ears.Position, ears.Forward, ears.Up);

        for (int i = 0; i < voices.Length; i++)
        {
            if (voices[i].Owner != null)
                Step(i);
        }
    }

    void Step(int i)
    {
        ref Voice voice = ref voices[i];
        VoiceShape shape = voice.Owner!.Shape;
        voice.Volume = shape.Volume;
        if (voice.IsAwaited)
        {
            if (!Clips.Find(voice.Clip, out SoundClip? clip))
                Stop(i);
            else if (clip != null)
                Begin(i, clip, shape);
            return;
        }

        voice.Fade = Math.Clamp(voice.Fade + voice.FadeSpeed * World.Clock.RealFrameTime, 0, 1);
        bool hasFaded = voice is { Fade: 0, FadeSpeed: < 0 };
        bool isOver = World.Clock.RealSeconds >= voice.End && (output == null || isDeviceGone || voice.Start.Length > 0);
        if (hasFaded || isOver || output?.IsPlaying(i) == false)
            Stop(i);
        else if (output != null)
        {
            FollowWalls(ref voice, shape);
            Shape(i, shape);
        }
    }

    void Shape(int voice, VoiceShape shape)
    {
        float volume = shape.Volume * voices[voice].Fade * MasterVolume;
        float hidden = voices[voice].Hidden, dull = shape.Dull;
        if (hidden > 0 && shape.Wall is { } wall)
        {
            volume *= MathF.Pow(10, -hidden * wall.Volume / 20);
            dull += hidden * Math.Max(0, wall.Highs - wall.Volume);
        }

        output!.Shape(voice, volume, dull, shape.Pitch, shape.Position);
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
    /// <param name="Clip">The clip's name.</param>
    /// <param name="Start">How it was started.</param>
    record struct Voice(IVoiceOwner? Owner, string Clip, ClipStart Start)
    {
        /// <summary>The clip is still being read.</summary>
        public bool IsAwaited { get; set; } = true;

        /// <summary>As it was last.</summary>
        public float Volume { get; set; }

        /// <summary>When it ends, in real seconds of the world.</summary>
        public double End { get; set; }

        /// <summary>How far it is faded in, from 0 to 1.</summary>
        public float Fade { get; set; }

        /// <summary>The change of <see cref="Fade"/> in a second.</summary>
        public float FadeSpeed { get; set; }

        /// <summary>How much of a wall is between it and the ears, from 0 to 1.</summary>
        public float Hidden { get; set; }

        /// <summary>What the last look found.</summary>
        public bool IsHidden { get; set; }

        /// <summary>When somebody looks again whether a wall is between, in real seconds of the world.</summary>
        public double NextLook { get; set; }

        /// <summary>The lowest gives way first.</summary>
        public readonly (bool Loops, float Volume) Rank => (Start.Loops, Volume);
    }
}
