namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GameSettings
    {
        public static string Title => Of(nameof(GameSettings));

        public static string FieldOfViewStandard => Of(nameof(GameSettings));

        public static string FieldOfViewIncreased => Of(nameof(GameSettings));

        public static string SignOut => Of(nameof(GameSettings));

        public static string Language => Of(nameof(GameSettings));
    }
}
