namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Deathmatch
    {
        public static string Winner => Of(nameof(Deathmatch));

        public static string GoalOfDefenders => Of(nameof(Deathmatch));

        public static string GoalOfAttackers => Of(nameof(Deathmatch));

        public static string ShopHours => Of(nameof(Deathmatch));

        public static string TimeIsUp => Of(nameof(Deathmatch));
    }
}
