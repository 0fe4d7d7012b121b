using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Quorvane.Backend;

/// <summary>
/// Names and passwords. A game can log in with a name and a long secret of its own, and ask its player nothing: a new one makes an account.
/// With what players type, that happens only if they ask for it. Otherwise a typing mistake would begin anew, and all would seem lost.
/// </summary>
/// <param name="limitsAccounts">Strangers get only so many, by the address that they come from.</param>
public sealed class LogIns(Store store, Accounts accounts, Secrets secrets, Rates rates, bool limitsAccounts) : IDisposable
{
    const int MostLettersOfPassword = 200;

    /// <summary>A guess takes a tenth of a second of a core. For a game's secret one round is enough.</summary>
    const int Rounds = 200_000;
    const int LettersOfToken = 64;

    /// <summary>Strangers may keep this many cores busy.</summary>
    const int MostHashesAtOnce = 2;

    /// <summary>
    /// Games lose patience after 20 s and come again. When hundreds come at once after a restart, whoever has waited that long is gone: the
    /// server would go on checking only their passwords, and nobody would get in.
    /// </summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(15);

    /// <summary>
    /// Before the next password of the same address is checked. Whoever guesses tries four in a second at most, and a class that mistypes its
    /// passwords is in after some seconds.
    /// </summary>
    static readonly TimeSpan PauseAfterWrongOne = TimeSpan.FromSeconds(0.15);

    static readonly KnownLogIn Nobody = new("", new byte[16], Rounds, new byte[32]);

    readonly SemaphoreSlim free = new(MostHashesAtOnce, MostHashesAtOnce);
    readonly Turns turns = new();

    /// <summary>By name: from where it was last let in with a typed password. Nobody who guesses there can hold it up.</summary>
    readonly ConcurrentDictionary<string, string> homes = new();

    sealed record KnownLogIn(string Player, byte[] Salt, int Rounds, byte[] Hash);

    /// <param name="name">Capitals count as small letters.</param>
    /// <param name="password">The player's, or a secret of the game.</param>
    /// <param name="from">Who tries, as far as the door knows: each has tries of their own, so nobody can lock others out.</param>
    /// <param name="makesAccount">The player wants a new one. Who has it already is let in: their game may not have heard the first answer.</param>
    /// <returns>The player's id.</returns>
    /// <exception cref="RefusedException"><see cref="Refusal.Banned"/>, <see cref="Refusal.TooOften"/>, or <see cref="Refusal.UnknownToken"/> for a wrong name or password.</exception>
    /// <exception cref="TimeoutException">Too many others log in at this moment. Trying again helps.</exception>
    public async Task<string> LogIn(string name, string password, string from, bool makesAccount = false)
    {
        Demand.That(IsName(name) && IsPassword(password), Refusal.UnknownToken);
        string logInName = name.ToLowerInvariant();
        string tries = $"{from} {logInName}";
        rates.Spend(tries, Deed.Password);

        KnownLogIn? known = Find(logInName);
        if (known is null && (makesAccount || IsSecret(password)))
        {
            if (limitsAccounts)
                rates.Spend(from, Deed.Registration);
            try
            {
                return await Register(name, password, from);
            }
            catch (RefusedException refusal) when (refusal.Reason == Refusal.NameTaken)
            {
                // Most likely by the same game, which has lost patience with its first try and come again.
                known = Find(logInName);
            }
        }

        // Names that don't exist take as long as others, or everybody could find out which do.
        KnownLogIn compared = known ?? Nobody;
        Demand.That(await IsRight(password, compared, homes.GetValueOrDefault(logInName) == from ? tries : from) && known is not null, Refusal.UnknownToken);
        rates.Forget(tries, Deed.Password);
        if (compared.Rounds > 1)
            homes[logInName] = from;
        Demand.That(!accounts.IsBanned(compared.Player), Refusal.Banned);
        return compared.Player;
    }

    /// <summary>Makes an account that is called like its log-in, or numbered when the game has made that up.</summary>
    /// <returns>The new player's id.</returns>
    public async Task<string> Register(string name, string password, string from = "")
    {
        Demand.That(IsName(name) && IsPassword(password), Refusal.Invalid);
        byte[] salt = secrets.NewSalt();
        int rounds = IsSecret(password) ? 1 : Rounds;
        byte[] hash;
        using (rounds == 1 ? null : await turns.Take(from, LongestWait))
            hash = await Hash(password, salt, rounds);
        return await store.Change(transaction =>
        {
            string logInName = name.ToLowerInvariant();
            Demand.That(!transaction.Data.Any("select 1 from log_ins where name = ?1", logInName), Refusal.NameTaken);
            string shownName = rounds == Rounds ? name : $"Player {transaction.Data.Number("select count(*) from log_ins") + 1}";
            string playerId = accounts.Create(transaction, shownName);
            transaction.Data.Run("insert into log_ins values (?1, ?2, ?3, ?4, ?5)", logInName, playerId, salt, rounds, hash);
            return playerId;
        });
    }

    /// <summary>
    /// Gives a log-in that a game has made up another secret, because the old one can't be read any more. Only for the game in whose process this
    /// runs: whoever has the store has the account anyway.
    /// </summary>
    /// <returns>False when there is no such log-in.</returns>
    public async Task<bool> Renew(string name, string secret)
    {
        Demand.That(IsSecret(secret), Refusal.Invalid);
        byte[] salt = secrets.NewSalt();
        byte[] hash = await Hash(secret, salt, rounds: 1);
        return await store.Change(transaction =>
            transaction.Data.Run("update log_ins set salt = ?2, hash = ?3 where name = ?1 and rounds = 1", name.ToLowerInvariant(), salt, hash) == 1);
    }

    public void Dispose() => free.Dispose();

    /// <summary>Lines are scrambled with it, which takes plain letters.</summary>
    static bool IsName(string name) =>
        name.Length is >= 2 and <= Players.MostLettersOfName && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_');

    static bool IsPassword(string password) => password.Length is > 0 and <= MostLettersOfPassword;

    /// <summary>Made like <see cref="Secrets.NewToken"/>, so that nobody guesses it.</summary>
    internal static bool IsSecret(string password) => password.Length == LettersOfToken && password.All(char.IsAsciiHexDigitLower);

    KnownLogIn? Find(string name) => store.Read(data => data.First(
        "select player, salt, rounds, hash from log_ins where name = ?1",
        row => new KnownLogIn(row.GetString(0), row.GetFieldValue<byte[]>(1), row.GetInt32(2), row.GetFieldValue<byte[]>(3)), name));

    /// <param name="group">Who waits for each other.</param>
    async Task<bool> IsRight(string password, KnownLogIn known, string group)
    {
        if (known.Rounds == 1)
            return await Compare();
        using (await turns.Take(group, LongestWait))
        {
            bool isRight = await Compare();
            if (!isRight)
                await Task.Delay(PauseAfterWrongOne);
            return isRight;
        }

        async Task<bool> Compare() => CryptographicOperations.FixedTimeEquals(await Hash(password, known.Salt, known.Rounds), known.Hash);
    }

    async Task<byte[]> Hash(string password, byte[] salt, int rounds)
    {
        if (rounds == 1)
            return Hash();
        if (!await free.WaitAsync(LongestWait))
            throw new TimeoutException("too many passwords are waiting to be checked");
        try
        {
            return await Task.Run(Hash);
        }
        finally
        {
            free.Release();
        }

        byte[] Hash() => Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA512, Nobody.Hash.Length);
    }
}
