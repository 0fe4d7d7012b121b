/*
 * Checks the messages between a running match and the services, through a server that records what
 * it gets and can push messages of its own. Leader plays on client 0, and Other on client 1 with
 * the user id user1. Messages and Types run in parallel, so a position found in one is used in the
 * other.
 */
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>What a match tells the services, and what they may ask of it.</summary>
public sealed class MatchServicesTests : IDisposable
{
    readonly MatchWithServices match = new();

    public void Dispose() => match.Dispose();

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Whether_a_newcomer_may_stay_is_the_services_decision(int answer, bool mustGo)
    {
        match.Run(1);
        FoxieMessage question = match.Server.Messages.Single(message => message.Type == FoxieTypes.CheckRemoval);
        Assert.Equal("user1", question.FindText("userId"));
        // The answer carries the request id of the question, which ties the two together.
        match.Server.Push(new FoxieMessage("answer") { [FoxieMessage.RequestIdKey] = question[FoxieMessage.RequestIdKey], ["remove"] = answer });
        match.Run(10);
        Assert.Equal(mustGo ? [(false, match.Other.In(static () => LocalizedTerms.MatchFailure.Removed))] : [], match.Other.Exits);
        Assert.Equal(!mustGo, match.Other.IsPlaying);
        Assert.Equal(mustGo ? 1 : 0, match.Worlds.Log.TakeErrors("You were removed"));
        Assert.True(match.Leader.IsPlaying);
    }

    [Fact]
    public void Somebody_who_is_banned_meanwhile_is_removed()
    {
        // An id that nobody here has must remove nobody.
        match.Server.Push(new FoxieMessage(FoxieTypes.RemovePlayer) { ["id"] = "somebody else" });
        match.Run(2);
        Assert.True(match.Other.IsPlaying);
        match.Server.Push(new FoxieMessage(FoxieTypes.RemovePlayer) { ["id"] = "user1" });
        match.Run(10);
        Assert.False(match.Other.IsPlaying);
        Assert.Single(match.Other.Exits);
        Assert.Equal(1, match.Worlds.Log.TakeErrors("You were removed"));
    }

    [Fact]
    public void Statistics_arrive_while_the_player_still_counts_as_being_there()
    {
        match.Leader.Leave();
        match.Run(1);
        List<string?> types = [.. match.Server.Types];
        int statistics = types.IndexOf(FoxieTypes.PlayerStats);
        Assert.True(statistics >= 0, "No statistics came.");
        // The first and the last position are the same, so the statistics were sent just once. The
        // last room notice must come after them.
        Assert.Equal(statistics, types.LastIndexOf(FoxieTypes.PlayerStats));
        Assert.True(statistics < types.LastIndexOf(FoxieTypes.RoomNotice));
        Assert.Equal(2, match.Server.Messages[statistics].FindList("player")!.Count);
    }

    [Fact]
    public void Who_closes_the_window_has_told_what_they_did()
    {
        match.Run(1);
        // Leaves only what is sent from here on, while the world is being closed.
        match.Server.Messages.Clear();
        match.Worlds[0].Dispose();
        // No time is run after Dispose, so the statistics must have gone out before it returned.
        Assert.Equal([FoxieTypes.PlayerStats], match.Server.Types);
        Assert.Equal(0, match.Server.OpenLines);
    }
}
