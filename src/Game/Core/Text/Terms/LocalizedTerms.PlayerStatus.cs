/*
 * Gives the words for where a player is, from offline to in a match. Nothing here maps a status to
 * its text, so the caller picks the property.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class PlayerStatus
    {
        public static string Offline => Of(nameof(PlayerStatus));

        public static string Away => Of(nameof(PlayerStatus));

        public static string Online => Of(nameof(PlayerStatus));

        public static string InMenu => Of(nameof(PlayerStatus));

        public static string InLobby => Of(nameof(PlayerStatus));

        public static string InMatch => Of(nameof(PlayerStatus));
    }
}
