using System.Runtime.CompilerServices;
using System.Text;
using Xunit;
using Xunit.Sdk;

namespace Quorvane.Backend.Tests.Web.Scenes;

/// <summary>
/// What players ask the services, and what each of them is told then, in a text that people can read and write. Each line that isn't indented
/// is done; below it stands what comes of it. To add something, write its line, run the test, and take over what it has seen.
/// </summary>
static class Scene
{
    const string Indent = "    ";

    /// <summary>For the scenes that go otherwise now.</summary>
    static readonly string FreshFolder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "new")).FullName;

    /// <summary>Fails with the first step that doesn't go as it stands there.</summary>
    public static async Task Check(string name)
    {
        string fresh = Path.Combine(FreshFolder, $"{name}.txt");
        File.Delete(fresh);
        var now = new StringBuilder();
        string? difference = null;
        await using var stage = new Stage();
        await Try(stage, $"{name}, where all sign in", async () =>
        {
            await stage.Open();
            return [];
        });
        foreach (var (step, known) in Read(File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "Web", "Scenes", $"{name}.txt"))))
        {
            List<string> seen = await Try(stage, $"{name}, \"{step}\"", () => stage.Do(step));
            now.Append(step).Append('\n').AppendJoin("", seen.Select(static line => $"{Indent}{line}\n"));
            if (difference == null && !seen.SequenceEqual(known))
                difference = $"{name}, \"{step}\": the scene (-) says something else than the services (+):\n{string.Join('\n', [.. Compare(known, seen), .. stage.Complaints])}";
        }

        if (difference == null)
            return;
        await File.WriteAllTextAsync(fresh, now.ToString());
        Assert.Fail($"{difference}\nIf the services are right, this takes over what they say now, for all scenes that failed:\ncp \"{FreshFolder}\"/*.txt \"{SourceFolder()}\"");
    }

    /// <summary>Whatever comes in the way: a player who can't sign in, or waits for an answer in vain.</summary>
    static async Task<List<string>> Try(Stage stage, string place, Func<Task<List<string>>> act)
    {
        try
        {
            return await act();
        }
        catch (Exception error)
        {
            throw FailException.ForFailure($"{place}: {string.Join('\n', [error.Message, .. stage.Complaints])}");
        }
    }

    static string SourceFolder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    static IEnumerable<string> Compare(List<string> known, List<string> seen) =>
        [.. known.Except(seen).Select(static line => $"- {line}"), .. seen.Except(known).Select(static line => $"+ {line}"),
            .. known.Order().SequenceEqual(seen.Order()) ? ["in another order"] : (string[])[]];

    static List<(string Step, List<string> Known)> Read(string[] lines)
    {
        var read = new List<(string Step, List<string> Known)>();
        foreach (string line in lines)
        {
            if (line.StartsWith(Indent, StringComparison.Ordinal))
                read[^1].Known.Add(line[Indent.Length..]);
            else
                read.Add((line, []));
        }

        return read;
    }
}
