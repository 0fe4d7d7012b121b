/*
 * Runs the server as a process and checks two ways for it to go. In one it hangs and is killed,
 * and the clients reconnect to a new process on the same folder and port, where everything must be
 * found again. In the other it is told to end, and must announce that to a connected player and
 * finish with 0. InitializeAsync starts the server before Create reads its port. Changes reach the
 * other players with a delay, so the tests wait with Until for what they should see.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Backend.Tests.Simulation;

/// <summary>Three players on a server that is a process of its own.</summary>
public sealed class ServerProcessTests : IAsyncLifetime
{
    /// <summary>
    /// Holds the server's data and a cache folder for each client. The second server gets the same
    /// folder, which is how it can know what the first one stored.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("players").FullName;
    readonly RecordingLog log = new();
    readonly List<VornClient> clients = [];

    /// <summary>The clients' clock. It moves only while the server hangs, so that nobody loses a server that is merely slow.</summary>
    readonly ManualClock clock = new();

    /// <summary>
    /// Replaced in the middle of a test; DisposeAsync disposes the one that is current then.
    /// </summary>
    ServerProcess server = null!;

    public async ValueTask InitializeAsync() => server = await ServerProcess.StartAsync(ServerProgram.File, folder);

    public async ValueTask DisposeAsync()
    {
        // Clients and server end before the folder is deleted, since both were given places in it.
        foreach (VornClient client in clients)
            await client.DisposeAsync();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Players_meet_and_find_everything_again_after_the_server_was_gone()
    {
        VornClient anna = Create("anna"), boris = Create("boris"), clara = Create("clara");
        await Task.WhenAll(anna.SignIn(new TokenCredentials("anna")), boris.SignIn(new TokenCredentials("boris")), clara.SignIn(new TokenCredentials("clara")));
        string annaId = anna.PlayerService.Player!.Id, borisId = boris.PlayerService.Player!.Id, claraId = clara.PlayerService.Player!.Id;

        await anna.FriendsService.SendFriendRequest(borisId);
        await Until.True(() => boris.FriendsService.IncomingRequestCount == 1, "Boris sees the request");
        await boris.FriendsService.AcceptFriendRequest(await boris.FriendsService.GetPlayerFriendById(annaId));
        await Until.True(() => anna.FriendsService.GetFriend(borisId) is not null, "Anna has a friend");

        // Needs Anna and Boris to be friends already, because it checks that relationship in the
        // lobby. Clara is nobody's friend and is invited all the same.
        await PlayInLobby(anna, boris, clara);

        // The punctuation and a character of two UTF-16 units must survive the way to Anna and the
        // restart.
        await boris.PlayerService.SetPlayerName("Boris;%#|🎯");
        await boris.PlayerService.SetPlayerAvatar([0xFF, 0xD8, 0xFF, 1, 2, 3]);
        await boris.StorageService.WriteFile("settings", [1, 2, 3]);
        boris.StatsService.SetInt("level", 7);
        await boris.StatsService.StoreStatsAsync();
        await boris.ChatService.SendFriendMsg(annaId, "see you");
        await Until.True(() => anna.ChatService.GetChatUser(borisId)?.UnreadCount == 1, "Anna sees the message");
        // The pattern [.., 3] looks at the last byte of the picture only. Boris's own copy is
        // compared in full after the restart.
        await Until.True(() => anna.FriendsService.GetFriend(borisId) is { Name: "Boris;%#|🎯", Avatar: [.., 3] }, "Anna sees the new name and picture");

        // It hangs without closing its connections: only the missing sign of life tells.
        int[] losses = new int[3];
        for (int i = 0; i < 3; i++)
        {
            // The variable of a for loop is shared by all its lambdas. Without this copy they
            // would use i after the loop, which is 3 and outside the array.
            int player = i;
            clients[i].ConnectionLost.Add(() => Interlocked.Increment(ref losses[player]));
        }

        server.Suspend();
        // Each check moves the clients' clock on by one second, until all three have reported
        // exactly one loss.
        await Until.True(
            () =>
            {
                clock.Advance(TimeSpan.FromSeconds(1));
                return losses.All(count => count == 1);
            },
            "everybody notices that the server is gone");
        // Read before the kill, because the clients keep the port they were created with and the
        // new server must take it over.
        int port = server.ServicesPort;
        server.Kill();
        server = await ServerProcess.StartAsync(ServerProgram.File, folder, port);
        await Task.WhenAll(clients.Select(client => client.Reconnect()));

        // Coming back added no further loss for anyone.
        Assert.Equal([1, 1, 1], losses);
        Assert.Equal("Boris;%#|🎯", boris.PlayerService.Player!.Name);
        Assert.Equal([0xFF, 0xD8, 0xFF, 1, 2, 3], boris.PlayerService.Player.Avatar!);
        Assert.Equal([1, 2, 3], boris.StorageService.GetCached("settings")!);
        Assert.Equal(7, boris.StatsService.GetInt("level"));
        Assert.Equal("Boris;%#|🎯", anna.FriendsService.GetFriend(borisId)!.Name);
        // Anna has not read the message, so it must still count as unread after the restart.
        Assert.Equal(("see you", 1), (anna.ChatService.GetChatUser(borisId)!.LastMessage, anna.ChatService.UnreadChatUsersCount));
        Assert.Equal("see you", Assert.Single(await anna.ChatService.GetFriendMsgs(borisId, 0, 10)).Text);
        Assert.Null(clara.FriendsService.GetFriend(borisId));
        Assert.Equal(claraId, clara.PlayerService.Player!.Id);

        Assert.Equal(0, await server.EndAsync());
    }

    [Fact]
    public async Task A_server_that_is_told_to_end_tells_its_players()
    {
        using var anna = new WebPlayer("anna");
        await anna.Connect(server.ServicesPort);
        await anna.LogIn();
        // Not awaited yet: the player has to read while the server is ending. The loop stops when
        // ReadText returns null, and after that the result is checked.
        Task<int> end = server.EndAsync();
        var heard = new List<FoxieMessage>();
        while (await anna.ReadText() is { } text)
            heard.Add(anna.Read(text));
        Assert.Equal(0, await end);
        Assert.Contains(heard, static message => message.Type == FoxieTypes.Announcement && message.FindNumber("minutes") == 0);
    }

    /// <summary>Each change is seen by the others, and the lobby ends empty.</summary>
    static async Task PlayInLobby(VornClient anna, VornClient boris, VornClient clara)
    {
        string annaId = anna.PlayerService.Player!.Id, borisId = boris.PlayerService.Player!.Id, claraId = clara.PlayerService.Player!.Id;
        MatchmakingService owner = anna.MatchmakingService, member = boris.MatchmakingService, third = clara.MatchmakingService;
        // Filled by Boris's client alone, with what it receives from the lobby's chat.
        var said = new List<string>();
        member.ChatMessageReceived.Add(news => said.Add(news.Message.Text));

        string lobbyId = (await owner.CreateLobby("Party", Vorn.Lobby.LobbyType.Private, 5)).Id;
        await owner.InvitePlayer(borisId);
        await owner.InvitePlayer(claraId);
        await Until.True(() => member.ReceivedInvites.Count == 1 && third.ReceivedInvites.Count == 1, "both are invited");
        Vorn.Lobby joined = await member.JoinLobby(lobbyId);
        Assert.Equal(RelationshipStatus.Friend, joined.Owner.RelationshipStatus);
        await third.JoinLobby(lobbyId);
        // Joining uses up the invitations: three members and nobody left among the invited.
        await Until.True(() => owner.CurrentLobby is { Members.Length: 3, Invited.Length: 0 } && member.CurrentLobby.Members.Length == 3, "all are there");

        await owner.SetLobbyName("Night shift");
        await owner.SendChatMessage("ready?");
        await Until.True(() => member.CurrentLobby.Name == "Night shift" && said is ["ready?"], "the others see name and chat");
        await owner.SetLobbyOwner(borisId);
        // Boris must know that he is the owner before he kicks Clara in the next step.
        await Until.True(() => member.IsLobbyOwner && third.CurrentLobby.OwnerId == borisId, "Boris is the owner");
        await member.KickPlayer(claraId);
        await Until.True(() => !third.IsInLobby && owner.CurrentLobby.Members.Length == 2, "Clara was kicked");
        await member.LeaveLobby();
        // When the owner leaves, the lobby passes to the member who remains, here back to Anna.
        await Until.True(() => owner.IsLobbyOwner && owner.CurrentLobby.Members.Length == 1, "Anna is alone");
        Assert.Equal(annaId, owner.CurrentLobby.OwnerId);
    }

    /// <summary>
    /// Gives each player a cache of his own, so that no client finds another's data there. All
    /// share the manual clock and are remembered for DisposeAsync.
    /// </summary>
    VornClient Create(string name)
    {
        var settings = new VornClientSettings { GameId = "game", CacheDirectory = Path.Combine(folder, name) };
        var client = new VornClient(settings, log, clock) { ServicePort = server.ServicesPort };
        clients.Add(client);
        return client;
    }
}
