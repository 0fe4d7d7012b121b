/*
 * Connects to a relay on the local machine, enters the room "match" and steps a World against the
 * system clock until that match calls back. RunAsync installs the mode and the relay client inside
 * the world's scope, starts Enter without awaiting it, and then runs the frame loop. The loop puts
 * a MatchBot at the controls, lets Report write what has changed, and votes if asked to. Number 0
 * creates the room and the others join it by name, so number 0 has to come first. Standard output
 * carries lines of a word and its values, and load errors go to standard error.
 */
using System.Diagnostics;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.Simulations.Masters;

/// <summary>
/// A player as a program of its own, over a real socket and in real time, with a bot at the controls. It plays one match and writes a line
/// for everything that <see cref="MatchClientProcess"/> wants to know. With <c>--goes-on</c> it votes, and goes on into the next match.
/// </summary>
static class MatchClientProgram
{
    public static readonly Command Command = new("match-client", "match-client --port N --number N [--goes-on]", "", RunAsync);

    static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 40.0);

    static Task<int> RunAsync(Options options)
    {
        GameScenes.Register();
        int number = options.Whole("number", 0);
        bool goesOn = options.Has("goes-on");
        // Seeds differ by client and start at 1: number 0 gets seed 1, number 3 gets seed 4.
        using var world = new World(new WorldOptions { Name = $"player {number}", Seed = (ulong)number + 1, RealTime = TimeProvider.System, Log = new ConsoleLog() });
        bool hasEnded = false;
        Task entering;
        using (world.Enter())
        {
            GameMode mode = ShortDeathmatch();
            GameModeResources.Replace(mode);
            RegionCatalog.UseServer("127.0.0.1", options.Port("port", 0));
            RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, world.Log) { UserId = $"user{number}" });
            entering = Enter(mode, number, goesOn, finished =>
            {
                Tell("end", finished ? 1 : 0);
                hasEnded = true;
            });
        }

        var report = new Report();
        var clock = Stopwatch.StartNew();
        // Sleeps for what is left of the 25 ms frame: a step of 10 ms leaves 15, one of 40 leaves
        // nothing. Without the Max, Thread.Sleep would get a negative time and throw. The continue
        // in the body comes through here too, so waiting for the room does not spin.
        for (TimeSpan last = clock.Elapsed; !hasEnded; Thread.Sleep(TimeSpan.FromTicks(Math.Max(0, (Frame - (clock.Elapsed - last)).Ticks))))
        {
            TimeSpan now = clock.Elapsed;
            // The step is as long as the time that has really passed, so after a slow frame the
            // world catches up with the clock.
            world.Step((float)(now - last).TotalSeconds);
            last = now;
            // Nobody awaits the task. Without this check a failed connection would go unnoticed,
            // and the loop would run on because only the callback of LoadMatch sets hasEnded.
            if (entering.IsFaulted)
                throw entering.Exception!.GetBaseException();
            using World.Scope scope = world.Enter();
            // The pattern also matches when there is no simulator at all. It is tested in each
            // frame, so controls that are created later get a bot as well.
            if (PlayerControls.Instance is { Simulator: not MatchBot } controls)
                controls.Simulator = controls.Owner.Add(new MatchBot(new WorldRandom((ulong)number)));
            // Report and Vote use the room and the controller without testing for null, so both
            // must be there from here on.
            if (!RelayNetwork.Client.InRoom || GameController.Instance is not { } game)
                continue;
            report.Write();
            if (goesOn && game.CurrentStateId == GameStateId.NextLevelVote)
                Vote(number);
        }

        // The exit code is 0 however the match ended. Only the "end" line tells: 1 for finished, 0
        // for not.
        return Task.FromResult(0);
    }

    /// <summary>The match is over soon: somebody waits for it.</summary>
    static GameMode ShortDeathmatch() => GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with
    {
        WarmupDuration = 5, StartingDuration = 2, DeathMatchDuration = 8, WinnersDuration = 2, StatisticsDuration = 2, LevelUpDuration = 1,
        RewardDuration = 1, NextLevelVotingDuration = 5, WaitForNextGameTime = 2,
    });

    /// <summary>The first player wants another level than all others.</summary>
    static void Vote(int number)
    {
        string level = RelayNetwork.Client.Room!.GetCandidates()[number == 0 ? 0 : 1];
        // Vote is called in each frame of the voting state. A vote that already counts ends it
        // here, so it is not sent and written again.
        if (NextLevelVoteRpcHelper.Instance.HasLocalVoteFor(level))
            return;
        NextLevelVoteRpcHelper.Instance.SendVote(level);
        Console.WriteLine($"vote {level}");
    }

    static async Task Enter(GameMode mode, int number, bool goesOn, Action<bool> exit)
    {
        const string room = "match";
        Region region = RegionCatalog.Regions[0];
        await RelayTasks.Connect(region.Address, region.Port, "", "1");
        if (number == 0)
        {
            // Access depends on the --goes-on of number 0 alone. For the others the flag only
            // decides whether they vote.
            var properties = new PropertyTable
            {
                [RoomProperties.GameModeKey] = mode.Name,
                [RoomProperties.LevelKey] = "square",
                [RoomProperties.RegionKey] = region.Code,
                [RoomProperties.AccessKey] = (int)(goesOn ? RoomAccess.Public : RoomAccess.Private),
            };
            await RelayTasks.CreateRoom(room, new RoomOptions { PublishUserId = true, CustomRoomProperties = properties }, TypedLobby.Default, null);
            // Joiners pass the same setting to JoinRoom, so both ways reach LoadMatch with the
            // message queue stopped.
            RelayNetwork.Client.IsMessageQueueRunning = false;
        }
        else
        {
            await RelayTasks.JoinRoom(room, null, isMessageQueueRunning: false);
        }

        Tell("loading", number);
        GameManager.LoadMatch(new PlayerIdentity($"user{number}", $"Player {number}", IsSimulated: true), (finished, error, _) =>
        {
            if (error != null)
                Console.Error.WriteLine(error);
            exit(finished);
        });
    }

    /// <summary>
    /// The invariant culture and "R" keep the decimal point and the exact value on any machine: 3,
    /// 12.5 and 0.25 after "state" become "state 3 12.5 0.25".
    /// </summary>
    static void Tell(string what, params double[] values) =>
        Console.WriteLine($"{what} {string.Join(' ', values.Select(static value => value.ToString("R", CultureInfo.InvariantCulture)))}");

    /// <summary>Writes what has changed.</summary>
    sealed class Report
    {
        string? playedIn;
        byte state;
        int master;
        /// <summary>
        /// No sum of kills is -1, so the first one is written even when it is 0.
        /// </summary>
        int kills = -1;
        uint vitalsAt;

        public void Write()
        {
            RelayRoom room = RelayNetwork.Client.Room!;
            // The name is remembered only once the state machine runs. Until then the test is
            // repeated, and a new room gets its line later instead of none.
            if (room.Name != playedIn && GameController.Instance!.IsStateMachineRunning)
                Console.WriteLine($"room {playedIn = room.Name} {room.GetLevelName()}");
            if (room.MasterClientId != master)
                Tell("master", master = room.MasterClientId, RelayNetwork.Client.LocalPlayer.ActorNumber);
            if (GameController.Instance!.CurrentStateId != state)
            {
                state = GameController.Instance.CurrentStateId;

                // The difference between the relay's clock and this machine's is the same for all processes.
                double clock = RelayNetwork.Client.ServerTime - (TimeProvider.System.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;
                Tell("state", state, room.CustomProperties.GetValueOrDefault(RoomProperties.StateStartTimeKey) as double? ?? 0, clock);
            }

            // While the log catches up vitalsAt stays as it was, so the line is only put off.
            if (RelayNetwork.Client.RoomSequence != vitalsAt && VitalsLog.IsCreated && !VitalsLog.Instance.IsCatchingUp)
            {
                vitalsAt = RelayNetwork.Client.RoomSequence;
                Console.WriteLine($"vitals {vitalsAt} {string.Join(',', room.Players.Select(static player => $"{player.ActorNumber}:{player.GetHealth()}"))}");
            }

            int sum = room.Players.Sum(static player => player.GetKills());
            // Uses the state that was updated above. A sum that changes before Running is not
            // remembered, and is written once that state is reached.
            if (sum != kills && state >= GameStateId.Running)
                Tell("kills", kills = sum);
        }
    }
}
