/*
 * Plays an arms race of two players from its start to Running and then disturbs it, by cutting
 * lines or by moving players up and down the ladder. The constructor brings both into the match,
 * so a test begins with two living players at level 0. Rise sends a level up for the player in
 * whose world it runs, and Ladder and WeaponOf compare the weapon of a level with the one in hand.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Tests.Match.Start;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Modes;

/// <summary>A whole race, with its weapons in the players' hands.</summary>
public sealed class ArmsRaceMatchTests : IDisposable
{
    readonly RelayWorlds worlds = new(2);
    readonly MatchVisitor[] players;

    public ArmsRaceMatchTests()
    {
        // Short phases save time, and a ladder of two weapons makes the second level up the
        // winning one.
        GameMode mode = worlds.In(0, static () => GameModeResources.Load(GameModeNames.ArmsRace)
            .With(static (ArmsRaceSettings rules) => rules with { WarmupDuration = 1, StartingDuration = 1, Weapons = rules.Weapons[..2] }));
        players = [new MatchVisitor(worlds, 0, mode), new MatchVisitor(worlds, 1, mode)];
        foreach (MatchVisitor player in players)
            player.EnterAndPlay();
        // Both must be running and have a player, as the tests use LocalPlayer without waiting for
        // it.
        worlds.RunUntil(() => players.All(static player => player.In(static () => GameController.Instance is { CurrentStateId: GameStateId.Running, LocalPlayer: not null })), seconds: 20);
    }

    public void Dispose() => worlds.Dispose();

    /// <summary>Kills with another weapon wouldn't count, so the player could only wait for their death.</summary>
    /// <param name="isLevelLate">The new level is still on its way when the line goes.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_has_the_weapon_of_their_level(bool isLevelLate)
    {
        players[1].In(Rise);
        // Either the new weapon is in hand before the cut, or the line goes straight after the
        // message was sent.
        if (!isLevelLate)
            worlds.RunUntil(() => WeaponOf(1) == Ladder(1), seconds: 2);
        worlds.Line(1).Cut();
        // The cut must be noticed first, or the wait for the return would end at once with the old
        // connection.
        worlds.RunUntil(() => !players[1].IsPlaying, seconds: 20);
        worlds.Line(1).Mend();
        worlds.RunUntil(() => players[1].IsPlaying && players[1].In(static () => GameController.Instance!.LocalPlayer != null), seconds: 20);
        worlds.Run(1);
        // The level is read after the return, so it doesn't matter whether the late one arrived:
        // the weapon has to fit whichever level the player has.
        Assert.Equal(Ladder(players[1].In(static () => GameController.LocalRoomPlayer.GetLevel())), WeaponOf(1));
    }

    [Fact]
    public void The_winner_stays_the_winner_while_the_master_client_is_lost()
    {
        // Client 0 can't declare the winner now, so the match stays in Running although player 1
        // has passed both weapons.
        worlds.Line(0).Cut();
        for (int level = 1; level <= 2; level++)
        {
            players[1].In(Rise);
            worlds.RunUntil(() => players[1].In(static () => GameController.LocalRoomPlayer.GetLevel()) == level, seconds: 1);
        }

        players[1].In(static () =>
        {
            Assert.Equal(GameStateId.Running, GameController.Instance!.CurrentStateId);
            // Even the winner's own death must not cost the win before it is declared.
            GameController.Instance.RequestDie();
            return true;
        });
        worlds.RunUntil(() => players[1].In(static () => GameController.Instance!.CurrentStateId) == GameStateId.Winners, seconds: 20);
    }

    /// <summary>A number that stayed promised a weapon that the leader had lost.</summary>
    [Fact]
    public void Everybody_reads_who_leads_and_with_which_weapon_also_when_they_are_dead()
    {
        players[1].In(Rise);
        // The cards show the level plus one, the leader first: player 1 at level 1 reads as 2.
        // "own" marks the card in the accent colour, which is the reader's.
        AssertRanking("2, own 1", "own 2, 1");
        players[0].In(static () =>
        {
            // Takes the player away from the controls, as for somebody dead; the ranking must read
            // as before.
            PlayerControls.Instance!.BindPlayer(null);
            return true;
        });
        AssertRanking("2, own 1", "own 2, 1");
        players[1].In(static () =>
        {
            ArmsRaceRpcHelper.Instance.SendLevelDown();
            return true;
        });
        // Player 1 is back at level 0 and player 0 rises to 1, so the cards change places.
        players[0].In(Rise);
        AssertRanking("own 2, 1", "2, own 1");

        void AssertRanking(params string[] read)
        {
            worlds.Run(1);
            Assert.Equal(read, players.Select(static player => player.In(static () => string.Join(", ", GameController.Instance!.GameView.GetView<PersonalGameStatsView>().Owner
                .GetAllBelow<PersonalLeaderBoardPlayerView>().Where(static card => card.Owner.ActiveInHierarchy)
                .Select(static card => (card.Owner.Require<Image>().Color == Colors.Accent ? "own " : "") + card.Owner.FindBelow("Score")!.Require<Text>().Value)))));
        }
    }

    static bool Rise()
    {
        ArmsRaceRpcHelper.Instance.SendLevelUp();
        return true;
    }

    /// <summary>
    /// Level 2 has no weapon in this short ladder, so 0 and 1 are the levels to ask for.
    /// </summary>
    WeaponId Ladder(int level) => players[0].In(() => ((ArmsRaceController)GameController.Instance!).Weapons[level].Id);

    /// <summary>
    /// Gives null without a player or a weapon, which equals no weapon of the ladder, so waiting
    /// for one goes on.
    /// </summary>
    WeaponId? WeaponOf(int player) => players[player].In(static () => GameController.Instance!.LocalPlayer?.Weaponry.CurrentWeapon?.Id);
}
