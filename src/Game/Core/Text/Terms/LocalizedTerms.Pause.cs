/*
 * Fetches the pause menu's texts by handing Of the group name "Pause" at each read, so a string
 * kept by a caller stays as it was then.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Pause
    {
        public static string Resume => Of(nameof(Pause));

        public static string ChangeTeam => Of(nameof(Pause));

        /// <summary>
        /// Inside this class the plain name Settings means this text, not the sibling class
        /// LocalizedTerms.Settings.
        /// </summary>
        public static string Settings => Of(nameof(Pause));

        public static string Leave => Of(nameof(Pause));

        public static string LeaveTitle => Of(nameof(Pause));

        public static string LeaveText => Of(nameof(Pause));

        public static string LeaveEndText => Of(nameof(Pause));

        public static string GoesOn => Of(nameof(Pause));
    }
}
