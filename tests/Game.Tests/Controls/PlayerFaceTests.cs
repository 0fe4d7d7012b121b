/*
 * Checks the letters PlayerFace.LettersOf makes of a name: "big bad wolf" gives those of its first
 * and last word, a closing number stays whole, and an accent stays with its letter.
 */
using Quorvane.Zandrove.Controls;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls;

public sealed class PlayerFaceTests
{
    /// <summary>Players may be called anything.</summary>
    [Theory]
    [InlineData("Anna", "An")]
    [InlineData("big bad wolf", "BW")]
    [InlineData("Player 10", "P10")]
    [InlineData("xX_Sniper_Xx", "XX")]
    [InlineData("J", "J")]
    [InlineData("и́горь", "И́г")]
    [InlineData("山田太郎", "山")]
    [InlineData("🦊🦊", "🦊")]
    [InlineData("…", "…")]
    [InlineData("", "")]
    public void Who_has_no_picture_is_known_by_letters_of_the_name(string name, string letters) =>
        Assert.Equal(letters, PlayerFace.LettersOf(name));
}
