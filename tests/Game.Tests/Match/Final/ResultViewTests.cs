/*
 * Checks the texts on the level panel once its animation is over: the level reached, the
 * experience within it and what the level takes. Each test adds the view to a fresh UI fixture,
 * lets it run for a few seconds and looks for the texts.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Final;

public sealed class ResultViewTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    /// <summary>The first level takes 3000, the next 3100, the last one is the 24th.</summary>
    [Theory]
    [InlineData(0, 0, "Level 1", "0", " / 3000")]
    [InlineData(2900, 99, "Level 1", "2999", " / 3000")]
    [InlineData(2900, 100, "Level 2", "0", " / 3100")]
    [InlineData(2900, 7000, "Level 4", "600", " / 3300")]
    [InlineData(94300, 100, "Level 24", "100", " / 5300")]
    [InlineData(99600, 100, "Level 24", "0", " / 5300")]   // there is no further one
    public void The_animation_ends_on_the_level_and_experience_that_the_player_has_then(int before, int earned, string level, string xp, string needed)
    {
        // For 2900 + 7000 = 9900, the levels take 3000, 3100 and 3200, which leaves 600 of the
        // 3300 of level 4.
        LevelUpView view = LevelUpView.Add(ui.Root);
        view.ShowEarnedXp(before, earned);
        ui.Run(4);
        Assert.True(ui.Shows(level) && ui.Shows(xp) && ui.Shows(needed), string.Join(", ", ui.World.FindComponents<Text>().Select(static text => text.Value)));
    }

    [Fact]
    public void A_match_without_experience_tells_how_much_the_next_level_takes()
    {
        LevelUpView view = LevelUpView.Add(ui.Root);
        // Of 3100, the first level used 3000. 100 count towards the second, which takes 3100, so
        // 3000 are missing.
        view.ShowEarnedXp(3100, 0, LocalizedTerms.Deathmatch.Experience);
        ui.Run(1);
        Assert.True(ui.Shows("3000 XP to the next level"), "100 of 3100 are there.");
        Assert.True(ui.Shows(LocalizedTerms.Deathmatch.Experience));
    }
}
