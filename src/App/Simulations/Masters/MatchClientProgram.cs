using System.Diagnostics;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.App.Commands;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Simulations.Masters;

/// <summary>
/// A player as a program of its own, over a real socket and in real time, with a bot at the controls. It plays one match and writes a line
/// for everything that <see cref="MatchClientProcess"/> wants to know.
/// </summary>
static class MatchClientProgram
{
    public static readonly Command Command = new("match-client", "match-client --port N --number N", "", RunAsync);

    /// <summary>The match is over soon: somebody waits for it.</summary>
    static readonly GameMode mode = PlainController.Mode with
    {
        Settings = new PlainSettings { MaxPlayers = 5, WarmupDuration = 5, StartingDuration = 2, RunningDuration = 8, WinnersDuration = 2, StatisticsDuration = 2 },
    };

    static readonly TimeSpan frame = TimeSpan.FromSeconds(1 / 40.0);

    static Task<int> RunAsync(Options options)
    {
        GameScenes.Register();
        int number = options.Whole("number", 0);
        using var world = new World(new WorldOptions { Name = $"player {number}", Seed = (ulong)number + 1, RealTime = TimeProvider.System, Log = new ConsoleLog() });
        bool hasEnded = false;
        Task entering;
        using (world.Enter())
        {
            GameModeResources.Replace(mode);
            RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, world.Log) { UserId = $"user{number}" });
            entering = Enter(options.Port("port", 0), number, finished =>
            {
                Tell("end", finished ? 1 : 0);
                hasEnded = true;
            });
        }

        var report = new Report();
        var clock = Stopwatch.StartNew();
        for (TimeSpan last = clock.Elapsed; !hasEnded; Thread.Sleep(TimeSpan.FromTicks(Math.Max(0, (frame - (clock.Elapsed - last)).Ticks))))
        {
            TimeSpan now = clock.Elapsed;
            world.Step((float)(now - last).TotalSeconds);
            last = now;
            if (entering.IsFaulted)
                throw entering.Exception!.GetBaseException();
            using World.Scope scope = world.Enter();
            if (PlayerControls.Instance is { Simulator: not MatchBot } controls)
                controls.Simulator = controls.Owner.Add(new MatchBot(new WorldRandom((ulong)number)));
            if (RelayNetwork.Client.InRoom && GameController.Instance != null)
                report.Write();
        }

        return Task.FromResult(0);
    }

    static async Task Enter(int port, int number, Action<bool> exit)
    {
        const string room = "match";
        await RelayTasks.Connect("127.0.0.1", port, "", "1");
        if (number == 0)
        {
            var properties = new PropertyTable { [RoomProperties.GameModeKey] = mode.Name, [RoomProperties.LevelKey] = "square" };
            await RelayTasks.CreateRoom(room, new RoomOptions { CustomRoomProperties = properties }, TypedLobby.Default, null);
            RelayNetwork.Client.IsMessageQueueRunning = false;
        }
        else
        {
            await RelayTasks.JoinRoom(room, null, isMessageQueueRunning: false);
        }

        Tell("loading", number);
        GameManager.LoadMatch(new PlayerIdentity($"user{number}", $"Player {number}", IsSimulated: true), (finished, _) => exit(finished));
    }

    static void Tell(string what, params double[] values) =>
        Console.WriteLine($"{what} {string.Join(' ', values.Select(static value => value.ToString("R", CultureInfo.InvariantCulture)))}");

    /// <summary>Writes what has changed.</summary>
    sealed class Report
    {
        byte state;
        int master;
        int kills = -1;

        public void Write()
        {
            RelayRoom room = RelayNetwork.Client.Room!;
            if (room.MasterClientId != master)
                Tell("master", master = room.MasterClientId, RelayNetwork.Client.LocalPlayer.ActorNumber);
            if (GameController.Instance!.CurrentStateId != state)
            {
                state = GameController.Instance.CurrentStateId;

                // The difference between the relay's clock and this machine's is the same for all processes.
                double clock = RelayNetwork.Client.ServerTime - (TimeProvider.System.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;
                Tell("state", state, room.CustomProperties.GetValueOrDefault(RoomProperties.StateStartTimeKey) as double? ?? 0, clock);
            }

            int sum = room.Players.Sum(static player => player.GetKills());
            if (sum != kills && state >= GameStateId.Running)
                Tell("kills", kills = sum);
        }
    }
}
