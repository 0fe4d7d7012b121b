using System.Diagnostics;
using System.Globalization;
using System.Text;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// The program's log: always a file in the data folder, and the console if somebody wants to watch. The file of the run
/// before stays beside it. Any thread.
/// </summary>
public sealed class ApplicationLog : ILoggerProvider
{
    /// <summary>An error in every frame must not fill the disk.</summary>
    const long MostBytes = 10 << 20;

    /// <summary>The last run mostly needs less than one. On a machine that was busy it took eight.</summary>
    static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(20);

    readonly string path;
    readonly string previousPath;
    readonly LogLevel least;
    readonly TextWriter? console;
    readonly Lock gate = new();

    /// <summary>Nobody else can open it: another window of the game finds its own name by that.</summary>
    readonly FileStream claim;

    StreamWriter file;

    /// <param name="folder">Where the file goes. A second window of the game writes to a file of its own there.</param>
    /// <param name="isVerbose">Writes to the console too, and writes debug lines.</param>
    public ApplicationLog(string folder, bool isVerbose)
    {
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The game can't keep its files in {folder}. Make that a folder that you may write to, or choose another.", e);
        }

        least = isVerbose ? LogLevel.Debug : LogLevel.Information;
        console = isVerbose ? Console.Error : null;

        long start = Stopwatch.GetTimestamp();
        for (int window = 1; ; window++)
        {
            Window = window;
            string name = window == 1 ? "game" : $"game-{window}";
            path = Path.Combine(folder, $"{name}.log");
            previousPath = Path.Combine(folder, $"{name}.previous.log");
            try
            {
                claim = new FileStream($"{path}.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
                break;
            }
            catch (IOException) when (File.Exists(FarewellPath) && Stopwatch.GetElapsedTime(start) < LongestFarewell)
            {
                window--;
                Thread.Sleep(20);
            }
            catch (IOException) when (window < 20)
            {
                // Taken; the next name may be free.
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                throw new IOException($"The game can't write to {folder}. Allow it, or choose another folder.", e);
            }
        }

        File.Delete(FarewellPath);
        file = Begin();
    }

    /// <summary>1 for the first window of the game that uses the folder, 2 for one beside it, and so on.</summary>
    public int Window { get; }

    string FarewellPath => $"{path}.closing";

    /// <summary>
    /// The window has been closed, and the program will end soon. Whoever starts the game again at once waits for its number: a second window
    /// has another player, and all would seem lost.
    /// </summary>
    public void SayFarewell()
    {
        try
        {
            File.Create(FarewellPath).Dispose();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A full disk doesn't keep the game from ending.
        }
    }

    public ILogger CreateLogger(string categoryName) => new Source(this, categoryName);

    public void Dispose()
    {
        lock (gate)
        {
            try
            {
                file.Dispose();
            }
            catch (IOException)
            {
                // A full disk lacks the last lines. Whatever else ended the game is what the player must read.
            }

            claim.Dispose();   // the farewell stays for whoever waits, and goes with the next start
        }
    }

    /// <summary>The game can be played without its log: somebody may read it in a program that lets nobody else write.</summary>
    StreamWriter Begin()
    {
        try
        {
            if (File.Exists(path))
                File.Move(path, previousPath, overwrite: true);
            return new StreamWriter(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read)) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"There is no log of this run: {e.Message}");
            return StreamWriter.Null;
        }
    }

    void Write(LogLevel level, string source, string message, Exception? exception)
    {
        var line = new StringBuilder();
        line.Append(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss.fff} {level} {source}: {message}");
        if (exception != null)
            line.AppendLine().Append(exception);

        lock (gate)
        {
            console?.WriteLine(line);
            try
            {
                file.WriteLine(line);
                if (file.BaseStream.Length > MostBytes)
                {
                    file.Dispose();
                    file = Begin();
                }
            }
            catch (Exception e) when (e is IOException or ObjectDisposedException)
            {
                // A full disk must not end the game; whoever watches still sees the line.
                if (console == null)
                    Console.Error.WriteLine(line);
            }
        }
    }

    sealed class Source(ApplicationLog log, string name) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel >= log.least && logLevel != LogLevel.None;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (IsEnabled(logLevel))
                log.Write(logLevel, name, formatter(state, exception), exception);
        }
    }
}
