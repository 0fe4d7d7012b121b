/*
 * Checks the match results that are kept in room and player properties. Two clients share a room:
 * client 0 creates it and writes the results, client 1 joins and provides the other player. The
 * tests stage changes in a PropertyTable, send them with SetCustomProperties and read them back
 * through the room's getters. The damage test needs just one player's own record.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>What is written at the end of a match, and read by everybody.</summary>
public sealed class ResultTests : IDisposable
{
    readonly RelayWorlds worlds = new(2);

    public ResultTests()
    {
        for (int i = 0; i < 2; i++)
            worlds.Await(i, () => RelayTasks.Connect("relay", 5055, "", "1"));
        // The room must exist before client 1 can join it by name.
        worlds.Await(0, () => RelayTasks.CreateRoom("room", new RoomOptions { PublishUserId = true }, TypedLobby.Default, null));
        worlds.Await(1, () => RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true));
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Results_show_players_who_left_and_take_no_other_entries_along()
    {
        worlds.In(1, () =>
        {
            RelayPlayer player = RelayNetwork.Client.LocalPlayer;
            player.SetTeam(Team.Ct);
            player.SetSimulated(true);
            player.AddPlayerScore(12);
            // The avatar and the junk are 20,000 bytes each, so a roster that copied either would
            // break the limit of 1,000 bytes below.
            player.SetAvatar(new byte[20_000]);
            return player.SetCustomProperties(new PropertyTable { ["junk"] = new byte[20_000] });
        });
        // Client 0 builds the roster from what it knows of the other player, so the score has to
        // reach it first.
        worlds.RunUntil(() => Players(0)[^1].GetPlayerScore() == 12, 5);
        int size = worlds.In(0, () =>
        {
            RelayRoom room = RelayNetwork.Client.Room!;
            // Set before the roster is staged, so that the value 40 is part of what is read after
            // the player has left.
            room.Players[^1].SetHealth(40);
            var changes = new PropertyTable();
            changes.SetRoster(room.Players);
            changes.SetWinners(new WinPlayers(room.Players[1], room.Players[0], null));
            changes.SetFinalResult(FinalWinTeam.Win(Team.Ct));
            Assert.True(room.SetCustomProperties(changes));
            var message = new WireWriter();
            // Writes the same table once more into a buffer of the test's own, just to learn its
            // size on the wire.
            WireValue.WriteTable(message, changes);
            return message.Length;
        });
        Assert.InRange(size, 1, 1000);
        worlds.Await(1, () => RelayTasks.LeaveRoom());
        worlds.Run(1);

        RelayRoom seen = worlds.Client(0).Room!;
        // Client 1 is gone from the player list, so the winners below can come from the stored
        // results alone.
        Assert.Single(seen.Players);
        WinPlayers winners = worlds.In(0, () => seen.GetWinners());
        Assert.Equal(("Player 1", Team.Ct, 12, 40), (winners.FirstPlace.NickName, winners.FirstPlace.GetTeam(), winners.FirstPlace.GetPlayerScore(), winners.FirstPlace.GetHealth()));
        Assert.True(winners.FirstPlace.IsSimulated());   // nobody is asked to befriend a bot
        // Client 0 came second and is still recognised as the local player; the empty third place
        // comes back as null.
        Assert.Equal((false, true, null), (winners.FirstPlace.IsLocal, winners.SecondPlace!.IsLocal, winners.ThirdPlace));
        Assert.Equal(FinalWinTeam.Win(Team.Ct), seen.GetFinalResult());
    }

    [Fact]
    public void A_lost_round_counts_until_the_side_wins_one()
    {
        worlds.In(0, () =>
        {
            RelayRoom room = RelayNetwork.Client.Room!;
            Assert.Equal((0, 0), (room.GetLossStreak(Team.Tr), room.GetTeamScore(Team.Ct)));
            // The streak of Tr goes 1, 2, 0 and that of Ct 0, 0, 1, because winning a round ends
            // the streak. Ct wins two rounds and Tr one, hence the score of 2 to 1.
            foreach (Team losing in new[] { Team.Tr, Team.Tr, Team.Ct })
            {
                var changes = new PropertyTable();
                changes.StageTeamScorePoint(losing.Opposite());
                changes.StageRoundLoss(losing);
                changes.SetRoundWinner(new WinTeam(losing.Opposite(), null, MvpReason.None));
                // The worlds do not run between the rounds, so the next one builds on what client
                // 0 already holds itself.
                room.SetCustomProperties(changes);
            }

            Assert.Equal((0, 1), (room.GetLossStreak(Team.Tr), room.GetLossStreak(Team.Ct)));
            Assert.Equal((2, 1), (room.GetTeamScore(Team.Ct), room.GetTeamScore(Team.Tr)));
            Assert.Equal(new WinTeam(Team.Tr, null, MvpReason.None), room.GetRoundWinner());
            return true;
        });
    }

    /// <summary>Attackers by their actor numbers, in the order of their first hits; the killer is 9.</summary>
    [Theory]
    [InlineData("1:30 2:41 3:90", 2)]
    [InlineData("1:40", null)]
    [InlineData("9:90", null)]
    [InlineData("3:50 2:50 9:41", 3)]
    public void The_assistant_did_the_least_damage_that_is_enough(string damage, int? assistant)
    {
        RelayPlayer victim = Players(0)[0];
        foreach (string[] entry in damage.Split(' ').Select(e => e.Split(':')))
            victim.AddDamage(int.Parse(entry[0]), int.Parse(entry[1]));
        // An assistant needs at least 41 damage and is not the killer. Of 30, 41 and 90, the 41
        // wins as the smallest that is enough; 40 alone gives null, and so does a killer with 90.
        // With 50 against 50, the first to hit is taken.
        Assert.Equal(assistant, victim.FindAssistant(killer: 9, leastDamage: 41));
    }

    IReadOnlyList<RelayPlayer> Players(int client) => worlds.Client(client).Room!.Players;
}
