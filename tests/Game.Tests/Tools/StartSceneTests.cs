/*
 * Plays two clients in worlds of their own against one relay and restarts that relay at different
 * moments of a short match. After each restart both must find each other in a running match
 * without any input. The loop gathers the game states in which a restart struck, and the checks at
 * the end make sure that the interesting ones were among them.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tests.Match.Final;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Tools;

public sealed class StartSceneTests
{
    const string Scene = "Start at once";

    /// <summary>
    /// The relay runs in somebody's window. When that closes, another one serves: while the others load, play, vote or are on their way to the
    /// next match.
    /// </summary>
    [Fact]
    public void Whenever_the_relay_begins_anew_its_players_meet_in_another_match_without_a_click()
    {
        GameScenes.Register();
        Scenes.Register(Scene, static _ => StartScene.Build(Scene, GameModeNames.Deathmatch, LevelCatalog.Get("square"), startsAtOnce: true, isSimulated: true));
        using var worlds = new RelayWorlds(2);
        for (int i = 0; i < 2; i++)
        {
            worlds.In(i, static () =>
            {
                // Runs inside each client's world, before its scene loads, so that the match is
                // short enough for the loop to reach its end and the vote.
                GameModeResources.Replace(EndingTests.ShortDeathmatch());
                return World.Current.Scenes.Load(Scene);
            });
        }

        int refusals = 0;
        var states = new HashSet<byte>();
        // Twelve values from 0.1 to 15.5, spread so that the restarts fall into different phases.
        for (double moment = 0.1; moment < 16; moment += 1.4)
        {
            worlds.Run(moment);
            // Without a controller the client is still loading or between matches, which counts as
            // NoState.
            states.Add(worlds.In(0, static () => GameController.Instance?.CurrentStateId ?? GameStateId.NoState));
            worlds.Relay.Restart();
            worlds.RunUntil(MeetInMatch, seconds: 40);
            refusals += worlds.Log.TakeErrors("refused to take this player back");
        }

        // Guards the test itself: if the timing shifts and a phase is no longer hit, this fails
        // instead of letting the loop pass without having tried it. The refusals likewise prove
        // that going back to the old room was tried and turned down.
        Assert.Superset(new HashSet<byte> { GameStateId.NoState, GameStateId.Running, GameStateId.NextLevelVote, GameStateId.WaitForNextGame }, states);
        Assert.True(refusals > 0);

        // One room in total and two players seen by both clients: two matches with one player each
        // would not do. The state machine must run as well, since being in a room doesn't mean
        // that the match has begun.
        bool MeetInMatch() => worlds.Relay.Rules.Rooms == 1 && Enumerable.Range(0, 2).All(i =>
            worlds.Client(i).Room is { Players.Count: 2 } && worlds.In(i, static () => GameController.Instance is { IsStateMachineRunning: true }));
    }
}
