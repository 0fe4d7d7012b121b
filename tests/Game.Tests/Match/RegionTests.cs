using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Matchmaking;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public class RegionTests
{
    [Fact]
    public void A_chosen_region_is_found_again_as_long_as_it_exists()
    {
        using var test = new TestWorld();
        Region region = RegionCatalog.Regions[0];
        Assert.Equal(LocalizedTerms.Regions.Europe, RegionCatalog.GetDisplayName(region));
        Assert.Equal(region.Address, region.FallbackAddress);
        Assert.Null(RegionCatalog.GetSelectedRegion());

        CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(region));
        test.Step(3);
        Assert.Same(region, RegionCatalog.GetSelectedRegion());
        RegionCatalog.UseServer("relay.example", 5056);
        Assert.Equal("relay.example", RegionCatalog.GetSelectedRegion()!.Address);
        Assert.Null(RegionCatalog.FindByCode("nowhere"));
        Assert.Equal("moon", RegionCatalog.GetDisplayName(new Region { Code = "moon", Address = "1.2.3.4" }));
    }
}
