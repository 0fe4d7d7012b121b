/*
 * Gives the names of the game modes, asking Of under the group GameModes at each read.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GameModes
    {
        public static string Deathmatch => Of(nameof(GameModes));

        public static string Defuse => Of(nameof(GameModes));

        public static string ArmsRace => Of(nameof(GameModes));
    }
}
