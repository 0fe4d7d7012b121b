/*
 * Joins the rules to the socket's door. The constructor builds the catalogue, hands the door its
 * callbacks, subscribes to the announcements and registers the handlers. For each new connection
 * the door calls LogIn, which checks version and password, binds the player and ends with Welcome:
 * catalogue and profile in one message. ProfileOf gathers the full profile, and AddCounters also
 * serves the later pushes of counters.
 */
using System.Globalization;
using Quorvane.Backend.Doors;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>
/// Opens the online services to the game's socket: every message as a call of a rule, every notice as a push. Create it before the port
/// opens.
/// </summary>
public sealed partial class WebServices
{
    const string GameId = "zandrove";

    static readonly TimeSpan SignInTokenLife = TimeSpan.FromDays(7);

    readonly OnlineServices services;
    readonly WebDoor door;
    readonly Version oldestGame;
    /// <summary>
    /// One message shared by all clients. The constructor and the handlers' set-up fill it, and
    /// each log-in sends it; as log-ins can overlap, it must not be changed after that.
    /// </summary>
    readonly FoxieMessage catalogue;
    readonly MarketWatchers watchers;

    public WebServices(OnlineServices services, WebDoor door)
    {
        this.services = services;
        this.door = door;
        oldestGame = Version.Parse(services.OldestGame);
        // An item without a sell price has no entry among the prices, rather than a zero.
        catalogue = new FoxieMessage(FoxieTypes.Catalogue)
        {
            [CatalogueKeys.Items] = services.Catalogue.Items.Select(Records.Of),
            [CatalogueKeys.SellPrices] = Table(services.Catalogue.Items.Where(item => item.SellPrice is not null), item => item.Id, item => item.SellPrice!.Coins),
            [CatalogueKeys.CoinsForGold] = new[] { services.Rewards.CoinsForGold.Gold, services.Rewards.CoinsForGold.Coins },
            [CatalogueKeys.AssistsForMedals] = services.Rewards.AssistsForMedals,
        };
        // Must exist before the subscription below, since Push hands market notices to it.
        watchers = new MarketWatchers(services, door.Log);
        services.Players.AddDoor(door.IsHere);
        services.Announced += Push;
        // Not awaited: the event has nobody to wait for the result.
        door.PlayerLeft += playerId => _ = services.Players.CheckPresence(playerId);
        door.LogIn = LogIn;
        door.IsPlaying = playerId => services.Players.PresenceOf(playerId).Room is not null;
        Advertisement? advertisement = services.Advertisement is { } data ? new Advertisement(data) : null;
        if (advertisement is not null)
            catalogue[CatalogueKeys.Advertisement] = advertisement.ToMessage();
        // Players' pictures come first, then the advertisement's. Null makes WebClient answer 404.
        door.FindPicture = id => services.Players.GetAvatars([id]).GetValueOrDefault(id) ?? advertisement?.FindPicture(id);

        HandleProfile();
        HandleMatches();
        HandleItems();
        HandleMarket();
        HandleFriends();
        HandleLobbies();
    }

    async Task<ServerErrorCode?> LogIn(WebClient client, FoxieMessage logIn)
    {
        // A missing or unreadable version counts as too old. Parts compare as numbers, so 1.10 is
        // newer than 1.9; but 1.9 is older than 1.9.0, because a part left out ranks below zero.
        if (!Version.TryParse(logIn.FindText("version"), out Version? version) || version < oldestGame)
            return ServerErrorCode.GameTooOld;

        string name = logIn.FindText("token") ?? "", password = logIn.FindText("password") ?? "";
        string playerId;
        try
        {
            // The refusal for coming too often has two ends. With a password that IsSecret doesn't
            // recognise it is answered as a wrong name or password; with one that it does, the
            // exception leaves this method and no answer is sent.
            playerId = await services.LogIns.LogIn(name, password, Networks.Of(client.Address).ToString(), logIn.FindNumber("create") == 1);
        }
        catch (RefusedException refusal) when (refusal.Reason != Refusal.TooOften || !LogIns.IsSecret(password))
        {
            // Else the player has typed nothing that could be wrong: their game loses the line without an answer, too.
            return refusal.Reason == Refusal.Banned ? ServerErrorCode.Banned : ServerErrorCode.WrongNameOrPassword;
        }

        // Who comes too often loses the line without an answer, and tries again later.
        services.Accounts.NoteArrival(playerId);
        // From here on pushes for the player reach this client and are held until Welcome. What
        // changes while the profile is being gathered is thus sent after it and not lost.
        client.SignIn(playerId, name);
        await services.Players.CheckPresence(playerId, new GameVersion(GameId, version.ToString()));
        await services.Players.SetStatus(playerId, OnlineStatus.StateOnline);   // after a line that broke while they were away
        // Clears a room that an earlier connection may have left behind.
        await services.Matches.Enter(playerId, "", null);
        await Welcome(client);
        return null;
    }

