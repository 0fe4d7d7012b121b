using System.Diagnostics;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Quorvane.Backend.Simulation;

/// <summary>The server as a program of its own, which can be stopped in the middle of anything.</summary>
public sealed partial class ServerProcess : IDisposable
{
    /// <summary>Only a server that hangs takes so long: a busy machine has needed more than a minute.</summary>
    static readonly TimeSpan TimeToStart = TimeSpan.FromMinutes(4);

    const int MostKeptOfLog = 10_000;

    readonly Process process;
    readonly StringBuilder log = new();
    long loggedCharacters;

    ServerProcess(Process process)
    {
        this.process = process;
        Logging = ReadLogAsync();
    }

    public int ServicesPort { get; private set; }

    /// <summary>How much it has logged so far. All of that is read, or it would stop to wait for a reader.</summary>
    public long LoggedCharacters => Interlocked.Read(ref loggedCharacters);

    public TimeSpan ProcessorTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    public long MemoryBytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    /// <summary>Ends with the process.</summary>
    Task Logging { get; }

    /// <param name="program">The file <c>Zandrove.dll</c>.</param>
    /// <param name="servicesPort">0 takes a free one.</param>
    public static async Task<ServerProcess> StartAsync(string program, string dataFolder, int servicesPort = 0)
    {
        string port = servicesPort.ToString(CultureInfo.InvariantCulture);
        string[] words = [program, "server", "--local", "--data", dataFolder, "--relay-port", "0", "--services-port", port];
        var process = Process.Start(new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        using var giveUp = new CancellationTokenSource(TimeToStart);
        var server = new ServerProcess(process);
        while (await process.StandardOutput.ReadLineAsync(giveUp.Token) is { } line)
        {
            if (ServicesPortLine().Match(line) is not { Success: true } match)
                continue;
            server.ServicesPort = int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture);
            return server;
        }

        await server.Logging;
        process.Dispose();
        throw new InvalidOperationException($"The server didn't start: {server.log}");
    }

    /// <summary>Ends it at once, as a crash would.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Asks it to end, and waits until it has.</summary>
    /// <returns>Its exit code.</returns>
    public async Task<int> EndAsync()
    {
        Signal("TERM");
        using var giveUp = new CancellationTokenSource(TimeToStart);
        await process.WaitForExitAsync(giveUp.Token);
        return process.ExitCode;
    }

    /// <summary>It neither works nor answers any more, but its connections stay open.</summary>
    public void Suspend() => Signal("STOP");

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        process.Dispose();
    }

    async Task ReadLogAsync()
    {
        char[] buffer = new char[4096];
        while (await process.StandardError.ReadAsync(buffer) is > 0 and int count)
        {
            Interlocked.Add(ref loggedCharacters, count);
            log.Append(buffer, 0, Math.Min(count, MostKeptOfLog - log.Length));
        }
    }

    void Signal(string name)
    {
        using Process kill = Process.Start("kill", [$"-{name}", process.Id.ToString(CultureInfo.InvariantCulture)]);
        kill.WaitForExit();
    }

    [GeneratedRegex(@"services .*port (\d+)")]
    private static partial Regex ServicesPortLine();
}
