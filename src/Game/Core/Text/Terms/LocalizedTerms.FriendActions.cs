/*
 * Names what one player can do to another: befriend, block, invite, message and so on. The getters
 * carry out nothing and check no permission; they only fetch the wording, and the caller ties it
 * to the action.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class FriendActions
    {
        public static string Add => Of(nameof(FriendActions));

        public static string Remove => Of(nameof(FriendActions));

        public static string Block => Of(nameof(FriendActions));

        public static string Unblock => Of(nameof(FriendActions));

        public static string Revoke => Of(nameof(FriendActions));

        public static string Ignore => Of(nameof(FriendActions));

        public static string SendMessage => Of(nameof(FriendActions));

        public static string Invite => Of(nameof(FriendActions));

        public static string Kick => Of(nameof(FriendActions));

        /// <summary>
        /// Distinct from Revoke; the caller must tell an invitation from whatever else is being
        /// revoked.
        /// </summary>
        public static string RevokeInvite => Of(nameof(FriendActions));

        public static string Join => Of(nameof(FriendActions));

        public static string Accept => Of(nameof(FriendActions));

        /// <summary>
        /// Remove, Ignore and Invite each have a second term ending in Verb. Both forms are
        /// separate requests, so changing the use of one leaves the other alone.
        /// </summary>
        public static string RemoveVerb => Of(nameof(FriendActions));

        public static string Withdraw => Of(nameof(FriendActions));

        public static string IgnoreVerb => Of(nameof(FriendActions));

        public static string InviteVerb => Of(nameof(FriendActions));

        public static string RequestSent => Of(nameof(FriendActions));
    }
}
