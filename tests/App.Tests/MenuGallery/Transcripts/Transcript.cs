using System.Runtime.CompilerServices;
using System.Text;
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>
/// What a page of the gallery shows, and what comes of clicks, keys and words on it, in a text that people can read and write. Each paragraph
/// begins with what the player does on a fresh page; below stands what goes (-) and comes (+) on the screen, and what the services are asked.
/// To add something, write its first line, run the test, and take over what it has seen.
/// </summary>
static class Transcript
{
    const string Start = "shows", Narrow = "shows in a narrow window", Rolls = "rolls all lists to their end", Waits = "waits half a minute", Hears = "is told ", Then = "], then [", Refusal = ", and the services refuse", Writes = "writes ", Into = " into ", Asks = "asks ";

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
            List<string> seen = Do(page, step, known);
            now.Append(step).Append('\n').AppendJoin("", seen.Select(static line => $"    {line}\n"));
            if (difference == null && !seen.SequenceEqual(known))
                difference = $"{page}, {step}: the transcript (-) says something else than the screen (+):\n{string.Join('\n', Differences.Between(known, seen))}";
        }

        if (difference == null)
            return;
        File.WriteAllText(fresh, now.ToString());
        Assert.Fail($"{difference}\nIf the screen is right, this takes over what it says now, for all pages that failed:\ncp \"{FreshFolder}\"/*.txt \"{SourceFolder()}\"");
    }

    static string SourceFolder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    static List<string> Do(string page, string step, List<string> known)
    {
        using var visit = new Visit(page);
        if (step == Start)
            return [.. visit.Shown, .. visit.Heard];
        if (step == Narrow)
            return visit.Do(static screen => screen.World.Drawing.Resize(1024, 768));
        if (step == Rolls)
            return visit.Do(static screen => screen.World.FindComponents<ScrollArea>().ForEach(static area => area.VerticalPosition = 0));
        if (step == Waits)
            return visit.Do(static screen => screen.Step(30 * 60));
        if (step.StartsWith(Hears, StringComparison.Ordinal))
            return visit.Do(_ => Requests.Tell(step[Hears.Length..]));
        if (Enum.TryParse(step, out Key key))
            return visit.Do(screen => screen.Strike(key));
        if (step.StartsWith(Writes, StringComparison.Ordinal))
        {
            string[] words = step[Writes.Length..].Split(Into, 2);
            return visit.Write(words[1], words[0]);
        }

        bool isRefused = step.EndsWith(Refusal, StringComparison.Ordinal);
        string[] way = (isRefused ? step[..^Refusal.Length] : step)[1..^1].Split(Then);
        foreach (string target in way[..^1])
            visit.Click($"[{target}]");
        if (isRefused)
        {
            foreach (string request in known.Where(static line => line.StartsWith(Asks, StringComparison.Ordinal)))
                Requests.Refuse(request.Split(' ')[1], Websocket.Refusal.TooOften);
        }

        return visit.Click($"[{way[^1]}]");
    }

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
