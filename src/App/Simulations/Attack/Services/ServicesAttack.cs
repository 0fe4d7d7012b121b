using System.Globalization;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Backend.Simulation;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.App.Simulations.Attack.Services;

/// <summary>Ten players who buy, open and sell, first alone, then beside others who have tickets, too, and mean it badly.</summary>
static class ServicesAttack
{
    const int Buyers = 10;
    const int MemorySamples = 20;

    /// <summary>How much longer the slowest answer may take.</summary>
    static readonly TimeSpan Longer = TimeSpan.FromSeconds(0.3);

    /// <summary>From the first quarter of the attack to its end.</summary>
    const long GrowthBytes = 64 << 20;

    /// <summary>Files and pictures that each hostile player may keep, and changes that are still to be worked into the store.</summary>
    const double StoreBytesAtOnce = 64 << 20;
    const double StoreBytesOfSecond = 200_000;
    const double LogCharactersOfSecond = 1000;

    static readonly TimeSpan WarmUp = TimeSpan.FromSeconds(3);
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(100);

    /// <param name="program">The <c>Zandrove.dll</c> whose services are attacked.</param>
    /// <returns>What the buyers noticed, or none.</returns>
    public static async Task<string?> RunAsync(string program, int seed, TimeSpan length)
    {
        string folder = Directory.CreateTempSubdirectory("attack").FullName;
        try
        {
            using (ServerProcess first = await ServerProcess.StartAsync(program, folder))
                await first.EndAsync();
            string[] ids = AddPlayers(Path.Combine(folder, "server", "services.db"));
            using ServerProcess server = await ServerProcess.StartAsync(program, folder);
            return await RunAsync(server, ids, folder, seed, length);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static async Task<string?> RunAsync(ServerProcess server, string[] ids, string folder, int seed, TimeSpan length)
    {
        SimulatedBuyer[] buyers =
            [.. Enumerable.Range(0, Buyers).Select(number => new SimulatedBuyer(TokenOf(number), new Random(seed * Buyers + number), NullLogger.Instance) { Pause = Pause })];
        await BuyAsync(buyers, server, WarmUp);
        var heartbeat = new Heartbeat();
        var (alone, problem) = await BuyAsync(buyers, server, length);
        if (heartbeat.TakeLongest() > Longer.TotalMilliseconds)
            return "Services: even without an attack, this machine is too busy for a measure.";
        if (problem != null)
            return $"Services: before the attack, {problem}";

        string port = server.ServicesPort.ToString(CultureInfo.InvariantCulture);
        using var attackers = new PartProcess(typeof(ServicesAttack).Assembly.Location, ServicesAttackers.Command.Name, port, seed.ToString(CultureInfo.InvariantCulture));
        await attackers.AskAsync(string.Join(' ', ids[..Buyers]));
        long storeBefore = SizeOf(folder), logBefore = server.LoggedCharacters;
        var buying = BuyAsync(buyers, server, length);
        var memory = new List<long>();
        while (await Task.WhenAny(buying, Task.Delay(length / MemorySamples)) != buying)
            memory.Add(server.MemoryBytes);
        (TimeSpan attacked, problem) = await buying;
        long heldUp = heartbeat.TakeLongest();
        long[] sent = await attackers.AskAsync("use");
        long growth = server.MemoryBytes - memory.Take(Math.Max(1, memory.Count / 4)).Append(0).Max();
        double store = SizeOf(folder) - storeBefore, logged = (server.LoggedCharacters - logBefore) / length.TotalSeconds;

        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"Services: slowest answer {alone.TotalMilliseconds:F0} ms alone, {attacked.TotalMilliseconds:F0} ms beside {sent[0]:N0} hostile requests and {sent[1]:N0} connections; "
            + $"memory {server.MemoryBytes >> 20} MB, {growth / 1048576:+0;-0;0} MB since the first quarter; the store grew by {store / 1_000_000:F0} MB, the log each second by {logged:F0} characters. "
            + $"The machine held up the buyers for up to {heldUp} ms."));
        if ((problem != null || attacked > alone + Longer) && heldUp > Heartbeat.HarmfulMilliseconds)
            return "Services: this machine is too busy to tell who was slow.";
        if (problem != null)
            return $"Services: during the attack, {problem}";
        if (attacked > alone + Longer)
            return "Services: the attack held up the buyers.";
        if (growth > GrowthBytes)
            return "Services: the memory grows.";
        bool fills = store > StoreBytesAtOnce + (StoreBytesOfSecond * length.TotalSeconds) || logged > LogCharactersOfSecond;
        return fills ? "Services: store or log fill the disk." : null;
    }

    /// <returns>The slowest answer, and what went wrong.</returns>
    static async Task<(TimeSpan Slowest, string? Problem)> BuyAsync(SimulatedBuyer[] buyers, ServerProcess server, TimeSpan length)
    {
        string?[] problems = await Task.WhenAll(buyers.Select(buyer => buyer.ConnectAsync(server.ServicesPort)));
        foreach (SimulatedBuyer buyer in buyers)
            buyer.SlowestAnswer = TimeSpan.Zero;
        using var over = new CancellationTokenSource(length);
        string?[] later = await Task.WhenAll(buyers.Select(async buyer =>
            await buyer.ActAsync(over.Token) ?? (over.IsCancellationRequested ? null : "a buyer lost the line.")));
        return (buyers.Max(buyer => buyer.SlowestAnswer), problems.Concat(later).FirstOrDefault(problem => problem != null));
    }

    /// <summary>Straight into the store, since an older server must find them too.</summary>
    /// <returns>Their ids, those of the buyers first.</returns>
    static string[] AddPlayers(string store)
    {
        using var data = new Database(store);
        string[] tokens = [.. Enumerable.Range(0, Buyers).Select(TokenOf), .. Enumerable.Range(0, ServicesAttackers.Players).Select(ServicesAttackers.TokenOf)];
        return Array.ConvertAll(tokens, token =>
        {
            string id = (20_000_000 + Array.IndexOf(tokens, token)).ToString(CultureInfo.InvariantCulture);
            data.Run("insert into accounts (id, name, search_name, created) values (?1, ?2, upper(?2), 0)", id, token);
            data.Run("insert into sign_in_tokens (hash, player, expires) values (?1, ?2, ?3)", Secrets.HashOf(token), id, long.MaxValue);
            data.Run("insert into balances (player, currency, hundredths) values (?1, ?2, ?3)", id, (int)CurrencyType.Coins, 10_000_000_000);
            return id;
        });
    }

    static string TokenOf(int buyer) => $"buyer {buyer}";

    static long SizeOf(string folder) => new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Sum(file => file.Length);
}
