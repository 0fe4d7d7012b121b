using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Services.Tests.Analytics;

public sealed class AnalyticsServiceTests
{
    [Fact]
    public async Task Events_go_out_in_order_in_small_batches_and_a_failed_batch_is_lost()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("event", call =>
            call.Argument<UserEvent[]>(0)[0].Value == 0 ? throw new RpcSupport.RpcError500() : (object?)null));
        AnalyticsService analytics = player.Client.AnalyticsService;
        for (int i = 0; i < 50; i++)
            analytics.LogEvent("crafted", "knife", i);
        await Until.True(() => player.Server.Calls("event").Length == 3, "three batches were sent");

        UserEvent[][] batches = [.. player.Server.Calls("event").Select(call => call.Argument<UserEvent[]>(0))];
        Assert.Equal([21, 21, 8], batches.Select(batch => batch.Length));
        Assert.Equal(Enumerable.Range(0, 50), batches.SelectMany(batch => batch).Select(sent => sent.Value));
    }

    [Fact]
    public async Task Signed_out_nothing_is_logged_and_what_waited_is_sent_later()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start();
        AnalyticsService analytics = player.Client.AnalyticsService;
        analytics.LogEvent("waited", "", 1);
        await player.Client.Logout();
        analytics.LogEvent("dropped", "", 1);
        await player.SignIn();
        await Until.True(() => player.Server.Calls("event").Length > 0, "the event that waited was sent");

        Assert.Equal("waited", player.Server.Calls("event").SelectMany(call => call.Argument<UserEvent[]>(0)).Single().EventName);
    }
}
