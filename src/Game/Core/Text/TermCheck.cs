using System.Reflection;

namespace Quorvane.Zandrove;

/// <summary>Compares the term tables with <see cref="LocalizedTerms"/> and with each other.</summary>
public static class TermCheck
{
    /// <summary>A line for each term that the game reads and English lacks, that nobody reads, or that could not be filled as the English one is.</summary>
    [DataCheck("data/terms")]
    public static IEnumerable<string> FindProblems()
    {
        HashSet<(string Category, string Term)> read =
        [
            .. from category in typeof(LocalizedTerms).GetNestedTypes()
            from term in category.GetProperties(BindingFlags.Public | BindingFlags.Static)
            select (category.Name, term.Name),
        ];
        IReadOnlyDictionary<(string Category, string Term), string> english = Localization.TableOf(Localization.DefaultLanguage);
        foreach (var (category, term) in read.Where(key => !english.ContainsKey(key)).Order())
            yield return $"{FileOf(Localization.DefaultLanguage)}: {category}/{term} has no text; LocalizedTerms reads it.";

        foreach (string language in Localization.Languages)
        {
            foreach (var ((category, term), text) in Localization.TableOf(language))
            {
                string place = $"{FileOf(language)}: {category}/{term}";
                if (!read.Contains((category, term)))
                    yield return $"{place} is not in LocalizedTerms; add a property there or delete the text.";
                else if (string.IsNullOrWhiteSpace(text))
                    yield return $"{place} is empty.";
                else if (english.TryGetValue((category, term), out string? original) && !HaveSameGaps(text, original))
                    yield return $"{place} has other gaps than the English text \"{original}\"; write the same {{0}}, {{1}} in both.";
            }
        }
    }

    /// <summary>What is shown in English because a translation is missing.</summary>
    public static IEnumerable<string> FindMissingTranslations() =>
        from language in Localization.Languages
        let table = Localization.TableOf(language)
        from key in Localization.TableOf(Localization.DefaultLanguage).Keys
        where !table.ContainsKey(key)
        orderby language, key
        select $"{FileOf(language)}: {key.Category}/{key.Term} is not translated.";

    static string FileOf(string language) => $"assets/data/terms/{language}.json";

    /// <summary>Also false when a bracket of either belongs to no gap, which filling would trip over.</summary>
    static bool HaveSameGaps(string text, string original)
    {
        for (int number = 0; number < 10; number++)
        {
            string gap = $"{{{number}}}";
            if (text.Contains(gap, StringComparison.Ordinal) != original.Contains(gap, StringComparison.Ordinal))
                return false;
            text = text.Replace(gap, "", StringComparison.Ordinal);
            original = original.Replace(gap, "", StringComparison.Ordinal);
        }

        return !(text + original).AsSpan().ContainsAny('{', '}');
    }
}
