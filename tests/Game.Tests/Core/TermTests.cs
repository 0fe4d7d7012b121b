/*
 * Fails as soon as TermCheck reports any problem with the texts.
 */
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class TermTests
{
    [Fact]
    public void Every_text_of_the_game_exists_and_can_be_filled() => Assert.Empty(TermCheck.FindProblems());
}
