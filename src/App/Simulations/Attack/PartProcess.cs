using System.Diagnostics;
using System.Globalization;

namespace Quorvane.Zandrove.App.Simulations.Attack;

/// <summary>A part of the simulation as a program of its own, which answers each line with another. It ends when its input does.</summary>
sealed class PartProcess : IDisposable
{
    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(10);

    readonly Process process;

    public PartProcess(string program, params IEnumerable<string> words)
    {
        process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [program, .. words])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
    }

    /// <returns>The numbers of the answer.</returns>
    public async Task<long[]> AskAsync(string line)
    {
        await process.StandardInput.WriteLineAsync(line);
        string answer = await process.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException("A part of the attack has ended early; its error stands above.");
        return [.. answer.Split(' ').Select(word => long.Parse(word, CultureInfo.InvariantCulture))];
    }

    public void Dispose()
    {
        process.StandardInput.Close();
        if (!process.WaitForExit(TimeToEnd))
            process.Kill();
        process.Dispose();
    }
}
