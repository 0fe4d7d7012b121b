/*
 * Runs two PlayingWindow clients against a server process and checks what each learns of the
 * other. One test goes through names, friendship, presence and private messages, then kills the
 * server and starts another on the same folder and port. The other follows a lobby from its
 * creation until its owner leaves. The steps build on each other, so a test waits for an effect
 * before it goes on, and passes the second window along so that its world runs too.
 */
using Quorvane.Backend.Simulation;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Services;

/// <summary>Two windows of the game on a server that is a process of its own.</summary>
public sealed class SocketTests : IAsyncLifetime
{
    /// <summary>
    /// Separators, a percent sign, a backslash, markup and characters of several UTF-16 units: the
    /// name would come back changed if a layer split, escaped or cut it wrongly.
    /// </summary>
    const string OddName = "A;%#\\<b>&🦊🇩🇪";
    /// <summary>
    /// Adds quotes, braces, Cyrillic, an emoji joined from several and a control character, which
    /// JSON has to escape.
    /// </summary>
    const string OddText = "100 %; #1 \\ <color=red>\"Привет\"</color> 👨‍👩‍👧 \u0001{}";

    readonly string folder = Directory.CreateTempSubdirectory("windows").FullName;
    ServerProcess server = null!;

    /// <summary>
    /// The test framework creates an instance per test, so each test has a folder and a server to
    /// itself. Port 0 leaves the choice to the system.
    /// </summary>
    public async ValueTask InitializeAsync() => server = await StartServer(0);

