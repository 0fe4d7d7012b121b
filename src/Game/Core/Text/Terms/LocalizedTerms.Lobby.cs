/*
 * Supplies the wording of the lobby: creating, joining and leaving it, who may enter, invitations,
 * and the choice of mode and maps. No getter sees the lobby, so the caller tracks its members,
 * owner and visibility and selects the term that fits. Several questions exist in variants for
 * different situations, and reading the wrong one would misinform the player without any error.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Lobby
    {
        public static string Create => Of(nameof(Lobby));

        public static string JoiningMatch => Of(nameof(Lobby));

        public static string LeaveTitle => Of(nameof(Lobby));

        public static string LeaveText => Of(nameof(Lobby));

        /// <summary>
        /// Goes with SwitchText, and is kept apart from LeaveTitle and LeaveText.
        /// </summary>
        public static string SwitchTitle => Of(nameof(Lobby));

        public static string SwitchText => Of(nameof(Lobby));

        /// <summary>
        /// MatchFailure has a Removed as well; use this one for the lobby and that one for a match.
        /// </summary>
        public static string Removed => Of(nameof(Lobby));

        public static string Hint => Of(nameof(Lobby));

        public static string GuestHint => Of(nameof(Lobby));

        public static string Idle => Of(nameof(Lobby));

        /// <summary>
        /// The member's name is not passed in. The same holds for the other Member terms, so the
        /// caller adds it.
        /// </summary>
        public static string MemberJoined => Of(nameof(Lobby));

        public static string MemberInvited => Of(nameof(Lobby));

        public static string MemberLeft => Of(nameof(Lobby));

        public static string MemberKicked => Of(nameof(Lobby));

        public static string OwnerChanged => Of(nameof(Lobby));

        public static string InviteRevoked => Of(nameof(Lobby));

        public static string InviteDeclined => Of(nameof(Lobby));

        /// <summary>
        /// Names who may enter, with FriendsOnly and Public as the other choices. Each also has a
        /// term ending in Match, so a caller needs the same three-way choice for both sets.
        /// </summary>
        public static string Private => Of(nameof(Lobby));

        public static string FriendsOnly => Of(nameof(Lobby));

        public static string Public => Of(nameof(Lobby));

        /// <summary>What such a lobby plays.</summary>
        public static string PrivateMatch => Of(nameof(Lobby));

        public static string FriendsOnlyMatch => Of(nameof(Lobby));

        public static string PublicMatch => Of(nameof(Lobby));

        public static string AnyLevel => Of(nameof(Lobby));

        /// <summary>
        /// Accompanies AnyLevel as a longer text and is requested separately.
        /// </summary>
        public static string AnyLevelText => Of(nameof(Lobby));

        public static string PlayAmongFriends => Of(nameof(Lobby));

        public static string InviteMessage => Of(nameof(Lobby));

        public static string ChatHint => Of(nameof(Lobby));

        public static string PlayTogether => Of(nameof(Lobby));

        public static string LeaveVerb => Of(nameof(Lobby));

        public static string Stay => Of(nameof(Lobby));

        public static string Start => Of(nameof(Lobby));

        public static string Mode => Of(nameof(Lobby));

        public static string Map => Of(nameof(Lobby));

        public static string OpenTo => Of(nameof(Lobby));

        public static string Free => Of(nameof(Lobby));

        public static string Invited => Of(nameof(Lobby));

        public static string WhoMayCome => Of(nameof(Lobby));

        public static string ChooseMaps => Of(nameof(Lobby));

        public static string ChooseThese => Of(nameof(Lobby));

        /// <summary>
        /// A question about others already playing is made up of several terms here, with
        /// JoinOthers, StartWithout and NotNow as possible answers.
        /// </summary>
        public static string OthersPlay => Of(nameof(Lobby));

        public static string JoinOthers => Of(nameof(Lobby));

        public static string StartWithout => Of(nameof(Lobby));

        public static string NotNow => Of(nameof(Lobby));

        public static string InvitedBy => Of(nameof(Lobby));

        public static string OnlinePlayers => Of(nameof(Lobby));

        /// <summary>
        /// For a player with nobody else in the lobby; the caller must count the members before
        /// choosing between this and LeaveText.
        /// </summary>
        public static string LeaveAloneText => Of(nameof(Lobby));

        public static string Lost => Of(nameof(Lobby));

        public static string Back => Of(nameof(Lobby));

        public static string LeaveForPlace => Of(nameof(Lobby));

        /// <summary>
        /// Joins two conditions: alone, and leaving for another place. Together with LeaveText,
        /// LeaveAloneText and LeaveForPlace it covers the four combinations, so a caller needs both
        /// answers to pick one.
        /// </summary>
        public static string LeaveAloneForPlace => Of(nameof(Lobby));
    }
}
