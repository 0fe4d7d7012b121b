using Quorvane.Engine;
using Quorvane.Relay;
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

    [Theory]
    [InlineData(RoomAccess.Public)]
    [InlineData(RoomAccess.FriendsOnly)]
    public void A_bot_makes_room_for_whoever_comes_and_another_takes_the_place_of_whoever_leaves(RoomAccess access)
    {
        screen.Until(static () => GameManager.IsInMatch && RelayNetwork.Client.InRoom, 20);
        RelayNetwork.Client.Room!.SetCustomProperties(new PropertyTable { [RoomProperties.AccessKey] = (int)access });
        screen.Until(static () => CountBots() == 9, 20);
        screen.Step(180);
        Assert.Equal(9, CountBots());   // the last to come drives nobody away

        using Newcomer newcomer = Join();
        Until(newcomer, static () => CountBots() == 8 && CountPlayers() == 10);
        newcomer.Client.Leave();
        Until(newcomer, static () => CountBots() == 9 && CountPlayers() == 10);
        Assert.Empty(newcomer.Log.Errors);
    }

    /// <summary>The room kept their places for a while, and those who stayed saw the same names twice when they brought bots of their own.</summary>
    [Fact]
    public void Bots_leave_with_their_player()
    {
        screen.Until(static () => CountBots() == 9, 20);
        using Newcomer newcomer = Join();
        Until(newcomer, () => newcomer.Sees() == 10);
        GameManager.Instance.Leave(finished: false);
        Until(newcomer, static () => !GameManager.IsInMatch, 8);
        Assert.InRange(newcomer.Sees(), 1, 2);   // the bots went first: their worlds would be in the way of the menu
        Until(newcomer, () => newcomer.Sees() == 1, 8);
    }

    Newcomer Join()
    {
        var log = new ErrorLog();
        var world = new World(new WorldOptions { Name = "newcomer", Seed = 9, Log = log });
        var client = new SimulatedClient(0, seed: 1, screen.World.FindComponent<Opponents>()!.MemoryRelay!.CreateLine(), world, "newcomer");
        client.Begin(ClientPlan.Calm(0), new());
        return new Newcomer(world, client, log);
    }

    void Until(Newcomer newcomer, Func<bool> condition, float seconds = 20) => screen.Until(
        () =>
        {
            newcomer.Client.Act(newcomer.World.Clock.Time, FindMatch);
            newcomer.World.Step(1 / 60f);
            return condition();
        },
        seconds);

    static Task FindMatch()
    {
        GameMode mode = Opponents.MakeRoomFor(GameModeNames.Deathmatch);
        GameModeResources.Replace(mode);
        return Matchmaker.Search(RegionCatalog.Regions[0].Code, new SearchGameOptions(mode) { UserId = "newcomer", SkipPlayerWait = true }, null, default);
    }

    static int CountBots() => RelayNetwork.Client.Room?.Players.Count(static player => player.UserId.Contains("-bot") && !player.IsInactive) ?? 0;

    static int CountPlayers() => RelayNetwork.Client.Room?.Players.Count(static player => !player.IsInactive) ?? 0;

    sealed record Newcomer(World World, SimulatedClient Client, ErrorLog Log) : IDisposable
    {
        /// <summary>How many players the room has, whether they are there or only expected back.</summary>
        public int Sees()
        {
            using World.Scope scope = World.Enter();
            return RelayNetwork.Client.Room?.Players.Count ?? 0;
        }

        public void Dispose() => World.Dispose();
    }
}
