using Quorvane.Zandrove.App.MatchGallery;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.App.PlayedMatch;
using Quorvane.Zandrove.App.TestLevel;

namespace Quorvane.Zandrove.App;

/// <summary>All scenes that <c>./run --scene</c> and <c>./run shot</c> can open: those of the game, and here those that bring a relay or other players along.</summary>
static class AppScenes
{
    /// <inheritdoc cref="ShootingRangeScene.Register"/>
    public static void Register(int? relayPort = null)
    {
        GameScenes.Register();
        MatchScene.Register();
        MatchPages.Register();
        KitPages.Register();
        StartPages.Register();
        ThingsPages.Register();
        MenuPages.Register();
        SettingsPages.Register();
        PeoplePages.Register();
        MarketPages.Register();
        PlayerAndCopyScene.Register();
        ShootingRangeScene.Register(relayPort);
    }
}
