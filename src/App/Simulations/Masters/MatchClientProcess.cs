using System.Diagnostics;
using System.Globalization;

namespace Quorvane.Zandrove.App.Simulations.Masters;

/// <summary>One <see cref="MatchClientProgram"/>, and all that it has told.</summary>
sealed class MatchClientProcess : IDisposable
{
    readonly Process process;
    readonly List<(byte Id, double Start, double Clock)> states = [];
    readonly List<string> rooms = [];
    readonly Dictionary<string, string> vitals = [];
    readonly List<string> errors = [];

    /// <param name="options">Further ones of <see cref="MatchClientProgram"/>.</param>
    public MatchClientProcess(int number, int port, params string[] options)
    {
        string[] words = [typeof(MatchClientProcess).Assembly.Location, MatchClientProgram.Command.Name, "--port", $"{port}", "--number", $"{number}", .. options];
        Number = number;
        process = Process.Start(new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        process.OutputDataReceived += (_, line) => Read(line.Data);
        process.ErrorDataReceived += (_, line) => Complain(line.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    public int Number { get; }

    public bool IsMaster { get; private set; }

    public bool IsLoading { get; private set; }

    /// <summary>Null while it plays; whether the match was played to its end.</summary>
    public bool? HasFinished { get; private set; }

    /// <summary>Of all players, as this client counts them.</summary>
    public int Kills { get; private set; }

    public int MostKills { get; private set; }

    public bool HasExited => process.HasExited;

    /// <summary>The level that this player voted for.</summary>
    public string? Vote { get; private set; }

    /// <summary>In which matches it has played: the room's name and its level.</summary>
    public string[] Rooms
    {
        get
        {
            lock (rooms)
                return [.. rooms];
        }
    }

    /// <summary>Everybody's health, by the number of the room's last message.</summary>
    public Dictionary<string, string> Vitals
    {
        get
        {
            lock (vitals)
                return new(vitals);
        }
    }

    public (byte Id, double Start, double Clock)[] States
    {
        get
        {
            lock (states)
                return [.. states];
        }
    }

    public string Errors
    {
        get
        {
            lock (errors)
                return string.Join('\n', errors);
        }
    }

    /// <summary>Waits for a condition. A program that ends before its match does is an error.</summary>
    public static async Task Until(Func<bool> condition, List<MatchClientProcess> clients, CancellationToken cancellation)
    {
        while (!condition())
        {
            if (clients.Find(client => client.HasExited && client.HasFinished == null) is { } crashed)
                throw new InvalidOperationException($"player {crashed.Number} crashed: {crashed.Errors}");
            await Task.Delay(2, cancellation);
        }
    }

    /// <summary>Ends it without a word to the relay.</summary>
    public void Kill() => process.Kill();

    public void Dispose()
    {
        if (!process.HasExited)
            process.Kill();
        process.Dispose();
    }

    void Read(string? line)
    {
        if (line?.Split(' ') is not [var what, .. var words])
            return;
        if (what == "vote")
        {
            Vote = words[0];
            return;
        }

        if (what == "room")
        {
            lock (rooms)
                rooms.Add(string.Join(' ', words));
            return;
        }

        if (what == "vitals")
        {
            lock (vitals)
                vitals[words[0]] = words[1];
            return;
        }

        double[] values = [.. words.Select(static word => double.Parse(word, CultureInfo.InvariantCulture))];
        switch (what)
        {
            case "loading":
                IsLoading = true;
                break;
            case "master":
                IsMaster = values[0] == values[1];
                break;
            case "kills":
                Kills = (int)values[0];
                MostKills = Math.Max(MostKills, Kills);
                break;
            case "end":
                HasFinished = values[0] == 1;
                break;
            case "state":
                lock (states)
                    states.Add(((byte)values[0], values[1], values[2]));
                break;
        }
    }

    void Complain(string? line)
    {
        if (line == null)
            return;
        lock (errors)
            errors.Add(line);
    }
}
