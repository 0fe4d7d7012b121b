/*
 * Registers the pages about friends, conversations and lobbies, and supplies what the services say
 * on them. Each page pairs a profile with Answer, whose handlers return fixed lists of players,
 * conversations and messages. Lobby pages start from WithLobby, which writes a lobby into the
 * profile; InLobby lets a page change it afterwards. Talk then raises lobby events on the client
 * itself, without going through the invented line.
 */
using Quorvane.Vorn;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Friends, messages and the lobby.</summary>
static class PeoplePages
{
    /// <summary>
    /// In milliseconds, like DateText.NowUnixMillis, from which ages are subtracted.
    /// </summary>
    const long Minute = 60_000;

    public static void Register()
    {
        Add("Friends", static () => InventedProfile.Make(), static menu => menu.Open(FriendsController.Instance!));
        Add("Find players", static () => InventedProfile.Make(), static menu =>
        {
            // The screen is opened before one of its tabs is chosen; the pages for requests and
            // blocked players do the same.
            menu.Open(FriendsController.Instance!);
            FriendsController.Instance!.ShowFindTab("mar");
        });
        Add("Friend requests", static () => InventedProfile.Make(), static menu =>
        {
            menu.Open(FriendsController.Instance!);
            FriendsController.Instance!.ShowRequestsTab();
        });
        Add("Blocked players", static () => InventedProfile.Make(), static menu =>
        {
            menu.Open(FriendsController.Instance!);
            FriendsController.Instance!.ShowBlockedTab();
        });
        Add("Clan", static () => InventedProfile.Make(), static menu => menu.Open(ClanController.Instance!));
        // This is Greta's number. Her messages are the ones that Answer returns, and she also
        // sends the invitation.
        MenuPage.Add("Conversations", static () => InventedProfile.Make(), AnswerAndInvite, static _ => MessagesController.Instance!.OpenConversationWithId("10000004"));
        Add("Lobby invitation", WithInvitation, static menu => menu.Open(ProfileController.Instance!));
        Add("Lobby", static () => WithLobby(joinable: true), static _ => Talk());
        // With Anna, Clara and David, who are in every such lobby, this makes six members.
        Add("Lobby of many", static () => WithLobby(joinable: true, "Felix", "Emma", "Boris"), static _ => Talk());
        Add("Lobby searching", static () => WithLobby(joinable: false), static _ => Talk());
        // Here the members are Anna and Clara with their records unaltered: Clara keeps her room
        // in a Defuse match and has no lobby id.
        Add("Lobby whose others play", WithOthersPlaying, static _ => Talk());
        Add("Lobby for all", static () => InLobby(static lobby => lobby[LobbyKeys.Type] = (int)Lobby.LobbyType.Public), static _ => Talk());
        Add("Lobby led by another", static () => InLobby(static lobby => lobby[LobbyKeys.Owner] = InventedProfile.Player("Clara").Id), static _ => Talk());
        Add("Lobby access", static () => WithLobby(joinable: true), static _ => LobbyController.Instance!.ChooseLobbyType());
        Add("Lobby maps", static () => Playing(GameModeNames.Deathmatch), static _ => LobbyController.Instance!.ChooseLevels());
    }

    static void Add(string name, Func<FoxieMessage> profile, Action<MainController> open) => MenuPage.Add(name, profile, Answer, open);

    static void Answer(InventedServices services)
    {
        InventedCatalogue.Fill();
        // Read once, when the page is built, so every answer on that page carries the same times.
        long now = DateText.NowUnixMillis();
        // The text searched for isn't looked at: each search gets this list.
        services.Answers[FoxieTypes.SearchPlayers] = static _ => List(
            Stranger("Marlow", "10000019", 1, GameModeNames.ArmsRace), Stranger("Marisol", "10004417", 1), Stranger("Marek", "10002251", 3), Stranger("Dagmar", "10000874"),
            InventedProfile.Player("Emma").Write(), Stranger("Omar", "10007720"), Stranger("Marvin", "10005091"));
        // Status 4 gets two strangers; any other status, or none, gets one.
        services.Answers[FoxieTypes.GetFriends] = static request => request.FindNumber("status") == 4
            ? List(Stranger("Marlow", "10000019", 1, GameModeNames.ArmsRace), Stranger("Viktor", "10000022"))
            : List(Stranger("Marisol", "10004417", 1));
        services.Answers[FoxieTypes.GetConversations] = _ => List(
            Conversation("Clara", 0, "bring water", 3), Conversation("David", 2, "the tower again? really?", 15), Conversation("Greta", 0, "David says he has seen the price", 17),
            Conversation("Felix", 0, "good game, that last defuse", 24 * 60), Conversation("Emma", 0, "thanks for the knife!", 7 * 24 * 60),
            Conversation("Henry", 0, "two seconds left, I counted", 10 * 24 * 60), Conversation("Boris", 0, "I have a knife and a plan", 28 * 24 * 60));
        // Newest first, with ids falling from 8 to 2. Everything is in this one answer, so a
        // request with "before", for older messages, gets an empty list.
        services.Answers[FoxieTypes.GetMessages] = request => request.FindText("before") != null ? List() : List(
            Message("Greta", "David says he has seen the price of your case and that you could have bought a boat", 17, 8), Message("Anna", "two minutes, I am buying a case", 17, 7),
            Message("Greta", "guess who", 18, 6), Message("Greta", "we are three, one is missing", 18, 5), Message("Greta", "blue is the best colour", 24 * 60, 4),
            Message("Anna", "a G22 Pattern. very blue", 24 * 60, 3), Message("Greta", "did you open the box I gave you?", (24 * 60) + 2, 2));

        // For 15 minutes the time is now - 900,000.
        string Conversation(string partner, int unread, string text, int minutes) => new ConversationText(InventedProfile.Player(partner), unread, text, now - (minutes * Minute)).Write();

        // The id tells messages of the same minute apart, such as 8 and 7, both 17 minutes old.
        string Message(string sender, string text, int minutes, long id) => new ChatMessageText(InventedProfile.Player(sender), text, now - (minutes * Minute), id).Write();
    }

