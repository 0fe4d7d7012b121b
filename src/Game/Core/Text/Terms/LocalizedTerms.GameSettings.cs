/*
 * Supplies the labels of the general game settings; no getter reads or changes a setting.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GameSettings
    {
        public static string Title => Of(nameof(GameSettings));

        /// <summary>
        /// One of two choices shown under FieldOfView; the caller compares the current setting and
        /// picks this or FieldOfViewIncreased.
        /// </summary>
        public static string FieldOfViewStandard => Of(nameof(GameSettings));

        public static string FieldOfViewIncreased => Of(nameof(GameSettings));

        public static string FieldOfView => Of(nameof(GameSettings));

        public static string SwitchWeapon => Of(nameof(GameSettings));

        public static string CrouchStays => Of(nameof(GameSettings));

        public static string FpsCounter => Of(nameof(GameSettings));
    }
}
