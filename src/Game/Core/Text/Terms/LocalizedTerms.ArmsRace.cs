namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class ArmsRace
    {
        public static string LeaderKilled => Of(nameof(ArmsRace));

        public static string LastLevel => Of(nameof(ArmsRace));

        public static string Level => Of(nameof(ArmsRace));

        public static string Next => Of(nameof(ArmsRace));

        public static string WeaponsWon => Of(nameof(ArmsRace));
    }
}
