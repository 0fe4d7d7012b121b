using System.Runtime.InteropServices;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;

namespace Quorvane.Zandrove.Voice;

/// <summary>
/// A player's voice in the room. It travels as a state: 16-bit samples of one channel, eight thousand a second, lowest byte first. An
/// empty piece says that the player has stopped.
/// </summary>
public sealed class VoiceAvatar : RelayBehavior, IPooledObject, IStateStream
{
    /// <summary>A second of speech.</summary>
    const int MostBytes = VoiceSpeaker.SampleRate * sizeof(short);

    /// <summary>One of them may be lost.</summary>
    const int TimesToTellEnd = 3;

    /// <summary>Whoever wasn't heard for so long has stopped, or the line is broken. Seconds.</summary>
    const double LongestPause = 0.5;

    VoiceSpeaker? speaker;
    double lastPiece;
    int endsToTell;

    public void OnPoolCreate() => Owner.Active = false;

    public void Initialize() => Owner.Active = true;

    public void OnReturnToPool()
    {
        if (NetView.OwnerPlayer is { } player && VoiceManager.Instance is { } voices)
            voices.SetNotSpeaking(player);
        Silence();
        endsToTell = 0;
        Owner.Active = false;
    }

    public override void OnDestroyed() => Silence();

    public bool WriteState(out ReadOnlySpan<byte> state)
    {
        VoiceManager voices = VoiceManager.Instance!;
        state = MemoryMarshal.AsBytes(voices.GetSamples());
        if (state.Length > 0)
            endsToTell = TimesToTellEnd;
        return state.Length > 0 || (!voices.IsRecording && endsToTell-- > 0);
    }

    public void ReadState(ReadOnlySpan<byte> state, double time)
    {
        if (NetView.OwnerPlayer is not { } player || VoiceManager.Instance is not { } voices || voices.IsMuted(player))
            return;
        if (state.Length > MostBytes || state.Length % sizeof(short) != 0)
            return;   // no client of this game sends it
        if (state.Length == 0)
        {
            Finish(player, voices);
            return;
        }

        lastPiece = World.Clock.Time;
        speaker ??= new VoiceSpeaker(World.Audio);
        speaker.Volume = AudioSettingsStore.Instance.Current.VoiceVolume;
        speaker.Write(MemoryMarshal.Cast<byte, short>(state));
        voices.SetSpeaking(player);
    }

    public override void Update(float seconds)
    {
        if (!NetView.IsMine && NetView.OwnerPlayer is { } player && World.Clock.Time - lastPiece > LongestPause && VoiceManager.Instance is { } voices && voices.IsSpeaking(player))
            Finish(player, voices);
    }

    protected internal override void OnArrived(MessageInfo info)
    {
        if (NetView.IsMine)
            NetView.StreamEnabled = true;
    }

    void Finish(RelayPlayer player, VoiceManager voices)
    {
        speaker?.Finish();
        voices.SetNotSpeaking(player);
    }

    void Silence()
    {
        speaker?.Dispose();
        speaker = null;
    }
}
