/*
 * Gives collection names as text, each fetched by calling Of with the group's name; nothing is
 * stored here, so a second read asks again.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>Named as the catalogue calls them.</summary>
    public static class Collections
    {
        public static string Assistance => Of(nameof(Collections));

        public static string Origin => Of(nameof(Collections));

        public static string Veteran2018 => Of(nameof(Collections));

        public static string Furious => Of(nameof(Collections));

        public static string Musical => Of(nameof(Collections));
    }
}
