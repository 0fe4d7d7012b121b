/*
 * Registers the gallery pages for the end of a round and of a match: winners, experience, rewards,
 * votes and the wait for the next match. Register passes its fill methods to MatchPages.Add, so
 * they run when a page is opened and the invented room is ready. Pages about winners go through
 * ShowTeam or use the WinnersView directly; those after a match start with ShowResult, which shows
 * the FinalView and returns it, so that the caller can fetch the result view it needs. Some pages
 * also change the room's players, its properties or the item catalogue, and do so before the view
 * that shows them is filled.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Vorn;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>Who has won, and all that follows a match, as pages of the gallery.</summary>
static class ResultPages
{
    /// <summary>
    /// ChooseMusic sets this as the local player's sound id.
    /// </summary>
    const int Music = 506;

    public static void Register()
    {
        MatchPages.Add("Round won", static stage => ShowTeam(stage, Team.Ct, "Anna", LocalizedTerms.Defuse.MvpDefusing, LocalizedTerms.Defuse.BombDefused));
        MatchPages.Add("Round lost", static stage =>
        {
            ShowTeam(stage, Team.Tr, "Felix", LocalizedTerms.Defuse.MvpEliminations, LocalizedTerms.Defuse.DefendersDown);
            // A name counts once for each time it is listed: Felix gets three kills, the four
            // others one each. They have to be in before ShowRound is given the players.
            foreach (string killer in (string[])["Felix", "Felix", "Felix", "Emma", "Henry", "Clara", "Anna"])
                InventedRoom.PlayerNamed(killer).AddRoundKill();
            stage.View<RoundScoresView>().ShowRound(RelayNetwork.Client.Room!.Players, InventedRoom.PlayerNamed("Felix"));
            stage.View<NextLifeView>().Tell(LocalizedTerms.Defuse.NextRoundIn, 5);
        });
        MatchPages.Add("Match won", static stage =>
        {
            ShowTeam(stage, Team.Ct, "Anna", LocalizedTerms.Defuse.MvpDefusing, LocalizedTerms.Defuse.TimeIsUp, Victory.LastRound);
            ShowOwnResult(stage, Team.Ct);
        });
        MatchPages.Add("Draw", static stage => stage.View<WinnersView>().ShowDraw());
        MatchPages.Add("Three best", static stage =>
        {
            ChooseMusic();
            stage.View<WinnersView>().SetBackground(LevelCatalog.Get(MatchPages.LevelName).FullScreenImage);
            // Anna comes first among the three and is also the name in the text below; change both
            // together.
            var winners = new WinPlayers(InventedRoom.PlayerNamed("Anna"), InventedRoom.PlayerNamed("Emma"), InventedRoom.PlayerNamed("Clara"));
            stage.View<WinnersView>().ShowPlayersWin(winners, LocalizedTerms.ArmsRace.WinnerWithKnife.With("Anna"));
        });
        // This page and the next two differ only in what they pass to ShowEarnedXp; the last also
        // gives a text.
        MatchPages.Add("New level", static stage => ShowResult(stage).GetResultView<LevelUpView>().ShowEarnedXp(49_860, 1860));
        MatchPages.Add("Same level", static stage => ShowResult(stage).GetResultView<LevelUpView>().ShowEarnedXp(4100, 750));
        MatchPages.Add("No experience", static stage => ShowResult(stage).GetResultView<LevelUpView>().ShowEarnedXp(0, 0, LocalizedTerms.Defuse.Experience));
        MatchPages.Add("Rewards", ShowRewards);
        MatchPages.Add("Few rewards", static stage =>
        {
            RewardView view = ShowResult(stage).GetResultView<RewardView>();
            // Both rewards go to the same player, with different kinds.
            view.AddReward(new RewardMessage(0, 40, 0, RewardKind.GoodGame, false), InventedRoom.PlayerNamed("Anna"));
            view.AddReward(new RewardMessage(0, 80, 0, RewardKind.DropInGame, false), InventedRoom.PlayerNamed("Anna"));
        });
        MatchPages.Add("Vote", static stage => ShowVote(stage, ["observatory", "square", "village"]));
        // Offers whatever the catalogue holds, so the page's name is right as long as that is five
        // levels.
        MatchPages.Add("Vote for five", static stage => ShowVote(stage, [.. LevelCatalog.All.Select(static level => level.Name)]));
        MatchPages.Add("Next match", static stage => ShowNextMatch(stage));
        // Same page as the one before; the returned view is used to switch on the button for the
        // video.
        MatchPages.Add("Next match with a video", static stage => ShowNextMatch(stage).BonusButton.Owner.Active = true);
        MatchPages.Add("Final statistics", static stage =>
        {
            StatisticsView scoreboard = stage.View<StatisticsView>();
            scoreboard.SetHeader(LocalizedTerms.GameModes.Defuse, LevelCatalog.Get("square").DisplayName);
            scoreboard.SetShowMoney(true);
            scoreboard.SetCtScore(8);
            scoreboard.SetTrScore(5);
            scoreboard.ShowCtWin(LocalizedTerms.Statistics.Win);
            // The spread copies the room's players into a collection of its own.
            scoreboard.ShowFinal([.. RelayNetwork.Client.Room!.Players]);
            FinalView view = ShowResult(stage);
            // The scoreboard belongs to the match's views and is moved into the tab of the final
            // view, keeping its local pose. ShowResult has to come first, as it supplies the view
            // that holds the tab.
            scoreboard.Owner.SetParent(view.StatisticsTab, PoseChange.KeepLocal);
            scoreboard.Show();
            view.ShowStatisticsTab();
        });
    }

    /// <summary>
    /// The name of the best player is used twice: to find the player, and to fill the gap in the
    /// text that says why. Without a victory given, it counts as an ordinary round.
    /// </summary>
    static void ShowTeam(MatchPages.Stage stage, Team side, string mvp, string why, string how, Victory victory = Victory.Round)
    {
        ChooseMusic();
        TeamGameStatsView score = stage.View<TeamGameStatsView>();
        // The round is over, so the time is taken away and only the score stays.
        score.SetTimeVisible(false);
        score.SetCtScore(8);
        score.SetTrScore(5);
        score.Show();
        stage.View<WinnersView>().ShowTeamWin(side, InventedRoom.PlayerNamed(mvp), why.With(mvp), how, victory);
    }

    /// <summary>
    /// ShowResult is given nothing but a comparer, so roster and winner are first written into the
    /// room's properties. Both go into one table and are set with a single call.
    /// </summary>
    static void ShowOwnResult(MatchPages.Stage stage, Team winner)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        PropertyTable result = [];
        result.SetRoster(room.Players);
        result.SetFinalResult(FinalWinTeam.Win(winner));
        room.SetCustomProperties(result);
        stage.View<OwnResultView>().ShowResult(new PlayerRankComparer());
    }

    /// <summary>
    /// Goes to the local player, whoever is shown as the best one. Callers do this before they show
    /// the winners.
    /// </summary>
    static void ChooseMusic() => RelayNetwork.Client.LocalPlayer.SetSoundId(Music);

    /// <summary>
    /// The start of the pages that follow a match. The view is already visible when it is returned,
    /// and callers fill the part they need afterwards.
    /// </summary>
    static FinalView ShowResult(MatchPages.Stage stage)
    {
        FinalView view = stage.View<FinalView>();
        view.SetBackground(LevelCatalog.Get("square").FullScreenImage);
        view.Show();
        return view;
    }

    static void ShowRewards(MatchPages.Stage stage)
    {
        // Rewards name their items only by id, so the entries are made before the first reward is
        // added. AddItem assigns by id, so opening the page again replaces an entry instead of
        // failing on a duplicate. An item without a rarity gets 0.
        AddItem(401, "Origin Box");
        AddItem(302, "Furious Case");
        AddItem(46001, "M4 Predator", 4);
        AddItem(35003, "P90 Fury", 3);
        AddItem(11005, "G22 Pattern", 1);
        RewardView view = ShowResult(stage).GetResultView<RewardView>();
        Add("Anna", RewardKind.LevelUp, item: 46001);
        Add("Felix", RewardKind.GoodGame, item: 401);
        Add("Clara", RewardKind.GoodGame, item: 35003);
        Add("Emma", RewardKind.DropInGame, coins: 40);
        Add("Greta", RewardKind.DropInGame, coins: 10);
        Add("Henry", RewardKind.DropInGame, item: 11005);
        Add("David", RewardKind.LevelUp, item: 302);
        Add("Boris", RewardKind.DropInGame, coins: 80);

        // Callers give either an item or coins; the one left out stays 0.
        void Add(string player, RewardKind kind, int item = 0, int coins = 0) =>
            view.AddReward(new RewardMessage(item, coins, 0, kind, false), InventedRoom.PlayerNamed(player));
    }

    /// <summary>To the services' catalogue, which the gallery has to do without.</summary>
    internal static void AddItem(int id, string name, int rarity = 0) => ZurInventory.Definitions[id] = new InventoryItemDefinition
    {
        Id = id,
        Name = name,
        Properties = { ["rarity"] = $"{rarity}" },
    };

    /// <summary>The votes can be clicked, as often as one likes.</summary>
    static void ShowVote(MatchPages.Stage stage, string[] levels)
    {
        NextLevelVotingView view = ShowResult(stage).GetResultView<NextLevelVotingView>();
        view.SetTitle(LocalizedTerms.NextLevelVote.Prompt);
        // The names are turned into levels by the catalogue, so each one passed in must be known
        // there.
        view.SetLevels([.. levels.Select(LevelCatalog.Get)]);
        view.SetTimeLeft(9);
        view.Show();
        // A click on a level calls Vote with its name. The call below sets the first counts, after
        // SetLevels has made the levels known.
        view.LevelChosen = Vote;
        Vote("village");

        void Vote(string own)
        {
            // Counts are worked out anew at each click, so the player's own vote moves instead of
            // adding up. With three levels the base is 3, 2, 1, and a vote for the last makes it
            // 3, 2, 2. With five, the remainder gives 1, 0, 3, 2, 1 before the own vote.
            for (int i = 0; i < levels.Length; i++)
                view.SetVotes(levels[i], (levels.Length - i) % 4 + (levels[i] == own ? 1 : 0), levels[i] == own);
        }
    }

    /// <summary>
    /// Returns the view so that a page can change it further; the plain page ignores the result.
    /// </summary>
    static WaitForNextGameView ShowNextMatch(MatchPages.Stage stage)
    {
        WaitForNextGameView view = ShowResult(stage).GetResultView<WaitForNextGameView>();
        view.SetTitle(LocalizedTerms.NextGame.Waiting);
        view.SetLevel(LevelCatalog.Get("village"));
        view.SetTimeLeft(7);
        view.Show();
        return view;
    }
}
