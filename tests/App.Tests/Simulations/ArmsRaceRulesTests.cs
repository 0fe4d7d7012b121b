using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>What a kill is worth, in a real match of two.</summary>
public sealed class ArmsRaceRulesTests : IDisposable
{
    const int Killer = 0;
    const int Victim = 1;

    readonly SimulatedMatch match = new(
        SimulatedMode.Find(GameModeNames.ArmsRace).Mode.With(static (ArmsRaceSettings rules) => rules with { MaxPlayers = 2, StartingDuration = 1, UntouchableTime = 0 }),
        seed: 1,
        [ClientPlan.Calm(Killer), ClientPlan.Calm(Victim)]);

    /// <summary>The first that the match found in itself.</summary>
    string? fault;

    public ArmsRaceRulesTests()
    {
        Until(() => In(Killer, static () => GameController.Instance?.CurrentStateId == GameStateId.Running));
        Run(1);   // the race begins with a new life
        Until(AllLive);
    }

    public void Dispose() => match.Dispose();

    /// <summary>The killer stands at the foot of the ladder, where two kills with the P90 are asked for.</summary>
    [Theory]
    [InlineData("one of two kills", WeaponId.P90, 0, 0, 0)]
    [InlineData("the enemies' leader is worth a level", WeaponId.P90, 1, 1, 1)]
    [InlineData("another gun doesn't count", WeaponId.AKR, 1, 0, 1)]
    [InlineData("a knife takes one up and the other down", WeaponId.Knife, 1, 1, 0)]
    public void Kills_move_players_on_the_ladder(string why, WeaponId weapon, int victimLevel, int killerAfter, int victimAfter)
    {
        for (int level = 1; level <= victimLevel; level++)
        {
            In(Victim, static () => Do(ArmsRaceRpcHelper.Instance.SendLevelUp));
            Run(0.3);
        }

        KillEnemyOf(Killer, weapon);
        Until(() => In(Victim, static () => GameController.LocalRoomPlayer.GetDeaths()) == 1);
        Run(0.5);
        Assert.Equal((why, killerAfter, victimAfter), (why, LevelOf(Killer), LevelOf(Victim)));
    }

    /// <summary>Nobody has risen since, so the others still hunt the same leader. The match must know that, too.</summary>
    [Fact]
    public void A_leader_who_has_lost_all_levels_is_still_worth_one()
    {
        KillEnemyOf(Victim, WeaponId.Knife);
        Until(() => LevelOf(Victim) == 1);
        In(Victim, static () => Do(GameController.Instance!.RequestDie));
        Until(() => LevelOf(Victim) == 0 && !AllLive());
        Until(AllLive);
        Run(0.5);   // both lives begin in the same moment, and a hit that comes before the new health counts for nothing
        KillEnemyOf(Killer, WeaponId.P90);
        Until(() => LevelOf(Killer) == 1);
        Run(0.5);
        Assert.Null(fault);
    }

    /// <summary>Two boxes lay on each other at the top of the screen, and under them stood the next enemy.</summary>
    [Fact]
    public void One_line_tells_of_the_won_weapon_and_of_the_leaders_end()
    {
        In(Victim, static () => Do(ArmsRaceRpcHelper.Instance.SendLevelUp));
        Run(0.3);
        KillEnemyOf(Killer, WeaponId.P90);
        Until(() => In(Killer, static () => View<ArmsRaceLevelUpIndicator>().IsVisible));
        Assert.Equal((true, false), In(Killer, static () => (View<ArmsRaceLevelUpIndicator>().Owner.FindBelow("Text")!.Require<Text>().Value == LocalizedTerms.ArmsRace.LeaderKilled, View<AlertView>().IsVisible)));

        static T View<T>()
            where T : View => GameController.Instance!.GameView.GetView<T>();
    }

    static PlayerController? Enemy() => PlayerManager.IsCreated ? PlayerManager.Instance.RemotePlayers.FirstOrDefault() : null;

    static bool Do(Action action)
    {
        action();
        return true;
    }

    void KillEnemyOf(int client, WeaponId weapon)
    {
        var part = new HitboxHit(default, Vector3.UnitY, 1, Damage: 15, 10, BoneId.Spine2, false);
        In(client, () => Do(() => Enemy()!.HitController.Hit(
            new HitData { WeaponId = weapon, Direction = Vector3.UnitZ, Hits = [.. Enumerable.Repeat(part, 16)] }, PlayerManager.Instance.LocalPlayer!.HitController)));
    }

    bool AllLive() => Array.TrueForAll([Killer, Victim], client => In(client, static () => Enemy() != null && PlayerManager.Instance.LocalPlayer != null));

    void Until(Func<bool> condition)
    {
        for (double limit = match.Seconds + 30; !condition();)
        {
            Assert.True(match.Seconds < limit, "It took too long.");
            string? found = match.Step();
            fault ??= found;
        }
    }

    void Run(double seconds)
    {
        double end = match.Seconds + seconds;
        Until(() => match.Seconds > end);
    }

    T In<T>(int client, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(client).Enter();
        return read();
    }

    int LevelOf(int client) => In(client, static () => GameController.LocalRoomPlayer.GetLevel());
}
