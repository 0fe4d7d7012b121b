/*
 * Checks that a player can't repeat a deed without end and that texts have a greatest length.
 * InitializeAsync puts Anna into a lobby and a match and has Boris open a lobby and offer a rifle,
 * so that all deeds have something to act on. WhyNot does one deed by its name and returns the
 * reason for a refusal, or null. The tests call it until it says TooOften, or with texts at the
 * edge of what is allowed.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn.Player;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend.Tests.Players;

/// <summary>How much one player can do, so that the services have time for all others.</summary>
public sealed class LimitsTests : IAsyncLifetime
{
    const int Rifle = 44003;

    static readonly SeedData files = SeedData.Load();

    /// <summary>
    /// Everybody starts with one rifle and the market without offers, so the rifle that Boris puts
    /// up is the only one for sale and its id is easily found.
    /// </summary>
    readonly TestServices services = new(files with { Accounts = files.Accounts with { StartingItems = [Rifle] }, Market = files.Market with { Offers = [] } });
    string anna = "";
    string boris = "";
    string lobbyOfBoris = "";
    long dearSale;

    public async ValueTask InitializeAsync()
    {
        anna = await services.Join("Anna");
        boris = await services.Join("Boris");
        lobbyOfBoris = (await services.Rules.Lobbies.Create(boris, "", LobbyType.Public, 5)).Lobby.Id;
        await services.Rules.Lobbies.Create(anna, "", LobbyType.Public, 5);
        await services.Rules.Matches.Enter(anna, "eu", "room");
        await services.Rules.Market.Sell(boris, services.Rules.Inventory.Of(boris).Items[0].Id, 900_00);
        // Has to come after the sale above, since it takes the first sale of that item.
        dearSale = services.Rules.Market.Sales(Rifle, null, 1)[0].Id;
    }

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    [Theory]
    [InlineData("rename")]
    [InlineData("change the picture")]
    [InlineData("go away and come back")]
    [InlineData("make lobbies")]
    [InlineData("join a lobby")]
    [InlineData("open and close a lobby")]
    [InlineData("talk to a lobby")]
    [InlineData("change rooms")]
    [InlineData("talk in a match")]
    [InlineData("write")]
    [InlineData("ask for things")]
    [InlineData("try to buy")]
    public async Task Nobody_does_the_same_without_a_pause(string deed)
    {
        int times = 0;
        // Other refusals count as tries too, so a deed that fails for its own reasons must also
        // run into the limit. The range inside the loop ends the test if no limit ever comes.
        while (await WhyNot(deed, times) != Refusal.TooOften)
            Assert.InRange(++times, 0, 500);
        // At least five tries have to pass before the limit, so that ordinary use isn't hindered.
        Assert.InRange(times, 5, 500);
        services.Clock.Advance(TimeSpan.FromMinutes(10));
        // Ten minutes are enough for the deed to be possible again. It may still be refused for
        // another reason.
        Assert.NotEqual(Refusal.TooOften, await WhyNot(deed, times));
    }

    [Theory]
    [InlineData("rename", 32)]
    [InlineData("write", 2000)]
    [InlineData("talk to a lobby", 500)]
    [InlineData("talk in a match", 500)]
    public async Task What_fits_into_a_field_of_the_game_is_taken_and_nothing_longer(string deed, int letters)
    {
        // The longest text is taken and one letter more is Invalid, for instance 32 and 33 letters
        // for a name.
        Assert.Null(await WhyNot(deed, 0, new string('x', letters)));
        Assert.Equal(Refusal.Invalid, await WhyNot(deed, 0, new string('x', letters + 1)));
    }

    /// <summary>What is over is forgotten now and then, and nothing else.</summary>
    [Fact]
    public void A_thousand_others_bring_nobody_a_new_allowance()
    {
        var rates = new Rates(services.Clock);
        // Uses up the whole allowance. The loop has no body because Spend does the work and ends
        // it by returning false.
        while (Spend("anna"))
        {
        }

        for (int i = 0; i < 3000; i++)
            Assert.True(Spend($"{i}"));
        // Three thousand other players have been counted in between, and Anna's used-up allowance
        // must not have been dropped with anything cleared away meanwhile.
        Assert.False(Spend("anna"));
        services.Clock.Advance(TimeSpan.FromMinutes(10));
        Assert.True(Spend("anna"));

        bool Spend(string player)
        {
            try
            {
                rates.Spend(player, Deed.Message);
                return true;
            }
            catch (RefusedException refusal) when (refusal.Reason == Refusal.TooOften)
            {
                return false;
            }
        }
    }

    /// <summary>
    /// The number of the try lets deeds alternate, such as away and online or join and leave, so
    /// that repeating them keeps changing something. The text matters only to the four deeds that
    /// send one.
    /// </summary>
    async Task<Refusal?> WhyNot(string deed, int time, string text = "hello")
    {
        OnlineServices rules = services.Rules;
        try
        {
            await (deed switch
            {
                "rename" => rules.Players.Rename(anna, text),
                "change the picture" => rules.Players.SetAvatar(anna, [0xFF, 0xD8, 0xFF]),
                "go away and come back" => rules.Players.SetStatus(anna, time % 2 == 0 ? OnlineStatus.StateAway : OnlineStatus.StateOnline),
                "make lobbies" => rules.Lobbies.Create(anna, "", LobbyType.Public, 5),
                "join a lobby" => time % 2 == 0 ? rules.Lobbies.Join(anna, lobbyOfBoris) : rules.Lobbies.Leave(anna),
                "open and close a lobby" => rules.Lobbies.SetJoinable(anna, time % 2 == 1),
                "talk to a lobby" => rules.Lobbies.Say(anna, text),
                "change rooms" => rules.Matches.Enter(anna, "eu", $"room {time}"),
                "talk in a match" => rules.Matches.Say(anna, text, 0),
                "write" => rules.Chat.SendToPlayer(anna, boris, text),
                "ask for things" => rules.Market.Ask(anna, Rifle, 2, 1),
                "try to buy" => rules.Market.Buy(anna, dearSale),
                _ => throw new ArgumentException($"Nobody can {deed}.", nameof(deed)),
            });
            return null;
        }
        catch (RefusedException refusal)
        {
            return refusal.Reason;
        }
    }
}
