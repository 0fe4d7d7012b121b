using Quorvane.Engine;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class SearchPanelTests
{
    /// <summary>Where, how far and among how many is known one after the other, and changes while the player waits.</summary>
    [Fact]
    public void A_search_tells_the_newest_that_it_knows()
    {
        using var ui = new UiFixture();
        SearchPanel panel = SearchPanel.Add(ui.Root, Rectangle.Sized(400, 240));
        panel.Owner.Active = true;
        Region region = RegionCatalog.Regions[0];
        panel.Show(1, null, null, null);
        panel.Show(2, region, null, null);
        panel.Show(3, region, 24, null);
        panel.Show(4, region, 87, 1284);
        Assert.True(ui.Shows("87 ms") && ui.Shows(LocalizedTerms.Play.OnlineCount.With(1284)) && ui.Shows(RegionCatalog.GetDisplayName(region)));
        panel.Show(5, region, 87, 1283);
        Assert.True(ui.Shows(LocalizedTerms.Play.OnlineCount.With(1283)));
        panel.Show(6, null, null, null);   // a new search
        Assert.False(ui.Shows(RegionCatalog.GetDisplayName(region)) || ui.Shows("87 ms"));
    }
}
