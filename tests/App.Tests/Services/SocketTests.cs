using Quorvane.Backend.Simulation;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Services;

/// <summary>Two windows of the game on a server that is a process of its own.</summary>
public sealed class SocketTests : IAsyncLifetime
{
    const string OddName = "A;%#\\<b>&🦊🇩🇪";
    const string OddText = "100 %; #1 \\ <color=red>\"Привет\"</color> 👨‍👩‍👧 \u0001{}";

    readonly string folder = Directory.CreateTempSubdirectory("windows").FullName;
    ServerProcess server = null!;

    public async ValueTask InitializeAsync() => server = await StartServer(0);

    public ValueTask DisposeAsync()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
        return ValueTask.CompletedTask;
    }

    [Fact]
    public async Task Two_windows_keep_odd_names_and_messages_when_the_server_is_killed_between()
    {
        int port = server.ServicesPort;
        string gameFolder = Path.Join(folder, "game");
        using var first = new PlayingWindow(gameFolder, window: 1, port);
        using var second = new PlayingWindow(gameFolder, window: 2, port);
        first.Wait(() => first.Services.IsConnected && second.Services.IsConnected, "log-ins", second);
        Friend anna = first.Services.GetOwnPlayer()!, boris = second.Services.GetOwnPlayer()!;
        Assert.NotEqual(anna.Id, boris.Id);

        // The other services know the player by what the log-in brought, and what is changed there shows here.
        first.Do(async () => await (await VornSignIn.EnsureOnline()).PlayerService.SetPlayerName(OddName));
        first.Wait(() => first.Services.GetOwnPlayer()!.Name == OddName, "own new name");

        first.Do(() => first.Services.AddFriend(boris.Id), second);
        second.Wait(() => second.Services.GetFriendRequestCount() == 1, "friend request", first);
        Friend asking = Assert.Single(second.Do(() => second.Services.GetFriendsByStatus(RelationshipStatus.RequestInitiator, 0, 10)));
        Assert.Equal((anna.Id, OddName), (asking.Id, asking.Name));
        second.Do(() => second.Services.AddFriend(anna.Id), first);
        first.Wait(() => first.Services.IsFriend(boris.Id) && second.Services.IsFriend(anna.Id), "friendship", second);

        second.Services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = RoomText.Of("eu%", "a;room") });
        first.Wait(() => first.Services.FindFriend(boris.Id)!.PlayInGame?.RelayGame is { Region: "eu%", RoomName: "a;room" }, "friend's room", second);

        var arrived = new List<FriendChatMessage>();
        second.Services.ChatMessageReceived.Add(arrived.Add);
        first.Do(() => first.Services.SendPrivateMessage(boris.Id, OddText), second);
        second.Wait(() => arrived.Count == 1, "message", first);
        Assert.Equal((OddName, OddText), (arrived[0].Sender!.Name, arrived[0].Text));

        server.Kill();
        first.Wait(() => !first.Services.IsConnected && !second.Services.IsConnected, "lost lines", second);
        server = await StartServer(port);
        first.Wait(() => first.Services.IsConnected && second.Services.IsConnected, "new log-ins", second);

        Assert.Equal((anna.Id, OddName), (first.Services.GetOwnPlayer()!.Id, first.Services.GetOwnPlayer()!.Name));
        Assert.Equal([OddText], second.Do(() => second.Services.GetMessages(anna.Id, 0, 10)).Select(message => message.Text));
        Assert.Equal(OddName, Assert.Single(second.Do(second.Services.GetConversations)).Friend!.Name);
        first.Wait(() => first.Services.FindFriend(boris.Id)!.PlayInGame?.RelayGame != null, "friend who still plays", second);

        AssertScrambled(first.Heard);
        AssertScrambled(second.Heard);
    }

    /// <summary>But for the log-in, one on each line, nobody can read a word of it.</summary>
    static void AssertScrambled(List<string> heard)
    {
        string[] readable = [.. heard.Where(text => text.Contains("type", StringComparison.Ordinal) || text.Contains("player", StringComparison.OrdinalIgnoreCase))];
        Assert.Equal(2, readable.Length);
        Assert.All(readable, text => Assert.Equal(FoxieTypes.LogIn, FoxieMessage.FromJson(System.Text.Encoding.UTF8.GetBytes(text))?.Type));
        Assert.True(heard.Count > 10);
    }

    Task<ServerProcess> StartServer(int port) => ServerProcess.StartAsync(typeof(CommandLine).Assembly.Location, Path.Join(folder, "server"), port);
}
