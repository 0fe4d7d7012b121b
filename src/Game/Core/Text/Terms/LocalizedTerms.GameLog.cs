/*
 * Supplies terms for players joining and leaving; no getter takes a name, so the caller must add
 * who it was.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GameLog
    {
        public static string Joined => Of(nameof(GameLog));

        public static string Left => Of(nameof(GameLog));

        public static string JoinedCt => Of(nameof(GameLog));

        public static string JoinedTr => Of(nameof(GameLog));
    }
}
