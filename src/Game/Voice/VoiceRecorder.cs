using Quorvane.Engine;

namespace Quorvane.Zandrove.Voice;

/// <summary>What the player says, while they hold the talk button.</summary>
public sealed class VoiceRecorder : Component
{
    /// <summary>So much has piled up only if the game stood still: older words are dropped, or all that follow would be late.</summary>
    const int MostSamples = VoiceSpeaker.SampleRate / 5;

    /// <summary>Of one update.</summary>
    const int UsualSamples = VoiceSpeaker.SampleRate / 15;

    readonly short[] samples = new short[VoiceSpeaker.SampleRate];

    /// <summary>The last words before the talk button was let go, which the next update still has to tell.</summary>
    int rest;

    public bool IsRecording { get; private set; }

    /// <returns>False when there is nothing to talk into.</returns>
    public bool StartSpeaking()
    {
        if (!IsRecording)
            IsRecording = World.Audio.Microphone?.Start() == true;
        return IsRecording;
    }

    public void StopSpeaking()
    {
        if (!IsRecording)
            return;
        IsRecording = false;
        rest = World.Audio.Microphone!.Read(samples);
        World.Audio.Microphone.Stop();
    }

    /// <summary>Nobody may hear the last words any more.</summary>
    public void ForgetRest() => rest = 0;

    /// <summary>What was said since the last call. Valid until the next one.</summary>
    public ReadOnlySpan<short> GetSamples()
    {
        int count = IsRecording ? World.Audio.Microphone!.Read(samples) : rest;
        rest = 0;
        return count < MostSamples ? samples.AsSpan(0, count) : samples.AsSpan(count - UsualSamples, UsualSamples);
    }

    public override void OnDestroyed() => StopSpeaking();
}
