using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;
using Quorvane.Engine;
using Quorvane.Zandrove.App.MenuGallery;
using Xunit;
using Xunit.Sdk;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>
/// What a page of the gallery shows, and what comes of clicks, keys and words on it, in a text that people can read and write. Each paragraph
/// begins with what the player does on a fresh page; below stands what goes (-) and comes (+) on the screen, and what the services are asked.
/// To add something, write its first line, run the test, and take over what it has seen.
/// </summary>
static partial class Transcript
{
    const string Start = "shows", Narrow = "shows in a narrow window", Rolls = "rolls all lists to their end", Waits = "waits half a minute", Hears = "is told ", Refusal = ", and the services refuse", Breaks = "loses the line", Writes = "writes ", Into = " into ", Asks = "asks ";

    /// <summary>For the pages that show something else now.</summary>
    static readonly string FreshFolder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "new")).FullName;

    static string Folder => Path.Combine(AppContext.BaseDirectory, "MenuGallery", "Transcripts");

    /// <summary>Fails with the first thing that isn't as it stands there.</summary>
    public static void Check(string page)
    {
        string fresh = Path.Combine(FreshFolder, $"{page}.txt");
        File.Delete(fresh);
        var now = new StringBuilder();
        string? difference = null;
        foreach (var (step, known) in Read(File.ReadAllLines(Path.Combine(Folder, $"{page}.txt"))))
        {
            List<string> seen = Try(page, step, known);
            now.Append(step).Append('\n').AppendJoin("", seen.Select(static line => $"    {line}\n"));
            if (difference == null && !seen.SequenceEqual(known))
                difference = $"{page}, {step}: the transcript (-) says something else than the screen (+):\n{string.Join('\n', Differences.Between(known, seen))}";
        }

        if (difference == null)
            return;
        File.WriteAllText(fresh, now.ToString());
        Assert.Fail($"{difference}\nIf the screen is right, this takes over what it says now, for all pages that failed:\ncp \"{FreshFolder}\"/*.txt \"{SourceFolder()}\"");
    }

    /// <summary>Goes to a place, does something there and leaves it, and goes there again.</summary>
    /// <param name="way">Leads there.</param>
    /// <param name="visit">What the player does there, with the way out.</param>
    public static void CheckReturn(string page, string way, string visit)
    {
        using var screen = new Visit(page);
        Do(screen, way);
        List<string> first = screen.Shown;
        foreach (string act in Then().Split(visit))
            Do(screen, act);
        Do(screen, way);
        Assert.True(first.SequenceEqual(screen.Shown), $"{page}, {way}, after {visit}: the first time (-) it was something else than now (+):\n{string.Join('\n', Differences.Between(first, screen.Shown))}");
    }

    static string SourceFolder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    /// <summary>What the game couldn't do stands in its log, and a test screen fails with that.</summary>
    static List<string> Try(string page, string step, List<string> known)
    {
        try
        {
            return Do(page, step, known);
        }
        catch (Exception error)
        {
            throw FailException.ForFailure(step == Start ? $"{page} can't be shown: {error.Message}" : $"{page}, {step}: this can't be done: {error.Message}");
        }
    }

    static List<string> Do(string page, string step, List<string> known)
    {
        using var visit = new Visit(page);
        if (step == Start)
            return [.. visit.Shown, .. visit.Heard];
        bool isRefused = step.EndsWith(Refusal, StringComparison.Ordinal);
        string[] way = Then().Split(isRefused ? step[..^Refusal.Length] : step);
        foreach (string act in way[..^1])
            Do(visit, act);
        if (isRefused)
        {
            foreach (string request in known.Where(static line => line.StartsWith(Asks, StringComparison.Ordinal)))
                Requests.Refuse(request.Split(' ')[1], Websocket.Refusal.TooOften);
        }

        return Do(visit, way[^1]);
    }

    static List<string> Do(Visit visit, string act) => act switch
    {
        Narrow => visit.Do(static screen => screen.World.Drawing.Resize(1024, 768)),
        Rolls => visit.Do(static screen => screen.World.FindComponents<ScrollArea>().ForEach(static area => area.VerticalPosition = 0)),
        Waits => visit.Do(static screen => screen.Step(30 * 60)),
        Breaks => visit.Do(static screen =>
        {
            InventedServices.Current!.Close();
            screen.Step(60);   // and has it again
        }),
        _ when act.StartsWith(Hears, StringComparison.Ordinal) => visit.Do(_ => Requests.Tell(act[Hears.Length..])),
        _ when act.StartsWith(Writes, StringComparison.Ordinal) && act[Writes.Length..].Split(Into, 2) is [var text, var field] => visit.Write(field, text),
        _ when act.StartsWith(Writes, StringComparison.Ordinal) => visit.Write(null, act[Writes.Length..]),
        _ when Enum.TryParse(act, out Key key) => visit.Do(screen => screen.Strike(key)),
        _ => visit.Click(act),
    };

    /// <summary>Between two things that the player does. Captions have these words, too.</summary>
    [GeneratedRegex(@", then (?=\[|the \d|is told |writes |loses |waits |rolls |shows |[A-Z]\w+(?:,|$))")]
    private static partial Regex Then();

    static List<(string Step, List<string> Known)> Read(string[] lines)
    {
        var read = new List<(string Step, List<string> Known)>();
        foreach (string line in lines)
        {
            if (line.StartsWith("    ", StringComparison.Ordinal))
                read[^1].Known.Add(line[4..]);
            else
                read.Add((line, []));
        }

        return read;
    }
}
