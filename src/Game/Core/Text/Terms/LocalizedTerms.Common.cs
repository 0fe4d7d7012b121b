/*
 * Serves general words that belong to no single subject, such as answers to a prompt, switch
 * states and notices. Every getter hands Of the same group name, so only the calling property can
 * tell one term from another; treat the property names as data when renaming.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Common
    {
        public static string Ok => Of(nameof(Common));

        public static string Cancel => Of(nameof(Common));

        /// <summary>
        /// Keys and Lobby each have their own Back, requested under their own group, so the three
        /// are separate terms.
        /// </summary>
        public static string Back => Of(nameof(Common));

        public static string Retry => Of(nameof(Common));

        public static string Save => Of(nameof(Common));

        public static string On => Of(nameof(Common));

        public static string Off => Of(nameof(Common));

        public static string PleaseWait => Of(nameof(Common));

        public static string EmptyList => Of(nameof(Common));

        public static string Notice => Of(nameof(Common));

        public static string Error => Of(nameof(Common));

        public static string NoBrowser => Of(nameof(Common));

        public static string You => Of(nameof(Common));

        public static string Reward => Of(nameof(Common));

        public static string Level => Of(nameof(Common));
    }
}
