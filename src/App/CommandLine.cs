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
    /// <summary>By what people want.</summary>
    static readonly (string Purpose, Command[] Commands)[] Listed =
    [
        ("Play", [PlayCommand.Command, TestLevelCommand.Command]),
        ("Host", [ServerCommand.Command]),
        ("Look", [ShotCommand.Command, GalleryCommand.Command, FilmCommand.Command, FallsCommand.Command, StillsCommand.Command, WatchCommand.Command, HandsCommand.Command, LookCommand.Command]),
        ("Check and measure", [CheckCommand.Command, SightCommand.Command, SimulateCommand.Command, BenchCommand.Command, StartUpCommand.Command]),
    ];

    /// <summary>Programs that others of them start.</summary>
    static readonly Command[] Unlisted =
    [
        AttackedRelay.Command, BenchServer.Command, MatchClientProgram.Command, RelayAttackers.Command, SearchClientProgram.Command, ServicesAttackers.Command,
    ];

    public static async Task<int> RunAsync(string[] words)
    {
        if (words is ["help" or "--help" or "-h", .. var about])
            return PrintHelp(about.FirstOrDefault());

        bool plays = words.Length == 0 || words[0].StartsWith("--", StringComparison.Ordinal);
        Command? command = plays ? PlayCommand.Command : Find(words[0]);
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
            Tell($"{e.Message}\nUsage: ./run {command.Usage}");
            return 2;
        }
        catch (Exception e) when (e is RelayStartException or ServerStartException)
        {
            Tell($"{e.Message}\n--relay-port N, --services-port N and --data FOLDER choose others.");
            return 1;
        }
        catch (Exception e) when (e is WindowException or AssetException or IOException or UnauthorizedAccessException)
        {
            Tell(e.Message);
            return 1;
        }
        catch (Exception e) when (plays)
        {
            Console.Error.WriteLine(e);
            Tell($"The game has ended because of a fault: {e.Message}\ngame.log tells more. It lies in {Device.UserFolder("Zandrove")}, unless --data names another folder.");
            return 1;
        }

        // Whoever plays may have no console.
        void Tell(string text)
        {
            if (plays)
                DesktopMessage.Show(text);
            else
                Console.Error.WriteLine(text);
        }
    }

    static Command? Find(string name) => Listed.SelectMany(static group => group.Commands).Concat(Unlisted).FirstOrDefault(command => command.Name == name);

    /// <param name="name">Of a command, or null for the list of all.</param>
    static int PrintHelp(string? name)
    {
        if (name == null)
        {
            PrintList();
            return 0;
        }

        if (Find(name == "play" ? "" : name) is not { } command)
        {
            Console.Error.WriteLine($"There is no command \"{name}\". \"./run help\" lists them.");
            return 2;
        }

        Console.WriteLine($"{command.Summary}\n");
        Console.WriteLine($"    ./run {command.Usage.Replace(" [--", "\n        [--", StringComparison.Ordinal)}");
        return 0;
    }

    /// <summary>What each does in a few words. The rest of its summary stands in its own help.</summary>
    static void PrintList()
    {
        foreach (var (purpose, commands) in Listed)
        {
            Console.WriteLine(purpose);
            foreach (Command command in commands)
                Console.WriteLine($"    ./run {command.Name,-12}{command.Summary.Split(';', ':')[0]}");
        }

        Console.WriteLine("\n./run help COMMAND tells what a command takes; ./run help play, what the game does.");
    }
}
