/*
 * Drives a VornClient through sign-in, reconnect, logout and host fallback against an RpcDoor on a
 * local port. Open registers the door's handlers: "auth" trades a token for a ticket, "handshake"
 * turns the ticket into a signed-in player, and the others answer with nearly empty data by way of
 * Loaded. The handlers share the fields of the test: tickets knows who owns a ticket, asked
 * records the calls, and duringLoad lets a test delay a call, fail it or push something in the
 * middle of it. Create reads the port of the current door, so a door must be open before it is
 * called.
 */
using System.Collections.Concurrent;
using Quorvane.Backend.Rpc;
using Quorvane.RpcSupport;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Xunit;
using Protobuf = Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Tests.Rpc;

/// <summary>The client's sign-in against the real door, with just enough behind it for the services to load.</summary>
public sealed class VornClientTests : IAsyncLifetime
{
    readonly RecordingLog log = new();
    readonly string cache = Directory.CreateTempSubdirectory("vorn").FullName;
    /// <summary>
    /// Maps a ticket to the token it was issued for. It belongs to the test and not to a door, so a
    /// ticket from a closed door still works at the next one.
    /// </summary>
    readonly ConcurrentDictionary<string, string> tickets = new();
    readonly ConcurrentQueue<string> asked = new();
    readonly List<VornClient> clients = [];
    /// <summary>
    /// Runs inside the handlers that go through Loaded, before their answer is returned. "auth"
    /// does not go through it.
    /// </summary>
    Func<string, Task> duringLoad = _ => Task.CompletedTask;
    RpcDoor door = null!;

    public ValueTask InitializeAsync()
    {
        // Port 0 leaves the choice to the system; door.Port then tells which one it was.
        door = Open(0);
        return ValueTask.CompletedTask;
    }

    public async ValueTask DisposeAsync()
    {
        foreach (VornClient client in clients)
            await client.DisposeAsync();
        await door.DisposeAsync();
        // The directory goes last because the clients were given it as their cache.
        Directory.Delete(cache, recursive: true);
    }

    [Fact]
    public async Task A_lost_player_comes_back_with_the_same_ticket()
    {
        (VornClient client, Func<int> losses) = Create();
        await client.SignIn(new TokenCredentials("anna"));
        Assert.True(client.IsOnline);
        Assert.Equal("anna", client.PlayerService.Player!.Id);

        // The client keeps the port it was created with, so the new door has to open on this one.
        int port = door.Port;
        await door.DisposeAsync();
        await Until.True(() => losses() == 1, "the loss is reported");
        Assert.False(client.IsOnline);
        await Assert.ThrowsAsync<RpcConnectionException>(client.Reconnect);

        door = Open(port);
        await client.Reconnect();
        Assert.True(client.IsOnline);
        // The failed attempt to reconnect does not count as a second loss.
        Assert.Equal(1, losses());
        // One "auth" for both connections shows that the return used the ticket from the first
        // sign-in.
        Assert.Single(asked, "auth");
    }

    [Fact]
    public async Task What_the_server_says_before_the_services_have_loaded_is_not_lost()
    {
        (VornClient client, _) = Create();
        bool fails = true;
        // While a call waits for its answer, a friend whose id is the name of that call is pushed
        // to Anna. The news thus leaves the server before the answer does, and a lost push can
        // later be traced to its call.
        duringLoad = method =>
        {
            AddFriend(method);
            return fails && method == "getStats" ? throw new RpcError500() : Task.CompletedTask;
        };

        // The second try goes over the connection that the first one left open.
        await Assert.ThrowsAsync<RpcError500>(() => client.SignIn(new TokenCredentials("anna")));
        fails = false;
        await client.SignIn(new TokenCredentials("anna"));

        // "auth" pushes no friend, so it is left out. The two tries ask for some methods twice,
        // hence Distinct.
        string[] methods = [.. asked.Where(method => method != "auth").Distinct()];
        Assert.Contains("handshake", methods);
        await Until.True(() => methods.All(method => client.FriendsService.GetFriend(method) is not null), "all friends are there");
    }

