/*
 * Supplies two experience captions; the caller works out and adds the points.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class LevelUp
    {
        public static string EarnedXp => Of(nameof(LevelUp));

        public static string XpToNextLevel => Of(nameof(LevelUp));
    }
}
