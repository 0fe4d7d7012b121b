/*
 * Supplies the texts that settings pages share: levels, buttons, and the questions and errors
 * around saving. Each read calls Of with the group "Settings".
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Settings
    {
        /// <summary>
        /// This and the levels up to VeryHigh are plain strings, with no order to compare.
        /// </summary>
        public static string Disabled => Of(nameof(Settings));

        public static string VeryLow => Of(nameof(Settings));

        public static string Low => Of(nameof(Settings));

        public static string Medium => Of(nameof(Settings));

        public static string High => Of(nameof(Settings));

        public static string VeryHigh => Of(nameof(Settings));

        public static string Apply => Of(nameof(Settings));

        public static string Reset => Of(nameof(Settings));

        public static string Saving => Of(nameof(Settings));

        public static string Discard => Of(nameof(Settings));

        /// <summary>
        /// Pause has a LeaveTitle too, but passes its own group, so the two are separate lookups.
        /// </summary>
        public static string LeaveTitle => Of(nameof(Settings));

        public static string LeaveQuestion => Of(nameof(Settings));

        public static string NotSaved => Of(nameof(Settings));

        public static string NotSavedReason => Of(nameof(Settings));
    }
}
