using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>What a match tells the services, and what they may ask of it.</summary>
public sealed class MatchServicesTests : IDisposable
{
    readonly RelayWorlds worlds = new(2);
    readonly ScriptedServices server = new();
    readonly MatchVisitor master;
    readonly MatchVisitor newcomer;

    public MatchServicesTests()
    {
        master = new MatchVisitor(worlds, 0);
        newcomer = new MatchVisitor(worlds, 1);
        master.In(() =>
        {
            FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1)).Connect();
            return true;
        });
        worlds.RunUntil(() => server.LogIns == 1, seconds: 5);
        server.LetIn();
        worlds.Run(0.5);
        master.EnterAndPlay();
        newcomer.EnterAndPlay();
        worlds.RunUntil(() => server.Types.Contains(FoxieTypes.CheckRemoval), seconds: 5);
    }

    public void Dispose() => worlds.Dispose();

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Whether_a_newcomer_may_stay_is_the_services_decision(int answer, bool mustGo)
    {
        FoxieMessage question = server.Messages.Last(message => message.Type == FoxieTypes.CheckRemoval);
        Assert.Equal("user1", question.FindText("userId"));
        server.Push(new FoxieMessage("answer") { [FoxieMessage.RequestIdKey] = question[FoxieMessage.RequestIdKey], ["remove"] = answer });
        worlds.Run(10);
        Assert.Equal(mustGo ? [(false, newcomer.In(static () => LocalizedTerms.MatchFailure.Removed))] : [], newcomer.Exits);
        Assert.Equal(!mustGo, newcomer.IsPlaying);
        Assert.Equal(mustGo ? 1 : 0, worlds.Log.TakeErrors("You were removed"));
        Assert.True(master.IsPlaying);
    }

    [Fact]
    public void Somebody_who_is_banned_meanwhile_is_removed()
    {
        server.Push(new FoxieMessage(FoxieTypes.RemovePlayer) { ["id"] = "somebody else" });
        worlds.Run(2);
        Assert.True(newcomer.IsPlaying);
        server.Push(new FoxieMessage(FoxieTypes.RemovePlayer) { ["id"] = "user1" });
        worlds.Run(10);
        Assert.False(newcomer.IsPlaying);
        Assert.Single(newcomer.Exits);
        Assert.Equal(1, worlds.Log.TakeErrors("You were removed"));
    }

    [Fact]
    public void Statistics_arrive_while_the_player_still_counts_as_being_there()
    {
        master.Leave();
        worlds.Run(1);
        List<string?> types = [.. server.Types];
        int statistics = types.IndexOf(FoxieTypes.PlayerStats);
        Assert.True(statistics >= 0, "No statistics came.");
        Assert.Equal(statistics, types.LastIndexOf(FoxieTypes.PlayerStats));
        Assert.True(statistics < types.LastIndexOf(FoxieTypes.RoomNotice));
        Assert.Equal(2, server.Messages[statistics].FindList("player")!.Count);
    }
}
