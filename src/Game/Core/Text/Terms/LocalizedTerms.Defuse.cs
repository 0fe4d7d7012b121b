namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Defuse
    {
        public static string PlantAtSite => Of(nameof(Defuse));

        public static string Planting => Of(nameof(Defuse));

        public static string BombPlanted => Of(nameof(Defuse));

        public static string BombDefused => Of(nameof(Defuse));

        public static string MvpPlanting => Of(nameof(Defuse));

        public static string MvpDefusing => Of(nameof(Defuse));

        public static string MvpEliminations => Of(nameof(Defuse));
    }
}
