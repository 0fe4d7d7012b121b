/*
 * Checks that SeedData.FindProblems reports planted mistakes. The shipped data is loaded once and
 * must be free of problems; each case then makes a changed copy through a with expression or one
 * of the local helpers, so no mistake carries over to the next case. AssertFinds wants exactly one
 * problem, which means that a change mustn't cause a second one.
 */
using Xunit;

namespace Quorvane.Backend.Tests.Data;

public sealed class SeedDataTests
{
    [Fact]
    public void Planted_mistakes_are_found()
    {
        SeedData sound = SeedData.Load();
        ItemData box = sound.Catalogue.Find(401)!;
        Assert.Empty(sound.FindProblems());

        AssertFinds("401 twice", sound with { Catalogue = new Catalogue(new CatalogueData { Items = [.. sound.Catalogue.Items, box] }) });
        AssertFinds("draws Arcane skins, but holds none", WithBox(box with { Odds = new OddsData { Arcane = 1 } }));
        AssertFinds("needs odds", WithBox(box with { Odds = null }));
        // Without Times the reward has no limit on how often it is given.
        AssertFinds("again and again", WithCode(new RewardData { Items = [401] }));
        // Times is set here, so that the unknown item remains the only mistake.
        AssertFinds("item 7, which the catalogue lacks", WithCode(new RewardData { Items = [7], Times = 1 }));
        AssertFinds("two test accounts with the token", sound with
        {
            Accounts = sound.Accounts with { TestAccounts = [.. sound.Accounts.TestAccounts, sound.Accounts.TestAccounts[0] with { Id = "1" }] },
        });

        // An offer that also wants to buy is needed, as one case below sets its selling price
        // against what it pays.
        SeedOffersData offers = sound.Market.Offers.First(static offers => offers.Wanted > 0);
        AssertFinds("can't be traded", WithOffers(offers with { Item = 401 }));
        AssertFinds("has the price 0, which nobody can ask for", WithOffers(offers with { Prices = [.. offers.Prices, 0], Wanted = 0 }));
        AssertFinds("is the most", WithOffers(offers with { Wanted = sound.Market.MostWanted + 1 }));
        // Selling at the very price it pays, the offer would meet itself.
        AssertFinds("both would be gone at once", WithOffers(offers with { Prices = [offers.Pays] }));
        AssertFinds("no case or box", WithCode(new RewardData { Draws = 101, Times = 1 }));
        AssertFinds("with which the last level is reached", WithCode(new RewardData { Experience = 7 }));

        AssertFinds("the average \"accuracy\" has no window", sound with
        {
            Statistics = sound.Statistics with { Statistics = [.. sound.Statistics.Statistics, new StatisticData { Name = "accuracy", Kind = StatisticKind.Average }] },
        });

        SeedData WithOffers(SeedOffersData other) => sound with { Market = sound.Market with { Offers = [other] } };

        // Swaps the box in its place and leaves the other items as they are.
        SeedData WithBox(ItemData other) => sound with
        {
            Catalogue = new Catalogue(new CatalogueData { Items = [.. sound.Catalogue.Items.Select(item => item == box ? other : item)] }),
        };

        // The planted code replaces all the promo codes, so no other code can add a problem.
        SeedData WithCode(RewardData reward) => sound with { Rewards = sound.Rewards with { PromoCodes = new Dictionary<string, RewardData> { ["CODE"] = reward } } };

        static void AssertFinds(string mistake, SeedData seeds) => Assert.Contains(mistake, Assert.Single(seeds.FindProblems()));
    }
}
