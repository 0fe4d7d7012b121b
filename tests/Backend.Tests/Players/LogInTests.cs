/*
 * Checks logging in by name with a password or with a secret that a game has made up, and the
 * limits on guessing and on new accounts. Nearly all of it goes through LogIns.LogIn, which finds
 * an account, makes one or refuses. Limits are counted by the address a call comes from, so tests
 * pass another address to show that others aren't affected. Unless told otherwise the LogIn helper
 * uses one fixed address and asks for no new account.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Players;

public sealed class LogInTests : IDisposable
{
    readonly TestServices services = new();

    public void Dispose() => services.Dispose();

    [Fact]
    public async Task A_name_opens_its_account_only_with_its_password()
    {
        string anna = await services.Rules.LogIns.Register("Anna", "right one");

        // Case doesn't matter for finding the account, but the name stays as it was registered.
        Assert.Equal(anna, await LogIn("ANNA", "right one"));
        Assert.Equal("Anna", services.Rules.Players.Get(anna).Name);
        Assert.Equal(Refusal.NameTaken, await Refused.Why(services.Rules.LogIns.Register("anna", "another")));
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("anna", "wrong one")));
        // An unknown name gets the same answer as a wrong password, so the reason doesn't tell
        // whether an account exists. Letters with accents aren't taken for plain ones either.
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("nobody", "right one")));
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("añña", "right one")));

        services.Restart();
        Assert.Equal(anna, await LogIn("anna", "right one"));
    }

    [Fact]
    public async Task Who_guesses_has_few_tries_and_locks_nobody_else_out()
    {
        string anna = await services.Rules.LogIns.Register("anna", new string('a', 64));
        for (int i = 0; i < 10; i++)
            Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("anna", new string('b', 64), from: "10.0.0.7")));

        // After ten wrong tries even the right password is refused from this address, while
        // another address gets in thirty times. Half a minute later the first one may try again.
        Assert.Equal(Refusal.TooOften, await Refused.Why(LogIn("anna", new string('a', 64), from: "10.0.0.7")));
        for (int i = 0; i < 30; i++)
            Assert.Equal(anna, await LogIn("anna", new string('a', 64), from: "10.0.0.8"));
        services.Clock.Advance(TimeSpan.FromSeconds(30));
        Assert.Equal(anna, await LogIn("anna", new string('a', 64), from: "10.0.0.7"));
    }

    /// <summary>Each password takes a tenth of a second to check.</summary>
    [Fact]
    public async Task Who_tries_many_names_keeps_neither_other_addresses_waiting_nor_whom_theirs_has_let_in_before()
    {
        string anna = await LogIn("anna", "typed", makesAccount: true);
        string boris = await LogIn("boris", "typed", from: "10.0.0.7", makesAccount: true);
        // Boris has now been let in from the address that the guesses come from, which is what
        // sets him apart from the guessed names.
        Assert.Equal(boris, await LogIn("boris", "typed", from: "10.0.0.7"));
        // Started but not awaited, so that the guesses are still being worked on when Anna and
        // Boris log in.
        Task<Refusal>[] guesses = [.. Enumerable.Range(0, 20).Select(i => Refused.Why(LogIn($"name{i}", "123456", from: "10.0.0.7")))];

        Assert.Equal(anna, await LogIn("anna", "typed"));
        Assert.Equal(boris, await LogIn("boris", "typed", from: "10.0.0.7"));
        // At most ten of the twenty guesses may be done by now. More would mean that the two had
        // waited behind them.
        Assert.InRange(guesses.Count(static guess => guess.IsCompleted), 0, guesses.Length / 2);
        // Waits for the remaining guesses before the services are disposed. The continuations
        // swallow failures, since how a guess ends doesn't matter here.
        await Task.WhenAll(guesses.Select(static guess => guess.ContinueWith(static _ => { }, TaskScheduler.Default)));
    }

    [Fact]
    public async Task A_game_gets_an_account_with_a_secret_of_its_own_but_not_any_number()
    {
        string first = await LogIn("player-1", new string('1', 64));
        // The account is made although makesAccount is false, and its display name is derived from
        // "player-1".
        Assert.Equal("Player 1", services.Rules.Players.Get(first).Name);
        Assert.Equal(first, await LogIn("player-1", new string('1', 64)));
        for (int i = 2; i <= 60; i++)
            await LogIn($"player-{i}", new string('1', 64));

        // Players 1 to 60 are sixty new accounts, and the next one from this address is refused.
        // Logging in to player 1 again didn't use up a place.
        Assert.Equal(Refusal.TooOften, await Refused.Why(LogIn("player-61", new string('1', 64))));
        await LogIn("player-61", new string('1', 64), from: "10.0.0.2");
    }

    [Fact]
    public async Task Who_comes_again_while_the_account_is_being_made_gets_the_same_one()
    {
        for (int i = 0; i < 4; i++)
        {
            // Four calls race to make the same account, and all must get one id. Each round takes
            // a new name, so that the race is for a new account every time.
            string[] players = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Task.Run(() => LogIn($"player-{i}", new string('1', 64)))));
            Assert.Single(players.Distinct());
        }
    }

    [Fact]
    public async Task A_typed_name_gets_an_account_only_when_asked_for_and_within_the_same_limits()
    {
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("anna", "typed")));
        string anna = await LogIn("Anna", "typed", makesAccount: true);
        Assert.Equal("Anna", services.Rules.Players.Get(anna).Name);
        Assert.Equal(anna, await LogIn("anna", "typed", makesAccount: true));   // the first answer was lost on its way
        // Asking for an account doesn't help with a name that exists: the password has to fit.
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("anna", "another", makesAccount: true)));
        for (int i = 2; i <= 60; i++)
            await LogIn($"player-{i}", new string('1', 64));

        // Anna and players 2 to 60 are sixty accounts, so typed names and games share one limit.
        // Logging in to an existing account still works.
        Assert.Equal(Refusal.TooOften, await Refused.Why(LogIn("boris", "typed", makesAccount: true)));
        Assert.Equal(anna, await LogIn("anna", "typed"));
    }

    /// <summary>A number stands for a text of so many letters.</summary>
    [Theory]
    [InlineData("a", "typed")]
    [InlineData("an na", "typed")]
    [InlineData("33", "typed")]
    [InlineData("anna", "")]
    [InlineData("anna", "201")]
    public async Task Nobody_gets_an_account_that_could_not_be_typed_again(string name, string password) =>
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn(Typed(name), Typed(password), makesAccount: true)));

    [Fact]
    public async Task A_long_password_that_somebody_has_typed_is_no_secret_of_a_game() =>
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(LogIn("anna", new string('z', 64))));

    /// <summary>
    /// "33" becomes 33 letters and "201" becomes 201, one way to write overlong names and passwords
    /// in a row. Other texts, the empty one included, stay as they are.
    /// </summary>
    static string Typed(string text) => int.TryParse(text, out int letters) ? new string('a', letters) : text;

    Task<string> LogIn(string name, string password, string from = "10.0.0.1", bool makesAccount = false) =>
        services.Rules.LogIns.LogIn(name, password, from, makesAccount);

    [Fact]
    public async Task A_new_secret_takes_the_place_of_a_made_up_one_and_never_of_a_password()
    {
        LogIns logIns = services.Rules.LogIns;
        string old = new('a', 64), renewed = new('b', 64);
        string player = await logIns.LogIn("player-1", old, "here");
        await logIns.LogIn("anna", "correct horse", "here", makesAccount: true);
        // Renew asks for no old secret. From here on only the new one opens the account, which
        // keeps its player id.
        Assert.True(await logIns.Renew("player-1", renewed));
        Assert.Equal(player, await logIns.LogIn("player-1", renewed, "here"));
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(logIns.LogIn("player-1", old, "here")));
        // For an account with a typed password, or an unknown name, the answer is false and not a
        // refusal.
        Assert.False(await logIns.Renew("anna", renewed));
        Assert.False(await logIns.Renew("nobody", renewed));
    }
}
