using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.Bench.Relay;
using Quorvane.Zandrove.App.Commands;
using Quorvane.Zandrove.App.Server;
using Quorvane.Zandrove.App.Simulations.Attack.Relay;
using Quorvane.Zandrove.App.Simulations.Attack.Services;
using Quorvane.Zandrove.App.Simulations.Masters;
using Quorvane.Zandrove.App.Simulations.Meetings;

namespace Quorvane.Zandrove.App;

/// <summary>
/// One word after <c>./run</c>. <see cref="Run"/> gets the words behind it and returns the exit code. Without a summary the command is one that
/// others start, and the help leaves it out.
/// </summary>
public sealed record Command(string Name, string Usage, string Summary, Func<Options, Task<int>> Run)
{
    /// <summary>Options that other programs give, not people; the help leaves them out.</summary>
    public string UnlistedOptions { get; init; } = "";
}

/// <summary>Finds the command that the first word names and runs it.</summary>
public static class CommandLine
{
    static readonly Command[] Commands =
    [
        AttackedRelay.Command,
        BenchCommand.Command,
        BenchServer.Command,
        CheckCommand.Command,
        MatchClientProgram.Command,
        RelayAttackers.Command,
        SearchClientProgram.Command,
        ServerCommand.Command,
        ServicesAttackers.Command,
        ShotCommand.Command,
        GalleryCommand.Command,
        FilmCommand.Command,
        StillsCommand.Command,
        WatchCommand.Command,
        HandsCommand.Command,
        LookCommand.Command,
        StartUpCommand.Command,
        SimulateCommand.Command,
        TestLevelCommand.Command,
    ];

    public static async Task<int> RunAsync(string[] words)
    {
        if (words is ["help" or "--help" or "-h", ..])
        {
            PrintHelp();
            return 0;
        }

        bool plays = words.Length == 0 || words[0].StartsWith("--", StringComparison.Ordinal);
        Command? command = plays ? PlayCommand.Command : Array.Find(Commands, c => c.Name == words[0]);
        if (command == null)
        {
            Console.Error.WriteLine($"There is no command \"{words[0]}\". \"./run help\" lists them.");
            return 2;
        }

        try
        {
            var options = new Options(plays ? words : words.AsSpan(1));
            options.RequireKnown($"{command.Usage} {command.UnlistedOptions}");
            return await command.Run(options);
        }
        catch (UsageException e)
        {
            Console.Error.WriteLine($"{e.Message}\nUsage: ./run {command.Usage}");
            return 2;
        }
        catch (Exception e) when (e is RelayStartException or ServerStartException)
        {
            Console.Error.WriteLine($"{e.Message}\n--relay-port N, --services-port N and --data FOLDER choose others.");
            return 1;
        }
        catch (Exception e) when (e is WindowException or AssetException or IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    static void PrintHelp()
    {
        Command[] all = [PlayCommand.Command, .. Commands.Where(c => c.Summary.Length > 0)];
        int width = all.Max(c => c.Usage.Length);
        foreach (Command command in all)
            Console.WriteLine($"./run {command.Usage.PadRight(width)}   {command.Summary}");
    }
}