    [Fact]
    public async Task An_expired_ticket_is_replaced_and_another_player_gets_his_own()
    {
        (VornClient client, Func<int> losses) = Create();
        await client.SignIn(new TokenCredentials("anna"));
        await client.SignIn(new TokenCredentials("anna"));
        // The second sign-in with the same credentials used the ticket at hand instead of asking
        // for another.
        Assert.Single(asked, "auth");

        await client.SignIn(new TokenCredentials("boris"));
        Assert.Equal("boris", client.PlayerService.Player!.Id);
        await Until.True(() => !door.IsOnline("anna"), "anna is offline");

        // Without its entry the ticket is unknown to the handshake, which then answers with
        // RpcError401.
        tickets.Clear();
        await client.Connection.Disconnect();
        await Assert.ThrowsAsync<RpcError401>(client.Reconnect);
        await client.SignIn(new TokenCredentials("boris"));
        Assert.True(client.IsOnline);
        // One for Anna, one for Boris, and one more for Boris after his ticket was refused.
        Assert.Equal(3, asked.Count(method => method == "auth"));
        // Neither the change of player nor a disconnect that was asked for is reported as a loss.
        Assert.Equal(0, losses());
    }

    [Fact]
    public async Task After_a_logout_there_is_no_way_back_without_signing_in()
    {
        (VornClient client, Func<int> losses) = Create();
        await client.SignIn(new TokenCredentials("anna"));
        await client.Logout();

        Assert.False(client.HasTicket);
        Assert.False(client.IsOnline);
        await Assert.ThrowsAsync<VornException>(client.Reconnect);
        // The auth handler refuses an empty token with RpcError2201, so no ticket is issued and
        // HasTicket stays false.
        await Assert.ThrowsAsync<RpcError2201>(() => client.SignIn(new TokenCredentials("")));
        Assert.False(client.HasTicket);
        Assert.Equal(0, losses());
    }

    [Fact]
    public async Task A_logout_ends_a_sign_in_that_hangs()
    {
        (VornClient client, _) = Create();
        var stuck = new TaskCompletionSource();
        // The handshake gets through and the calls after it hang, which holds the sign-in at the
        // point where the services load.
        duringLoad = method => method == "handshake" ? Task.CompletedTask : stuck.Task;

        Task signIn = client.SignIn(new TokenCredentials("anna"));
        await Until.True(() => asked.Any(method => method is not "auth" and not "handshake"), "the services load");
        await Until.Done(client.Logout());

        // The handlers still hang here, so it is the logout that ends the sign-in.
        await Assert.ThrowsAsync<RpcConnectionException>(() => Until.Done(signIn));
        Assert.False(client.IsOnline);
        stuck.SetResult();
    }

    [Fact]
    public async Task A_line_that_breaks_during_the_sign_in_is_never_overlooked()
    {
        (VornClient client, Func<int> losses) = Create();
        // The fixed seed gives the same break points in every run.
        var random = new Random(17);
        for (int round = 0; round < 40; round++)
        {
            int before = losses();
            // Gives 0 to 7, while loads counts from 1. With 3, the third call to arrive closes the
            // connection before it is answered; with 0 no call matches, and the line breaks only
            // at the Kick after the sign-in.
            int breakAt = random.Next(8);
            int loads = 0;
            duringLoad = async _ =>
            {
                if (Interlocked.Increment(ref loads) == breakAt)
                    await Task.Run(() => Kick("anna"));
            };

            Task signIn = client.SignIn(new TokenCredentials("anna"));
            // The continuation waits for the end of the sign-in without throwing its error;
            // signIn.IsFaulted is looked at below.
            await Until.Done(signIn.ContinueWith(_ => { }, TaskScheduler.Default));
            // Breaks the line in the rounds where it still holds. If Anna is already gone, this
            // does nothing.
            Kick("anna");

            // Either the sign-in failed, or the loss after it was reported: never a player who believes to be online.
            await Until.True(() => signIn.IsFaulted || losses() > before, $"round {round} reports the broken line");
            await Until.True(() => !client.IsOnline, "the client knows that it is offline");
            Assert.InRange(losses() - before, 0, 1);
        }
    }

