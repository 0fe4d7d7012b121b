namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class ArmsRace
    {
        public static string LeaderKilled => Of(nameof(ArmsRace));

        public static string LastLevel => Of(nameof(ArmsRace));
    }
}
