using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>How bots defend the sites of the bomb mode. The attackers stand still at their start.</summary>
public sealed class DefenceTests : IDisposable
{
    const int Players = 6, Rounds = 2;

    /// <summary>Nobody is there earlier who has walked.</summary>
    internal const double SecondsToSite = 9;

    readonly SimulatedMatch match = new(LongRounds(), seed: 5, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], frameRate: 30);

    static DefuseController Game => (DefuseController)GameController.Instance!;

    public void Dispose() => match.Dispose();

    /// <summary>
    /// In every second round, those who were two fewer ran home and stood about there until the bomb went off. Then they ran into its guards at once,
    /// and fell: they have a chance at the last moment, when these run from the bomb.
    /// </summary>
    [Fact]
    public void The_last_defender_goes_to_the_bomb_and_defuses_it()
    {
        const double latestStart = 14;   // seconds before the bomb goes off
        for (int round = 1; round <= Rounds; round++)
        {
            RunUntil(() => Game.CurrentStateId == GameStateId.RoundRunning && RelayNetwork.Client.Room!.GetRoundNumber() == round && Game.LocalPlayer != null);
            foreach (int fallen in Enumerable.Range(0, Players).Where(player => In(player, static () => GameController.LocalTeam == Team.Ct)).Skip(1))
                In(fallen, static () => Game.RequestDie());
            RunUntil(static () => GameRpcHelper.GetStateElapsedTime() > SecondsToSite);
            int planter = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
            In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
            RunUntil(static () => BombManager.Instance.IsSapperAlive);
            Assert.InRange(In(0, static () => BombManager.Instance.DetonationTime - RelayNetwork.Client.ServerTime), 0, latestStart);
            RunUntil(static () => Game.CurrentStateId == GameStateId.RoundEnding);
            Assert.True(In(0, static () => BombManager.Instance.IsDefused), $"The bomb of round {round} went off.");
        }
    }

    /// <summary>They came one by one, and fell one by one. But whoever had shot the last attacker beside the bomb went away from it, too.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_is_near_the_bomb_waits_for_other_defenders_if_there_is_anybody_to_fear(bool areAttackersLeft)
    {
        const float near = 25;   // round the corner, on both ways
        RunUntil(static () => Game.CurrentStateId == GameStateId.RoundRunning && GameRpcHelper.GetStateElapsedTime() > SecondsToSite);
        int planter = Enumerable.Range(0, Players).First(player => In(player, static () => BombManager.Instance.IsLocalBomber));
        int[] defenders = [.. Enumerable.Range(0, Players).Where(player => In(player, static () => GameController.LocalTeam == Team.Ct))];
        Vector3 site = In(planter, static () => BombManager.Instance.BombSites[0].Transform.Position);
        Vector3 far = In(planter, static () => World.Current.FindComponents<SpawnZone>().First(static zone => zone.Team == Team.Ct).RandomPoint().Position);
        Vector3 corner = In(planter, static () => LevelWays.Of(GameController.Instance!.Level.Name, World.Current.Background).GetAwaiter().GetResult().Returns[0].Other[0]);
        foreach (int defender in defenders)
            In(defender, () => Game.LocalPlayer!.Transform.Position = defender == defenders[0] ? corner : far);
        In(planter, () => BombManager.Instance.PlantBomb(site, 0));
        RunUntil(static () => Game.CurrentStateId == GameStateId.BombPlanted);
        double start = match.Seconds;
        foreach (int attacker in Enumerable.Range(0, Players).Except(defenders).Where(_ => !areAttackersLeft))
            In(attacker, static () => Game.RequestDie());
        RunUntil(static () => BombManager.Instance.IsSapperAlive);
        if (!areAttackersLeft)
            Assert.InRange(match.Seconds - start, 0, 5);
        else
            Assert.All(defenders, player => Assert.InRange(In(player, () => Vector3.Distance(Game.LocalPlayer!.Transform.Position, site)), 0, near));
    }

    static GameMode LongRounds() => SimulatedMode.Find(GameModeNames.Defuse).Mode.With(static (DefuseSettings rules) => rules with
    {
        WarmupTime = 3, StartingTime = 1, RoundStartingTime = 2, RoundRunningTime = 20, RoundEndingTime = 1, RoundsCount = 7,
    });

    /// <summary>On all clients.</summary>
    void RunUntil(Func<bool> condition)
    {
        const double limit = 60;
        double start = match.Seconds;
        while (!Enumerable.Range(0, Players).All(player => In(player, () => GameController.Instance?.IsStateMachineRunning == true && condition())))
        {
            Assert.True(match.Seconds < start + limit, $"The match stays in state {In(0, static () => GameController.Instance?.CurrentStateId)}.");
            Assert.Null(match.Step());
            for (int i = 0; i < Players; i++)
                In(i, static () => PlayerControls.Instance?.SetSourceType(GameController.LocalTeam == Team.Tr ? InputSourceType.Keyboard : InputSourceType.InputSimulator));
        }
    }

    void In(int player, Action action) => In(player, () =>
    {
        action();
        return true;
    });

    T In<T>(int player, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(player).Enter();
        return read();
    }
}
