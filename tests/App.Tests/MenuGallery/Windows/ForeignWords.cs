/*
 * Reports the shown texts that match a term of another language's table. Find first gathers the
 * words that are right in the spoken language, then turns what is left of the other tables into
 * patterns, and last filters the texts while the caller enumerates the result.
 */
using System.Text.RegularExpressions;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Windows;

/// <summary>Finds what speaks another language than the player's. Skins, cases and music have the same names everywhere.</summary>
static class ForeignWords
{
    public static IEnumerable<string> Find(World world, string language)
    {
        var own = Localization.TableOf(language);
        // A foreign term that is also an own value, even under another key, or a kind or name of
        // an item proves nothing and is left out below.
        HashSet<string> known = [.. own.Values, .. ZurInventory.Definitions.Values.Select(ItemNames.Split).SelectMany(static name => (string[])[name.Kind, name.Name])];
        Regex[] foreign =
        [
            .. Localization.Languages.Where(other => other != language).SelectMany(other => Localization.TableOf(other))
                .Where(term => own.ContainsKey(term.Key) && own[term.Key] != term.Value && !known.Contains(term.Value) && HasWord(term.Value))
                .Select(static term => ToPattern(term.Value)),
        ];
        return world.FindComponents<Text>()
            .Where(text => text.IsRunning && text.Owner.GetAbove<Canvas>() is not { Owner.Name: "Pages" } && text.Owner.GetAbove<TextField>() == null)   // the gallery's own, and the player's
            .Select(static text => RichTextStripper.Strip(text.Value)).Distinct().Where(words => Array.Exists(foreign, pattern => pattern.IsMatch(words)));
    }

    /// <summary>"{0} ms" is the same for many.</summary>
    static bool HasWord(string term) => Regex.IsMatch(Regex.Replace(term, @"\{.*?\}", ""), @"\p{L}{3}");

    /// <summary>
    /// Escaped, "{0} ms" begins with "\{0}", which becomes ".+", so "35 ms" matches as a whole.
    /// Singleline lets a filled-in value span lines.
    /// </summary>
    static Regex ToPattern(string term) => new($"^{Regex.Replace(Regex.Escape(term), @"\\\{.*?\}", ".+")}$", RegexOptions.Singleline);
}
