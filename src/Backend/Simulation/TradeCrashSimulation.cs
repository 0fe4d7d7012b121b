/*
 * Runs eight simulated traders against a server process, kills it in the middle of their orders,
 * and checks the store it leaves, as many times as asked. Each round starts the server on the same
 * folder, so it must go on from what the last kill left behind. The totals are counted once, when
 * the traders have their first gold and things, and every later count must equal them. The traders
 * outlive the rounds, and so do their lists of what is gone.
 */
using System.Globalization;
using Quorvane.Vorn;

namespace Quorvane.Backend.Simulation;

/// <summary>
/// Kills a server again and again while players trade. Nobody does anything else there, so all gold and all things must still add up, whoever
/// has them.
/// </summary>
public static class TradeCrashSimulation
{
    const int Traders = 8;
    const int MostOrdersBetweenKills = 200;

    /// <param name="Gold">In hundredths: what players have, what they have set aside, and what sellers have paid as commission.</param>
    /// <param name="Things">In inventories and on sale.</param>
    sealed record Totals(long Gold, long Things);

    /// <inheritdoc cref="CrashSimulation.RunAsync"/>
    public static async Task<(int Confirmed, string? Problem)> RunAsync(string program, int kills, int seed)
    {
        string folder = Directory.CreateTempSubdirectory("crash").FullName;
        var random = new Random(seed);
        // Every trader's random numbers come from the one seed, so their draws repeat from run to
        // run, though the timing of answers and kills doesn't.
        SimulatedTrader[] traders = [.. Enumerable.Range(0, Traders).Select(i => new SimulatedTrader($"trader{i}", new Random(random.Next())))];
        Totals? before = null;
        try
        {
            for (int kill = 0; kill < kills; kill++)
            {
                using (ServerProcess server = await ServerProcess.StartAsync(program, folder))
                {
                    await Task.WhenAll(traders.Select(trader => trader.ConnectAsync(server.ServicesPort)));
                    // Only the first round hands out gold and things. That changes the totals, so
                    // they are counted after it and before anyone trades.
                    if (before is null)
                    {
                        await Task.WhenAll(traders.Select(trader => trader.BeginAsync()));
                        before = Read(folder, Count);
                    }

                    Task<string?>[] acting = [.. traders.Select(trader => trader.ActAsync())];
                    int enough = Confirmed() + random.Next(MostOrdersBetweenKills);
                    // Also ends when a trader has stopped, since the number might then never be
                    // reached. A draw of 0 kills at once.
                    while (Confirmed() < enough && !acting.Any(task => task.IsCompleted))
                        await Task.Delay(1);
                    server.Kill();
                    if ((await Task.WhenAll(acting)).FirstOrDefault(problem => problem is not null) is { } refused)
                        return (Confirmed(), refused);
                }

                if (Read(folder, data => FindProblem(data, before, traders)) is { } found)
                    return (Confirmed(), $"After {kill + 1} kills during trades: {found}");
            }

            return (Confirmed(), null);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        int Confirmed() => traders.Sum(trader => trader.Confirmed);
    }

    static T Read<T>(string folder, Func<Database, T> read)
    {
        using var data = new Database(Path.Combine(folder, "server", "services.db"));
        return read(data);
    }

    /// <summary>
    /// Gold set aside or paid as commission has left the balances, so it is added again: whoever
    /// has 1000 and asks for 3 things at 150 keeps 550, with 450 in purchases. A sum over no rows
    /// is null and would make the whole sum null, hence coalesce.
    /// </summary>
    static Totals Count(Database data) => new(
        data.Number(
            """
            select (select sum(hundredths) from balances where currency = ?1) + (select coalesce(sum(price * wanted), 0) from purchases)
                + (select coalesce(sum(commission), 0) from trades)
            """,
            (int)CurrencyType.Gold),
        data.Number("select (select coalesce(sum(quantity), 0) from items) + (select count(*) from sales)"));

    static string? FindProblem(Database data, Totals before, SimulatedTrader[] traders)
    {
        Totals now = Count(data);
        if (now != before)
            return $"There were {before}, and now there are {now}.";
        // An offer at 120 beside another player's request at 150 is a problem; one at 160 isn't,
        // nor are a player's own two.
        if (data.Any("select 1 from sales join purchases using (definition) where sales.price <= purchases.price and sales.player <> purchases.player"))
            return "An offer lies beside a request that it should have met.";
        // Ids begin at 1 and aren't given out twice, so 0 can only mean that nothing was found.
        if (traders.SelectMany(trader => trader.GoneItems).FirstOrDefault(item => data.Any("select 1 from items where id = ?1", item)) is > 0 and var item)
            return $"Item {item} was sold, and is back.";
        return traders.SelectMany(trader => trader.GoneSales).FirstOrDefault(sale => data.Any("select 1 from sales where id = ?1", long.Parse(sale, CultureInfo.InvariantCulture))) is { } sale
            ? $"Offer {sale} was closed, and is open again."
            : null;
    }
}
