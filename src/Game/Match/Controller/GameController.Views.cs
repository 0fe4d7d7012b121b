using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings;

namespace Quorvane.Zandrove.Match;

/// <summary>Joins the screens to the match.</summary>
public abstract partial class GameController
{
    IEnumerator<Wait> LoadViews()
    {
        var screens = new SceneObject("Match");
        yield return Wait.For(PlayerControls.LoadPlayerControls(screens));
        PlayerControls = PlayerControls.Instance!;
        PlayerControls.InputObserver = input => OnPlayerInput(input);
        if (LocalRoomPlayer.IsSimulated())
            PlayerControls.SetSourceType(InputSourceType.InputSimulator);
        GameView = GameView.Add(screens);
    }

    void WireWeaponBuy()
    {
        GameView.Owner.Add(new AnsweringKey { Key = Key.B, Pressed = AnswerShopKey });
        if (!BuyingEnabled)
            return;
        WeaponBuyView shop = GameView.GetView<WeaponBuyView>();
        shop.Initialize(this);
        shop.CloseAction = shop.Hide;
        shop.VisibilityChanged += _ => MakeRoom();
        GameView.GetView<WeaponBuyButton>().Pressed = () =>
        {
            if (BuyingAllowed)
                shop.Show();
        };
    }

    /// <summary>Opens or closes the shop, or says when and where it is open.</summary>
    void AnswerShopKey()
    {
        WeaponBuyView shop = GameView.GetView<WeaponBuyView>();
        if (shop.IsVisible)
            shop.Hide();
        else if (WantsCursor.IsAnyShown || IsDecided || LocalTeam == Team.None)
            return;
        else if (BuyingEnabled && BuyingAllowed && LocalPlayer != null)
            shop.Show();
        else
            SayShopHours();
    }

    /// <summary>Where nothing hides it.</summary>
    void SayShopHours()
    {
        GameView.GetView<RadarButton>().LetGo();
        GameView.GetView<StatisticsButton>().LetGo();
        GameView.GetView<AlertView>().ShowAlert(ShopHours);
    }

    void WireStatistics()
    {
        StatisticsView scoreboard = GameView.GetView<StatisticsView>();
        scoreboard.SetHeader(ModeName, Level.DisplayName);
        scoreboard.SetComparer(PlayerRanking);
        scoreboard.ScoreOf = ScoreOf;
        scoreboard.VisibilityChanged += isShown =>
        {
            PlayerControls.OffersPointer = isShown && !scoreboard.IsFinal;
            if (!isShown)
                GameView.GetView<PlayerActionPopupMenu>().Hide();
            MakeRoom();
        };
        StatisticsButton button = GameView.GetView<StatisticsButton>();
        button.Pressed = () =>
        {
            GameView.GetView<RadarButton>().LetGo();   // the map would lie below
            scoreboard.Show();
        };
        button.Released = () =>
        {
            if (!scoreboard.IsFinal)
                scoreboard.Hide();
        };
        button.Show();
    }

    void WirePlayerMenu()
    {
        PlayerActionPopupMenu menu = GameView.GetView<PlayerActionPopupMenu>();
        GameView.GetView<StatisticsView>().PlayerClicked = GameView.GetView<ChatView>().PlayerClicked = (player, place) => menu.ShowFor(player, place, rightFirst: true);
        GameView.GetView<FinalView>().VisibilityChanged += _ => menu.Hide();   // it takes the place of the scoreboard
    }

    void WireTeamSelect()
    {
        TeamSelectView sides = GameView.GetView<TeamSelectView>();
        sides.Initialize(this);
        sides.SetBackground(Level.FullScreenImage);
        sides.SetHeader(ModeName, Level.DisplayName);
        sides.SetGoals(GoalOf);
        sides.VisibilityChanged += _ => MakeRoom();

        // Who has a side keeps it. Who has none may still leave: the menu takes the place of the choice until it closes.
        PauseView menu = GameView.GetView<PauseView>();
        sides.BackAction = () =>
        {
            if (LocalTeam == Team.None)
                menu.Show();
            else
                sides.Hide();
        };
        menu.VisibilityChanged += isPaused => SetSeen(sides, !isPaused);
    }

