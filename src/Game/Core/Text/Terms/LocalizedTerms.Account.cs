/*
 * Gives the texts of the Account category in the current language. Each property passes only its
 * category; the compiler fills in the property's own name as the term, so GuestTitle looks up
 * ("Account", "GuestTitle") through Localization.Find.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>
    /// Class and property names are the keys of the term tables, so renaming either means renaming
    /// the entry in every language. TermCheck collects the public static properties by reflection
    /// and reports those without an English text, as well as table entries without a property.
    /// </summary>
    public static class Account
    {
        /// <summary>For whoever plays on the server of another user of the machine.</summary>
        public static string GuestTitle => Of(nameof(Account));

        public static string GuestText => Of(nameof(Account));

        public static string SignIn => Of(nameof(Account));

        public static string SignOut => Of(nameof(Account));

        public static string NameHint => Of(nameof(Account));

        public static string PasswordHint => Of(nameof(Account));

        public static string UseStored => Of(nameof(Account));

        public static string MissingTitle => Of(nameof(Account));

        public static string MissingCredentials => Of(nameof(Account));

        public static string SignInFailed => Of(nameof(Account));

        public static string PasswordLostTitle => Of(nameof(Account));

        public static string PasswordLost => Of(nameof(Account));

        public static string NameTaken => Of(nameof(Account));

        public static string SignedInElsewhere => Of(nameof(Account));

        public static string Banned => Of(nameof(Account));

        public static string NewAccount => Of(nameof(Account));

        public static string BannedTitle => Of(nameof(Account));

        public static string SignInFailedTitle => Of(nameof(Account));

        public static string SignedInElsewhereTitle => Of(nameof(Account));

        public static string NameTakenTitle => Of(nameof(Account));

        public static string LeaveGame => Of(nameof(Account));

        public static string SignInAgain => Of(nameof(Account));
    }
}