    /// <summary>The player is invited by the one whom they read.</summary>
    static void AnswerAndInvite(InventedServices services)
    {
        // Has to come first: the handler that it sets is kept in read and wrapped below.
        Answer(services);
        Func<FoxieMessage, FoxieMessage?> read = services.Answers[FoxieTypes.GetMessages];
        services.Answers[FoxieTypes.GetMessages] = request =>
        {
            // Pushed before the handler returns, so the invitation goes out ahead of the messages.
            // It is sent again at each request for messages.
            services.Push(WithInvitation());
            return read(request);
        };
    }

    static FoxieMessage List(params string[] records) => new() { ["list"] = records };

    /// <summary>
    /// Without a mode the room stays empty; with one the stranger is in a room in "eu".
    /// </summary>
    static string Stranger(string name, string id, int status = 0, string? mode = null) =>
        new PlayerText((Vorn.Player.OnlineStatus)status, id, name, "", "", mode == null ? "" : RoomText.Of("eu", mode)).Write();

    /// <summary>
    /// Builds a private lobby owned by the player, with Greta invited and the first Defuse level
    /// chosen. The id "lobby" must be the same here, in the members' records and in
    /// InventedProfile.Make, which marks the friends who are in it.
    /// </summary>
    public static FoxieMessage WithLobby(bool joinable, params string[] others)
    {
        // The members' records are copies with LobbyId and Room overwritten, because Clara's own
        // has a room and David's has another lobby.
        string[] members = ["Anna", "Clara", "David", .. others];
        FoxieMessage profile = InventedProfile.Make(members);
        profile[ProfileKeys.Lobby] = new FoxieMessage
        {
            [LobbyKeys.Id] = "lobby",
            [LobbyKeys.Owner] = InventedProfile.Own,
            [LobbyKeys.Type] = (int)Lobby.LobbyType.Private,
            [LobbyKeys.Joinable] = joinable ? 1 : 0,
            [LobbyKeys.Data] = new FoxieMessage
            {
                [LobbyKeys.GameMode] = GameModeNames.Defuse,
                [LobbyKeys.Levels] = LevelCatalog.ForMode(GameModeNames.Defuse)[0].Name,
                [Lobby.BadgeKey("10000002")] = "102",
            },
            [LobbyKeys.Members] = members.Select(static name => (InventedProfile.Player(name) with { LobbyId = "lobby", Room = "" }).Write()),
            [LobbyKeys.Invited] = new[] { InventedProfile.Player("Greta").Write() },
        };
        return profile;
    }

    /// <summary>
    /// The change gets the lobby's message inside the finished profile, so it may replace any of
    /// its entries.
    /// </summary>
    static FoxieMessage InLobby(Action<FoxieMessage> change)
    {
        FoxieMessage profile = WithLobby(joinable: true);
        change((FoxieMessage)profile[ProfileKeys.Lobby]!);
        return profile;
    }

    /// <summary>The player has lost the match that the others still play.</summary>
    static FoxieMessage WithOthersPlaying() =>
        InLobby(static lobby => lobby[LobbyKeys.Members] = new[] { InventedProfile.Player("Anna").Write(), InventedProfile.Player("Clara").Write() });

    /// <summary>Some modes are played on more maps than others.</summary>
    static FoxieMessage Playing(string mode) => InLobby(lobby =>
    {
        // Mode and level are changed together, as a level of the old mode might not belong to the
        // new one.
        var data = (FoxieMessage)lobby[LobbyKeys.Data]!;
        (data[LobbyKeys.GameMode], data[LobbyKeys.Levels]) = (mode, LevelCatalog.ForMode(mode)[0].Name);
    });

    static FoxieMessage WithInvitation()
    {
        FoxieMessage profile = InventedProfile.Make();
        // InventedServices.For sets the type by itself, but AnswerAndInvite pushes this message
        // directly and needs it here.
        profile[FoxieMessage.TypeKey] = FoxieTypes.Profile;
        // The invitation is 17 minutes old, the age of Greta's latest message, and leads to the
        // lobby "another", where David is.
        profile[ProfileKeys.Invitations] = new[] { new InvitationText("another", InventedProfile.Player("Greta"), DateText.NowUnixMillis() - (17 * Minute)).Write() };
        return profile;
    }

    static void Talk()
    {
        FoxieVorn services = FoxieVorn.Instance!;
        // David joins before he speaks. The numbers below are his, Anna's and Clara's, all members
        // in WithLobby.
        services.LobbyEventHappened.Invoke(new LobbyEvent(LobbyEventKind.Joined, FoxieVorn.ParseFriend(InventedProfile.Player("David").Write()), null));
        Say("10000003", "harbour or desert?");
        Say(InventedProfile.Own, "desert, my eyes are still on holiday");
        Say("10000002", "bring water");

        void Say(string id, string text) => services.LobbyChatReceived.Invoke(new LobbyChatMessage(id, text, 0));
    }
}
