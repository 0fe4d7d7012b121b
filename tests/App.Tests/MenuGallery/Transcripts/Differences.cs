namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>What must go and come to make one text of another.</summary>
static class Differences
{
    /// <summary>As many lines that went one after the other are told. What a place shows stands in its own transcript.</summary>
    const int MostGone = 3;

    /// <returns>Lines that went with "- " before them, lines that came with "+ ", in their order.</returns>
    public static List<string> Between(IReadOnlyList<string> before, IReadOnlyList<string> after)
    {
        List<string> all = AllBetween(before, after), told = [];
        for (int i = 0; i < all.Count;)
        {
            int gone = all.Skip(i).TakeWhile(static line => line[0] == '-').Count();
            if (gone > MostGone)
                told.Add($"{all[i]}, and {gone - 1} more lines to \"{all[i + gone - 1][2..]}\"");
            else
                told.AddRange(all.GetRange(i, Math.Max(1, gone)));
            i += Math.Max(1, gone);
        }

        return told;
    }

    static List<string> AllBetween(IReadOnlyList<string> before, IReadOnlyList<string> after)
    {
        // same[i, k]: the most lines that the rest of both have in common.
        int[,] same = new int[before.Count + 1, after.Count + 1];
        for (int i = before.Count - 1; i >= 0; i--)
        {
            for (int k = after.Count - 1; k >= 0; k--)
                same[i, k] = before[i] == after[k] ? same[i + 1, k + 1] + 1 : Math.Max(same[i + 1, k], same[i, k + 1]);
        }

        var changes = new List<string>();
        for (int i = 0, k = 0; i < before.Count || k < after.Count;)
        {
            if (i < before.Count && k < after.Count && before[i] == after[k])
                (i, k) = (i + 1, k + 1);
            else if (k == after.Count || (i < before.Count && same[i + 1, k] >= same[i, k + 1]))
                changes.Add($"- {before[i++]}");
            else
                changes.Add($"+ {after[k++]}");
        }

        return changes;
    }
}
