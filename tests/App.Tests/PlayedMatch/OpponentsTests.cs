using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.App.PlayedMatch;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

/// <summary>The player's match is full of bots, and somebody else looks for one.</summary>
public sealed class OpponentsTests : IDisposable
{
    readonly TestScreen screen = new("Match");

    public void Dispose() => screen.Dispose();

    [Fact]
    public void A_bot_makes_room_for_whoever_comes_and_another_takes_the_place_of_whoever_leaves()
    {
        screen.Until(static () => CountBots() == 9, 20);
        screen.Step(180);
        Assert.Equal(9, CountBots());   // the last to come drives nobody away

        var log = new ErrorLog();
        using var world = new World(new WorldOptions { Name = "newcomer", Seed = 9, Log = log });
        var line = screen.World.FindComponent<Opponents>()!.MemoryRelay!.CreateLine();
        var newcomer = new SimulatedClient(0, seed: 1, line, world, "newcomer");
        newcomer.Begin(ClientPlan.Calm(0), new());
        Until(static () => CountBots() == 8 && CountPlayers() == 10, 20);

        newcomer.Leave();
        Until(static () => CountBots() == 9 && CountPlayers() == 10, 20);
        Assert.Empty(log.Errors);

        void Until(Func<bool> condition, float seconds) => screen.Until(
            () =>
            {
                newcomer.Act(world.Clock.Time, FindMatch);
                world.Step(1 / 60f);
                return condition();
            },
            seconds);
    }

    static Task FindMatch()
    {
        GameMode mode = Opponents.MakeRoomFor(GameModeNames.Deathmatch);
        GameModeResources.Replace(mode);
        return Matchmaker.Search(RegionCatalog.Regions[0].Code, new SearchGameOptions(mode) { UserId = "newcomer", SkipPlayerWait = true }, null, default);
    }

    static int CountBots() => RelayNetwork.Client.Room?.Players.Count(static player => player.UserId.Contains("-bot") && !player.IsInactive) ?? 0;

    static int CountPlayers() => RelayNetwork.Client.Room?.Players.Count(static player => !player.IsInactive) ?? 0;
}
