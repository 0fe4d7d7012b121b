using static Quorvane.Zandrove.Settings.SettingsLimits;

namespace Quorvane.Zandrove.Settings.Audio;

public sealed record AudioSettings
{
    /// <summary>Loudness of all sound, from 0 to 1.</summary>
    public float Volume { get; set => field = Within(value, 0, 1); } = 0.7f;

    /// <summary>Loudness of music in menu and matches, from 0 to 1.</summary>
    public float MusicVolume { get; set => field = Within(value, 0, 1); } = 1;

    /// <summary>Team voice chat is on.</summary>
    public bool VoiceChatEnabled { get; set; }

    /// <summary>Loudness of other players' voices, from 0 to 1.</summary>
    public float VoiceVolume { get; set => field = Within(value, 0, 1); } = 1;
}
