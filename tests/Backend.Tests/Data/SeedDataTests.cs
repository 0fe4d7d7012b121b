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
        AssertFinds("again and again", WithCode(new RewardData { Items = [401] }));
        AssertFinds("item 7, which the catalogue lacks", WithCode(new RewardData { Items = [7], Times = 1 }));
        AssertFinds("two test accounts with the token", sound with
        {
            Accounts = sound.Accounts with { TestAccounts = [.. sound.Accounts.TestAccounts, sound.Accounts.TestAccounts[0] with { Id = "1" }] },
        });

        SeedData WithBox(ItemData other) => sound with
        {
            Catalogue = new Catalogue(new CatalogueData { Items = [.. sound.Catalogue.Items.Select(item => item == box ? other : item)] }),
        };

        SeedData WithCode(RewardData reward) => sound with { Rewards = sound.Rewards with { PromoCodes = new Dictionary<string, RewardData> { ["CODE"] = reward } } };

        static void AssertFinds(string mistake, SeedData seeds) => Assert.Contains(mistake, Assert.Single(seeds.FindProblems()));
    }
}
