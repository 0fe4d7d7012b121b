/*
 * Checks how changed stats wait in a PlayerStatsCache until StatsService stores them. Some tests
 * go through a signed-in client and a scripted server, across stores, lost connections and changes
 * of account; the others load a cache straight from a snapshot. SignIn supplies the starting
 * stats, Stored turns the recorded "storeStats" calls into text, and LoseConnection returns once
 * the client has noticed the drop.
 */
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Services.Tests.Stats;

public sealed class StatsServiceTests
{
    [Fact]
    public async Task A_change_during_a_store_goes_with_the_next_one()
    {
        await using SignedInPlayer player = await SignIn();
        StatsService stats = player.Client.StatsService;
        var asked = new TaskCompletionSource();
        var answer = new TaskCompletionSource<object?>();
        // The answer is held open, and asked tells when the request has reached the server, so the
        // next change falls between sending and confirmation.
        player.Server.Answer("storeStats", _ =>
        {
            asked.TrySetResult();
            return answer.Task;
        });

        stats.SetInt("kills", 1);
        stats.Increment("level");
        Task storing = stats.StoreStatsAsync();
        await Until.Done(asked.Task);
        stats.Increment("kills");
        answer.SetResult(null);
        await Until.Done(storing);
        await stats.StoreStatsAsync();

        // The first store carries kills=1 and level, raised from 5 to 6. The change made meanwhile
        // must outlast the confirmation, so the second store carries kills=2 alone.
        Assert.Equal(["kills=1 level=6", "kills=2"], Stored(player));
        Assert.False(stats.HasUnsavedChanges);
    }

    [Fact]
    public async Task Unsaved_changes_survive_a_lost_connection_but_not_a_sign_out()
    {
        await using SignedInPlayer player = await SignIn();
        StatsService stats = player.Client.StatsService;
        PlayerStatsCache cache = stats.Cache!;
        // The failed store must leave both changes unsaved for the reconnect below.
        player.Server.Answer("storeStats", _ => throw new RpcSupport.RpcError500());
        stats.SetInt("kills", 40);
        stats.SetInt("retired", 3);
        await Assert.ThrowsAsync<RpcSupport.RpcError500>(stats.StoreStatsAsync);

        // The snapshot for the reconnect says kills 10 and no longer knows "retired". The unsaved
        // 40 has to win over the 10, while "retired" leaves the cache, makes the count 2 and is
        // named in the log.
        player.Server.Answer("getStats", new StatsSnapshot { Stats = { Stat("kills", 10), Stat("level", 5) } });
        await LoseConnection(player);
        await Until.Done(player.Client.Reconnect());
        Assert.Same(cache, stats.Cache);
        Assert.Equal((40, 2), (stats.GetInt("kills"), cache.Count));
        Assert.Contains(player.Log.Lines, line => line.Contains("'retired'", StringComparison.Ordinal));

        await player.Client.Logout();
        // Changed after the sign-out, so it must not reach the next account, which sees the
        // server's 10.
        stats.SetInt("kills", 41);
        await player.SignIn("somebody else");
        Assert.Equal(10, stats.GetInt("kills"));
        Assert.False(stats.HasUnsavedChanges);
    }

    /// <summary>Each log-in of the game brings a new token.</summary>
    [Fact]
    public async Task A_new_token_of_the_same_player_costs_no_unsaved_changes()
    {
        await using SignedInPlayer player = await SignIn();
        // The account, not the token, decides whose changes these are: "second" with the same
        // account keeps 40, "third" with another one starts from the server's 0.
        await player.Client.SignIn(new TokenCredentials("first") { Account = "me" });
        player.Client.StatsService.SetInt("kills", 40);

        await LoseConnection(player);
        await player.Client.SignIn(new TokenCredentials("second") { Account = "me" });
        Assert.Equal(40, player.Client.StatsService.GetInt("kills"));

        await player.Client.SignIn(new TokenCredentials("third") { Account = "somebody else" });
        Assert.Equal(0, player.Client.StatsService.GetInt("kills"));
    }

    [Theory]
    [InlineData(10, 50f)] // As long as the window: the sample alone counts.
    [InlineData(0, 30f)]
    [InlineData(5, 40f)]
    public void A_sample_weighs_as_much_as_it_fills_of_the_window(double duration, float expected)
    {
        var cache = new PlayerStatsCache();
        cache.Load(new StatsSnapshot { Stats = { new Stat { Name = "rate", Type = StatType.Avgrate, Window = 10, FloatValue = 30 } } });
        cache.UpdateAvgRate("rate", 50, duration);
        // The expected numbers fit (old × (window − duration) + sample × duration) / window: for 5
        // of 10 that is (30 × 5 + 50 × 5) / 10 = 40.
        Assert.Equal(expected, cache.GetFloat("rate"));
    }

    /// <summary>The server refused it, and with it every later store.</summary>
    [Fact]
    public void What_is_no_number_is_never_stored()
    {
        var cache = new PlayerStatsCache();
        // "rate" has no window here, so it is 0 and a sample can't be weighed against it.
        cache.Load(new StatsSnapshot { Stats = { new Stat { Name = "rate", Type = StatType.Avgrate, FloatValue = 30 }, new Stat { Name = "speed", Type = StatType.Float } } });
        Assert.Throws<StatsException>(() => cache.UpdateAvgRate("rate", 50, 1));
        Assert.Throws<StatsException>(() => cache.SetFloat("speed", float.NaN));
        Assert.Equal((30, false), (cache.GetFloat("rate"), cache.HasChanges));
    }

    [Fact]
    public void A_wrong_name_or_type_says_what_is_wrong()
    {
        var cache = new PlayerStatsCache();
        cache.Load(new StatsSnapshot { Stats = { Stat("kills", int.MaxValue), new Stat { Name = "rate", Type = StatType.Avgrate } } });

        Assert.Contains("Float or Avgrate", Assert.Throws<StatsException>(() => cache.GetFloat("kills")).Message, StringComparison.Ordinal);
        Assert.Contains("'deaths'", Assert.Throws<StatsException>(() => cache.SetInt("deaths", 1)).Message, StringComparison.Ordinal);
        Assert.Throws<StatsException>(() => cache.SetFloat("rate", 1));
        // Asked before Increment, which does make a change: the refused calls above must leave
        // nothing to store.
        Assert.False(cache.HasChanges);
        cache.Increment("kills");
        // Counting past int.MaxValue wraps around to int.MinValue without an exception.
        Assert.Equal(int.MinValue, cache.GetInt("kills"));
    }

    static async Task LoseConnection(SignedInPlayer player)
    {
        // Continuations run asynchronously so that the rest of the test doesn't run inside the
        // client's ConnectionLost handler.
        var lost = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        player.Client.ConnectionLost.Add(lost.SetResult);
        player.Server.Drop();
        await Until.Done(lost.Task);
    }

    /// <summary>
    /// Writes out only IntValue, so it suits whole-number stats.
    /// </summary>
    static string[] Stored(SignedInPlayer player) => [.. player.Server.Calls("storeStats").Select(
        call => string.Join(' ', call.Argument<StatUpdate[]>(0).Select(update => $"{update.Name}={update.IntValue}")))];

    static Task<SignedInPlayer> SignIn() => SignedInPlayer.Start(server => server.Answer(
        "getStats", new StatsSnapshot { Stats = { Stat("kills", 0), Stat("level", 5), Stat("retired", 0) } }));

    static Stat Stat(string name, int value) => new() { Name = name, IntValue = value };
}
