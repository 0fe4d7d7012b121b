/*
 * Checks how messages travel as scrambled text, how records nest inside each other, and how text
 * is cut and packed. A key is made from a text and a clock. What Scramble writes is read by
 * GetFromGame, and what ScrambleForGame writes is read by Get, so the message tests run both
 * pairs.
 */
using System.Text;
using Quorvane.Services.Tests.Support;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Services.Tests.WebSocket;

public sealed class FudgeTests
{
    /// <summary>
    /// xUnit creates a new instance for each test, so every test starts at time zero, whatever
    /// another has advanced.
    /// </summary>
    readonly ManualClock clock = new();

    [Fact]
    public void Messages_come_through_in_both_directions_with_every_character()
    {
        var key = new ScramblingKey("anna.b", clock);
        var message = new FoxieMessage("chat")
        {
            ["text"] = "a;b%c#d\\ <b>&\"'\u0000\u001f Ёж 🦊🇩🇪 \ud83d",
            ["numbers"] = new[] { 1, -2 },
            ["price"] = 0.03,
            ["nothing"] = null,
            ["inner"] = new FoxieMessage { ["yes"] = true },
        };
        // The text ends in half a surrogate pair, which has no UTF-8 form. The comparison is
        // therefore with what one trip through JSON makes of the message, not with the message
        // itself.
        string expected = Encoding.UTF8.GetString(FoxieMessage.FromJson(message.ToJson())!.ToJson());
        Assert.Equal([1L, -2L], FoxieMessage.FromJson(message.ToJson())!.FindList("numbers"));
        Assert.Contains("🦊🇩🇪", FoxieMessage.FromJson(message.ToJson())!.FindText("text"), StringComparison.Ordinal);

        string there = Fudge.Scramble(message, key), back = Fudge.ScrambleForGame(message.ToJson(), key);

        Assert.Equal(expected, Read(Fudge.GetFromGame(there, key)));
        // Get must also read past a zero byte in front and a line break behind.
        Assert.Equal(expected, Read(Fudge.Get(Encoding.ASCII.GetBytes($"\0{back}\r\n"), key)));
        Assert.DoesNotContain("chat", there + back, StringComparison.Ordinal);
    }

    [Fact]
    public void What_crosses_the_change_of_the_key_is_still_read_and_never_as_something_else()
    {
        // The first round writes at 1,799,999,999 s and reads at 1,800,099,999 s. Each later round
        // again reads 100,000 s after it wrote, with the same key object.
        clock.Advance(TimeSpan.FromSeconds(1_799_999_999));
        var key = new ScramblingKey("anna", clock);
        // Differs from the other key in its last character only; reading with it must give null
        // and not a garbled message.
        var stranger = new ScramblingKey("ann4", clock);
        for (int length = 0; length < 40; length++)
        {
            var message = new FoxieMessage("chat") { ["text"] = new string('5', length) };
            string there = Fudge.Scramble(message, key), back = Fudge.ScrambleForGame(message.ToJson(), key);
            clock.Advance(TimeSpan.FromSeconds(100_000));

            Assert.Equal(message.FindText("text"), Fudge.GetFromGame(there, key)?.FindText("text"));
            Assert.Equal(message.FindText("text"), Fudge.Get(Encoding.ASCII.GetBytes(back), key)?.FindText("text"));
            Assert.Null(Fudge.GetFromGame(there, stranger));
            Assert.Null(Fudge.Get(Encoding.ASCII.GetBytes(back), stranger));
        }
    }

    [Fact]
    public void Damaged_messages_are_nothing_and_no_error()
    {
        var key = new ScramblingKey("anna", clock);
        // The fixed seed repeats the same damage in every run, so a failure can be reproduced.
        var random = new Random(5);
        string there = Fudge.Scramble(new FoxieMessage("chat") { ["text"] = "hello" }, key);
        foreach (string odd in new[] { "", "x", "[1]", "{}", "{\"a\":", "{\"a\":\"\\ud800\"}", new string('[', 100) })
        {
            Assert.Null(Fudge.GetFromGame(odd, key));
            Assert.Null(Fudge.Get(Encoding.UTF8.GetBytes(odd), key));
            // "{}" is well-formed JSON and is let off here, though as scrambled text it must give
            // null like the others.
            Assert.True(odd == "{}" || FoxieMessage.FromJson(Encoding.UTF8.GetBytes(odd)) is null);
        }

        for (int i = 0; i < 20_000; i++)
        {
            char[] damaged = there.ToCharArray();
            // Up to three characters change, to ASCII or to anything below the surrogates, and
            // then the text loses a random part of its front. The result is not looked at: the
            // loop only demands that no exception gets out.
            for (int hits = random.Next(1, 4); hits > 0; hits--)
                damaged[random.Next(damaged.Length)] = (char)random.Next(random.Next(2) == 0 ? 128 : 0xD800);
            Fudge.GetFromGame(new string(damaged)[random.Next(damaged.Length)..], key);
        }
    }

    [Theory]
    [InlineData("a", "")]
    [InlineData("", ";", "\\", "\\;", ";\\")]
    [InlineData("%;#", "a;b", "\\\\")]
    public void Records_hold_any_field_and_other_records(params string[] fields)
    {
        string record = RecordText.Join(';', fields);
        // The record appears twice as a field of another record with a different separator.
        // Splitting at % must take off one layer only and return it unchanged, even when its own
        // fields contain % or a backslash.
        string nested = RecordText.Join('%', record, "50 %", record);

        Assert.Equal(fields, RecordText.Split(';', record));
        Assert.Equal([record, "50 %", record], RecordText.Split('%', nested));
    }

    [Fact]
    public void Texts_are_cut_evenly_and_packed()
    {
        // Longer parts come first: five characters in two parts make 3 and 2, and two characters
        // in three parts leave the last one empty.
        Assert.Equal(["abc", "de"], AcrobatUtility.SplitEven("abcde", 2));
        Assert.Equal(["a", "b", ""], AcrobatUtility.SplitEven("ab", 3));
        Assert.Equal("Ёж 🦊", AcrobatUtility.Unpack(AcrobatUtility.Pack(Encoding.UTF8.GetBytes("Ёж 🦊"))));
    }

    static string Read(FoxieMessage? message) => Encoding.UTF8.GetString(message!.ToJson());
}
