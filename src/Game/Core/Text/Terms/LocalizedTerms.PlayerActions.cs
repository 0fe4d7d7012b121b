/*
 * Hands Of the group "PlayerActions" for the texts of muting and unmuting a player.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class PlayerActions
    {
        public static string Mute => Of(nameof(PlayerActions));

        public static string Unmute => Of(nameof(PlayerActions));
    }
}
