/*
 * Supplies what a player reads about levels, drops and money earned, under the group "Reward";
 * amounts are not part of these calls.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Reward
    {
        public static string LevelUp => Of(nameof(Reward));

        public static string GoodGame => Of(nameof(Reward));

        public static string DropInGame => Of(nameof(Reward));

        public static string Coins => Of(nameof(Reward));

        public static string Gold => Of(nameof(Reward));
    }
}
