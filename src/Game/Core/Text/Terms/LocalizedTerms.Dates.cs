/*
 * Provides month names and two relative days as text. No getter accepts a date or a month number,
 * so the caller has to do the mapping, for example from month 3 to March.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Dates
    {
        public static string January => Of(nameof(Dates));

        public static string February => Of(nameof(Dates));

        public static string March => Of(nameof(Dates));

        public static string April => Of(nameof(Dates));

        public static string May => Of(nameof(Dates));

        public static string June => Of(nameof(Dates));

        public static string July => Of(nameof(Dates));

        public static string August => Of(nameof(Dates));

        public static string September => Of(nameof(Dates));

        public static string October => Of(nameof(Dates));

        public static string November => Of(nameof(Dates));

        public static string December => Of(nameof(Dates));

        /// <summary>
        /// Nothing here reads a clock; the caller compares the dates and then picks this term,
        /// Yesterday or a month.
        /// </summary>
        public static string Today => Of(nameof(Dates));

        public static string Yesterday => Of(nameof(Dates));
    }
}
