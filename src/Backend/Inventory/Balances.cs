using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>Players' money, as whole hundredths. It never falls below 0: the store itself refuses that.</summary>
static class Balances
{
    const long MostHundredths = 100_000_000_000;

    public static IReadOnlyList<CurrencyType> Currencies { get; } = [CurrencyType.Coins, CurrencyType.Gold];

    /// <summary>Every currency once, also those of which the player has nothing.</summary>
    public static IReadOnlyDictionary<CurrencyType, long> Of(Database data, string playerId)
    {
        var balances = Currencies.ToDictionary(currency => currency, _ => 0L);
        foreach (var (currency, hundredths) in data.All("select currency, hundredths from balances where player = ?1",
            row => ((CurrencyType)row.GetInt32(0), row.GetInt64(1)), playerId))
        {
            balances[currency] = hundredths;
        }

        return balances;
    }

    /// <exception cref="RefusedException">The player has less.</exception>
    public static void Take(Transaction transaction, string playerId, CurrencyType currency, long hundredths)
    {
        int changed = transaction.Data.Run(
            "update balances set hundredths = hundredths - ?3 where player = ?1 and currency = ?2 and hundredths >= ?3", playerId, (int)currency, hundredths);
        Demand.That(changed == 1 || hundredths == 0, Refusal.NotEnoughFunds);
    }

    public static void Give(Transaction transaction, string playerId, CurrencyType currency, long hundredths) => transaction.Data.Run(
        "insert into balances values (?1, ?2, ?3) on conflict do update set hundredths = min(hundredths + excluded.hundredths, ?4)",
        playerId, (int)currency, hundredths, MostHundredths);

    /// <summary>A whole number of units, as prices are written.</summary>
    public static long FromWhole(long units) => checked(units * 100);
}