    public ValueTask DisposeAsync()
    {
        // The server goes first, as its data lies below the folder that is deleted next.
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
        // One side's AddFriend only makes a request. The friendship holds once the other side adds
        // the first in return, and both windows must then see it.
        second.Wait(() => second.Services.GetFriendRequestCount() == 1, "friend request", first);
        Friend asking = Assert.Single(second.Do(() => second.Services.GetFriendsByStatus(RelationshipStatus.RequestInitiator, 0, 10)));
        Assert.Equal((anna.Id, OddName), (asking.Id, asking.Name));
        second.Do(() => second.Services.AddFriend(anna.Id), first);
        first.Wait(() => first.Services.IsFriend(boris.Id) && second.Services.IsFriend(anna.Id), "friendship", second);

        second.Services.Send(new FoxieMessage(FoxieTypes.AwayNotice) { ["away"] = true });
        first.Wait(() => first.Services.FindFriend(boris.Id)!.OnlineStatus == OnlineStatus.StateAway, "friend who is away", second);
        // The percent sign and the semicolon must come out of the joined text in the part they
        // were put in.
        second.Services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = RoomText.Of("eu%", "a;room") });
        first.Wait(() => first.Services.FindFriend(boris.Id)!.PlayInGame?.RelayGame is { Region: "eu%", RoomName: "a;room" }, "friend's room", second);

        var arrived = new List<FriendChatMessage>();
        second.Services.ChatMessageReceived.Add(arrived.Add);
        first.Do(() => first.Services.SendPrivateMessage(boris.Id, OddText), second);
        second.Wait(() => arrived.Count == 1, "message", first);
        Assert.Equal((OddName, OddText), (arrived[0].Sender!.Name, arrived[0].Text));

        // Killed, not shut down: what the next server knows must have been stored by now.
        server.Kill();
        first.Wait(() => !first.Services.IsConnected && !second.Services.IsConnected, "lost lines", second);
        // The same port, since the windows go on looking there. They must log in again without any
        // call from the test.
        server = await StartServer(port);
        first.Wait(() => first.Services.IsConnected && second.Services.IsConnected, "new log-ins", second);

        Assert.Equal((anna.Id, OddName), (first.Services.GetOwnPlayer()!.Id, first.Services.GetOwnPlayer()!.Name));
        Assert.Equal([OddText], second.Do(() => second.Services.GetMessages(anna.Id, 0, 10)).Select(message => message.Text));
        Assert.Equal(OddName, Assert.Single(second.Do(second.Services.GetConversations)).Friend!.Name);
        // The test sent the room notice once, before the kill, and the room must show again
        // without another.
        first.Wait(() => first.Services.FindFriend(boris.Id)!.PlayInGame?.RelayGame != null, "friend who still plays", second);

        AssertScrambled(first.Heard);
        AssertScrambled(second.Heard);
    }

    [Fact]
    public void Two_windows_gather_in_a_lobby_and_hear_of_each_other_in_order()
    {
        string gameFolder = Path.Join(folder, "game");
        using var first = new PlayingWindow(gameFolder, window: 1, server.ServicesPort);
        using var second = new PlayingWindow(gameFolder, window: 2, server.ServicesPort);
        first.Wait(() => first.Services.IsConnected && second.Services.IsConnected, "log-ins", second);
        string anna = first.Services.GetOwnPlayer()!.Id, boris = second.Services.GetOwnPlayer()!.Id;
        var seen = new List<string>();
        // The handlers are added before the lobby exists, so that no event is missed.
        Note(first, "first");
        Note(second, "second");

        Ask(first, new FoxieMessage(FoxieTypes.CreateLobby));
        Assert.True(first.Services.IsLobbyOwner);
        Ask(first, new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = boris });
        second.Wait(() => second.Services.Invitations.Count == 1, "invitation", first);
        LobbyInvite invitation = second.Services.Invitations[0];
        Assert.Equal(anna, invitation.Player.Id);
        Assert.False(second.Services.IsInLobby);
        Ask(second, new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = invitation.LobbyId });
        Assert.Equal([anna, boris], second.Services.GetLobby()!.Members.Select(member => member.Id));

        // The second window doesn't own the lobby, so its request to remove the owner must be
        // refused, which shows as null.
        Assert.Null(second.Do(() => second.Services.Request(new FoxieMessage(FoxieTypes.KickFromLobby) { ["userId"] = anna }), first));
        first.Services.SetLobbyReady(false);
        second.Wait(() => !second.Services.GetLobby()!.Joinable, "search", first);
        Ask(second, new FoxieMessage(FoxieTypes.LobbyChat) { ["text"] = OddText });
        // The owner leaves without naming a successor; the lobby must pass to the member who
        // remains.
        Ask(first, new FoxieMessage(FoxieTypes.LeaveLobby));
        second.Wait(() => second.Services.IsLobbyOwner && second.Services.GetLobby()!.Members.Length == 1, "own lobby", first);

        Assert.False(first.Services.IsInLobby);
        // The sort compares only the first word and is stable, so the first window's entries
        // precede the second's while each window's keep their order of arrival. How the two
        // interleave isn't checked. The first window must hear nothing more of the lobby once it
        // has left.
        Assert.Equal(
            [
                $"first Invited {boris} by {anna}", $"first Joined {boris} by ", $"first {boris}: {OddText}",
                $"second {boris}: {OddText}", $"second OwnerChanged {boris} by ", $"second Left {anna} by ",
            ],
            seen.Order(Comparer<string>.Create((one, other) => string.CompareOrdinal(one.Split(' ')[0], other.Split(' ')[0]))));

        void Ask(PlayingWindow window, FoxieMessage request) =>
            Assert.NotNull(window.Do(() => window.Services.Request(request), window == first ? second : first));

        void Note(PlayingWindow window, string name)
        {
            window.Services.LobbyEventHappened.Add(news => seen.Add($"{name} {news.Kind} {news.Player.Id} by {news.Actor?.Id}"));
            window.Services.LobbyChatReceived.Add(message => seen.Add($"{name} {message.SenderId}: {message.Text}"));
        }
    }

    /// <summary>But for the log-in, one on each line, nobody can read a word of it.</summary>
    static void AssertScrambled(List<string> heard)
    {
        // Two are expected because each window logs in twice, before the kill and after the
        // restart. Any other text with one of these words would raise the number.
        string[] readable = [.. heard.Where(text => text.Contains("type", StringComparison.Ordinal) || text.Contains("player", StringComparison.OrdinalIgnoreCase))];
        Assert.Equal(2, readable.Length);
        Assert.All(readable, text => Assert.Equal(FoxieTypes.LogIn, FoxieMessage.FromJson(System.Text.Encoding.UTF8.GetBytes(text))?.Type));
        // Without enough other traffic, the count of readable texts would prove little.
        Assert.True(heard.Count > 10);
    }

    /// <summary>
    /// The server's folder is the same at each call in a test, so a second server finds what the
    /// first one stored.
    /// </summary>
    Task<ServerProcess> StartServer(int port) => ServerProcess.StartAsync(typeof(CommandLine).Assembly.Location, Path.Join(folder, "server"), port);
}
