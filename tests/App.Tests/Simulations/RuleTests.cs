/*
 * Holds a table of game rules, each with a mode, a short scenario and the text that scenario must
 * give, and runs one xUnit test per entry. A test looks its entry up by text, builds a fresh Stage
 * of four clients with shortened phases, plays the scenario and compares the texts. Scenarios
 * drive the clients through the stage: they wait until a client has reached a state, act inside
 * that client's world, let time pass so that the others hear of it, then read the result. Game and
 * Room mean whichever client's world is entered at that moment, so they are used inside Stage.In
 * or a RunUntil condition.
 */
using System.Numerics;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>
/// The rules of the game, each with what it brings. Clients that are compared with each other agree on a wrong rule, too: only numbers that
/// somebody has written down find it.
/// </summary>
public sealed class RuleTests
{
    /// <summary>
    /// The balance that the payment scenarios subtract from their first reading. It must match what
    /// the mode hands out at the start, or the first payment comes out wrong by the difference.
    /// </summary>
    const int StartMoney = 600;

    /// <summary>
    /// Text doubles as the key by which the test finds its entry, so it has to be unique: with two
    /// equal texts the first entry would run twice and the second not at all.
    /// </summary>
    static readonly Rule[] rules =
    [
        new("two of three rounds win the match", Rounds(count: 3), "2 rounds, 2 to 0", static stage =>
        {
            // Tr gives up round after round until client 0 sees the match decided. With three
            // rounds that is after the second, since Ct then has 2 and Tr can't catch up.
            do
                LoseRound(stage, Team.Tr);
            while (!stage.In(0, static () => Game.IsDecided));
            return stage.In(0, static () => $"{Room.GetRoundNumber()} rounds, {Room.GetTeamScore(Team.Ct)} to {Room.GetTeamScore(Team.Tr)}");
        }),
        new("a side with nobody left has lost at once, and in the warm-up all can buy anything", Rounds(), "8000, then Tr after 1 s", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.WarmUp);
            // Read while the warm-up still runs, because this figure belongs to the warm-up and
            // the rounds start with other money.
            int money = stage.In(0, static () => GameController.LocalRoomPlayer.GetMoney());
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            int first = stage.Find(Team.Ct);
            // Both Ct players have to fall for the side to be empty. Each one waits for its own
            // client to see the running round and to have a living player before it asks to die.
            foreach (int player in (int[])[first, stage.Find(Team.Ct, but: first)])
            {
                stage.RunUntil(player, static () => Game.CurrentStateId == GameStateId.RoundRunning && Game.LocalPlayer != null);
                stage.In(player, static () => Game.RequestDie());
            }

            // The clock starts after the second request. Rounding up turns any delay above 0 and
            // up to 1 s into "1", while a round that ran on to its 20 s limit would give a far
            // larger number.
            double start = stage.Seconds;
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundEnding);
            return $"{money}, then {stage.In(0, static () => Room.GetRoundWinner().Team)} after {Math.Ceiling(stage.Seconds - start)} s";
        }),
        new("nobody moves or fires before the round", Rounds(), "(False, False), then (True, True)", static stage =>
        {
            // Half a second into a phase of 2 s, the attack of 1 s ends at about 1.5 s, so it lies
            // wholly before the round.
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundStarting && GameRpcHelper.GetStateElapsedTime() > 0.5 && Game.LocalPlayer != null);
            var frozen = stage.Attack(0, 1);
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            // The same attack again in the running round shows that the input does work, and that
            // only the phase held the player back.
            return $"{frozen}, then {stage.Attack(0, 1)}";
        }),
        new("each lost round in a row pays more, up to a limit", Rounds(), "1000 1250 1500 1500", static stage =>
        {
            var paid = new List<int>();
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundStarting);
            int loser = stage.Find(Team.Tr);
            // Keeps the balance before each round, so that the difference is that round's pay: 600
            // to 1600 gives 1000, to 2850 gives 1250, to 4350 and 5850 gives 1500 twice. It stays
            // below the 8000 limit, which would otherwise cut a payment.
            for (int money = StartMoney; paid.Count < 4; money += paid[^1])
            {
                LoseRound(stage, Team.Tr);
                paid.Add(stage.In(loser, static () => GameController.LocalRoomPlayer.GetMoney()) - money);
            }

            return string.Join(' ', paid);
        }),
        new("a won round ends the row of losses", Rounds(), "1000 1250 1700 1000", static stage =>
        {
            var paid = new List<int>();
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundStarting);
            int attacker = stage.Find(Team.Tr);
            int money = StartMoney;
            // Tr loses twice, wins once and loses again, seen from one Tr player. The balance goes
            // 600, 1600, 2850, 4550, 5550: the third payment, 1700, is the win, and the fourth is
            // back at 1000 instead of climbing to 1500.
            foreach (Team loser in (Team[])[Team.Tr, Team.Tr, Team.Ct, Team.Tr])
            {
                LoseRound(stage, loser);
                int after = stage.In(attacker, static () => GameController.LocalRoomPlayer.GetMoney());
                paid.Add(after - money);
                money = after;
            }

            return string.Join(' ', paid);
        }),
        new("a kill brings money and ten points, and help four", Rounds(), "killer 750 and 10, helper 600 and 4", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning && Game.LocalPlayer != null);
            int helper = stage.Find(Team.Ct), killer = stage.Find(Team.Ct, but: helper), victim = stage.Find(Team.Tr);
            // 60 of 100 health leaves the victim alive with 40, and is above the 41 damage that
            // count as help. The second 60 then kills.
            stage.Hit(helper, victim, 60);
            // The first hit has to arrive before the second is sent, or the roles of helper and
            // killer could be swapped.
            stage.Run(0.5);
            stage.Hit(killer, victim, 60);
            stage.RunUntil(victim, static () => Game.LocalPlayer == null);
            // The victim's own client knows of the death first here; the other two get time to
            // receive money and points before they are read.
            stage.Run(0.5);
            return $"killer {stage.In(killer, Read)}, helper {stage.In(helper, Read)}";

            static string Read() => $"{GameController.LocalRoomPlayer.GetMoney()} and {GameController.LocalRoomPlayer.GetPlayerScore()}";
        }),
        new("nobody has more than the most money", Rounds(), "8000", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            int winner = stage.Find(Team.Ct);
            // A won round pays 1700, as the row-of-losses rule shows, so 7900 would become 9600
            // without a limit.
            stage.In(winner, static () => GameController.LocalRoomPlayer.SetMoney(7900));
            LoseRound(stage, Team.Tr);
            return $"{stage.In(winner, static () => GameController.LocalRoomPlayer.GetMoney())}";
        }),
        new("who gives up the life loses ten points", Rounds(), "-10", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning && Game.LocalPlayer != null);
            stage.In(0, static () => Game.RequestDie());
            // The points are read only once the client has lost its player, so that the request
            // has taken effect.
            stage.RunUntil(0, static () => Game.LocalPlayer == null);
            return $"{stage.In(0, static () => GameController.LocalRoomPlayer.GetPlayerScore())}";
        }),
        new("who gives up a life that a hit ends has died once", Rounds(), "1 death, 0 points", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning && Game.LocalPlayer != null);
            int victim = stage.Find(Team.Tr);
            stage.Hit(stage.Find(Team.Ct), victim, 100);
            // Just over one frame at 30 frames per second: the deadly hit is under way, and the
            // victim's request follows so closely that the two deaths overlap. Counted twice they
            // would give 2 deaths, and counted as giving up they would cost ten points.
            stage.Run(0.04);
            stage.In(victim, static () => Game.RequestDie());
            stage.RunUntil(victim, static () => Game.LocalPlayer == null);
            return stage.In(victim, static () => $"{GameController.LocalRoomPlayer.GetDeaths()} death, {GameController.LocalRoomPlayer.GetPlayerScore()} points");
        }),
        new("the best player of a round has killed somebody", Rounds(), "None, then MostEliminations", static stage =>
        {
            // This round ends without a kill, since the losers die by their own request, and so
            // gives the "None" half of the result.
            LoseRound(stage, Team.Tr);
            // A missing player adds nothing to the text, so "None" alone also proves that no
            // MvpPlayer is set.
            string before = stage.In(0, static () => $"{Room.GetRoundWinner().MvpCode}{Room.GetRoundWinner().MvpPlayer}");
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning && Game.LocalPlayer != null);
            int killer = stage.Find(Team.Ct), first = stage.Find(Team.Tr);
            stage.Hit(killer, first, 100);
            stage.Hit(killer, stage.Find(Team.Tr, but: first), 100);
            // Waits on the killer's client, because IsLocal below is true only when asked in the
            // world of the player in question.
            stage.RunUntil(killer, static () => Game.CurrentStateId == GameStateId.RoundEnding);
            return stage.In(killer, () => $"{before}, then {(Room.GetRoundWinner().MvpPlayer!.IsLocal ? Room.GetRoundWinner().MvpCode : "somebody else")}");
        }),
        new("defenders who fall while the bomb ticks are their killer's merit", Rounds(seconds: 14), "Tr, MostEliminations", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            // Asks one client after the other whether it carries the bomb. First throws if none
            // does, which fails the test.
            int attacker = Enumerable.Range(0, 4).First(player => stage.In(player, static () => BombManager.Instance.IsLocalBomber)), first = stage.Find(Team.Ct);
            stage.RunUntil(attacker, static () => GameRpcHelper.GetStateElapsedTime() > 10);
            stage.In(attacker, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
            // The defenders may only fall once the bomb is planted. If both died before, the round
            // would end for want of defenders and the bomb would play no part.
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.BombPlanted);
            stage.Hit(attacker, first, 100);
            // With this kill Ct has nobody left while the bomb still ticks, and the merit should
            // go to the kills and not to the planting.
            stage.Hit(attacker, stage.Find(Team.Ct, but: first), 100);
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundEnding);
            return stage.In(0, static () => $"{Room.GetRoundWinner().Team}, {Room.GetRoundWinner().MvpCode}");
        }),
        new("a bomb that is planted after the time doesn't win the round", Rounds(seconds: 10), "planted, but Ct", static stage =>
        {
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            int attacker = Enumerable.Range(0, 4).First(player => stage.In(player, static () => BombManager.Instance.IsLocalBomber));
            // Planted at 9.94 s of 10 on the attacker's clock, the bomb reaches the relay at about
            // 10.04 s, when the time is already up.
            stage.RunUntil(attacker, static () => GameRpcHelper.GetStateElapsedTime() > 9.94);   // the relay hears of it 0.1 s later
            stage.In(attacker, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundEnding);
            // Both halves matter: "planted" shows that the bomb really went down, so that Ct
            // didn't win merely because nothing happened.
            return stage.In(0, static () => $"{(BombManager.Instance.IsPlanted ? "planted" : "never planted")}, but {Room.GetRoundWinner().Team}");
        }),

        new("the warm-up counts for nothing", Fight(), "1 of 0, then 0 of 0", static stage =>
        {
            stage.RunUntil(1, static () => Game.CurrentStateId == GameStateId.WarmUp && Game.LocalPlayer != null);
            // Hit looks the victim up among the players the shooter's client knows, so client 0
            // must have heard of others before anybody shoots.
            stage.RunUntil(0, static () => Game.LocalPlayer != null && PlayerManager.Instance.RemotePlayers.Count > 0);
            int killer = stage.Find(Team.Ct);
            stage.Hit(killer, stage.Find(Team.Tr), 100);
            stage.Run(0.5);
            string before = stage.In(killer, Read);
            // Moves from the warm-up into the fight. The kill read before must be gone afterwards,
            // and the side's score stays 0 on both sides of the change.
            Begin(stage);
            return $"{before}, then {stage.In(killer, Read)}";

            static string Read() => $"{GameController.LocalRoomPlayer.GetKills()} of {Room.GetTeamScore(Team.Ct)}";
        }),
        new("the dead hit nobody", Fight(), "100, then 70", static stage =>
        {
            Begin(stage);
            int shooter = stage.Find(Team.Ct), victim = stage.Find(Team.Tr);
            stage.In(shooter, static () => Game.RequestDie());
            // Sent without a step after the request, because Hit needs the shooter's LocalPlayer,
            // which is gone once the death has gone through.
            stage.Hit(shooter, victim, 30);
            stage.Run(0.5);
            int before = HealthOf(stage, victim);
            // The same hit in a new life costs 30, so 100 becomes 70. That shows the first one was
            // refused because of the shooter's death and not for another reason.
            stage.RunUntil(shooter, static () => Game.LocalPlayer != null);
            stage.Hit(shooter, victim, 30);
            stage.Run(0.5);
            return $"{before}, then {HealthOf(stage, victim)}";
        }),
        new("nobody hurts their own side", Fight(), "100", static stage =>
        {
            Begin(stage);
            // Begin waits for clients 0 and 1 only, but the mate can be one of the later two.
            stage.RunUntil(3, static () => Game.LocalPlayer != null);
            int shooter = stage.Find(Team.Ct), mate = stage.Find(Team.Ct, but: shooter);
            stage.Hit(shooter, mate, 30);
            stage.Run(0.5);
            return $"{HealthOf(stage, mate)}";
        }),
        new("distance takes damage from a bullet", Fight(), "True", static stage => stage.In(0, static () =>
        {
            var gun = (GunParameters)WeaponResources.LoadParameters(WeaponId.UMP45);
            var bullet = new HitParameters(1, 1, 1, gun.Damage);
            var chest = new PlayerHitbox(null!, new HitboxEntry { Bone = BoneId.Spine2, Shape = default }, null!);
            // Both calls differ in distance alone, 60 against 1. The test fixes the direction of
            // the change, not its size.
            return $"{bullet.DamageFor(chest, Vector3.UnitZ, 60) < bullet.DamageFor(chest, Vector3.UnitZ, 1)}";
        })),
        new("who fires gives up the protection of a new life", Fight(protection: 20), "100, then 70", static stage =>
        {
            Begin(stage);
            int shooter = stage.Find(Team.Ct), victim = stage.Find(Team.Tr);
            // Still within the 20 s of protection, so this hit leaves 100.
            stage.Hit(shooter, victim, 30);
            stage.Run(0.5);
            int before = HealthOf(stage, victim);
            // One press of the trigger is what ends the protection. Only a few seconds of the 20
            // have passed, so it can't have run out by itself before the next hit.
            stage.In(victim, static () => ((Engine.ScriptedInput)Engine.World.Current.Input.Source).Press());
            stage.Run(0.5);
            stage.Hit(shooter, victim, 30);
            stage.Run(0.5);
            return $"{before}, then {HealthOf(stage, victim)}";
        }),
        new("a kill counts for the side until the time is over", Fight(seconds: 6), "1 of 2, and Ct wins", static stage =>
        {
            Begin(stage);
            int shooter = stage.Find(Team.Ct), victim = stage.Find(Team.Tr);
            stage.Hit(shooter, victim, 100);
            // The time limit is 6 s, so the second kill falls after it. It still raises the
            // shooter's own points to 2, while the side stays at 1.
            stage.RunUntil(shooter, static () => GameRpcHelper.GetStateElapsedTime() > 6);
            // Takes the other Tr player, since the first victim may not be alive again.
            stage.Hit(shooter, stage.Find(Team.Tr, but: victim), 100);
            stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.Winners);
            stage.Run(0.5);
            return $"{stage.In(0, static () => Room.GetTeamScore(Team.Ct))} of {stage.In(shooter, static () => GameController.LocalRoomPlayer.GetPlayerScore())}, and {stage.In(0, static () => Room.GetFinalResult().Team)} wins";
        }),
        new("somebody who leads the match later knows the points from before", Fight(seconds: 60), "2", static stage =>
        {
            Begin(stage);
            stage.Hit(stage.Find(Team.Ct), stage.Find(Team.Tr), 100);
            // Clients 2 and 3 enter ten seconds late, so the first kill happened before they were
            // there. They have to be in the fight before the first two leave.
            stage.RunUntil(3, static () => Game.CurrentStateId == GameStateId.Running && Game.LocalPlayer != null);
            stage.Leave(0);
            stage.Leave(1);
            stage.RunUntil(2, static () => Room.Players.Count == 2);
            // Find would begin with client 0, who has left, so the teams of the two who remain are
            // told apart directly. The shooter must be the one on Ct, whose score is read.
            var (shooter, victim) = stage.In(2, static () => GameController.LocalTeam) == Team.Ct ? (2, 3) : (3, 2);
            stage.Run(0.5);
            stage.Hit(shooter, victim, 100);
            stage.Run(1);
            // One point from before and one from now make 2. A leader who had started from nothing
            // would show 1.
            return $"{stage.In(2, static () => Room.GetTeamScore(Team.Ct))}";
        }, Late: 2),
        new("bots make room, and of people nobody joins the larger side", Fight(), "with bots True, with two against two False, with two against one True", static stage =>
        {
            Begin(stage);
            bool withBots = stage.In(0, MayChange);
            // From here on all four count as people. With two on each side a change would make it
            // one against three, so it is refused.
            for (int player = 0; player < 4; player++)
                stage.In(player, static () => GameController.LocalRoomPlayer.SetSimulated(false));
            stage.Run(0.5);
            string even = $"{stage.In(0, MayChange)}";
            // One player of the other side leaves, which makes two against one. A change then only
            // turns it into one against two, so it is allowed.
            stage.Leave(stage.Find(stage.In(0, static () => GameController.LocalTeam.Opposite())));
            stage.RunUntil(0, static () => Room.Players.Count == 3);
            return $"with bots {withBots}, with two against two {even}, with two against one {stage.In(0, MayChange)}";

            static bool MayChange() => Game.CanJoinTeam(GameController.LocalTeam.Opposite());
        }),
        new("friends may play on one side against bots", Fight(), "True", static stage =>
        {
            Begin(stage);
            // One person on each side, and the other two stay bots. Player 0 may join the friend
            // although that puts both people on one side, because a bot can give up its place.
            int friend = stage.Find(stage.In(0, static () => GameController.LocalTeam.Opposite()));
            foreach (int person in (int[])[0, friend])
                stage.In(person, static () => GameController.LocalRoomPlayer.SetSimulated(false));
            stage.Run(0.5);
            return $"{stage.In(0, static () => Game.CanJoinTeam(GameController.LocalTeam.Opposite()))}";
        }),
        new("of two with the same points, who died less leads", Fight(), "True", static stage =>
        {
            Begin(stage);
            stage.In(0, static () => Game.RequestDie());
            stage.Run(1);
            // Asked on client 1: whoever heads the unsorted list, the one who has just died, must
            // not head the ranking any more.
            return $"{stage.In(1, static () => !Room.Players.PlayersWithTeam().SortByRank(Game.PlayerRanking)[0].Equals(Room.Players[0]))}";
        }),
        new("who did 41 damage has helped", Fight(), "40: 0, 41: 1", static stage =>
        {
            Begin(stage);
            int helper = stage.Find(Team.Ct), killer = stage.Find(Team.Ct, but: helper), victim = stage.Find(Team.Tr);
            // GetAssists is a running total, so the order counts: 40 leaves it at 0 and 41 raises
            // it to 1. The other way round both would show 1.
            return $"40: {Help(40)}, 41: {Help(41)}";

            int Help(int damage)
            {
                // The second call needs the victim alive again after the first one's kill.
                stage.RunUntil(victim, static () => Game.LocalPlayer != null);
                stage.Run(0.5);
                // Hit splits damage into portions of ten, so 41 arrives as four tens and a one,
                // and the helper's share is the sum of them.
                stage.Hit(helper, victim, damage);
                stage.Run(0.5);
                stage.Hit(killer, victim, 100);
                stage.RunUntil(victim, static () => Game.LocalPlayer == null);
                stage.Run(0.5);
                return stage.In(helper, static () => GameController.LocalRoomPlayer.GetAssists());
            }
        }),

        new("nobody comes to life in the last second of a fight", Fight(seconds: 8), "dead until the end", static stage =>
        {
            Begin(stage);
            // A death just after 5.9 s would bring the next life at about 7.4 s, which lies in the
            // last of the 8 seconds.
            stage.RunUntil(0, static () => GameRpcHelper.GetStateElapsedTime() > 5.9);   // 1.5 s later would come the next life
            stage.In(0, static () => Game.RequestDie());
            // Without this wait the next one would end at once, because the player would still be
            // seen alive.
            stage.RunUntil(0, static () => Game.LocalPlayer == null);
            stage.RunUntil(0, static () => Game.LocalPlayer != null || Game.IsDecided);
            return stage.In(0, static () => Game.IsDecided) ? "dead until the end" : "alive again";
        }),

        new("a round tells what has decided it", Rounds(seconds: 6), "EverybodyDown, then TimeIsUp", static stage =>
        {
            LoseRound(stage, Team.Tr);
            string first = $"{stage.In(0, static () => Room.GetRoundEnd())}";
            // LoseRound has returned in the second round, so this is the number of the round that
            // is left to run out.
            int round = stage.In(0, static () => Room.GetRoundNumber());
            // Nobody acts any more, so only the 6 s can end this round. A higher number means that
            // it is over and its reason can be read.
            stage.RunUntil(0, () => Room.GetRoundNumber() > round);
            return $"{first}, then {stage.In(0, static () => Room.GetRoundEnd())}";
        }),

        new("of two at the same level, who was there first leads", Race(), "True", static stage =>
        {
            Begin(stage);
            // Client 1 goes first and client 0 starts only after that level has come through, so
            // the order of arrival is the reverse of the order of the clients.
            foreach (int player in (int[])[1, 0])
            {
                stage.In(player, static () => ArmsRaceRpcHelper.Instance.SendLevelUp());
                stage.RunUntil(player, static () => GameController.LocalRoomPlayer.GetLevel() == 1);
            }

            stage.Run(0.5);
            return $"{stage.In(1, static () => Room.Players.SortByRank(Game.PlayerRanking)[0].IsLocal)}";
        }),
        new("a leader who kills the other leader has one kill, and no level for it", Race(), "1", static stage =>
        {
            Begin(stage);
            int killer = stage.Find(Team.Ct), victim = stage.Find(Team.Tr);
            // Both are raised to level 1 before the kill, so that killer and victim share the
            // lead.
            foreach (int leader in (int[])[killer, victim])
            {
                stage.In(leader, static () => ArmsRaceRpcHelper.Instance.SendLevelUp());
                stage.RunUntil(leader, static () => GameController.LocalRoomPlayer.GetLevel() == 1);
            }

            stage.Run(0.5);
            stage.Hit(killer, victim, 100, WeaponId.M4);
            stage.RunUntil(victim, static () => Game.LocalPlayer == null);
            stage.Run(0.5);
            // Reads the level, which stays 1. A level given for the kill would show as 2.
            return $"{stage.In(killer, static () => GameController.LocalRoomPlayer.GetLevel())}";
        }),
    ];

    /// <summary>
    /// Hands out only the texts, so that each rule appears under its own name in the test run, and
    /// the test finds the full entry again by it.
    /// </summary>
    public static TheoryData<string> Texts => [.. rules.Select(static rule => rule.Text)];

    /// <summary>
    /// The controller of the client whose world is entered. The same expression gives another
    /// object for each player.
    /// </summary>
    static GameController Game => GameController.Instance!;

    /// <summary>
    /// The room as the entered client sees it, which can lag behind what another client already
    /// knows.
    /// </summary>
    static Quorvane.Relay.RelayRoom Room => RelayNetwork.Client.Room!;

    [Theory]
    [MemberData(nameof(Texts))]
    public void The_rules_hold(string text)
    {
        Rule rule = Array.Find(rules, candidate => candidate.Text == text)!;
        using var stage = new Stage(rule.Mode, players: 4, rule.Late);
        // The text is compared along with the outcome only so that a failure names the rule that
        // broke.
        Assert.Equal((text, rule.Outcome), (text, rule.Play(stage)));
    }

    /// <summary>
    /// Shortens the phases so that several rounds fit into a test, and leaves the mode's other
    /// settings as they are. The running time must leave RunUntil's default limit of 60 s enough
    /// room.
    /// </summary>
    static GameMode Rounds(int count = 13, int seconds = 20) => SimulatedMode.Find(GameModeNames.Defuse).Mode.With((DefuseSettings rules) => rules with
    {
        WarmupTime = 2, StartingTime = 1, RoundStartingTime = 2, RoundRunningTime = seconds, RoundEndingTime = 1, RoundsCount = count,
    });

    /// <summary>
    /// Protection is 0 unless a rule asks for it, so that hits count from the first moment of a
    /// life.
    /// </summary>
    static GameMode Fight(int seconds = 30, int protection = 0) => SimulatedMode.Find(GameModeNames.Deathmatch).Mode.With((DeathmatchSettings rules) => rules with
    {
        WarmupDuration = 2, StartingDuration = 1, DeathMatchDuration = seconds, UntouchableDuration = protection,
    });

    /// <summary>
    /// All four steps use the M4, so a player keeps the same weapon when the level rises, and a hit
    /// with it fits whatever level has been reached.
    /// </summary>
    static GameMode Race() => SimulatedMode.Find(GameModeNames.ArmsRace).Mode.With(static (ArmsRaceSettings rules) => rules with
    {
        WarmupDuration = 2, StartingDuration = 1, UntouchableTime = 0, Weapons = [.. Enumerable.Repeat(new ArmsRaceWeapon { Id = WeaponId.M4, Score = 2 }, 4)],
    });

    /// <summary>Until all who are there live in the fight.</summary>
    static void Begin(Stage stage)
    {
        // Looks at the first two clients only, as the others may come late. A scenario that needs
        // client 2 or 3 has to wait for it itself.
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => Game.CurrentStateId == GameStateId.Running && GameRpcHelper.GetStateElapsedTime() > 1 && Game.LocalPlayer != null);
        stage.Run(0.5);
    }

    /// <summary>A side gives up, and the next round begins, or the match is over.</summary>
    static void LoseRound(Stage stage, Team side)
    {
        // The round's number is read while it still runs, so that the wait below can tell the next
        // round from this one. The side must have two players, or the second Find throws.
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
        int round = stage.In(0, static () => Room.GetRoundNumber());
        int first = stage.Find(side), second = stage.Find(side, but: first);
        foreach (int player in (int[])[first, second])
        {
            stage.RunUntil(player, static () => Game.CurrentStateId == GameStateId.RoundRunning);
            stage.In(player, static () => Game.RequestDie());
        }

        // Waits for each client, since the caller may read from any of them. The last round of a
        // match isn't followed by a higher number, so IsDecided ends the wait there.
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, () => Room.GetRoundNumber() > round || Game.IsDecided);
        // Gives the payments of the round time to arrive before the caller reads the money.
        stage.Run(0.3);
    }

    /// <summary>
    /// Health is read from the player's own client, not from the shooter's view of it.
    /// </summary>
    static int HealthOf(Stage stage, int player) => stage.In(player, static () => GameController.LocalRoomPlayer.GetHealth());

    /// <param name="Play">Gives what came out.</param>
    sealed record Rule(string Text, GameMode Mode, string Outcome, Func<Stage, string> Play, int Late = 0);
}
