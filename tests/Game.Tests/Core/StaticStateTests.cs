/*
 * Scans the Game assembly with StaticState and fails on any finding it returns.
 */
using System.Reflection;
using Quorvane.Engine.Tests.Worlds;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class StaticStateTests
{
    [Fact]
    public void Nothing_static_in_the_game_can_change() => Assert.Empty(StaticState.FindIn(Assembly.Load("Game")));
}