    [Fact]
    public async Task The_fallback_host_is_tried_when_the_first_cannot_be_reached()
    {
        (VornClient client, _) = Create();
        // The top-level domain "invalid" is reserved and has no hosts, so the name can't be
        // resolved.
        client.PrimaryHost = "no-such-host.invalid";
        client.FallbackHost = "127.0.0.1";

        await client.SignIn(new TokenCredentials("anna"));

        Assert.True(client.IsOnline);
    }

    (VornClient Client, Func<int> Losses) Create()
    {
        var client = new VornClient(new VornClientSettings { GameId = "game", CacheDirectory = cache }, log) { ServicePort = door.Port };
        clients.Add(client);
        int losses = 0;
        // The loss may be reported on another thread than the test's, hence the interlocked count
        // and the volatile read of the same captured variable.
        client.ConnectionLost.Add(() => Interlocked.Increment(ref losses));
        return (client, () => Volatile.Read(ref losses));
    }

    void AddFriend(string id) => door.Push(["anna"], "FriendsRemoteEventListener", "onFriendAdded",
        [new Protobuf.PlayerFriend { Player = new Protobuf.Player { Id = id }, RelationshipStatus = Protobuf.RelationshipStatus.Friend }]);

    void Kick(string playerId) => door.Find(playerId)?.Close();

    RpcDoor Open(int port)
    {
        var opened = new RpcDoor(new RpcDoorSettings { Port = port }, log);
        opened.HandleBeforeSignIn("TestAuthRemoteService", "auth", (string gameId, string version, Protobuf.Platform platform, string token) =>
        {
            asked.Enqueue("auth");
            if (token.Length == 0)
                throw new RpcError2201();
            string ticket = Guid.NewGuid().ToString();
            // The token itself becomes the player's id at the handshake, so signing in with "anna"
            // gives the player "anna".
            tickets[ticket] = token;
            return ticket;
        });
        opened.HandleBeforeSignIn("HandshakeRemoteService", "handshake",
            (RpcClient client, string ticket) =>
            {
                // The player is signed in before Loaded runs, so a Push or Kick from duringLoad
                // finds him as early as the handshake.
                client.SignIn(tickets.GetValueOrDefault(ticket) ?? throw new RpcError401());
                return Loaded("handshake", 0);
            });

        opened.Handle("PlayerRemoteService", "getPlayer", (RpcClient client) => Loaded("getPlayer", new Protobuf.Player { Id = client.PlayerId }));
        opened.Handle("PlayerStatsRemoteService", "getStats", () => Loaded("getStats", new Protobuf.StatsSnapshot()));
        opened.Handle("FriendsRemoteService", "getPlayerFriendsIds", (Protobuf.RelationshipStatus[] _) => Loaded("getPlayerFriendsIds", Array.Empty<string>()));
        opened.Handle("FriendsRemoteService", "getPlayerFriends", (Protobuf.RelationshipStatus[] _, int _, int _) => Loaded("getPlayerFriends", Array.Empty<Protobuf.PlayerFriend>()));
        opened.Handle("MatchmakingRemoteService", "getInvitesToLobby", () => Loaded("getInvitesToLobby", Array.Empty<Protobuf.LobbyInvite>()));
        opened.Handle("ChatRemoteService", "getUnreadChatUsersCount", () => Loaded("getUnreadChatUsersCount", 0));
        opened.Handle("ChatRemoteService", "getChatUsers", () => Loaded("getChatUsers", Array.Empty<Protobuf.ChatUser>()));
        opened.Handle("InventoryRemoteService", "getInventoryItemDefinitions", () => Loaded("getInventoryItemDefinitions", Array.Empty<Protobuf.InventoryItemDefinition>()));
        opened.Handle("InventoryRemoteService", "getPlayerInventory", () => Loaded("getPlayerInventory", new Protobuf.PlayerInventory()));
        opened.Handle("StorageRemoteService", "readAllFiles", () => Loaded("readAllFiles", Array.Empty<Protobuf.StorageFile>()));
        opened.Handle("GameSettingsRemoteService", "getGameSettings", () => Loaded("getGameSettings", Array.Empty<Protobuf.GameSetting>()));
        opened.Start();
        return opened;
    }

    async Task<T> Loaded<T>(string method, T result)
    {
        // Recorded before duringLoad runs, so that a call that hangs or fails shows up in asked
        // too.
        asked.Enqueue(method);
        await duringLoad(method);
        return result;
    }
}
