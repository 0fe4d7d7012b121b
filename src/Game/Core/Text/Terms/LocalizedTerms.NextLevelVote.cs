/*
 * Supplies the captions for voting on the next level; no vote is counted here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class NextLevelVote
    {
        public static string Prompt => Of(nameof(NextLevelVote));

        public static string Chosen => Of(nameof(NextLevelVote));

        public static string YourVote => Of(nameof(NextLevelVote));
    }
}
