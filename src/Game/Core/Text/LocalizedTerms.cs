using System.Runtime.CompilerServices;

namespace Quorvane.Zandrove;

/// <summary>
/// Every text that players see, in the current language. A property's name is its term in the tables under
/// <c>assets/data/terms</c>. Nothing is kept: a change of language shows in every text that is read after it.
/// </summary>
public static partial class LocalizedTerms
{
    /// <summary>Looks up "Category/Term", for terms whose name is put together at run time.</summary>
    /// <param name="term">The category, a slash, and the term.</param>
    /// <param name="overrideLanguage">A language to use instead of the current one.</param>
    public static string Get(string term, string? overrideLanguage = null)
    {
        int slash = term.IndexOf('/', StringComparison.Ordinal);
        return slash < 0 ? term : Localization.Find(term[..slash], term[(slash + 1)..], overrideLanguage);
    }

    static string Of(string category, [CallerMemberName] string term = "") => Localization.Find(category, term, null);
}
