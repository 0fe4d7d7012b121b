/*
 * Puts the reason why a request failed into words, through a call of Of with the group "Refusals"
 * at each read. No switch here leads from a Refusal value to its property, so only the names tie
 * the two together. The compiler stays silent when a value is added there without a text here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>Why the services didn't do what they were asked. Each is named like its <see cref="Websocket.Refusal"/>.</summary>
    public static class Refusals
    {
        /// <summary>The only one here that is no refusal.</summary>
        public static string NoAnswer => Of(nameof(Refusals));

        /// <summary>
        /// Renaming this or a property below it breaks the match with Refusal, even if a
        /// refactoring updates the callers and the build succeeds.
        /// </summary>
        public static string Invalid => Of(nameof(Refusals));

        public static string NotSignedIn => Of(nameof(Refusals));

        public static string Banned => Of(nameof(Refusals));

        /// <summary>
        /// A separate lookup from UnknownToken; neither falls back on the other here.
        /// </summary>
        public static string Unknown => Of(nameof(Refusals));

        public static string TooOften => Of(nameof(Refusals));

        public static string Fault => Of(nameof(Refusals));

        public static string NotOffered => Of(nameof(Refusals));

        public static string UnknownToken => Of(nameof(Refusals));

        public static string SignInNotOffered => Of(nameof(Refusals));

        public static string NameTaken => Of(nameof(Refusals));

        public static string NotFriends => Of(nameof(Refusals));

        public static string Blocked => Of(nameof(Refusals));

        public static string NotEnoughFunds => Of(nameof(Refusals));

        public static string NotOwned => Of(nameof(Refusals));

        public static string NotForSale => Of(nameof(Refusals));

        public static string InventoryFull => Of(nameof(Refusals));

        public static string NoReward => Of(nameof(Refusals));

        public static string OfferGone => Of(nameof(Refusals));

        public static string LobbyGone => Of(nameof(Refusals));

        public static string NotInLobby => Of(nameof(Refusals));

        public static string NotLobbyOwner => Of(nameof(Refusals));

        public static string LobbyFull => Of(nameof(Refusals));

        public static string LobbyClosed => Of(nameof(Refusals));

        public static string NotInvited => Of(nameof(Refusals));

        public static string NotInClan => Of(nameof(Refusals));

        public static string NotAllowedInClan => Of(nameof(Refusals));
    }
}
