using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Tools.Range;

public sealed class FightRehearsalTests
{
    /// <summary>Players would notice a failure only by a first shot that stops the picture.</summary>
    [Fact]
    public void Shots_and_falls_before_the_match_find_all_they_need()
    {
        var log = new ListLogger();
        FightRehearsal.Run(log);
        log.FailOnErrors();
    }
}
