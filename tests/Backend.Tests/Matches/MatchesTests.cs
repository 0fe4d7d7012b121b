/*
 * Checks what the backend credits a player for matches: statistics, experience, playing time and
 * coins, and who hears the chat of a room. The tests let players join through TestServices, enter
 * rooms and move its clock by hand, then compare counters, refusals, balances or notices with
 * numbers worked out beforehand. Many go through Play, which enters a room and lets five minutes
 * pass without leaving it, so that the next Enter, with another room or with none, ends the stay.
 * xUnit makes a new instance for each test and each row of a theory, so each has a TestServices of
 * its own.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Matches;

public sealed class MatchesTests : IDisposable
{
    /// <summary>
    /// One match with these guns adds 90 + 5 = 95 shots, 30 + 1 = 31 hits, 7 kills and 2 headshots,
    /// from which the expected counters are worked out. Tests share the dictionary, so none may
    /// change it.
    /// </summary>
    static readonly Dictionary<int, GunCounts> guns = new() { [44] = new GunCounts(Shots: 90, Hits: 30, Kills: 7, Headshots: 2), [11] = new GunCounts(5, 1, 0, 0) };

    readonly TestServices services = new();

    /// <summary>
    /// Read through services.Rules on each use, so that a test that calls Restart holds on to
    /// nothing from before it.
    /// </summary>
    Backend.Matches Matches => services.Rules.Matches;

    public void Dispose() => services.Dispose();

    [Fact]
    public async Task Each_match_counts_once()
    {
        string anna = await services.Join("Anna");
        // Anna has entered no match yet, so there is nothing to credit the numbers to.
        Assert.Equal(Refusal.Unknown, await Refused.Why(Matches.KeepStatistics(anna, 1, 2, guns)));
        await Play(anna, "first");

        await Matches.KeepStatistics(anna, assists: 3, deaths: 4, guns);
        await Matches.AddExperience(anna, 500);
        // A second report for the same match is refused, even with other numbers.
        Assert.Equal(Refusal.NoReward, await Refused.Why(Matches.KeepStatistics(anna, 1, 2, guns)));

        // The player was away for a moment, and the server too. Their game hasn't heard the answer, and asks again.
        services.Restart();
        await services.Connect(anna);
        // Region and room are the same as before the restart, so this still counts as the match
        // that was credited.
        await Matches.Enter(anna, "eu", "first");
        // The answer is the 500 credited first, neither 700 nor 1200: asking again repeats the
        // result and adds nothing.
        Assert.Equal(500, await Matches.AddExperience(anna, 700));

        await Play(anna, "second");
        await Matches.KeepStatistics(anna, assists: 0, deaths: 1, guns);
        Assert.Equal(new GunCounts(180, 60, 14, 4), Matches.GunsOf(anna)[44]);
        // Two matches make 2 × 95 = 190 shots and 2 × 31 = 62 hits, with 4 + 1 deaths and 3 + 0
        // assists. playSeconds is 0 because the five minutes before the restart are not counted
        // and the stay in the second room has not ended. The whole dictionary is compared, so a
        // new counter has to be listed here too.
        Assert.Equal(
            new Dictionary<string, long>
            {
                ["matches"] = 2, ["kills"] = 14, ["deaths"] = 5, ["assists"] = 3, ["shots"] = 190, ["hits"] = 62, ["headshots"] = 4, ["experience"] = 500, ["playSeconds"] = 0,
            },
            Matches.CountersOf(anna));
    }

    [Fact]
    public async Task Time_counts_from_entering_matches_to_leaving_them_however_that_happens()
    {
        string anna = await services.Join("Anna");
        await Play(anna, "one");
        await Play(anna, "two");
        // Only the stay in room one has ended, by entering two, so 300 seconds count and those in
        // two do not yet.
        Assert.Equal(300, Matches.CountersOf(anna)["playSeconds"]);
        // An empty region with no room means leaving. It closes room two at 600 seconds, and the
        // hour that follows belongs to no match.
        await Matches.Enter(anna, "", null);
        services.Clock.Advance(TimeSpan.FromHours(1));
        await Play(anna, "three");
        // Losing the connection ends the stay in three as well, so the next hour adds nothing and
        // the sum is 3 × 300 = 900.
        await services.Disconnect(anna);
        services.Clock.Advance(TimeSpan.FromHours(1));
        await services.Connect(anna);
        await Matches.Enter(anna, "", null);
        Assert.Equal(900, Matches.CountersOf(anna)["playSeconds"]);
    }

    /// <summary>Two systems on one machine often disagree by hours until they have asked the net.</summary>
    [Fact]
    public async Task A_date_that_is_set_right_takes_nobody_the_matches_before_and_after()
    {
        string anna = await services.Join("Anna");
        services.Clock.DateError = TimeSpan.FromHours(3);
        await Play(anna, "before");
        await Matches.AddExperience(anna, 100);
        await Play(anna, "meanwhile");
        // The date changes by three hours while Anna is in the middle of a match.
        services.Clock.DateError = default;
        await Matches.AddExperience(anna, 20);
        await Play(anna, "after");
        await Matches.AddExperience(anna, 3);
        await Matches.Enter(anna, "", null);
        // Experience is 100 + 20 + 3 = 123 and time 3 × 300 = 900 seconds, so the jump neither
        // stretches a stay nor costs a match its experience.
        Assert.Equal((123, 900), (Matches.CountersOf(anna)["experience"], Matches.CountersOf(anna)["playSeconds"]));
    }

    [Fact]
    public async Task Made_up_matches_bring_no_more_than_real_ones()
    {
        string anna = await services.Join("Anna");
        // Anna is in no match, yet the reason is Invalid and not Unknown: impossible numbers are
        // refused as such even then. The next line does the same with two headshots out of one
        // hit.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Matches.AddExperience(anna, 1_000_000)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Matches.KeepStatistics(anna, 0, 0, new Dictionary<int, GunCounts> { [44] = new GunCounts(1, 1, 1, 2) })));

        for (int i = 0; i < 20; i++)
            await Matches.Enter(anna, "eu", $"room {i}");
        // Twenty rooms entered without any time passing earn nothing.
        Assert.Equal(Refusal.NoReward, await Refused.Why(Matches.AddExperience(anna, 500)));
        services.Clock.Advance(TimeSpan.FromMinutes(10));
        for (int i = 0; i < 20; i++)
        {
            await Matches.Enter(anna, "eu", $"room {i}");
            // The ten minutes pay for one match only. Room 0 gets its experience, and the other
            // nineteen, entered at the same instant, get none.
            if (i == 0)
                await Matches.AddExperience(anna, 500);
            else
                Assert.Equal(Refusal.NoReward, await Refused.Why(Matches.AddExperience(anna, 500)));
        }
    }

    /// <summary>Assists, deaths, then shots, hits, kills and headshots with one gun.</summary>
    [Theory]
    [InlineData(-1, 0, 9, 9, 9, 9)]
    [InlineData(0, -1, 9, 9, 9, 9)]
    [InlineData(0, 0, -1, 9, 9, 9)]
    [InlineData(0, 0, 9, -1, 9, 9)]
    [InlineData(0, 0, 9, 9, -1, -1)]
    [InlineData(int.MaxValue, 0, 9, 9, 9, 9)]
    [InlineData(0, int.MaxValue, 9, 9, 9, 9)]
    [InlineData(0, 0, int.MaxValue, 9, 9, 9)]
    [InlineData(0, 0, 9, int.MaxValue, 9, 9)]
    [InlineData(0, 0, 9, 9, int.MaxValue, 9)]
    public async Task Nobody_does_less_than_nothing_in_a_match_or_more_than_anybody_could(int assists, int deaths, int shots, int hits, int kills, int headshots)
    {
        string anna = await services.Join("Anna");
        await Play(anna, "room");
        Assert.Equal(Refusal.Invalid, await Refused.Why(Matches.KeepStatistics(anna, assists, deaths, new Dictionary<int, GunCounts> { [44] = new(shots, hits, kills, headshots) })));
        // A report of 101 guns is too long, even if nothing was done with them.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Matches.KeepStatistics(anna, 0, 0, Enumerable.Range(0, 101).ToDictionary(static gun => gun, static _ => new GunCounts(0, 0, 0, 0)))));
        // Refused reports leave no trace: the match is not counted.
        Assert.Equal(0, Matches.CountersOf(anna)["matches"]);
    }

    /// <summary>
    /// A row holds the experience of one match and the coins of three requests made one after
    /// another. With 500 there is no new level, so 10 coins come twice and then none. With 3000 a
    /// level is reached, which pays 50 once and leaves nothing for the other two. A negative amount
    /// is credited as 0 and still brings the ordinary rewards.
    /// </summary>
    [Theory]
    [InlineData(500, new[] { 10, 10, 0 })]
    [InlineData(-150, new[] { 10, 10, 0 })]
    [InlineData(3000, new[] { 50, 0, 0 })]
    public async Task A_new_level_brings_one_reward_and_other_matches_two_at_most(int experience, int[] coins)
    {
        string anna = await services.Join("Anna");
        await Play(anna, "room");
        // Before experience has been reported for the match there is no reward.
        Assert.Null(await Matches.GiveReward(anna));
        Assert.Equal(Math.Max(0, experience), await Matches.AddExperience(anna, experience));

        long before = services.Rules.Inventory.Of(anna).Balances[CurrencyType.Coins];
        var given = new List<int>();
        foreach (int _ in coins)
            given.Add((await Matches.GiveReward(anna))?.Amounts[CurrencyType.Coins] ?? 0);

        Assert.Equal(coins, given);
        // Balances count hundredths of a coin and rewards whole coins, so 10 + 10 + 0 raises the
        // balance by 2000.
        Assert.Equal(before + (100 * coins.Sum()), services.Rules.Inventory.Of(anna).Balances[CurrencyType.Coins]);
    }

    [Fact]
    public async Task The_experience_of_several_matches_makes_a_level()
    {
        string anna = await services.Join("Anna");
        var coins = new List<int>();
        for (int match = 0; match < 4; match++)
        {
            await Play(anna, $"room {match}");
            await Matches.AddExperience(anna, 1600);
            coins.Add((await Matches.GiveReward(anna))!.Amounts[CurrencyType.Coins]);
        }

        // The total grows to 1600, 3200, 4800 and 6400. The second and fourth match each cross
        // into a new level and pay 50, the others the ordinary 10.
        Assert.Equal([10, 50, 10, 50], coins);
    }

    [Fact]
    public async Task A_full_inventory_keeps_nobody_from_the_coins_of_a_new_level()
    {
        SeedData files = SeedData.Load();
        // Everybody starts with 3000 items here, so the reward meets an inventory with no room
        // left: the coins arrive, and no item is added.
        using var crowded = new TestServices(files with { Accounts = files.Accounts with { StartingItems = [.. Enumerable.Repeat(401, 3000)] } });
        string anna = await crowded.Join("Anna");
        await crowded.Rules.Matches.Enter(anna, "eu", "room");
        crowded.Clock.Advance(TimeSpan.FromMinutes(5));
        await crowded.Rules.Matches.AddExperience(anna, 3000);

        Gains gains = (await crowded.Rules.Matches.GiveReward(anna))!;
        Assert.Equal((50, 0), (gains.Amounts[CurrencyType.Coins], gains.Items.Count));
        Assert.Equal(3000, crowded.Rules.Inventory.Of(anna).Items.Count);
    }

    [Fact]
    public async Task Who_shares_a_room_reads_the_chat()
    {
        string anna = await services.Join("Anna"), boris = await services.Join("Boris"), clara = await services.Join("Clara");
        await Matches.Enter(anna, "eu", "one");
        await Matches.Enter(boris, "eu", "one");
        // A room of the same name in another region is another room, so Clara hears nothing.
        await Matches.Enter(clara, "us", "one");
        services.Notices.Clear();

        await Matches.Say(anna, "go go go", channel: 1);
        await Matches.Enter(boris, "", null);
        await Matches.Say(anna, "hello?", channel: 0);

        MatchChatted[] said = [.. services.Notices.OfType<MatchChatted>()];
        // Whoever speaks is among the recipients too. Recipients are sorted because their order
        // doesn't matter.
        Assert.Equal(new[] { anna, boris }.Order(), said[0].To.Order());
        Assert.Equal([anna], said[1].To);
        Assert.Equal((anna, "go go go", 1), (said[0].SenderId, said[0].Text, said[0].Channel));
        Assert.Equal(Refusal.Unknown, await Refused.Why(Matches.Say(boris, "hello?", 0)));
    }

    async Task Play(string playerId, string room)
    {
        await Matches.Enter(playerId, "eu", room);
        services.Clock.Advance(TimeSpan.FromMinutes(5));
    }
}
