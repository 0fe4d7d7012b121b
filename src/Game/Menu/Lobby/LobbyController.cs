/*
 * Builds the lobby's screen, keeps it in step with the server's lobby and passes the player's
 * choices on as requests. Add makes the views, and Init, which needs them, makes the dialogs,
 * connects the callbacks and subscribes to the services. Notices set isStale, and Update then
 * calls Refresh, which redraws everything from the current lobby. Choices go the other way: a
 * dialog calls Set, Try awaits the request, and a refusal ends up in the chat. The step in way,
 * shared with the search, decides whether the toolbar or the search view is seen.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Friends;

/// <summary>
/// The lobby: who is in it, what is played, and the search for a match together. The lobby itself is the server's: the screen shows what it
/// says, and changes it only by requests.
/// </summary>
public sealed partial class LobbyController : TabController<LobbyController>
{
    const float Left = Space.MenuLeft;
    const float PanelBottom = 24;
    const float PanelHeight = 186;
    /// <summary>
    /// Equals PanelBottom + PanelHeight + 12 (24 + 186 + 12), so the members stand 12 above the
    /// panels. It has to change together with those two.
    /// </summary>
    const float PlacesBottom = 222;

    static readonly Logger Log = Logger.Create(typeof(LobbyController));

    Rectangle room = null!;
    SceneObject createPanel = null!;
    Rectangle createTexts = null!;
    Rectangle createButton = null!;
    SceneObject lobbyPanel = null!;
    SceneObject optionsPanel = null!;
    LobbyMembersView lobbyMembersView = null!;
    LobbyChat lobbyChat = null!;
    LobbyToolbar lobbyToolbar = null!;
    LobbySearchGameView searchGameView = null!;
    LobbyTypeSelectDialog lobbyTypeSelectDialog = null!;
    LevelSelectDialog levelSelectDialog = null!;
    GameModeDialog gameModeDialog = null!;
    /// <summary>
    /// Stays null when Init finds no FoxieVorn.Instance. Refresh therefore asks the instance
    /// itself, and ChooseLevels and ChooseLobbyType test for null.
    /// </summary>
    FoxieVorn services = null!;

    /// <summary>Whose talk the chat shows.</summary>
    string shownLobbyId = "";

    /// <summary>Several changes come in one message, and are shown at once.</summary>
    bool isStale;

    /// <summary>The lobby was at rest when it was last shown.</summary>
    bool idle = true;

    static MatchmakingHelper Matchmaking => MainController.Instance!.Matchmaking;

    public static LobbyController Add(SceneObject parent)
    {
        const float gap = 12;
        LobbyController screen = parent.AddScreen(new LobbyController());
        screen.Owner.AddShadeAbove(130, 0.7f);
        SceneObject room = screen.Owner.AddElement("Room", Rectangle.Fill(new Edges(Left, 0, 360, 0)));
        screen.room = room.Require<Rectangle>();

        // AddInvitationToCreate fills this panel, so it has to exist before that call.
        screen.createPanel = room.AddPanel("Create", Rectangle.Along(Side.Bottom, PanelHeight, PanelBottom), Colors.Dock);
        screen.AddInvitationToCreate();

        screen.lobbyPanel = room.AddElement("Lobby", Rectangle.Fill());
        screen.lobbyMembersView = LobbyMembersView.Add(screen.lobbyPanel, Rectangle.Along(Side.Bottom, LobbyMemberView.Height, PlacesBottom));
        SceneObject panels = screen.lobbyPanel.AddElement("Panels", Rectangle.Along(Side.Bottom, PanelHeight, PanelBottom));
        panels.Add(new HorizontalLayout { Spacing = gap });
        screen.lobbyChat = LobbyChat.Add(panels.AddPanel("Chat", Rectangle.Sized(0, 0, grow: 1), Colors.Dock));
        screen.optionsPanel = panels.AddPanel("Options", Rectangle.Sized(0, 0, grow: 1), Colors.Dock);
        screen.lobbyToolbar = LobbyToolbar.Add(screen.optionsPanel);
        screen.searchGameView = LobbySearchGameView.Add(screen.optionsPanel);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        // The dialogs hang from the menu's overlays, not from this screen, so hiding the screen
        // doesn't hide them; OnHide does that. Without a main controller they fall back to the
        // screen's own object.
        SceneObject dialogs = MainController.Instance?.Overlays ?? Owner;
        dialogs.Add(new LobbyInvitations());
        lobbyTypeSelectDialog = LobbyTypeSelectDialog.Add(dialogs);
        levelSelectDialog = LevelSelectDialog.Add(dialogs);
        levelSelectDialog.VisibilityChanged += ShowPlaceUnless;
        gameModeDialog = GameModeDialog.Add(dialogs);
        gameModeDialog.Chosen = SetGameMode;
        gameModeDialog.VisibilityChanged += ShowPlaceUnless;
        lobbyChat.SendRequested = text => SendChatMessage(text).Forget();
        lobbyToolbar.GameModeClicked = ChooseGameMode;
        lobbyToolbar.LevelsClicked = ChooseLevels;
        lobbyToolbar.LobbyTypeClicked = ChooseLobbyType;
        lobbyToolbar.LeaveClicked = static () => LobbyActions.LeaveLobby().Forget();
        lobbyToolbar.StartClicked = StartMatchmaking;
        lobbyToolbar.JoinClicked = JoinOthers;
        searchGameView.CancelAction = CancelSearch;
        // Without services the buttons are connected, but no notice will come and services stays
        // null.
        if (FoxieVorn.Instance == null)
            return;
        services = FoxieVorn.Instance;
        // Each handler added here has its counterpart in OnDestroyed; one left behind would be
        // called for a destroyed screen.
        services.LobbyChanged.Add(OnLobbyChanged);
        services.LobbyEventHappened.Add(OnLobbyEvent);
        services.LobbyChatReceived.Add(OnChatMessage);
        services.LobbyRoomPublished.Add(OnGameRoom);
        services.LoggedIn.Add(OnLoggedIn);
        // A log-in from before the subscription raises no event here, so the present state is
        // taken in by hand.
        OnLoggedIn();
    }

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        // Stands before the check for the instance, so that a running search or follow is called
        // off even when the services are gone. Their methods then find that the screen no longer
        // exists and stop early.
        CancelSearch();
        if (FoxieVorn.Instance is not { } last)
            return;
        last.LobbyChanged.Remove(OnLobbyChanged);
        last.LobbyEventHappened.Remove(OnLobbyEvent);
        last.LobbyChatReceived.Remove(OnChatMessage);
        last.LobbyRoomPublished.Remove(OnGameRoom);
        last.LoggedIn.Remove(OnLoggedIn);
    }

    /// <summary>The list of friends stands there.</summary>
    public void LeaveRoomAtRight(float width)
    {
        // The soldiers stay in the middle of a wide screen, and everything else below them.
        const float edge = 28, narrowRoom = 700, usualScreen = 1280;
        // Only the width beyond 1280 is given away. At 1600 beside is 320, and as the shift below
        // leaves it out, the room loses 160 more on each side; at 1280 or less it is 0.
        float beside = MathF.Max(0, Owner.Require<Rectangle>().Width - usualScreen);
        (room.SizeDelta, room.Position) = (new(-Left - width - beside, 0), new((Left - width) / 2, 0));
        // room.Width is read after the new size has been set above, so the order matters.
        float half = room.Width < narrowRoom ? 220 : 300;
        createButton.Width = half;
        // Three edges are taken off: left of the texts, between them and the button, and right of
        // the button. A room of 600 gives 600 - 220 - 84 = 296.
        float text = room.Width < narrowRoom ? room.Width - half - (3 * edge) : 400;
        createTexts.Width = text;
    }

    public override void Update(float seconds)
    {
        // However many notices came since the last frame, they cost one redraw.
        if (isStale)
            Refresh();
    }

    /// <summary>Whatever leads away from the lobby's screen leads out of the lobby.</summary>
    public override void RequestLeave(Action<bool> answer)
    {
        // On the way into the match the screen is left as well, but the lobby has to last, so
        // nobody is asked and nothing is left.
        if (FoxieVorn.Instance is not { IsInLobby: true } || way.Step == LobbyStep.Going)
            answer(true);
        else
            Ask().Forget();

        // The caller hears only after LeaveLobby has finished, and its result decides whether the
        // screen may be left.
        async Task Ask() => answer(await LobbyActions.LeaveLobby(forPlace: true));
    }

    protected override void OnShow() => Refresh();

    protected override void OnHide()
    {
        lobbyTypeSelectDialog.Hide();
        levelSelectDialog.Hide();
        gameModeDialog.Hide();
    }

    void AddInvitationToCreate()
    {
        SceneObject texts = createPanel.AddElement("Texts", Rectangle.At(Corner.TopLeft, 28, 28, 400, 130));
        createTexts = texts.Require<Rectangle>();
        texts.Add(new VerticalLayout { Spacing = Space.Small });
        texts.AddText("Title", Rectangle.Sized(0, 42), static () => LocalizedTerms.Lobby.PlayTogether, TextStyles.Name).Overflow = TextOverflow.Dots;
        texts.AddText("Text", Rectangle.FittedHeight(), static () => LocalizedTerms.Lobby.Hint, TextStyles.Body with { Size = 16, LineHeight = 23 / 16f }, Colors.TextSoft).Wrap = true;
        ButtonEx create = createPanel.AddButton("Create", Rectangle.At(Corner.Right, 28, 0, 300, 72), static () => LocalizedTerms.Lobby.Create, ButtonLook.Primary);
        create.Text!.Style = TextStyles.Button with { Size = 22, Weight = FontWeight.Bold };
        // Kept, like createTexts, because LeaveRoomAtRight replaces the widths given here with
        // ones that fit the room.
        createButton = create.Rectangle;
        create.Clicked += static () => LobbyActions.CreateLobby().Forget();
    }

    void Refresh()
    {
        // Cleared first, so that a change arriving during the redraw marks the screen again.
        isStale = false;
        Lobby? lobby = FoxieVorn.Instance?.GetLobby();
        createPanel.Active = lobby == null;
        lobbyPanel.Active = lobby != null;
        // Refresh also runs after a search or follow has ended, when another screen may be in
        // front; the world must not turn to the lobby then.
        if (Owner.Active)
            MenuWorld.Instance?.Show(MenuPlace.Lobby, Soldiers(lobby));
        if (lobby == null)
        {
            idle = true;
            return;
        }

        lobbyMembersView.ShowLobby(lobby);
        // An open lobby is never searching. A closed one without a room is, for everybody in it.
        // Once a room is published, only a player whose way has begun still sees the search; the
        // others get the toolbar, from where they can join.
        bool isSearching = !lobby.Joinable && (lobby.RelayGame == null || way.HasBegun);
        searchGameView.SetVisible(isSearching);
        lobbyToolbar.SetVisible(!isSearching);
        if (isSearching)
            ShowSearch(lobby);
        else
            RefreshToolbar(lobby);
        // Holds only when the lobby goes from closed to open: idle was false at the last redraw
        // and Joinable is true now. Further redraws find idle true and add no second line.
        if (lobby.Joinable && !idle)
            lobbyChat.AddEvent(LocalizedTerms.Lobby.Back);
        idle = lobby.Joinable;
    }

    /// <summary>The first five stand there: whoever was only invited is of glass, and so are free places.</summary>
    static MenuSoldier[] Soldiers(Lobby? lobby)
    {
        const int places = 5;
        const float invited = 0.62f, free = 0.26f;
        var soldiers = new MenuSoldier[places];
        // Every place starts as a free one, and the loop overwrites those that are taken. Two
        // joined members and one invited give own, 0, 0.62, 0.26, 0.26; no lobby gives own and
        // four times 0.26.
        Array.Fill(soldiers, new MenuSoldier(Glass: free));
        soldiers[0] = MenuSoldier.Own;
        int i = 0;
        foreach (var (_, hasJoined) in lobby == null ? [] : LobbyMembersView.Order(lobby).Take(places))
        {
            // Place 0 already holds the player's own soldier, so the first entry of the order is
            // counted but not drawn.
            if (i > 0)
                soldiers[i] = new MenuSoldier(Glass: hasJoined ? 0 : invited);
            i++;
        }

        return soldiers;
    }

    void ShowSearch(Lobby lobby)
    {
        // Only the owner who searches has progress to show. Guests and followers see the same view
        // without a source.
        searchGameView.Source = way.Step == LobbyStep.Searching ? Matchmaking : null;
        searchGameView.SetMode(ModeCard.EmblemOf(OptionsOf(lobby).GameModeName));
        searchGameView.SetCancelVisible(way.MayEnd);
    }

    /// <summary>A new lobby has none for a moment.</summary>
    static LobbyOptions OptionsOf(Lobby lobby) => LobbyData.HasOptions(lobby) ? LobbyData.ReadOptions(lobby) : new LobbyOptions(GameModeNames.Defuse, []);

    void RefreshToolbar(Lobby lobby)
    {
        LobbyOptions options = OptionsOf(lobby);
        // Refresh calls this only when no search is shown, so a closed lobby here means that its
        // match is on without this player. LevelCatalog.Get meets only names that ReadOptions has
        // found in the catalog for the mode.
        lobbyToolbar.ShowOptions(
            GameModeResources.Load(options.GameModeName), [.. options.LevelNames.Select(static name => LevelCatalog.Get(name).DisplayName)],
            lobby.Type, services.IsLobbyOwner, lobby.Owner.Name, othersPlay: !lobby.Joinable, canFollow: FindMatchOfOthers() != null);
    }

    /// <summary>The levels are large pictures, and nothing else should be seen behind them but the world.</summary>
    static void ShowPlaceUnless(bool isCovered)
    {
        // The place only becomes transparent: its object stays active.
        if (FriendsController.Instance is { } place)
            place.Owner.GetOrAdd<CanvasGroup>().Alpha = isCovered ? 0 : 1;
    }

    void ChooseGameMode()
    {
        if (services.IsLobbyOwner)
            gameModeDialog.Show();
    }

    /// <summary>A lobby that is open to everybody has no choice: its leader reads why, and can close it to strangers there.</summary>
    public void ChooseLevels()
    {
        // AskForLevels reads the options, and ReadOptions throws while no mode is set; hence the
        // test for options.
        if (services is not { IsLobbyOwner: true } || services.GetLobby() is not { } lobby || !LobbyData.HasOptions(lobby))
            return;
        if (lobby.Type == LobbyType.Public)
        {
            var close = new DialogButton(static () => LocalizedTerms.Lobby.PlayAmongFriends);
            Dialogs.CreateConfirm(LocalizedTerms.Lobby.AnyLevel, LocalizedTerms.Lobby.AnyLevelText, close).ShowWithCallback(async answer =>
            {
                // The levels are offered only after the server has accepted the new type. The
                // screen may be gone after that wait, so its existence is tested last.
                if (answer == close && await Try(services.SetLobbyProperty(LobbyKeys.Type, (int)LobbyType.FriendsOnly)) && this.Exists())
                    AskForLevels(lobby);
            });
            return;
        }

        AskForLevels(lobby);
    }

    void AskForLevels(Lobby lobby)
    {
        LobbyOptions options = LobbyData.ReadOptions(lobby);
        // Only levels of the current mode are offered, with the present choice passed along.
        levelSelectDialog.Ask(LevelCatalog.ForMode(options.GameModeName), options.LevelNames, SetSelectedLevels);
    }

    public void ChooseLobbyType()
    {
        if (services is { IsLobbyOwner: true } && services.GetLobby() is { } lobby)
            lobbyTypeSelectDialog.Ask(lobby.Type, SetLobbyType);
    }

    void SetGameMode(string name) => Set(LobbyKeys.GameMode, name);

    void SetSelectedLevels(string[] names) => Set(LobbyKeys.Levels, names);

    void SetLobbyType(LobbyType type) => Set(LobbyKeys.Type, (int)type);

    /// <summary>The screen changes when the server says that the lobby has.</summary>
    void Set(string property, object value) => Try(services.SetLobbyProperty(property, value)).Forget();

    async Task SendChatMessage(string text)
    {
        // Remembered before the wait: if the player has changed lobbies meanwhile, a failed text
        // must not turn up in the other lobby's chat.
        string lobbyId = shownLobbyId;
        if (!await Try(services.SayToLobby(text)) && this.Exists() && shownLobbyId == lobbyId)
            lobbyChat.GiveBack(text);
    }

    /// <returns>False when it failed: the chat says why.</returns>
    async Task<bool> Try(Task request)
    {
        // The request is already running when it is passed in; this only awaits it. Other
        // exceptions than FoxieException go on to the caller.
        try
        {
            await request;
            return true;
        }
        catch (FoxieException e)
        {
            AddError(ServiceErrorPresenter.TextOf(e));
            return false;
        }
    }

    void AddError(string text)
    {
        // Requests, searches and follows may fail after the screen was destroyed, and then there
        // is no chat to write to.
        if (this.Exists())
            lobbyChat.AddError(text);
    }
}
