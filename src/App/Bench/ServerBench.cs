/*
 * Measures the online services with 200 players whose data lies in a folder made for this run and
 * deleted at its end. The players are created directly in the services, then signed in over
 * connections to an RpcDoor, which first carry mixed reads, timed by ServicesBench, and then
 * purchases. The order matters: what Buy puts into the inventories is what OpenAll opens. That
 * last step calls the services directly, without sockets.
 */
using System.Diagnostics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Engine;
using Quorvane.RpcSupport;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>The online services with their rules and their store on the disk that players' data lies on.</summary>
static class ServerBench
{
    const int Clients = 200;
    const int Box = 401;
    /// <summary>
    /// Limits each run of Buy, and OpenAll too.
    /// </summary>
    static readonly TimeSpan TimeToBuy = TimeSpan.FromSeconds(3);

    public static async Task Measure(FigureReport report)
    {
        // The process id keeps benches that run at the same time out of each other's data.
        string folder = Path.Combine(Device.UserFolder("Zandrove"), $"bench {Environment.ProcessId}");
        SeedData seeds = SeedData.Load();
        var options = new OnlineServicesOptions
        {
            DataFolder = folder,
            Seeds = seeds with { Accounts = seeds.Accounts with { StartingBalance = new AmountsData { Coins = 1_000_000 } } },
        };
        try
        {
            // Services and door are disposed when the try block ends, the door first, and so
            // before the finally block deletes the folder under them.
            using var services = new OnlineServices(options, NullLogger.Instance);
            await using var door = new RpcDoor(new RpcDoorSettings { Port = 0 }, NullLogger.Instance);
            _ = new RpcServices(services, door);
            door.Start();
            string[] players = await Task.WhenAll(Enumerable.Range(0, Clients).Select(number => services.Accounts.Create($"Player {number}")));
            RpcConnection[] connections = await Task.WhenAll(players.Select(player => SignIn(services, door.Port, player)));

            Func<Task>[] reads = [.. connections.Select((connection, number) => Reads(connection, number))];
            await ServicesBench.MeasureLatency(report, "call to the whole server", reads);

            // This first run isn't reported and warms up the path. Its boxes stay in the
            // inventories and add to what OpenAll finds.
            await Buy(connections);
            report.AtLeast("durable purchases", await Buy(connections), "a second", 2000);
            report.AtLeast("cases opened durably", await OpenAll(services, players), "a second", 2000);
            foreach (RpcConnection connection in connections)
                await connection.Disconnect();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// The steps build on each other: the token comes straight from the services, Auth trades it
    /// for a ticket over the connection, and the handshake presents that ticket. The caller has to
    /// disconnect.
    /// </summary>
    static async Task<RpcConnection> SignIn(OnlineServices services, int port, string player)
    {
        string token = await services.Accounts.CreateSignInToken(player, TimeSpan.FromHours(1));
        var connection = new RpcConnection(NullLogger.Instance);
        await connection.Connect("127.0.0.1", port);
        string? ticket = await new TestAuthRemoteService(connection).Auth("bench", "1", default, token);
        await new HandshakeRemoteService(connection).Handshake(ticket!);
        return connection;
    }

    /// <summary>What menus ask for: the player, their items, friends, conversations.</summary>
    static Func<Task> Reads(RpcConnection connection, int number)
    {
        var player = new PlayerRemoteService(connection);
        var inventory = new InventoryRemoteService(connection);
        var friends = new FriendsRemoteService(connection);
        var chat = new ChatRemoteService(connection);
        // The counter belongs to this client and goes on from its number, so clients ask for
        // different things at the same time. Client 5 starts with the inventory, then friends,
        // conversations, player. The 40 calls of a round are ten of each kind.
        return () => (number++ % 4) switch
        {
            0 => player.GetPlayer(),
            1 => inventory.GetPlayerInventory(),
            2 => friends.GetPlayerFriends([Vorn.Protobuf.RelationshipStatus.Friend], 0, int.MaxValue),
            _ => chat.GetChatUsers(),
        };
    }

    /// <summary>Everybody buys as fast as the answers come.</summary>
    /// <returns>Purchases a second.</returns>
    static async Task<double> Buy(RpcConnection[] connections)
    {
        long start = Stopwatch.GetTimestamp();
        int[] bought = await Task.WhenAll(connections.Select(async connection =>
        {
            var inventory = new InventoryRemoteService(connection);
            int count = 0;
            // Each player has one purchase under way at a time, and it counts once answered. The
            // time is checked only before a purchase, so the last ones end after the three
            // seconds.
            for (; Stopwatch.GetElapsedTime(start) < TimeToBuy; count++)
                await inventory.BuyInventoryItem(Box, 1, (int)CurrencyType.Coins, false);
            return count;
        }));
        // Divides by the time really taken, not by TimeToBuy: 9300 purchases in 3.1 s are 3000 a
        // second.
        return bought.Sum() / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>Everybody opens what they have bought, one thing after the other.</summary>
    /// <returns>Openings a second.</returns>
    static async Task<double> OpenAll(OnlineServices services, string[] players)
    {
        // Collected before the clock starts, as arrays of ids, so that the search isn't timed and
        // opening can't disturb it.
        int[][] boxes = [.. players.Select(player => services.Inventory.Of(player).Items.Where(static item => item.Definition == Box).Select(static item => item.Id).ToArray())];
        long start = Stopwatch.GetTimestamp();
        int[] opened = await Task.WhenAll(players.Select(async (player, number) =>
        {
            int count = 0;
            // Ends with the player's last box or when the time is up, whichever comes first; a
            // player without boxes adds 0.
            for (; count < boxes[number].Length && Stopwatch.GetElapsedTime(start) < TimeToBuy; count++)
                await services.Rewards.Open(player, boxes[number][count]);
            return count;
        }));
        return opened.Sum() / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
