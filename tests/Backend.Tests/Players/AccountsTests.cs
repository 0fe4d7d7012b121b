/*
 * Checks how players get accounts and tickets, and what their profile may contain. A sign-in token
 * is exchanged for a ticket by SignIn, and Redeem turns the ticket back into the player's id and
 * game version until it expires, is pushed out by newer ones or the player signs out. Other tests
 * cover the ticket for the relay, names, pictures and the seeded test accounts. Time passes only
 * where a test advances the clock.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Data;
using Quorvane.Relay;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Players;

public sealed class AccountsTests : IDisposable
{
    readonly TestServices services = new();

    public void Dispose() => services.Dispose();

    [Fact]
    public async Task A_ticket_outlives_a_restart_and_expires()
    {
        string anna = await services.Rules.Accounts.Create("Anna");
        string token = await services.Rules.Accounts.CreateSignInToken(anna, TimeSpan.FromHours(1));
        string ticket = await services.Rules.Accounts.SignIn(token, new GameVersion("game", "2"));

        services.Restart();
        // The ticket alone gives back both the player and the version that signed in, even after a
        // restart.
        Assert.Equal((anna, new GameVersion("game", "2")), services.Rules.Accounts.Redeem(ticket));

        services.Clock.Advance(TimeSpan.FromDays(31));
        // Redeem isn't asynchronous and throws at once, so Assert.Throws catches the refusal here,
        // while Refused.Why awaits the one from SignIn.
        Assert.Equal(Refusal.NotSignedIn, Assert.Throws<RefusedException>(() => services.Rules.Accounts.Redeem(ticket)).Reason);
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(services.Rules.Accounts.SignIn(token, new GameVersion("game", "2"))));
    }

    [Fact]
    public async Task Only_the_newest_tickets_of_a_player_are_kept()
    {
        var tickets = new List<string>();
        for (int i = 0; i < 12; i++)
        {
            tickets.Add(await services.Rules.Accounts.SignIn("anna", new GameVersion("game", "2")));
            // One second between sign-ins gives each ticket a time of its own, so that it is clear
            // which are the newest.
            services.Clock.Advance(TimeSpan.FromSeconds(1));
        }

        // Of twelve tickets the last ten are kept: index 1 is just too old, and indexes 2 to 11
        // still work.
        Assert.Equal(Refusal.NotSignedIn, Assert.Throws<RefusedException>(() => services.Rules.Accounts.Redeem(tickets[1])).Reason);
        Assert.All(tickets[2..], ticket => services.Rules.Accounts.Redeem(ticket));
    }

    [Fact]
    public async Task Whoever_signs_out_everywhere_leaves_others_signed_in()
    {
        string anna = await services.Rules.Accounts.SignIn("anna", new GameVersion("game", "2")), boris = await services.Rules.Accounts.SignIn("boris", new GameVersion("game", "2"));
        // SignOut takes a player and not a ticket, so the id is first read from Anna's ticket.
        await services.Rules.Accounts.SignOut(services.Rules.Accounts.Redeem(anna).PlayerId);
        Assert.Equal(Refusal.NotSignedIn, Assert.Throws<RefusedException>(() => services.Rules.Accounts.Redeem(anna)).Reason);
        // No assertion is needed: Redeem throws if Boris has been signed out as well.
        services.Rules.Accounts.Redeem(boris);
    }

    [Fact]
    public void The_relay_lets_a_player_in_under_his_own_id_alone()
    {
        // The ticket is made for one player id, so the same text fails with InvalidAuthentication
        // when another id presents it.
        string ticket = services.Rules.SettingsFor("10000001")[Vorn.GameSettingsService.RelayTicket];
        Assert.Equal(DisconnectCause.None, RelayTicket.Check(ticket, "10000001", TestServices.RelayKey, services.Clock.GetUtcNow()));
        Assert.Equal(DisconnectCause.InvalidAuthentication, RelayTicket.Check(ticket, "10000002", TestServices.RelayKey, services.Clock.GetUtcNow()));
    }

    [Theory]
    [InlineData("")]
    [InlineData("nobody")]
    public async Task Only_known_tokens_sign_in(string token) =>
        Assert.Equal(Refusal.UnknownToken, await Refused.Why(services.Rules.Accounts.SignIn(token, new GameVersion("", ""))));

    /// <summary>
    /// The refused names are a space with a zero-width space, a Hangul filler that shows as blank,
    /// and a text with a line break. The first two would look empty to others.
    /// </summary>
    [Theory]
    [InlineData("Żółw 🐢", true)]
    [InlineData("سارة", true)]
    [InlineData(" \u200B", false)]
    [InlineData("\u3164", false)]
    [InlineData("two\nlines", false)]
    public async Task Names_may_have_any_letters_as_long_as_something_is_seen(string name, bool isAllowed)
    {
        string anna = await services.Rules.Accounts.Create("Anna");
        // The renaming is started once and its task awaited in either branch, so both kinds of
        // rows go through the same call.
        Task renaming = services.Rules.Players.Rename(anna, name);
        if (isAllowed)
            await renaming;
        else
            Assert.Equal(Refusal.Invalid, await Refused.Why(renaming));
    }

    [Fact]
    public async Task New_players_have_a_face_and_can_choose_another_one()
    {
        string friend = await services.Rules.Accounts.Create("Friend"), player = await services.Rules.Accounts.Create("Newcomer");
        Assert.NotEmpty(Face(player));
        // Two accounts made one after the other don't get the same picture.
        Assert.NotEqual(Face(friend), Face(player));
        byte[] own = File.ReadAllBytes(AssetFolder.PathOf("data/backend/avatars/fox.png"));
        await services.Rules.Players.SetAvatar(player, own);
        Assert.Equal(own, Face(player));
        // This begins with the bytes just accepted, followed by 256 × 1024 = 262,144 zeros, so it
        // differs from a good picture only in what is appended. The size is what gets it refused.
        Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Players.SetAvatar(player, [.. own, .. new byte[256 << 10]])));

        // Follows the player's current AvatarId to the picture's bytes, and fails unless exactly
        // one picture comes back.
        byte[] Face(string id) => Assert.Single(services.Rules.Players.GetAvatars([services.Rules.Players.Get(id).AvatarId])).Value;
    }

    [Fact]
    public async Task A_test_account_has_its_picture_and_balance_once()
    {
        string anna = services.Rules.Accounts.Redeem(await services.Rules.Accounts.SignIn("anna", new GameVersion("", ""))).PlayerId;
        // Spending something before the restart makes a second filling of the account visible in
        // the balance.
        await services.Rules.Inventory.Buy(anna, 401, 1, CurrencyType.Coins, separate: true);
        services.Restart();

        PlayerRecord player = services.Rules.Players.Get(anna);
        Assert.Equal("Anna", player.Name);
        Assert.NotEmpty(Assert.Single(services.Rules.Players.GetAvatars([player.AvatarId])).Value);
        // In hundredths this is 99,900 coins, what the purchase left over. The restart neither
        // undoes the purchase nor tops the account up.
        Assert.Equal(99_900_00, services.Rules.Inventory.Of(anna).Balances[CurrencyType.Coins]);
    }
}
