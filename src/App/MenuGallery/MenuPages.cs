/*
 * Registers pages that show the main menu, the profile and a few notices for a player with a long
 * record. Add joins MakeProfile, the filled catalogue and a step that leads to the screen;
 * MenuPage runs that step once the menu is ready. Pages that need another player take
 * MakeProfile's message and overwrite single entries. The other methods put screens into a state
 * that would otherwise need a real search, advertisement or sale.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Play and the profile of somebody who has been around for a while.</summary>
static class MenuPages
{
    const int M4Tiger = 46003;
    const int GoldMedal = 102;

    /// <summary>By the gun's number.</summary>
    static readonly (int Gun, int Kills, int Accuracy)[] Guns =
    [
        (44, 1204, 34), (46, 988, 37), (51, 461, 52), (15, 402, 29), (35, 371, 24), (11, 214, 31), (47, 187, 33), (32, 143, 22), (48, 98, 30), (62, 76, 41), (52, 41, 47), (45, 28, 28),
    ];

    public static void Register()
    {
        Add("Play", static _ => { });
        MenuPage.Add("Play without friends", static () =>
        {
            // Only the friends are emptied; requests, unread messages and statistics stay as they
            // are.
            FoxieMessage profile = MakeProfile();
            profile[ProfileKeys.Friends] = Array.Empty<FoxieMessage>();
            return profile;
        }, static _ => InventedCatalogue.Fill(), static _ => { });
        Add("Modes", static _ => World.Current.FindComponent<PlayButton>()!.Clicked!());
        Add("Clan", static menu => menu.Open(ClanController.Instance!).Forget());
        // The dialog is still inactive, so the search has to include inactive components to find
        // it.
        Add("Regions", static _ => UiTaskRunner.RunDetached(World.Current.FindComponent<RegionSelectDialog>(includeInactive: true)!.SelectRegion()));
        Add("Searching", static _ => ShowSearch());
        Add("Advertisement", static _ => ShowAdvertisement());
        Add("Notice", static menu => menu.ShowFriendRequestNotice(FoxieVorn.ParseFriend(InventedProfile.Player("Vesna").Write())));
        // InventedSale is called when the page opens, as its definition exists only after Fill.
        Add("Notice of a sale", static menu => menu.ShowMarketplaceNotice(InventedSale()));
        Add("Profile", static menu => menu.Open(ProfileController.Instance!).Forget());
        AddAtLastLevel("Play at the last level", static _ => { });
        AddAtLastLevel("Profile at the last level", static menu => menu.Open(ProfileController.Instance!).Forget());
        Add("Rename", static menu => OpenProfile(menu, static profile => profile.OpenNameDialog()).Forget());
        Add("Face", static menu => OpenProfile(menu, static profile => profile.OpenAvatarDialog()).Forget());
    }

    /// <summary>
    /// MakeProfile is passed as a method, not called, so each opening of a page gets a fresh
    /// message.
    /// </summary>
    static void Add(string name, Action<MainController> open) => MenuPage.Add(name, MakeProfile, static _ => InventedCatalogue.Fill(), open);

    /// <summary>Nobody searches here: Play only shows how it looks.</summary>
    static void ShowSearch()
    {
        // The controller is switched off before the panel is touched, so that it doesn't put the
        // real state back over the one shown here.
        PlayController.Instance!.Enabled = false;
        World.Current.FindComponent<PlayButton>()!.Hide();
        SearchPanel panel = World.Current.FindComponent<SearchPanel>(includeInactive: true)!;
        panel.ShowMode(GameModeNames.Defuse);
        panel.Show();
        panel.Show(12, RegionCatalog.Regions[0], 24, 1284);
        MenuWorld.Instance!.Show(MenuPlace.Searching, []);
    }

    static void ShowAdvertisement()
    {
        // The content has to be in the configuration before Show is called below. Texts are
        // messages keyed by language.
        FoxieVorn.Instance!.ServerConfig.Put(CatalogueKeys.Advertisement, new FoxieMessage
        {
            [AdvertisementKeys.Picture] = "village",
            [AdvertisementKeys.Title] = new FoxieMessage { ["en"] = "Winter cup in Frostwick", ["ru"] = "Зимний кубок во Фроствике" },
            [AdvertisementKeys.Description] = new FoxieMessage { ["en"] = "Sixteen teams, one snowman. Watch the final on Sunday at six.", ["ru"] = "Шестнадцать команд и один снеговик. Финал в воскресенье в шесть." },
            [AdvertisementKeys.Skip] = new FoxieMessage { ["en"] = "Skip", ["ru"] = "Пропустить" },
            [AdvertisementKeys.Go] = new FoxieMessage { ["en"] = "To the cup", ["ru"] = "К кубку" },
            [AdvertisementKeys.Address] = "https://example.com/cup",
            [AdvertisementKeys.Seconds] = 5,
        });
        MainController.Instance!.Advertisement.Show();
    }

    static ClosedMarketplaceRequest InventedSale() => new()
    {
        Definition = ZurInventory.Definitions[51001],
        Kind = MarketplaceRequestKind.Sale,
        Price = 64.99m,
        Result = MarketplaceTransactionResult.SuccessTransaction,
        ClosedTime = 0,
        Counterparty = FoxieVorn.ParseFriend(InventedProfile.Player("Clara").Write()),
    };

    /// <summary>A medal can be claimed.</summary>
    static void AddAtLastLevel(string name, Action<MainController> open) => MenuPage.Add(name, static () =>
    {
        // Replaces MakeProfile's 51,720; the other statistics stay.
        FoxieMessage profile = MakeProfile();
        profile[ProfileKeys.Experience] = 1_000_000;
        return profile;
    }, static _ => InventedCatalogue.Fill(), open);

    static async Task OpenProfile(MainController menu, Action<ShortProfileController> open)
    {
        // The short profile is looked for only after the screen has opened, as it would be missing
        // before.
        await menu.Open(ProfileController.Instance!);
        open(World.Current.FindComponent<ShortProfileController>()!);
    }

    static FoxieMessage MakeProfile()
    {
        FoxieMessage profile = InventedProfile.Make();
        // Ids count from 1, so the gun gets 1 and the medal 2; both are marked as equipped. The
        // list replaces the empty one from InventedProfile.Make.
        string[] worn = [.. new[] { M4Tiger, GoldMedal }.Select(static (thing, i) => new ItemText(i + 1, thing, ItemStateFlags.Equipped).Write())];
        ((FoxieMessage)profile[ProfileKeys.Inventory]!)[ProfileKeys.Items] = worn;
        profile[ProfileKeys.Experience] = 51_720;
        profile[ProfileKeys.Matches] = 318;
        // The same as the sum of the kills in Guns, so a change in one has to be made in the
        // other.
        profile[ProfileKeys.Kills] = 4213;
        profile[ProfileKeys.Deaths] = 2967;
        profile[ProfileKeys.Assists] = 1105;
        profile[ProfileKeys.Shots] = 52_480;
        // Of 52,480 shots this is 31 percent.
        profile[ProfileKeys.Hits] = 16_268;
        profile[ProfileKeys.Headshots] = 1853;
        profile[ProfileKeys.PlaySeconds] = 127 * 3600;
        var counters = new FoxieMessage();
        // Accuracy is a percentage and is written as a share of 1000: gun 44 with 34 becomes 1000,
        // 340, 1204, 0.
        foreach (var (gun, kills, accuracy) in Guns)
            counters[gun.ToString(CultureInfo.InvariantCulture)] = new List<object?> { 1000, accuracy * 10, kills, 0 };
        profile[ProfileKeys.Guns] = counters;
        return profile;
    }
}
