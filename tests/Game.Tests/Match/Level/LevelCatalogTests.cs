using Quorvane.Engine;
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

    /// <summary>Radars draw the town on beyond its picture in the same colour. A new picture with another ground would be seen as a dark square.</summary>
    [Fact]
    public void Maps_end_in_the_colour_of_houses()
    {
        using var game = new TestWorld();
        foreach (LevelDefinition level in LevelCatalog.ReadAll(LevelObjects.Names))
        {
            byte[] pixels = level.Schema.Texture.Picture.Pixels;
            Color houses = LevelSchema.Houses;
            Assert.True(pixels.AsSpan(0, 3).SequenceEqual([houses.R, houses.G, houses.B]), $"{level.Name}: {pixels[0]}, {pixels[1]}, {pixels[2]}");
        }
    }
}
