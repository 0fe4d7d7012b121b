using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Text.Json;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>The term tables, one file a language, and the language that is shown.</summary>
public static class Localization
{
    /// <summary>Complete; what another language lacks is shown in this one.</summary>
    public const string DefaultLanguage = "en";

    [SharedByWorlds("The tables are read once and never change.")]
    static readonly ConcurrentDictionary<string, FrozenDictionary<(string Category, string Term), string>> Tables = new();

    static readonly Slot<string> Chosen = new(static () => DefaultLanguage);
    static readonly Slot<Action> ChangeListeners = new();

    /// <summary>Raised after <see cref="Language"/> has changed: whoever shows a text reads it again.</summary>
    public static event Action LanguageChanged
    {
        add => ChangeListeners.Value += value;
        remove => ChangeListeners.Value -= value;
    }

    /// <summary>The languages that have a table, by their codes.</summary>
    public static IEnumerable<string> Languages =>
        Directory.EnumerateFiles(AssetFolder.PathOf("data/terms"), "*.json").Select(f => Path.GetFileNameWithoutExtension(f)).Order();

    public static string Language
    {
        get => Chosen.Value!;
        set
        {
            if (value == Language)
                return;
            TableOf(value);   // an unknown language fails here and changes nothing
            Chosen.Value = value;
            ChangeListeners.Value?.Invoke();
        }
    }

    /// <summary>Speaks the player's language, if there is a table for it, else English.</summary>
    /// <param name="code">Of the system, see <see cref="SystemLanguage"/>.</param>
    public static void Follow(string code) => Language = Languages.Contains(code) ? code : DefaultLanguage;

    /// <summary>The term in a language, else in English, else its name.</summary>
    public static string Find(string category, string term, string? language) =>
        TableOf(language ?? Language).TryGetValue((category, term), out string? text)
        || TableOf(DefaultLanguage).TryGetValue((category, term), out text)
            ? text
            : term;

    /// <summary>All terms of a language.</summary>
    public static IReadOnlyDictionary<(string Category, string Term), string> TableOf(string language) => Tables.GetOrAdd(language, Read);

    static FrozenDictionary<(string Category, string Term), string> Read(string language)
    {
        string path = AssetFolder.PathOf($"data/terms/{language}.json");
        try
        {
            var table = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(File.ReadAllBytes(path))!;
            return table.SelectMany(c => c.Value.Select(t => KeyValuePair.Create((c.Key, t.Key), t.Value))).ToFrozenDictionary();
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{path}:{e.LineNumber + 1}: {e.Message}", e);
        }
    }
}
