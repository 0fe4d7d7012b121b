using System.Globalization;
using Quorvane.Engine;
using Quorvane.Vorn;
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
        Add("Modes", static _ => World.Current.FindComponent<PlayButton>()!.Clicked!());
        Add("Profile", static menu => menu.Open(ProfileController.Instance!).Forget());
        Add("Rename", static menu => OpenProfile(menu, static profile => profile.OpenNameDialog()).Forget());
        Add("Face", static menu => OpenProfile(menu, static profile => profile.OpenAvatarDialog()).Forget());
    }

    static void Add(string name, Action<MainController> open) => MenuPage.Add(name, MakeProfile, static _ => InventedCatalogue.Fill(), open);

    static async Task OpenProfile(MainController menu, Action<ShortProfileController> open)
    {
        await menu.Open(ProfileController.Instance!);
        open(World.Current.FindComponent<ShortProfileController>()!);
    }

    static FoxieMessage MakeProfile()
    {
        FoxieMessage profile = InventedProfile.Make();
        ((FoxieMessage)profile[ProfileKeys.Inventory]!)[ProfileKeys.Items] = new[] { new ItemText(1, M4Tiger, ItemStateFlags.Equipped).Write(), new ItemText(2, GoldMedal, ItemStateFlags.Equipped).Write() };
        profile[ProfileKeys.Experience] = 51_720;
        profile[ProfileKeys.Matches] = 318;
        profile[ProfileKeys.Kills] = 4213;
        profile[ProfileKeys.Deaths] = 2967;
        profile[ProfileKeys.Assists] = 1105;
        profile[ProfileKeys.Shots] = 52_480;
        profile[ProfileKeys.Hits] = 16_268;
        profile[ProfileKeys.Headshots] = 1853;
        profile[ProfileKeys.PlaySeconds] = 127 * 3600;
        var counters = new FoxieMessage();
        foreach (var (gun, kills, accuracy) in Guns)
            counters[gun.ToString(CultureInfo.InvariantCulture)] = new List<object?> { 1000, accuracy * 10, kills, 0 };
        profile[ProfileKeys.Guns] = counters;
        return profile;
    }
}
