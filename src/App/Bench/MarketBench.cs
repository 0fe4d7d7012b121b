/*
 * Runs the online services on a data folder of their own, connects clients over loopback, and
 * measures how many trades a second they manage and how soon watchers hear of a change. Trade runs
 * twice: the first round only warms up, the second runs alongside Probes, which offers and
 * withdraws one thing, and MeasureBare, which sends bytes over plain sockets for comparison.
 * Trades call the services directly, while the clients' connections only log in, subscribe and
 * listen. Probes notes the moment of its last change, and each watcher of that thing measures its
 * messages from there. A shared token ends both side tasks once the trades are done.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>Trade between players on the disk that their data lies on, while others watch.</summary>
static class MarketBench
{
    /// <summary>
    /// Even numbers watch the probe and odd ones another subject, so 100 of them measure delays.
    /// </summary>
    const int Watchers = 200;
    /// <summary>
    /// Each pair takes two traders, which makes 400 more connections.
    /// </summary>
    const int Pairs = 200;
    const double MostMilliseconds = 50;
    /// <summary>
    /// The limit is the larger of this many bare times and the fixed milliseconds: a bare 10 ms
    /// allows 50, a bare 40 ms allows 80.
    /// </summary>
    const double MostTimesBare = 2;
    /// <summary>
    /// Gives pauses of 1000 / 20 = 50 ms. Offering and withdrawing each count as one probe.
    /// </summary>
    const int ProbesASecond = 20;

    /// <summary>What is traded, and one more thing that only the watchers' prices are measured with.</summary>
    static readonly int[] things = [44003, 51001, 46001, 15002, 32001, 35002];
    /// <summary>
    /// Must stay out of the things above, or the pairs' trades would move the clock of the probes.
    /// </summary>
    const int Probe = 71001;

    static readonly TimeSpan TimeToTrade = TimeSpan.FromSeconds(3);

    public static async Task Measure(FigureReport report)
    {
        // The process number keeps benches that run at the same time out of each other's folder.
        string folder = Path.Combine(Device.UserFolder("Zandrove"), $"bench market {Environment.ProcessId}");
        SeedData seeds = SeedData.Load();
        var options = new OnlineServicesOptions
        {
            DataFolder = folder,
            HasNoLimitOfAccounts = true,
            Seeds = seeds with
            {
                Accounts = seeds.Accounts with { StartingBalance = new AmountsData { Gold = 1_000_000 }, StartingItems = [.. things, Probe] },
                Market = seeds.Market with { Offers = [] },
            },
        };
        try
        {
            using var services = new OnlineServices(options, NullLogger.Instance);
            // Port 0 lets the system choose a free one, which the clients read from the door.
            await using var door = new RpcDoor(new RpcDoorSettings { Port = 0 }, NullLogger.Instance);
            _ = new WebServices(services, new WebDoor(door, NullLogger.Instance));
            door.Start();

            // All who trade are there, too, and hear of their things and gold.
            var heard = new ConcurrentQueue<double>();
            // Declared after the services, so it is disposed of first and unsubscribes while they
            // still exist.
            using var probes = new Probes(services);
            Watcher[] watchers = await Task.WhenAll(Enumerable.Range(0, Watchers).Select(number => Watcher.Open(door.Port, $"watcher{number}", number % 2 == 0 ? Probe : 1)));
            Watcher[] traders = await Task.WhenAll(Enumerable.Range(0, 2 * Pairs).Select(number => Watcher.Open(door.Port, $"trader{number}", 0)));
            foreach (Watcher watcher in watchers.Where(static watcher => watcher.Subject == Probe))
                watcher.Heard = at => heard.Enqueue(Stopwatch.GetElapsedTime(probes.LastChange, at).TotalMilliseconds);

            string seller = await services.Accounts.Create("Probe");
            // Its result is dropped. Trade hands each thing back to where it began, so the second
            // round starts with the same sellers.
            await Trade(services, traders);
            // No probe had run until now, so these delays have no change to be measured from.
            heard.Clear();
            using var over = new CancellationTokenSource();
            // Neither this nor the bare measurement is awaited yet, since both have to run while
            // the pairs trade.
            Task probing = probes.Run(seller, over.Token);
            Task<double[]> bare = MeasureBare(over.Token);
            double trades = await Trade(services, traders);
            // Both loops look at the token only between rounds and their pauses don't take it, so
            // they finish a round and end without an exception. Awaiting the probes first lets the
            // last withdrawal complete before the delays are sorted.
            await over.CancelAsync();
            await probing;
            double[] changes = [.. heard.Order()], sends = await bare;
            // The list is sorted, so an index gives the percentile: of 200 values it is number
            // 198, counted from 0. The index stays below the length, but the list must not be
            // empty.
            double bareTime = sends[(int)(sends.Length * 0.99)];
            report.AtLeast($"durable trades while {Watchers} watch", trades, "a second", 2000);
            report.AtMost("a change reaches them, p99", changes[(int)(changes.Length * 0.99)], "ms", Math.Max(MostMilliseconds, bareTime * MostTimesBare));
            report.Note("a change reaches them, median", changes[changes.Length / 2], "ms");
            report.Note("the same bytes to as many bare sockets, p99", bareTime, "ms");
            foreach (Watcher client in (Watcher[])[.. watchers, .. traders])
                client.Dispose();
        }
        finally
        {
            // The using declarations inside the try block have ended by now, so the services are
            // disposed of before their folder goes.
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Each pair sells the same thing to and fro, as fast as the answers come.</summary>
    /// <returns>Trades a second.</returns>
    static async Task<double> Trade(OnlineServices services, Watcher[] traders)
    {
        // As games do, they learn from what they are told which things and offers there are.
        var owned = new ConcurrentDictionary<(string Player, int Thing), int>();
        // One number per seller is enough, because a trader offers a single thing and waits for
        // its sale before the next.
        var offered = new ConcurrentDictionary<string, long>();
        services.Announced += Note;
        long start = Stopwatch.GetTimestamp();
        int[] traded = await Task.WhenAll(Enumerable.Range(0, Pairs).Select(async pair =>
        {
            // 200 pairs share six things, so 33 or 34 pairs trade in the same one. The price, from
            // 1000 to 1199, differs from pair to pair.
            int thing = things[pair % things.Length], count = 0;
            string seller = traders[2 * pair].PlayerId, buyer = traders[(2 * pair) + 1].PlayerId;
            // Only the starting stock is read here; later numbers come from Note. If a player
            // holds two of a kind, the one noted last stays.
            foreach (Item item in services.Inventory.Of(seller).Items)
                owned[(seller, item.Definition)] = item.Id;
            for (; Stopwatch.GetElapsedTime(start) < TimeToTrade; count++)
            {
                // The loop needs the notices to be handled by the time the calls complete: Buy
                // looks up the offer that Sell announced, and the next Sell looks up the item that
                // Buy handed over.
                await services.Market.Sell(seller, owned[(seller, thing)], 1000 + pair);
                await services.Market.Buy(buyer, offered[seller]);
                (seller, buyer) = (buyer, seller);
            }

            // Where it began, for the next time.
            if (count % 2 == 1)
            {
                // After an odd count the thing lies with the first buyer, whom the last swap made
                // the seller, so one more trade returns it. This one isn't counted.
                await services.Market.Sell(seller, owned[(seller, thing)], 1000 + pair);
                await services.Market.Buy(buyer, offered[seller]);
            }

            return count;
        }));
        services.Announced -= Note;
        // The time is taken after all pairs have ended, so it includes trades that ran past the
        // three seconds.
        return traded.Sum() / Stopwatch.GetElapsedTime(start).TotalSeconds;

        void Note(Notice notice)
        {
            if (notice is SaleOpened { Sale: var sale })
                offered[sale.SellerId] = sale.Id;
            // Other notices give an empty list here, so the cast in the body only meets an
            // InventoryChanged.
            foreach (Item item in (notice as InventoryChanged)?.Items ?? [])
                owned[(((InventoryChanged)notice).PlayerId, item.Definition)] = item.Id;
        }
    }

    /// <returns>How long as many bytes take to reach as many sockets, in milliseconds, sorted.</returns>
    static async Task<double[]> MeasureBare(CancellationToken over)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var times = new ConcurrentBag<double>();
        // Half the watchers, as many as listen for the probe.
        var pairs = new (Socket Near, Socket Far)[Watchers / 2];
        long sent = 0;
        for (int i = 0; i < pairs.Length; i++)
        {
            // Without NoDelay the system might hold small packets back, and the comparison would
            // include that wait.
            var near = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await near.ConnectAsync(listener.LocalEndpoint, CancellationToken.None);
            // Connecting and accepting one at a time keeps the two ends of a pair together.
            pairs[i] = (near, await listener.AcceptSocketAsync(CancellationToken.None));
            _ = Read(pairs[i].Far);
        }

        while (!over.IsCancellationRequested)
        {
            // One stamp serves the whole round and is written before the first byte leaves. The
            // pause that follows gives the bytes time to arrive before the next stamp.
            Volatile.Write(ref sent, Stopwatch.GetTimestamp());
            await Task.WhenAll(pairs.Select(static pair => pair.Near.SendAsync(new byte[900])));
            await Task.Delay(1000 / ProbesASecond, CancellationToken.None);
        }

        foreach (var (near, far) in pairs)
        {
            near.Dispose();
            far.Dispose();
        }

        return [.. times.Order()];

        async Task Read(Socket far)
        {
            byte[] buffer = new byte[4096];
            try
            {
                // Zero bytes mean that the other end has closed. The 900 bytes of a round fit into
                // the buffer.
                while (await far.ReceiveAsync(buffer) > 0)
                    times.Add(Stopwatch.GetElapsedTime(Volatile.Read(ref sent)).TotalMilliseconds);
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            {
                // The measurement is over.
            }
        }
    }

    /// <summary>Changes the market of one thing now and then, and knows when.</summary>
    sealed class Probes : IDisposable
    {
        readonly OnlineServices services;
        /// <summary>
        /// Written by whichever thread announces and read by the watchers' loops, hence the
        /// volatile access.
        /// </summary>
        long lastChange;

        public Probes(OnlineServices services)
        {
            this.services = services;
            services.Announced += Note;
        }

        public long LastChange => Volatile.Read(ref lastChange);

        public async Task Run(string seller, CancellationToken over)
        {
            while (!over.IsCancellationRequested)
            {
                // Needs the seller to own the thing again, so each round has to withdraw its sale.
                // With no other sales open, the first in the list is the one just made.
                await services.Market.Sell(seller, services.Inventory.Of(seller).Items.First(static item => item.Definition == Probe).Id, 500);
                await Task.Delay(1000 / ProbesASecond, CancellationToken.None);
                await services.Market.WithdrawSale(seller, services.Market.SalesOf(seller)[0].Id);
                await Task.Delay(1000 / ProbesASecond, CancellationToken.None);
            }
        }

        public void Dispose() => services.Announced -= Note;

        void Note(Notice notice)
        {
            if (notice is MarketNotice { Definition: Probe })
                Volatile.Write(ref lastChange, Stopwatch.GetTimestamp());
        }
    }

    /// <summary>A game that reads whatever comes.</summary>
    sealed class Watcher(ServicesSocket line, string playerId, int subject) : IDisposable
    {
        public string PlayerId => playerId;

        public int Subject => subject;

        /// <summary>Called with the moment of each message.</summary>
        public Action<long>? Heard { get; set; }

        /// <summary>
        /// The order matters: the login goes out as plain JSON, the first answer carries the
        /// profile, and only the request after it is scrambled. The key is made from the same name
        /// that the login sends as its token.
        /// </summary>
        public static async Task<Watcher> Open(int port, string name, int subject)
        {
            var key = new ScramblingKey(name, TimeProvider.System);
            var line = new ServicesSocket("127.0.0.1", port, static (_, _, _, _) => false);
            await line.Connect(default);
            var logIn = new FoxieMessage(FoxieTypes.LogIn) { ["token"] = name, ["password"] = new string('a', 64), ["version"] = Device.GameVersion };
            await line.Send(Encoding.ASCII.GetString(logIn.ToJson()), default);
            string welcome = (await line.Receive(default))!;
            var profile = (FoxieMessage)Fudge.Get(Encoding.ASCII.GetBytes(welcome[Fudge.FrameStart.Length..^Fudge.FrameEnd.Length]), key)!["1"]!;
            await line.Send(Fudge.Scramble(new FoxieMessage(FoxieTypes.WatchMarket) { ["id"] = subject.ToString(CultureInfo.InvariantCulture) }, key), default);
            var watcher = new Watcher(line, profile.FindText(ProfileKeys.Id)!, subject);
            // Started only after the welcome has been received, which this loop would otherwise
            // take. Nobody awaits it; it ends when the line closes.
            _ = watcher.Read();
            return watcher;
        }

        public void Dispose() => line.Dispose();

        async Task Read()
        {
            try
            {
                // Reads on even while nobody has set Heard; such messages are dropped.
                while (await line.Receive(default) is not null)
                    Heard?.Invoke(Stopwatch.GetTimestamp());
            }
            catch (Exception error) when (error is System.Net.WebSockets.WebSocketException or ObjectDisposedException or OperationCanceledException)
            {
                // The measurement is over.
            }
        }
    }
}
