using System.Globalization;
using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>The game that a player signed in from.</summary>
public sealed record GameVersion(string Game, string Version);

/// <summary>
/// Who somebody is. A sign-in token proves it once and earns a ticket; the ticket brings them back after a broken line or a restart, until
/// it expires.
/// </summary>
public sealed class Accounts(Store store, Secrets secrets, Rates rates, TimeProvider time, SeedData seeds, Players players)
{
    const int MostLetters = 64;

    /// <summary>One for each device and game that a player uses; the oldest makes room.</summary>
    const int MostTickets = 10;

    static readonly TimeSpan TicketLife = TimeSpan.FromDays(30);
    static readonly TimeSpan LinkTicketLife = TimeSpan.FromMinutes(10);

    /// <summary>The newest one of each player.</summary>
    readonly LiveTable<LinkTicket> linkTickets = new();

    /// <summary>Makes an account with the starting balance.</summary>
    /// <returns>The new player's id.</returns>
    public Task<string> Create(string name) => store.Change(transaction => Create(transaction, name));

    /// <summary>A new way to sign in to an account, to be handed to its player alone.</summary>
    public Task<string> CreateSignInToken(string playerId, TimeSpan life) => store.Change(transaction =>
    {
        string token = secrets.NewToken();
        transaction.Data.Run("insert into sign_in_tokens values (?1, ?2, ?3)",
            Secrets.HashOf(token), playerId, transaction.Now + (long)life.TotalMilliseconds);
        transaction.Data.Run(
            """
            delete from sign_in_tokens where hash in
                (select hash from sign_in_tokens where player = ?1 and expires < ?3 order by expires desc, hash limit -1 offset ?2)
            """,
            playerId, MostTickets, long.MaxValue);
        return token;
    });

    /// <returns>A ticket.</returns>
    public Task<string> SignIn(string token, GameVersion game) => store.Change(transaction =>
    {
        Demand.Text(game.Game, MostLetters, least: 0);
        Demand.Text(game.Version, MostLetters, least: 0);
        string playerId = transaction.Data.First("select player from sign_in_tokens where hash = ?1 and expires > ?2 and player not in bans",
            row => row.GetString(0), Secrets.HashOf(token), transaction.Now) ?? throw new RefusedException(Refusal.UnknownToken);
        rates.Spend(playerId, Deed.SignIn);

        string ticket = secrets.NewToken();
        transaction.Data.Run("delete from tickets where expires <= ?1", transaction.Now);
        transaction.Data.Run("insert into tickets values (?1, ?2, ?3, ?4, ?5)",
            Secrets.HashOf(ticket), playerId, game.Game, game.Version, transaction.Now + (long)TicketLife.TotalMilliseconds);
        transaction.Data.Run(
            "delete from tickets where hash in (select hash from tickets where player = ?1 order by expires desc, hash limit -1 offset ?2)",
            playerId, MostTickets);
        return ticket;
    });

    /// <summary>Lets a player in with a ticket.</summary>
    /// <exception cref="RefusedException">The ticket is no longer good, or the player came too often lately.</exception>
    public (string PlayerId, GameVersion Game) Redeem(string ticket)
    {
        var found = Find(ticket);
        NoteArrival(found.PlayerId);
        return found;
    }

    /// <exception cref="RefusedException">The player came too often lately.</exception>
    public void NoteArrival(string playerId) => rates.Spend(playerId, Deed.Arrival);

    (string PlayerId, GameVersion Game) Find(string ticket) => store.Read(data =>
    {
        var found = data.First("select player, game, version from tickets where hash = ?1 and expires > ?2 and player not in bans",
            row => (row.GetString(0), new GameVersion(row.GetString(1), row.GetString(2))),
            Secrets.HashOf(ticket), time.GetUtcNow().ToUnixTimeMilliseconds());
        Demand.That(found.Item1 is not null, Refusal.NotSignedIn);
        return found;
    });

    /// <summary>For a short while, it tells another device whose account it is. It lets nobody in.</summary>
    public Task<string> CreateLinkTicket(string playerId) => store.Change(transaction =>
    {
        rates.Spend(playerId, Deed.SignIn);
        string ticket = $"{playerId}-{secrets.NewToken()}";
        linkTickets.Set(transaction, playerId, new LinkTicket(Secrets.HashOf(ticket), time.GetUtcNow() + LinkTicketLife));
        return ticket;
    });

    /// <returns>The id of the player who has made the ticket.</returns>
    /// <exception cref="RefusedException">It is too old, or the player has made another one since.</exception>
    public string FindByLinkTicket(string ticket)
    {
        string playerId = ticket.Split('-')[0];
        Demand.That(linkTickets.Find(playerId) is { } made && made.Expires > time.GetUtcNow() && made.Hash.SequenceEqual(Secrets.HashOf(ticket)), Refusal.UnknownToken);
        return playerId;
    }

    public bool IsBanned(string playerId) => store.Read(data => data.Any("select 1 from bans where player = ?1", playerId));

    /// <summary>Ends all tickets of a player.</summary>
    public Task SignOut(string playerId) =>
        store.Change(transaction => transaction.Data.Run("delete from tickets where player = ?1", playerId));

    /// <summary>
    /// Makes the accounts for tests that are still missing. Their tokens are known to everybody, so only a server that no other machine
    /// can reach may have them.
    /// </summary>
    internal Task AddTestAccounts() => store.Change(transaction =>
    {
        foreach (TestAccountData account in seeds.Accounts.TestAccounts)
        {
            if (transaction.Data.Any("select 1 from accounts where id = ?1", account.Id))
                continue;
            Add(transaction, account.Id, account.Name, account.Balance ?? seeds.Accounts.StartingBalance);
            if (account.Picture is { } picture)
                players.KeepAvatar(transaction, account.Id, SeedData.ReadPicture(picture));
            transaction.Data.Run("insert into sign_in_tokens values (?1, ?2, ?3)", Secrets.HashOf(account.Token), account.Id, long.MaxValue);
        }
    });

    internal string Create(Transaction transaction, string name)
    {
        Players.CheckName(name);
        string id;
        do
            id = (10_000_000 + secrets.Below(90_000_000)).ToString(CultureInfo.InvariantCulture);
        while (transaction.Data.Any("select 1 from accounts where id = ?1", id));
        Add(transaction, id, name, seeds.Accounts.StartingBalance);
        if (seeds.Accounts.StartingPictures is { Count: > 0 } pictures)
        {
            // In turn: friends who begin together shall not look alike.
            long number = transaction.Data.Number("select rowid from accounts where id = ?1", id);
            players.KeepAvatar(transaction, id, SeedData.ReadPicture(pictures[(int)(number % pictures.Count)]));
        }

        return id;
    }

    void Add(Transaction transaction, string id, string name, AmountsData balance)
    {
        transaction.Data.Run("insert into accounts (id, name, search_name, created) values (?1, ?2, ?3, ?4)",
            id, name, Players.SearchForm(name), transaction.Now);
        foreach (CurrencyType currency in Balances.Currencies)
            Balances.Give(transaction, id, currency, Balances.FromWhole(balance.Of(currency)));
        Inventory.Add(transaction, id, seeds.Accounts.StartingItems);
    }

    sealed record LinkTicket(byte[] Hash, DateTimeOffset Expires);
}
