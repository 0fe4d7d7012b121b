/*
 * Supplies the texts of a player's profile: statistics, renaming, pictures and claiming. Each
 * property asks Of under the group "Profile" when it is read, and holds no figures itself.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Profile
    {
        public static string Id => Of(nameof(Profile));

        /// <summary>
        /// Only the label: the ratio is neither computed nor joined to it here.
        /// </summary>
        public static string KillsPerDeath => Of(nameof(Profile));

        public static string Accuracy => Of(nameof(Profile));

        public static string Headshots => Of(nameof(Profile));

        public static string Played => Of(nameof(Profile));

        public static string Hours => Of(nameof(Profile));

        public static string Matches => Of(nameof(Profile));

        public static string Shots => Of(nameof(Profile));

        public static string Hits => Of(nameof(Profile));

        public static string RenameTitle => Of(nameof(Profile));

        public static string PictureTitle => Of(nameof(Profile));

        public static string FromComputer => Of(nameof(Profile));

        /// <summary>
        /// One read gives one string, so whoever also needs PictureUnreadableText has to read it
        /// separately.
        /// </summary>
        public static string PictureUnreadable => Of(nameof(Profile));

        public static string PictureUnreadableText => Of(nameof(Profile));

        public static string ClaimTitle => Of(nameof(Profile));

        public static string ClaimText => Of(nameof(Profile));
    }
}
