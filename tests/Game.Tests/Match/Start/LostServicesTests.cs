/*
 * Checks what becomes of a player who loses the services, or both the services and the relay,
 * during a match. Leader plays on client 0 and Other on client 1; Cut and Mend act on the
 * services' server and the leader's relay line, and the room is looked at from client 1. A gap of
 * ten seconds is bridged, while one of thirty ends the match.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>A match has two lines: the relay's and the services'.</summary>
public sealed class LostServicesTests : IDisposable
{
    readonly MatchWithServices match = new();

    public void Dispose() => match.Dispose();

    [Fact]
    public void While_only_the_services_are_gone_the_match_goes_on()
    {
        Cut(services: true, relay: false);
        // Looked at after each second, because a short interruption would no longer show at the
        // end.
        for (int second = 0; second < 10; second++)
        {
            match.Run(1);
            Assert.True(match.Leader.IsPlaying);
        }

        Mend();
        match.Run(30);
        Assert.True(match.Leader.IsPlaying);
        Assert.Empty(match.Leader.Exits);
    }

    [Fact]
    public void After_losing_both_for_ten_seconds_the_player_is_back()
    {
        Cut(services: true, relay: true);
        match.Run(10);
        Assert.False(match.Leader.IsPlaying);
        Mend();
        match.Run(8);
        Assert.True(match.Leader.IsPlaying);
        Assert.Empty(match.Leader.Exits);
        Assert.Equal(2, match.Worlds.Client(1).Room!.Players.Count);
    }

    /// <summary>
    /// Losing the services alone is enough to end the match; the relay's line makes no difference
    /// to the reason.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_thirty_seconds_the_match_ends_with_a_reason_and_leaves_nothing_behind(bool relay)
    {
        Cut(services: true, relay);
        match.Run(30);
        Assert.Equal([(false, match.Leader.In(static () => LocalizedTerms.MatchFailure.ReconnectFailed))], match.Leader.Exits);
        Assert.False(match.Leader.In(static () => GameManager.HasInstance));
        Mend();
        match.Run(5);
        Assert.True(match.Other.IsPlaying);
        // Client 1 finds only itself in the room, so the leader's place is not kept for a return.
        Assert.Single(match.Worlds.Client(1).Room!.Players);

        // Everything is ready for the next match.
        match.Leader.EnterAndPlay();
        // The other player is still there, and the leader's new search leads back into the same
        // room.
        Assert.Equal(match.Worlds.Client(1).Room!.Name, match.Leader.In(static () => RelayNetwork.Client.Room!.Name));
    }

    /// <summary>Only who played to the end may go on into the next match.</summary>
    [Fact]
    public void Who_logs_in_elsewhere_leaves_the_match_unfinished()
    {
        match.Server.PushText($"{(int)ServerErrorCode.Replaced}");
        match.Run(0.5);
        Assert.True(match.Leader.IsPlaying);
        // The notice stands in a dialog, and the match goes on behind it until it is closed.
        match.Leader.In(static () =>
        {
            ((IBackHandler)World.Current.FindComponent<Dialog>()!).OnBack();
            return true;
        });
        match.Run(3);
        Assert.Equal([(false, null)], match.Leader.Exits);
    }

    void Cut(bool services, bool relay)
    {
        if (services)
        {
            match.Server.IsGone = true;
            match.Server.Hang();
        }

        if (relay)
            match.Worlds.Line(0).Cut();
    }

    /// <summary>
    /// Restores both lines whichever was cut, so a test need not say which.
    /// </summary>
    void Mend()
    {
        match.Server.IsGone = false;
        match.Worlds.Line(0).Mend();
    }
}
