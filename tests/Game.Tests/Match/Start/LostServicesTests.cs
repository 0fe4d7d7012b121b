using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>A match has two lines: the relay's and the services'.</summary>
public sealed class LostServicesTests : IDisposable
{
    readonly RelayWorlds worlds = new(2);
    readonly ScriptedServices server = new();
    readonly MatchVisitor player;
    readonly MatchVisitor other;
    int letIn;

    public LostServicesTests()
    {
        player = new MatchVisitor(worlds, 0);
        other = new MatchVisitor(worlds, 1);
        player.In(() =>
        {
            FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1)).Connect();
            return true;
        });
        Run(1);
        player.EnterAndPlay();
        other.EnterAndPlay();
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void While_only_the_services_are_gone_the_match_goes_on()
    {
        Cut(services: true, relay: false);
        for (int second = 0; second < 10; second++)
        {
            Run(1);
            Assert.True(player.IsPlaying);
        }

        Mend();
        Run(30);
        Assert.True(player.IsPlaying);
        Assert.Empty(player.Exits);
    }

    [Fact]
    public void After_losing_both_for_ten_seconds_the_player_is_back()
    {
        Cut(services: true, relay: true);
        Run(10);
        Assert.False(player.IsPlaying);
        Mend();
        Run(8);
        Assert.True(player.IsPlaying);
        Assert.Empty(player.Exits);
        Assert.Equal(2, worlds.Client(1).Room!.Players.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_thirty_seconds_the_match_ends_with_a_reason_and_leaves_nothing_behind(bool relay)
    {
        Cut(services: true, relay);
        Run(30);
        Assert.Equal([(false, player.In(static () => LocalizedTerms.MatchFailure.ReconnectFailed))], player.Exits);
        Assert.False(player.In(static () => GameManager.HasInstance));
        Mend();
        Run(5);
        Assert.True(other.IsPlaying);
        Assert.Single(worlds.Client(1).Room!.Players);

        // Everything is ready for the next match.
        player.EnterAndPlay();
        Assert.Equal(worlds.Client(1).Room!.Name, player.In(static () => RelayNetwork.Client.Room!.Name));
    }

    /// <summary>Only who played to the end may go on into the next match.</summary>
    [Fact]
    public void Who_logs_in_elsewhere_leaves_the_match_unfinished()
    {
        server.PushText($"{(int)ServerErrorCode.Replaced}");
        Run(0.5);
        Assert.True(player.IsPlaying);
        player.In(static () =>
        {
            ((IBackHandler)World.Current.FindComponent<Dialog>()!).OnBack();
            return true;
        });
        Run(3);
        Assert.Equal([(false, null)], player.Exits);
    }

    void Cut(bool services, bool relay)
    {
        if (services)
        {
            server.IsGone = true;
            server.Hang();
        }

        if (relay)
            worlds.Line(0).Cut();
    }

    void Mend()
    {
        server.IsGone = false;
        worlds.Line(0).Mend();
    }

    /// <summary>The server lets everybody in who asks.</summary>
    void Run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.25)
        {
            worlds.Run(0.25);
            for (; letIn < server.LogIns; letIn++)
                server.LetIn();
        }
    }
}
