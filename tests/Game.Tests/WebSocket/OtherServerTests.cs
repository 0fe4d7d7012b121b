/*
 * Plays a server that isn't the one known from last time: the game must ask before it logs in.
 * Confirming ends the server's being a stranger, so one log-in follows; after declining there is
 * none, even ten seconds later.
 */
using Quorvane.Zandrove.Tests.Ui;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.WebSocket;

public sealed class OtherServerTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_is_another_one_is_entered_only_if_the_player_says_so(bool isRight)
    {
        var server = new ScriptedServices { IsStranger = true };
        FoxieVorn.Install(server.Open, new ServicesLogIn("friend:2222", 1)).Connect();
        ui.Run(1);
        Assert.True(ui.Shows(LocalizedTerms.Errors.OtherServer.With("friend:2222")));
        ui.Click(isRight ? LocalizedTerms.Errors.SetUpAnew : LocalizedTerms.Errors.DontConnect);
        ui.Run(10);
        Assert.Equal((isRight ? 1 : 0, !isRight), (server.LogIns, server.IsStranger));
    }
}
