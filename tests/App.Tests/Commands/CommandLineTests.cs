using Xunit;

namespace Quorvane.Zandrove.App.Tests.Commands;

public sealed class CommandLineTests
{
    /// <summary>Each of them ended in an exception long after the start, or did nothing and called it a success.</summary>
    [Theory]
    [InlineData("bench", "evening", "--matches", "0")]
    [InlineData("simulate", "bots", "--runs", "0")]
    [InlineData("simulate", "match", "--runs", "-1")]
    [InlineData("simulate", "series", "--players", "4")]
    public async Task What_a_command_does_not_take_is_refused_at_once(params string[] words) => Assert.Equal(2, await CommandLine.RunAsync(words));
}