    /// <summary>Above the fight and on the scoreboard.</summary>
    protected void ShowTeamScores()
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        int ct = room.GetTeamScore(Team.Ct), tr = room.GetTeamScore(Team.Tr);
        GameView.GetView<TeamGameStatsView>().SetCtScore(ct);
        GameView.GetView<TeamGameStatsView>().SetTrScore(tr);
        GameView.GetView<StatisticsView>().SetCtScore(ct);
        GameView.GetView<StatisticsView>().SetTrScore(tr);
    }

    void WireRadar()
    {
        RadarView radar = GameView.GetView<RadarView>();
        radar.InitializeLevel(Level.Schema, Settings.MaxPlayers);
        radar.VisibilityChanged += _ => MakeRoom();
        GameView.GetView<WinnersView>().VisibilityChanged += _ => MakeRoom();
        RadarButton button = GameView.GetView<RadarButton>();
        button.Pressed = () =>
        {
            GameView.GetView<StatisticsButton>().LetGo();
            ShowMap(true);
        };
        button.Released = () => ShowMap(false);
        button.Show();

        void ShowMap(bool isShown)
        {
            radar.SetFullVersion(isShown);
            MakeRoom();
        }
    }

    /// <summary>
    /// The shop tells what the player has, and covers half of each line about a kill. The choice of sides takes the whole screen, and settings
    /// have buttons where health and radar are.
    /// The scoreboard needs the room of radar, kill feed and the best players, who stand in it, too. Nobody opens it to read who has won the round, and the menu lies where that is told.
    /// Of what the chat covers, only edges would be seen, and so of the radar beside the announcement of a winner.
    /// </summary>
    void MakeRoom()
    {
        bool isChoosingSide = GameView.GetView<TeamSelectView>().IsVisible, isBuying = GameView.GetView<WeaponBuyView>().IsVisible;
        bool isReadingScores = GameView.GetView<StatisticsView>().IsVisible, isReadingMap = GameView.GetView<RadarView>().ShowsMap;
        bool isPaused = GameView.GetView<PauseView>().IsVisible, isInSettings = SettingsController.Instance is { IsOpen: true };
        bool isChatting = GameView.GetView<ChatView>().IsVisible, hasRoomForLine = !isReadingScores && !isReadingMap && !isInSettings;
        bool hasRoomOnTop = hasRoomForLine && !isBuying;
        GameView.Scores.Active = !isChoosingSide && !isInSettings;
        PlayerControls.Hud.StillCanvas.Active = !isChoosingSide && !isBuying && !isInSettings;
        GameView.RadarCanvas.Active = !isChoosingSide && !isBuying && !isReadingScores && !isInSettings;
        SetSeen(GameView.GetView<KillLogView>(), !isBuying && !isReadingScores && !isInSettings);
        SetSeen(GameView.GetView<PersonalGameStatsView>(), !isReadingScores);
        GameView.GetView<GameStateView>().MakeRoom(isChoosingSide, isBuying);
        SetSeen(GameView.GetView<GameStateView>(), hasRoomForLine && !isChatting && !isPaused);
        SetSeen(GameView.GetView<AlertView>(), hasRoomOnTop && !isChatting);
        SetSeen(GameView.GetView<CurtainView>(), hasRoomOnTop && !isChatting && !isPaused && !isChoosingSide);   // whoever reads isn't left in the dark
        SetSeen(GameView.GetView<WinnersView>(), hasRoomOnTop && !isChoosingSide && !isPaused);
        SetSeen(GameView.GetView<RadarView>(), !isChatting && !isPaused && !GameView.GetView<WinnersView>().IsVisible);
        SetSeen(GameView.GetView<WeaponBuyButton>(), !isReadingMap && !isChatting && !isPaused);
        GameView.GetView<GameLogsView>().SetVisible(!isBuying && !isChatting && !isInSettings && !isPaused);
    }

    /// <summary>Whether it shows at all is up to others.</summary>
    static void SetSeen(View view, bool isSeen) => view.Owner.GetOrAdd<CanvasGroup>().IsHidden = !isSeen;

    void WirePauseMenu()
    {
        PauseView menu = GameView.GetView<PauseView>();
        PauseButton button = GameView.GetView<PauseButton>();
        menu.SetHeader(ModeName, Level.DisplayName);
        button.Pressed = menu.Show;
        menu.VisibilityChanged += visible =>
        {
            button.SetVisible(!visible);
            MakeRoom();
        };
        menu.AddItem(static () => LocalizedTerms.Pause.Resume, menu.Hide, Icons.Play, Key.Escape);
        if (TeamSelectionEnabled)
        {
            menu.AddItem(static () => LocalizedTerms.Pause.ChangeTeam, () =>
            {
                menu.Hide();
                GameView.GetView<TeamSelectView>().Show();
            }, Icons.Flag);
        }

        var overlays = GameView.Owner.Add(new MatchOverlays { PauseView = menu, PauseButton = button, SettingsSeen = MakeRoom });
        menu.AddItem(static () => LocalizedTerms.Pause.Settings, overlays.OpenSettings, Icons.Settings);
        SceneObject messages = menu.AddItem(static () => LocalizedTerms.Menu.Messages, overlays.OpenMessages, Icons.Message);
        GameView.Owner.Add(new MessagesSupport { PauseButton = button, EntryCount = messages.AddCount("Count", Rectangle.Sized(0, 0)) });
        menu.AddItem(static () => LocalizedTerms.Pause.Leave, () =>
        {
            GameManager.Instance.RequestLeave();
            menu.Hide();
        }, Icons.Leave, isApart: true);
        button.Show();
    }

    static string ModeName => GameModeResources.Load(RelayNetwork.Client.Room!.GetGameMode()).LocalizedName;
}
