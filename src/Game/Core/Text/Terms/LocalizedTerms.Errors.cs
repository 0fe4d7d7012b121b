/*
 * Collects what the player is told when connecting, signing in, loading, joining a match or
 * updating fails. The getters only fetch text: they throw nothing, log nothing and take no
 * exception or error code, so the caller translates a failure into one of these terms. Some
 * failures have a heading and a body as two properties, and the caller must read both.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Errors
    {
        public static string Busy => Of(nameof(Errors));

        public static string SomethingWentWrong => Of(nameof(Errors));

        public static string LoadFailed => Of(nameof(Errors));

        public static string NotConnected => Of(nameof(Errors));

        public static string ConnectionLost => Of(nameof(Errors));

        /// <summary>
        /// Goes with ConnectionLost, which is requested separately; reading one does not bring the
        /// other.
        /// </summary>
        public static string ConnectionLostText => Of(nameof(Errors));

        public static string ServerClosed => Of(nameof(Errors));

        public static string ServerClosedText => Of(nameof(Errors));

        public static string NotSignedIn => Of(nameof(Errors));

        public static string NoServices => Of(nameof(Errors));

        /// <summary>
        /// Here the suffix marks the heading and the plain name is left for the body, the reverse
        /// of ConnectionLost and ConnectionLostText. Check the pair before wiring a dialog.
        /// </summary>
        public static string OtherServerTitle => Of(nameof(Errors));

        public static string OtherServer => Of(nameof(Errors));

        public static string DontConnect => Of(nameof(Errors));

        public static string SetUpAnew => Of(nameof(Errors));

        public static string ServerFailed => Of(nameof(Errors));

        public static string StoreDamagedTitle => Of(nameof(Errors));

        public static string StoreDamaged => Of(nameof(Errors));

        /// <summary>
        /// A third term beside SetAsideTitle and SetAsideText, so the plain name is not the body
        /// here as it is with StoreDamaged.
        /// </summary>
        public static string SetAside => Of(nameof(Errors));

        public static string SetAsideTitle => Of(nameof(Errors));

        public static string SetAsideText => Of(nameof(Errors));

        public static string Reconnect => Of(nameof(Errors));

        public static string CreateFailed => Of(nameof(Errors));

        public static string JoinFailed => Of(nameof(Errors));

        public static string MatchFull => Of(nameof(Errors));

        public static string MatchClosed => Of(nameof(Errors));

        public static string MatchPrivate => Of(nameof(Errors));

        public static string NoMatchServer => Of(nameof(Errors));

        public static string Disconnected => Of(nameof(Errors));

        public static string UpdateNeeded => Of(nameof(Errors));

        public static string UpdateTitle => Of(nameof(Errors));

        public static string GetUpdate => Of(nameof(Errors));
    }
}
