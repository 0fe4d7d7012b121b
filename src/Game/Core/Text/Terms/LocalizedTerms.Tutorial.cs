/*
 * Describes the controls to a new player, with a call of Of for the group "Tutorial" at each read.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>What the keys do.</summary>
    public static class Tutorial
    {
        public static string Move => Of(nameof(Tutorial));

        /// <summary>
        /// No key binding is read in this class, so a change of the controls doesn't reach these
        /// texts through it.
        /// </summary>
        public static string RightButton => Of(nameof(Tutorial));

        public static string Aim => Of(nameof(Tutorial));

        public static string Jump => Of(nameof(Tutorial));

        public static string Crouch => Of(nameof(Tutorial));

        public static string Reload => Of(nameof(Tutorial));

        public static string Weapons => Of(nameof(Tutorial));

        public static string Map => Of(nameof(Tutorial));

        public static string Scores => Of(nameof(Tutorial));

        public static string Hide => Of(nameof(Tutorial));
    }
}
