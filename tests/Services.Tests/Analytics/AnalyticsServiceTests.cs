/*
 * Checks how AnalyticsService moves logged events to the server: which batches it forms, what it
 * keeps while the player is signed out, and what a broken event or a failed call costs. Each test
 * starts its own SignedInPlayer, whose server records the "event" calls, and reads the batches
 * back from argument 0 of those calls. Sending runs beside the test, so the tests poll with
 * Until.True before they assert.
 */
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
        var firstAnswer = new TaskCompletionSource<object?>();
        // The last value in a batch picks the answer: 0 holds the first call open until
        // firstAnswer is set, and 50 makes the call fail.
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("event", call => call.Argument<UserEvent[]>(0)[^1].Value switch
        {
            0 => firstAnswer.Task,
            50 => throw new RpcSupport.RpcError500(),
            _ => Task.FromResult<object?>(null),
        }));
        AnalyticsService analytics = player.Client.AnalyticsService;
        analytics.LogEvent("crafted", "knife", 0);
        await SentBatches(1);

        // They all wait for the first answer, so the batches are full.
        for (int i = 1; i <= 50; i++)
            analytics.LogEvent("crafted", "knife", i);
        firstAnswer.SetResult(null);
        await SentBatches(4);
        analytics.LogEvent("crafted", "knife", 51);
        await SentBatches(5);

        UserEvent[][] batches = [.. player.Server.Calls("event").Select(call => call.Argument<UserEvent[]>(0))];
        // Values 1 to 50 leave as 1 to 21, 22 to 42 and 43 to 50. That last batch fails and isn't
        // sent again, so each value from 0 to 51 appears once.
        Assert.Equal([1, 21, 21, 8, 1], batches.Select(batch => batch.Length));
        Assert.Equal(Enumerable.Range(0, 52), batches.SelectMany(batch => batch).Select(sent => sent.Value));

        Task SentBatches(int count) => Until.True(() => player.Server.Calls("event").Length == count, $"{count} batches were sent");
    }

    /// <summary>Names of things come from the server's catalogue, whatever the compiler believes.</summary>
    [Fact]
    public async Task An_event_without_a_text_does_not_end_the_reports()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start();
        AnalyticsService analytics = player.Client.AnalyticsService;
        analytics.LogEvent("crafted", null!, 1);
        // Waiting for the empty queue keeps the two events out of one batch, so the second shows
        // that sending goes on after the broken one.
        await Until.True(() => analytics.QueuedCount == 0, "the broken event was taken");
        analytics.LogEvent("crafted", "knife", 2);

        await Until.True(() => player.Server.Calls("event").Length > 0, "the next event was sent");
    }

    [Fact]
    public async Task Signed_out_nothing_is_logged_and_what_waited_is_sent_later()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start();
        AnalyticsService analytics = player.Client.AnalyticsService;
        int tries = 0;
        do
        {
            // On a busy machine the event may already be on its way when the player signs out.
            if (tries > 0)
                await player.SignIn();
            analytics.LogEvent("waited", "", ++tries);
            await player.Client.Logout();
        }
        while (analytics.QueuedCount == 0);

        analytics.LogEvent("dropped", "", 1);
        await player.SignIn();
        // Events of earlier tries may have been sent too, so the value must be that of the last
        // try, which was still queued at logout.
        await Until.True(() => Sent().Any(sent => sent.EventName == "waited" && sent.Value == tries), "the event that waited was sent");
        Assert.DoesNotContain(Sent(), static sent => sent.EventName == "dropped");

        UserEvent[] Sent() => [.. player.Server.Calls("event").SelectMany(call => call.Argument<UserEvent[]>(0))];
    }
}
