/*
 * Gives the words for a player's status and for the game modes. Each property asks Of anew with
 * the name of its group; nameof ties that name to the class, so renaming a class changes what Of
 * is given.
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

    public static class GameModes
    {
        public static string Deathmatch => Of(nameof(GameModes));

        public static string Defuse => Of(nameof(GameModes));

        public static string ArmsRace => Of(nameof(GameModes));
    }
}
