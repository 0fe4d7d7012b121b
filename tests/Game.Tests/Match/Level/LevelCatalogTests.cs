using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Match.Level;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Level;

public sealed class LevelCatalogTests
{
    [Fact]
    public void A_level_with_a_damaged_file_takes_no_other_along()
    {
        using var game = new TestWorld();
        Assert.Equal(["square"], LevelCatalog.ReadAll(["nowhere", "square"]).Select(static level => level.Name));
        Assert.Equal(1, game.Log.TakeErrors("The level nowhere is left out"));
    }
}