    async Task Welcome(WebClient client)
    {
        // The profile is taken before the wait for the token; changes in between are among the
        // held pushes. Each log-in gets a new token.
        FoxieMessage profile = ProfileOf(client.PlayerId);
        profile[ProfileKeys.SignInToken] = await services.Accounts.CreateSignInToken(client.PlayerId, SignInTokenLife);
        client.Welcome(new FoxieMessage(FoxieTypes.Batch) { ["0"] = catalogue, ["1"] = profile });
    }

    FoxieMessage ProfileOf(string playerId)
    {
        PlayerRecord player = services.Players.Get(playerId);
        // Balances are in hundredths, and the game gets them as a pair, coins before gold.
        var (items, balances) = services.Inventory.Of(playerId);
        var profile = new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = playerId,
            [ProfileKeys.Name] = player.Name,
            [ProfileKeys.Avatar] = player.AvatarId,
            [ProfileKeys.RelayTicket] = services.SettingsFor(playerId).GetValueOrDefault(Vorn.GameSettingsService.RelayTicket) ?? "",
            [ProfileKeys.Friends] = services.Friends.List(playerId, [RelationshipStatus.Friend], 0, int.MaxValue).Select(friend => Records.Of(friend.Player)),
            [ProfileKeys.FriendRequests] = services.Friends.ListIds(playerId, [RelationshipStatus.RequestInitiator]).Count,
            [ProfileKeys.Unread] = services.Chat.CountUnreadMessages(playerId),
            [ProfileKeys.Invitations] = InvitationsOf(playerId),
            [ProfileKeys.Lobby] = LobbyOf(playerId),
            [ProfileKeys.Inventory] = new FoxieMessage
            {
                [ProfileKeys.Items] = items.Select(Records.Of),
                [ProfileKeys.Balances] = new[] { MoneyText.OfHundredths(balances[CurrencyType.Coins]), MoneyText.OfHundredths(balances[CurrencyType.Gold]) },
            },
        };
        AddCounters(profile, playerId);
        return profile;
    }

    void AddCounters(FoxieMessage profile, string playerId)
    {
        // Counters lie beside the profile's own keys and are written last, so a counter must not
        // share a name with one of them.
        foreach (var (name, count) in services.Matches.CountersOf(playerId))
            profile[name] = count;
        // A gun 7 with 30 shots, 9 hits, 3 kills and 1 headshot becomes "7": [30, 9, 3, 1].
        profile[ProfileKeys.Guns] = Table(
            services.Matches.GunsOf(playerId), gun => gun.Key, gun => new[] { gun.Value.Shots, gun.Value.Hits, gun.Value.Kills, gun.Value.Headshots });
    }

    static FoxieMessage Table<T>(IEnumerable<T> entries, Func<T, int> key, Func<T, object?> value)
    {
        // Keys are written without regard to the server's culture. If two entries share a key, the
        // later one stays.
        var table = new FoxieMessage();
        foreach (T entry in entries)
            table[key(entry).ToString(CultureInfo.InvariantCulture)] = value(entry);
        return table;
    }
}
