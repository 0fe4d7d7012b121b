/*
 * Drives the whole menu through a TestScreen, which steps the world, clicks on shown words and
 * strikes keys, while InventedServices answers requests and pushes messages in place of a server.
 * The constructor waits for the menu, so a test begins when MainController is ready and has had
 * some steps to settle, and Dispose gives the screen back. Controllers are reached through their
 * static Instance, which is why nothing may be asked of them before that wait. Tests that load the
 * main scene again have to wait in the same way before they look at it.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>The menu around its places, with an invented server.</summary>
public sealed class MainPagesTests : IDisposable
{
    readonly TestScreen screen = new("Gallery Play");

    public MainPagesTests() => WaitForMenu();

    /// <summary>
    /// Looked up at each use, like Notice below, so that after a scene is loaded again nobody holds
    /// on to an object of the earlier one.
    /// </summary>
    static InventedServices Server => InventedServices.Current!;

    static NotificationView Notice => MainController.Instance!.Notice;

    public void Dispose() => screen.Dispose();

    [Fact]
    public void The_player_stands_in_the_menus_world_as_soon_as_it_is_there() =>
        screen.Until(() => screen.World.FindComponents<StandingSoldier>().Exists(static soldier => soldier.IsRunning), 10);

    [Fact]
    public void Escape_leads_from_every_place_to_Play()
    {
        // A round begins where the Escape of the round before has ended, in Play, so the places
        // are also opened one after another without a fresh menu.
        foreach (ITab place in (ITab[])[ProfileController.Instance!, InventoryController.Instance!, ClanController.Instance!, FriendsController.Instance!])
        {
            MainController.Instance!.Open(place);
            screen.Step(10);
            Assert.True(place.IsOpen);
            screen.Strike(Key.Escape);
            Assert.Equal((false, true), (place.IsOpen, PlayController.Instance!.IsOpen));
        }
    }

    [Fact]
    public void Play_shows_the_friends_who_are_most_likely_to_come_along()
    {
        // Rows that don't run are left out, and the order is compared as well as the names. The
        // caption is filled with 3 and 8 while five rows stand there, so the number of rows can't
        // be taken from either.
        Assert.Equal(["Greta", "David", "Clara", "Felix", "Vesna"], screen.World.FindComponents<FriendItemView>().Where(static row => row.IsRunning).Select(static row => row.NameText!.Value));
        Assert.True(screen.Shows(LocalizedTerms.Play.FriendsOnline.With(3, 8)));
        Assert.Contains(screen.World.FindComponent<PlayButton>()!.Owner.GetAllBelow<Text>(), static text => text.Value == LocalizedTerms.Play.Start);
        screen.Click("Greta");
        Assert.Equal([LocalizedTerms.FriendActions.Invite, LocalizedTerms.FriendActions.SendMessage, LocalizedTerms.FriendActions.Remove], screen.Offered);
    }

    [Fact]
    public void A_notice_of_a_message_leads_to_its_talk_also_from_another_one()
    {
        // The notice is about Clara while Greta's talk is opened, so the click has to change the
        // talk and can't pass by finding the right one open already.
        MainController.Instance!.ShowChatMessageNotice(FoxieVorn.ParseFriend(InventedProfile.Player("Clara").Write()), "Where are you?");
        MessagesController.Instance!.OpenConversationWithId(InventedProfile.Player("Greta").Id);
        screen.Step(30);
        screen.Click(Notice.Rectangle);
        screen.Step(30);
        Assert.True(MessagesController.Instance.IsConversationOpenWith(InventedProfile.Player("Clara").Id));
    }

    [Fact]
    public void A_notice_of_a_new_friend_leads_to_the_friends()
    {
        // The requests are opened first, so that the click on the notice has to lead to another
        // tab. The task isn't awaited; the steps that follow carry it on.
        MainController.Instance!.OpenFriendRequests().Forget();
        screen.Step(10);
        Server.Push(new FoxieMessage(FoxieTypes.FriendNotice) { ["player"] = InventedProfile.Player("Clara").Write(), ["accepted"] = true });
        screen.Until(static () => Notice.IsVisible, 5);
        screen.Step(30);
        screen.Click(Notice.Rectangle);
        screen.Step(30);
        Assert.True(FriendsTabController.Instance!.IsOpen);
    }

    [Fact]
    public void Nothing_opens_by_itself_over_a_question()
    {
        // Asked before the alert too, since a false afterwards would prove nothing if it had been
        // false from the start. The 60 steps after Escape give the alert time to go.
        Assert.True(MainController.Instance!.MayInterrupt);
        Dialogs.ShowAlert("Now?", "");
        Assert.False(MainController.Instance.MayInterrupt);
        screen.Strike(Key.Escape);
        screen.Step(60);
        Assert.True(MainController.Instance.MayInterrupt);
        screen.World.FindComponent<ShortProfileController>()!.OpenAvatarDialog();
        Assert.False(MainController.Instance.MayInterrupt);
    }

    [Fact]
    public void Play_leads_to_the_shop_and_to_the_medals()
    {
        screen.Click(LocalizedTerms.Play.Medals);
        Assert.True(MedalsController.Instance!.IsOpen);
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Play.CasesInShop);
        screen.Step(30);
        Assert.True(!MedalsController.Instance.IsOpen && ShopTabController.Instance!.IsOpen);
    }

    [Fact]
    public void Whoever_signs_out_comes_to_the_sign_in()
    {
        screen.Click("Settings");
        screen.Step(30);
        screen.Click(LocalizedTerms.Account.SignOut);
        screen.Until(() => screen.World.FindComponent<LoginDialog>() != null, 10);
        Assert.True(FoxieVorn.Instance!.IsSignedOut);
    }

    [Fact]
    public void Whoever_would_rather_keep_changing_the_settings_is_led_nowhere()
    {
        screen.Click("Settings");
        screen.Step(30);
        screen.Click(LocalizedTerms.AudioSettings.Title);
        // A changed value that hasn't been kept is what makes leaving raise the question. Without
        // this line the shop would have nothing to ask about.
        AudioSettingsController.Instance!.Owner.GetBelow<PercentSlider>()!.Value = 0.25f;
        screen.Step(10);
        // Not awaited, because the question it raises is answered only by the click on Cancel
        // further down.
        MainController.Instance!.OpenShop().Forget();
        screen.Until(() => screen.Shows(LocalizedTerms.Settings.LeaveTitle), 5);
        screen.Click(LocalizedTerms.Common.Cancel);
        screen.Step(30);
        Assert.Equal((true, false, false), (AudioSettingsController.Instance.IsOpen, InventoryController.Instance!.IsOpen, ShopTabController.Instance!.IsOpen));
    }

    /// <summary>The price is what one has paid, or what came in.</summary>
    [Fact]
    public void Trades_are_news_and_withdrawn_offers_are_none()
    {
        // This case comes first, because a notice from one of the successful trades could still be
        // standing and would hide whether the cancelled offer made one.
        Close(MarketplaceRequestKind.Sale, MarketplaceTransactionResult.Cancelled, "");
        Assert.False(Notice.IsVisible);
        foreach (var (kind, title, partner) in new[]
        {
            (MarketplaceRequestKind.Purchase, LocalizedTerms.Marketplace.YouBought, "from Clara"),
            (MarketplaceRequestKind.Sale, LocalizedTerms.Marketplace.YouSold, "to Clara"),
        })
        {
            Close(kind, MarketplaceTransactionResult.SuccessTransaction, "Clara");
            Assert.True(Notice.IsVisible && screen.Shows(title) && screen.Shows(partner));
            screen.Click(Notice.Rectangle);
            screen.Step(30);
            // The kind is compared too: a purchase has to open the purchases and a sale the sales,
            // not just the history as it was last seen.
            Assert.Equal((true, kind), (ClosedRequestsTabController.Instance!.IsOpen, ClosedRequestsTabController.Instance.Kind));
        }

        // Pushes the end of one of Anna's requests. An empty partner stays an empty text in the
        // record, as for an offer that nobody took.
        void Close(MarketplaceRequestKind kind, MarketplaceTransactionResult result, string partner)
        {
            string record = new ClosedRequestText(InventedMarket.Rifle, "1", Record("Anna"), 5, kind, result, partner.Length > 0 ? Record(partner) : "", 1).Write();
            // Two kinds travel here: the one in the message says what sort of market news it is,
            // and the one inside the record says whether it was a sale or a purchase.
            Server.Push(new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)MarketChange.OwnClosed, ["record"] = record });
            screen.Step(30);
        }

        static string Record(string name) => InventedProfile.Player(name).Write();
    }

    /// <summary>Somebody has clicked a notice of the system while the game didn't run.</summary>
    [Fact]
    public void The_game_opens_with_what_it_was_started_for()
    {
        Start("--friend-requests");
        Assert.True(RequestsTabController.Instance!.IsOpen);
        Start("--open-chat", InventedProfile.Player("Clara").Id);
        Assert.True(MessagesController.Instance!.IsConversationOpenWith(InventedProfile.Player("Clara").Id));
        // Listening has to begin before the start, since the request goes out while the menu
        // loads. Single then fails for no request as well as for two.
        List<FoxieMessage> joined = Requests.Hear(FoxieTypes.JoinLobby);
        Start("--join-lobby", "17");
        Assert.Equal("17", Assert.Single(joined).FindText("id"));

        void Start(params string[] options)
        {
            // The options are set before the scene is loaded, because the menu acts on them on its
            // way up.
            VornEngineApi.SetLaunchParams(LaunchIntentParams.FromCommandLine(options));
            screen.World.Scenes.Load(SceneNames.Main);
            // These steps come before the wait, which could otherwise be content with the
            // controller of the scene that is about to go.
            screen.Step(10);
            WaitForMenu();
        }
    }

    /// <summary>Friends wait there, and nobody wants to read something else first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_advertisement_speaks_the_players_language_and_stays_away_from_a_lobby(bool isInLobby)
    {
        // Language, advertisement and lobby are all in place before the main scene is loaded
        // again, so the menu meets them as it opens.
        Localization.Language = "ru";
        FoxieVorn.Instance!.ServerConfig.Put(CatalogueKeys.Advertisement, new FoxieMessage { [AdvertisementKeys.Title] = new FoxieMessage { ["en"] = "Winter cup", ["ru"] = "Зимний кубок" }, [AdvertisementKeys.Address] = "https://example.org/cup" });
        if (isInLobby)
            Server.Push(new FoxieMessage(FoxieTypes.LobbyUpdate) { [ProfileKeys.Lobby] = PeoplePages.WithLobby(joinable: true)[ProfileKeys.Lobby] });
        screen.Step(10);
        screen.World.Scenes.Load(SceneNames.Main);
        screen.Step(10);
        WaitForMenu();
        // One comparison serves both cases: in a lobby (true, false), otherwise (false, true). The
        // Russian title is looked for, so an advertisement in English would fail.
        Assert.Equal((isInLobby, !isInLobby), (LobbyController.Instance!.IsOpen, screen.Shows("Зимний кубок")));
        if (isInLobby)
            return;

        var opened = new List<string>();
        // The page is written into a list instead of being opened, so the test can count the calls
        // and read the address.
        screen.World.Device.Browser = page => opened.Add(page.AbsoluteUri);
        Advertisement advertisement = screen.World.FindComponent<Advertisement>()!;
        advertisement.Owner.FindBelow("Go")!.Require<ButtonEx>().OnPointerClick(null!);
        // One click has to do both: put the advertisement away and open its page exactly once.
        Assert.Equal((false, "https://example.org/cup"), (advertisement.IsVisible, Assert.Single(opened)));
    }

    void WaitForMenu()
    {
        // Instance is tested for null first, as there may be no controller yet while the scene
        // loads. The 30 steps afterwards let what opens with the menu come to rest.
        screen.Until(static () => MainController.Instance != null && MainController.WhenReady().IsCompleted, 10);
        screen.Step(30);
    }
}
