/*
 * Checks how LaunchIntentParams.FromCommandLine turns command line words into a launch wish,
 * skipping words it doesn't know, or into null.
 */
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Services.Tests.Client;

public sealed class LaunchIntentParamsTests
{
    [Theory]
    [InlineData("--verbose --friend-requests", 1, "", "")]
    [InlineData("--server host --join-lobby 17", 3, "", "17")]
    [InlineData("--open-chat anna --verbose", 5, "anna", "")]
    public void The_command_line_says_what_to_open(string words, int kind, string friendId, string lobbyId) =>
        Assert.Equal(new LaunchIntentParams(kind, friendId, lobbyId), LaunchIntentParams.FromCommandLine(words.Split(' ')));

    /// <summary>
    /// An option whose id is missing or is itself an option counts as no wish. Splitting "" gives
    /// one empty word, not an empty array.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("--join-lobby")]
    [InlineData("--join-lobby --verbose")]
    public void Without_a_wish_the_game_just_starts(string words) =>
        Assert.Null(LaunchIntentParams.FromCommandLine(words.Split(' ')));
}
