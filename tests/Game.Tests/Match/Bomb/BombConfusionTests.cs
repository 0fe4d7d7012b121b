/*
 * Plays the bomb at random on four clients over an imperfect line, and checks in each frame that
 * they agree; a shorter test covers a player whose line stays cut. A frame runs Disturb and Act
 * for each client, then the room, then the comparison. Digests are filed under the client's
 * RoomSequence, so clients are compared at the same place in the room's order, not at the same
 * moment. Disturb notes trouble in the MatchConditions that all watches share, and the search for
 * faults skips clients that are not yet calm again.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class BombConfusionTests
{
    const int Clients = 4;
    /// <summary>
    /// At 60 frames a second this is 45 seconds, and the test plays two such rounds.
    /// </summary>
    const int FramesOfARound = 2700;
    const float Frame = 1 / 60f;

    /// <summary>
    /// Players drop, take, plant and defuse all at once, die, leave, lose the line and come back, and one joins in the middle of it. There is
    /// one bomb at all times, and at each place of the room's order all clients know the same of it and of the weapons on the ground.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void There_is_one_bomb_whatever_players_do(int seed)
    {
        using var room = new PlayersInRoom(Clients, new LineQuality(0.05, 0.08, 0.015), seed);
        var random = new WorldRandom((ulong)seed);
        var conditions = new MatchConditions();
        // Each client has its own pair of watches, used only inside that client's world, while the
        // conditions are common to all.
        MatchWatch[][] watches = [.. Enumerable.Range(0, Clients).Select(_ => new MatchWatch[] { new BombWatch { Conditions = conditions }, new DropWatch { Conditions = conditions } })];
        var known = new Dictionary<uint, MatchDigest>();
        var ends = new HashSet<string>();
        int comparisons = 0;
        for (int i = 0; i < Clients - 1; i++)
            room.Join(i, i == 1 ? Team.Ct : Team.Tr, hasBomb: true);
        for (int frame = 0; frame < 2 * FramesOfARound; frame++)
        {
            // Frame 1350, 22.5 seconds into the first round, so the newcomer must learn the state
            // from the room.
            if (frame == FramesOfARound / 2)
                room.Join(Clients - 1, Team.Ct, hasBomb: true);
            for (int i = 0; i < Clients; i++)
            {
                using World.Scope scope = room[i].Enter();
                Disturb(room.Line(i), random, conditions);
                // Asked in each frame, because a client that has left or is rejoining may have no
                // managers or may still be catching up.
                if (BombManager.Exists && WeaponDropManager.Exists && !RelayNetwork.Client.IsCatchingUp)
                    Act(random, frame % FramesOfARound == 0);
            }

            room.Run(Frame);
            conditions.Time += Frame;
            for (int i = 0; i < Clients; i++)
            {
                using World.Scope scope = room[i].Enter();
                RelayClient client = RelayNetwork.Client;
                // A client that is away, catching up or holding back its messages is not compared,
                // as its state may not match its place in the order.
                if (!client.InRoom || client.IsCatchingUp || !client.IsMessageQueueRunning || !BombManager.Exists)
                    continue;
                var digest = new MatchDigest();
                digest.Clear();
                foreach (MatchWatch watch in watches[i])
                    watch.Describe(digest);
                // Whoever reaches a number first files the digest for it. The count also includes
                // a client that meets its own digest again because its number has not moved since.
                if (!known.TryAdd(client.RoomSequence, digest))
                    comparisons++;
                Assert.True(known[client.RoomSequence].Hash == digest.Hash, $"Frame {frame}, client {i}: {digest.DifferenceFrom(known[client.RoomSequence])}");
                // Agreement is demanded even soon after trouble; only the search for faults below
                // waits for calm.
                if (!conditions.IsCalm(client.LocalPlayer.ActorNumber, 1))
                    continue;
                foreach (MatchWatch watch in watches[i])
                    Assert.Null(watch.FindFault(Frame));
                BombManager bomb = BombManager.Instance;
                // The order matters: a defused bomb that also counts as done would otherwise be
                // noted as exploded.
                ends.Add(bomb.IsDefused ? "defused" : bomb.IsDone ? "exploded" : bomb.IsPlanted ? "planted" : bomb.BomberViewId > 0 ? "carried" : "lying");
            }
        }

        room.Log.TakeErrors("; ignored.");   // they also plant too early, and do what only the other side may
        // Guards against a run that passes because the clients were hardly ever compared.
        Assert.True(comparisons > 5000, $"Only {comparisons} comparisons.");
        // The expected subset comes first. A defused or exploded bomb may turn up as well, but
        // random play need not get that far.
        Assert.Superset(new HashSet<string> { "planted", "carried", "lying" }, ends);
    }

    /// <summary>However long the line has worked again: who doesn't come back is seen as they were, while the room holds their place.</summary>
    [Fact]
    public void A_body_whose_player_is_away_may_still_show_the_bomb()
    {
        using var room = new BombRoom(2);
        room.Join(0, Team.Ct);
        PlayerController carrier = room.Join(1, Team.Tr);
        room.GiveBomb(1, carrier);
        room.Players.Play(carrier, 1, new PlayerInput());
        PlayerController copy = room.Players.Copy(0, carrier)!;
        room.Lose(1, isLineLost: true);
        // From here on the bomb lies on the ground for client 0, while the silent player's body is
        // still in the room.
        room.Players.RunUntil(() => room.Players.In(0, () => WeaponDropManager.Instance.Drops.Count) == 1);
        var watch = new BombWatch { Conditions = new MatchConditions() };
        // Two seconds, in each of which the watch must accept this state without a fault.
        for (int frame = 0; frame < 120; frame++)
        {
            room.Players.Run(Frame);
            Assert.Null(room.Players.In(0, () => watch.FindFault(Frame)));
        }

        // Proves that the case was really there: the copy still had the bomb while the ground had
        // it too.
        Assert.True(copy.Weaponry.HasWeapon(WeaponId.Bomb));
    }

    /// <summary>
    /// Does at most one thing for a client in a frame: mend, cut or leave. A chance of 0.0004 comes
    /// up about once in 2500 frames, or 42 seconds.
    /// </summary>
    static void Disturb(MemoryLine line, WorldRandom random, MatchConditions conditions)
    {
        // The line stays cut until the client has noticed the loss, so that a real reconnect
        // follows.
        if (line.IsCut && !RelayNetwork.Client.IsConnected)
        {
            line.Mend();
            RelayTasks.ReconnectAndRejoin(isMessageQueueRunning: true).Forget();
        }
        else if (!line.IsCut && RelayNetwork.Client.InRoom && conditions.IsCalm(RelayNetwork.Client.LocalPlayer.ActorNumber, 1) && random.Chance(0.0004f))
        {
            line.Cut();
        }
        else if (RelayNetwork.Client.Room is { } room && room.Players.Count(static player => !player.IsInactive) > 2 && random.Chance(0.0004f))
        {
            // Noted before leaving, while the client still has the actor number that the others
            // know. More than two active players were required, so at least two remain.
            conditions.NoteTrouble(RelayNetwork.Client.LocalPlayer.ActorNumber);
            RelayNetwork.Client.LeaveRoom();   // who leaves comes back as somebody else
        }

        // Repeated in each frame that the trouble lasts, so the latest note marks its end.
        if (line.IsCut || !RelayNetwork.Client.InRoom)
            conditions.NoteTrouble(RelayNetwork.Client.LocalPlayer.ActorNumber);
    }

    /// <summary>What players and modes may ask for at any time.</summary>
    static void Act(WorldRandom random, bool isNewRound)
    {
        BombManager bomb = BombManager.Instance;
        WeaponDropManager ground = WeaponDropManager.Instance;
        // Only the master client clears up, and only in the first frame of a round.
        if (isNewRound && RelayNetwork.Client.IsMasterClient)
        {
            bomb.ClearBomb();
            ground.RequestClear();
        }

        // A player without an owner gives null, which is not false either, and so is passed over
        // like a dead one.
        if (PlayerManager.Instance.LocalPlayer is not { } own || own.OwnerPlayer?.IsDead() != false)
            return;
        if (!bomb.HasBomber && random.Chance(0.2f))
            bomb.ClaimInitialBomb();
        if (own.Weaponry.IsSlotFree(WeaponIds.PrimarySlot) && random.Chance(0.002f))
            own.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
        if (!ground.IsRequestPending && ground.Drops.Count > 0 && random.Chance(0.05f))
            ground.RequestTake(ground.Drops[random.Range(0, ground.Drops.Count)].DropId);
        if (bomb.IsLocalBomber && random.Chance(0.002f))
            bomb.PlantBomb(new Vector3(random.Range(-3f, 3f), 0, 0), 0);
        // Asked without a look at side, distance or whether a bomb is planted, so many of these
        // requests have to be refused.
        if (random.Chance(0.02f))
            bomb.RequestStartDefuse(1000);
        if (random.Chance(0.002f))
            bomb.BreakDefuse();
        if (random.Chance(0.0015f))
            own.RequestDie();
        // Walks ten seconds one way and ten seconds back, so that players pass what lies on the
        // ground.
        own.ApplyInput(
            new PlayerInput
            {
                MoveY = own.SimulationTime % 20 < 10 ? 1 : -1,
                Drop = random.Chance(0.01f),
                SelectSlot = random.Chance(0.01f) ? random.Range(1, 5) : PlayerInput.NoSlot,
            },
            Frame);
    }
}
