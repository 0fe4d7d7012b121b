/*
 * Gives words for general use, such as those of buttons and switches. Each read asks Of again
 * under the group Common, so no text is kept here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Common
    {
        public static string Ok => Of(nameof(Common));

        public static string Cancel => Of(nameof(Common));

        public static string Retry => Of(nameof(Common));

        public static string On => Of(nameof(Common));

        public static string Off => Of(nameof(Common));

        public static string PleaseWait => Of(nameof(Common));

        public static string EmptyList => Of(nameof(Common));

        public static string Error => Of(nameof(Common));
    }
}
