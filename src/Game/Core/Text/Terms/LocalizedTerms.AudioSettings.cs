/*
 * Gives the texts of the AudioSettings category; the lookup pairs category and term, so Title
 * cannot clash with a Title elsewhere.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class AudioSettings
    {
        public static string Title => Of(nameof(AudioSettings));

        public static string Volume => Of(nameof(AudioSettings));

        public static string MusicVolume => Of(nameof(AudioSettings));

        public static string VoiceVolume => Of(nameof(AudioSettings));

        public static string VoiceChat => Of(nameof(AudioSettings));
    }
}
