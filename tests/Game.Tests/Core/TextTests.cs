/*
 * Checks the texts that players read: stripped markup, times, clocks, friend status and dates.
 * Most cases call a static formatter and compare its result. Those that depend on the clock, the
 * language or a text component first open a TestWorld, which supplies that state.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class TextTests
{
    /// <summary>
    /// A tag needs a closing bracket, so "&lt;3" stays when none follows. A lone "&gt;" is dropped,
    /// which leaves two spaces in "a  b".
    /// </summary>
    [Theory]
    [InlineData("<color=#ff0000>hot</color>", "hot")]
    [InlineData("a > b", "a  b")]
    [InlineData("I <3 this map", "I <3 this map")]
    [InlineData("<b>we</b> <3 you", "we <3 you")]
    [InlineData("", "")]
    public void Markup_goes_and_what_only_looks_like_it_stays(string typed, string shown) =>
        Assert.Equal(shown, RichTextStripper.Strip(typed));

    /// <summary>
    /// The line break becomes a space, so a typed message cannot pass for a line from somebody
    /// else.
    /// </summary>
    [Fact]
    public void Nobody_writes_a_second_line() => Assert.Equal("hi Felix: I left", RichTextStripper.StripLine("hi\n<b>Felix</b>: I left"));

    [Fact]
    public void Times_are_rounded_before_they_are_cut()
    {
        // 59.9996 rounds to 60 before the split; cutting first would show 00:59.
        Assert.Equal("01:00", TimeFormat.MinutesSecondsText(59.9996));
        // 3725 seconds are 1 h 2 min 5 s, and the hour is left out.
        Assert.Equal("02:05", TimeFormat.MinutesSecondsText(3725));
        // Only the seconds within the minute are shown: 65 - 60 = 5.
        Assert.Equal("5 s", TimeFormat.SecondsText(65.2));
    }

    /// <summary>
    /// What is left is rounded up to whole seconds, so 59.2 shows as 01:00 and 0.1 as 00:01. Tiny
    /// rests such as 0.0004 are rounded to zero before that.
    /// </summary>
    [Theory]
    [InlineData(125, "02:05")]
    [InlineData(59.2, "01:00")]
    [InlineData(0.1, "00:01")]
    [InlineData(0.0004, "00:00")]   // rounded away
    [InlineData(0, "00:00")]
    public void A_clock_that_runs_down_is_at_zero_only_at_the_end(double left, string shown)
    {
        using var test = new TestWorld();
        Text clock = new SceneObject("Screen").With(new Canvas()).AddText("Clock", Rectangle.Fill(), "", TextStyles.Strong);
        clock.WriteMinutesSeconds(left);
        Assert.Equal(shown, clock.Value);
    }

    [Fact]
    public void A_friend_shows_what_he_does()
    {
        using var test = new TestWorld();
        string Text(OnlineStatus status, PlayInGame? game = null) =>
            PresenceText.StatusText(new VornPlayer { Status = new PlayerStatus(game, status) });
        var match = new VornRelayGame("eu", "Defuse-1f0c", "1");

        Assert.Equal("Offline", Text(OnlineStatus.StateOffline));
        // Away wins over the running match.
        Assert.Equal("Away", Text(OnlineStatus.StateAway, new PlayInGame("z", "1", null, match)));
        Assert.Equal("Online", Text(OnlineStatus.StateBusy));
        // The mode is the part of the room name before the hyphen.
        Assert.Equal("In a match · Defuse", Text(OnlineStatus.StateOnline, new PlayInGame("z", "1", null, match)));
        Assert.Equal("In a lobby", Text(OnlineStatus.StateOnline, new PlayInGame("z", "1", "7", null)));
        // An empty lobby id counts as none.
        Assert.Equal("In the menu", Text(OnlineStatus.StateOnline, new PlayInGame("z", "1", "", null)));
    }

    /// <summary>
    /// Counted from noon on 1 January, 13 hours back is 23:00 the day before, and 960 hours are 40
    /// days, which leads to 22 November.
    /// </summary>
    [Theory]
    [InlineData(-1, "11:00")]
    [InlineData(-13, "Yesterday")]
    [InlineData(-24 * 40, "22 Nov 2029")]
    public void A_message_shows_its_time_or_its_day(int hoursAgo, string text)
    {
        // The test's clock starts on 1 January 2030 at noon.
        using var test = new TestWorld();
        // The factor is a long because 960 hours in milliseconds exceed the range of int.
        Assert.Equal(text, DateText.MessageTimeText(DateText.NowUnixMillis() + (hoursAgo * 3_600_000L)));
        Assert.Equal("Today", DateText.DayHeaderText(DateText.FromUnixMillis(DateText.NowUnixMillis())));
    }

    /// <summary>
    /// "de" and an empty language both fall back to English.
    /// </summary>
    [Theory]
    [InlineData("ru", "1 мая 2029")]
    [InlineData("de", "1 May 2029")]
    [InlineData("", "1 May 2029")]
    public void The_game_speaks_the_players_language_or_else_English(string system, string date)
    {
        using var test = new TestWorld();
        Localization.Follow(system);
        Assert.Equal(date, DateText.DayHeaderText(new DateTime(2029, 5, 1)));
    }
}
