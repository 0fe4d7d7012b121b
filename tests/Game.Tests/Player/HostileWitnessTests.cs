/*
 * Checks how a client that joins late learns the players' health from others who may lie, keep
 * silent or ask too much. The first test judges a reported state by itself; the others run several
 * relay worlds side by side, bring clients in one after another through Join, and poll with
 * RunUntil until a world has caught up. A silent witness is made by stopping the message queue of
 * world 0, which stays in the room. World indices start at 0 but actor numbers at 1, so world 1
 * plays actor 2.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>Who comes into a running match must believe others about the players' health. One who lies or says nothing costs a moment.</summary>
public sealed class HostileWitnessTests
{
    const double Now = 200;

    [Theory]
    [InlineData(100, 150, 206, true)]
    [InlineData(0, 200, 0, true)]
    [InlineData(0, 201, 0, false)]
    [InlineData(100, 0, 207, false)]
    [InlineData(100, 0, 1e12, false)]
    [InlineData(100, 0, double.NaN, false)]
    [InlineData(1000, 0, 0, false)]
    public void Nobody_dies_in_the_future_or_has_to_wait_for_ever(int health, double deathTime, double busyUntil, bool isSound)
    {
        // Measured at 200, a death at 200 passes and one at 201 does not; being busy until 206
        // passes, until 207 does not. NaN needs its own row because comparisons with it come out
        // false.
        var state = new VitalsState([1, health, 0], [deathTime, busyUntil], [default], []);
        Assert.Equal(isSound, state.IsSoundAt(Now));
    }

    [Fact]
    public void A_latecomer_asks_the_next_one_when_the_first_says_nothing()
    {
        using var worlds = new RelayWorlds(3);
        Join(worlds, 0, Team.Tr);
        Join(worlds, 1, Team.Ct);
        worlds.RunUntil(() => Knows(worlds, 0) && Knows(worlds, 1), 5);
        using (worlds[0].Enter())
        {
            var part = new HitboxHit(default, Vector3.One, 0, 20, 80, BoneId.Hip, false);
            PlayerManager.Instance.RemotePlayers.Single().HitController.Hit(
                new HitData { WeaponId = WeaponId.AKR, Direction = Vector3.UnitZ, Hits = [part] }, PlayerManager.Instance.LocalPlayer!.HitController);
        }

        // World 1 must have seen the damage before world 0 falls silent, or nobody would be left
        // who could tell the latecomer.
        worlds.RunUntil(() => HealthOf(worlds, 1, 2) < 100, 5);
        int hurt = HealthOf(worlds, 1, 2);
        using (worlds[0].Enter())
            RelayNetwork.Client.IsMessageQueueRunning = false;
        Join(worlds, 2, Team.Ct);
        worlds.RunUntil(() => Knows(worlds, 2), 5);
        Assert.Equal(hurt, HealthOf(worlds, 2, 2));
    }

    [Fact]
    public void The_only_witness_holds_nobody_up()
    {
        using var worlds = new RelayWorlds(2);
        Join(worlds, 0, Team.Tr);
        using (worlds[0].Enter())
            RelayNetwork.Client.IsMessageQueueRunning = false;
        Join(worlds, 1, Team.Ct);
        // First shows that the newcomer really is waiting for an answer; without this the wait
        // below could succeed at once and prove nothing.
        worlds.Run(1);
        Assert.True(worlds.In(1, static () => VitalsLog.Instance.IsCatchingUp));
        worlds.RunUntil(() => worlds.In(1, static () => !VitalsLog.Instance.IsCatchingUp), 5);
    }

    /// <summary>The relay would take the many answers for a flood, and throw out whoever gives them.</summary>
    [Fact]
    public void Whoever_asks_without_end_is_answered_now_and_then()
    {
        using var worlds = new RelayWorlds(2);
        Join(worlds, 0, Team.Tr);
        Join(worlds, 1, Team.Ct);
        worlds.RunUntil(() => Knows(worlds, 0) && Knows(worlds, 1), 5);
        const int Questions = 300;
        uint before = worlds.Client(0).RoomSequence;
        using (worlds[0].Enter())
        {
            for (int i = 0; i < Questions; i++)
                GameRpcHelper.Instance.NetView.Call("AskVitalsViaServer", CallKeeping.None, 2, i % 2 == 0);
        }

        worlds.Run(2);
        // The 300 questions themselves raise the sequence, so 301 to 320 leaves room for 1 to 20
        // further messages: at least one answer, but far from one for each question.
        Assert.InRange(worlds.Client(0).RoomSequence - before, (uint)Questions + 1, (uint)Questions + 20);
    }

    static void Join(RelayWorlds worlds, int index, Team team)
    {
        using (worlds[index].Enter())
            new SceneObject("Level").Add(new BrawlLevel { Options = new LevelTestOptions { ViewMode = ViewMode.TPS, Team = team } });
        // Steps the worlds until the new client has its local player, so later joins and hits find
        // it there.
        worlds.RunUntil(() => worlds.In(index, static () => GameRpcHelper.Exists && PlayerManager.Instance.LocalPlayer != null), 10);
    }

    /// <summary>
    /// Needs a remote player too, so it stays false for a client that is alone in the room.
    /// </summary>
    static bool Knows(RelayWorlds worlds, int index) =>
        worlds.In(index, static () => !VitalsLog.Instance.IsCatchingUp && PlayerManager.Instance.RemotePlayers.Count > 0);

    /// <summary>
    /// Reads the health as the client of world `index` believes it; the actor must already be in
    /// that client's room.
    /// </summary>
    static int HealthOf(RelayWorlds worlds, int index, int actor) =>
        worlds.In(index, () => RelayNetwork.Client.Room!.GetPlayer(actor)!.GetHealth());
}
