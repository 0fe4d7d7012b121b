namespace Quorvane.Engine;

/// <summary>
/// Plays recorded clips as they are, without a place: for the interface and for music. Several may sound at once;
/// <see cref="Volume"/> and <see cref="Stop"/> mean all of them.
/// </summary>
public sealed class ClipPlayer(Audio audio)
{
    readonly List<Sounding> sounding = [];

    /// <summary>From 0 to 1. Changes what sounds already.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Starts a clip beside those that sound.</summary>
    /// <param name="clip">Its name: <c>interface/click</c>.</param>
    /// <param name="loops">Begins again at its end, until it is stopped.</param>
    /// <param name="offset">Seconds that are left out at the beginning.</param>
    /// <param name="length">Seconds after which it stops; 0 means when it is over.</param>
    public void Play(string clip, bool loops = false, float offset = 0, float length = 0)
    {
        Sounding? free = sounding.Find(static s => s.Voice == Audio.NoVoice);
        if (free == null)
            sounding.Add(free = new Sounding(this));
        free.Voice = audio.Play(free, Audio.NoVoice, clip, new ClipStart(loops, offset, length));
    }

    public void Stop()
    {
        foreach (Sounding item in sounding)
        {
            if (item.Voice != Audio.NoVoice)
                audio.Stop(item.Voice);
        }
    }

    /// <summary>Lets all of them fade away.</summary>
    public void FadeOut(float seconds)
    {
        foreach (Sounding item in sounding)
        {
            if (item.Voice != Audio.NoVoice)
                audio.FadeOut(item.Voice, seconds);
        }
    }

    sealed class Sounding(ClipPlayer player) : IVoiceOwner
    {
        public int Voice { get; set; } = Audio.NoVoice;

        VoiceShape IVoiceOwner.Shape => new(player.Volume, 1, null);

        void IVoiceOwner.OnSilent() => Voice = Audio.NoVoice;
    }
}
