using System.Globalization;

namespace Quorvane.Zandrove.App;

/// <summary>What the person who typed the command can mend.</summary>
public sealed class UsageException(string message) : Exception(message);

/// <summary>The words after a command: plain ones in order, and <c>--name value</c> or <c>--name</c>.</summary>
public sealed class Options
{
    readonly List<string> plain = [];
    readonly Dictionary<string, string?> named = [];

    public Options(ReadOnlySpan<string> words)
    {
        for (int i = 0; i < words.Length; i++)
        {
            if (!words[i].StartsWith("--", StringComparison.Ordinal))
            {
                plain.Add(words[i]);
                continue;
            }

            bool hasValue = i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal);
            named[words[i][2..]] = hasValue ? words[i + 1] : null;
            if (hasValue)
                i++;
        }
    }

    /// <summary>The plain words, in order.</summary>
    public IReadOnlyList<string> Plain => plain;

    public bool Has(string name) => named.ContainsKey(name);

    /// <summary>Refuses a misspelt option, which would otherwise change nothing without a word.</summary>
    /// <param name="usage">Names all that the command takes, each with its dashes.</param>
    public void RequireKnown(string usage)
    {
        string[] known = usage.Split([' ', '[', ']', '|'], StringSplitOptions.RemoveEmptyEntries);
        foreach (string name in named.Keys)
        {
            if (!known.Contains($"--{name}"))
                throw new UsageException($"There is no option --{name} here.");
        }
    }

    public string? Text(string name) => named.GetValueOrDefault(name);

    public string Text(string name, string otherwise) => named.GetValueOrDefault(name) ?? otherwise;

    public double Number(string name, double otherwise)
    {
        if (!named.TryGetValue(name, out string? text))
            return otherwise;
        return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double value) && double.IsFinite(value)
            ? value
            : throw new UsageException($"--{name} takes a number, not \"{text}\".");
    }

    /// <summary>A network port; 0 lets the system choose one.</summary>
    public int Port(string name, int otherwise) => Whole(name, otherwise) is >= 0 and <= 65535 and var port
        ? port
        : throw new UsageException($"--{name} takes a port from 0 to 65535, not {Text(name)}.");

    /// <summary>One of an enumeration's names, in small letters or capital ones.</summary>
    public T Choice<T>(string name, T otherwise)
        where T : struct, Enum
    {
        if (Text(name) is not { } text)
            return otherwise;
        return Enum.TryParse(text, ignoreCase: true, out T value) && Enum.IsDefined(value)
            ? value
            : throw new UsageException($"--{name} takes one of {string.Join(", ", Enum.GetNames<T>().Where(static known => known != "None"))}, not \"{text}\".");
    }

    public int Whole(string name, int otherwise)
    {
        if (!named.TryGetValue(name, out string? text))
            return otherwise;
        return int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value)
            ? value
            : throw new UsageException($"--{name} takes a whole number, not \"{text}\".");
    }

    /// <summary>The same for a number of things, of which there must be one.</summary>
    public int Count(string name, int otherwise) => Whole(name, otherwise) is >= 1 and var count
        ? count
        : throw new UsageException($"--{name} takes a number from 1 on, not {Text(name)}.");
}
