/*
 * Brings up a real client against a scripted server for the service tests. Start creates the
 * server, lets the test script it and only then signs in, so answers needed during the sign-in are
 * in place. A test then subscribes with Hear, pushes events through Server, calls HandleEvents and
 * compares Heard; without that call the comparison could run before the events have crossed the
 * connection.
 */
using System.Collections.Concurrent;
using Quorvane.Vorn;

namespace Quorvane.Services.Tests.Support;

/// <summary>A client that signed in to a scripted server as the player "me", and what it was told since.</summary>
sealed class SignedInPlayer : IAsyncDisposable
{
    readonly ConcurrentQueue<string> heard = new();
    /// <summary>
    /// Each player has a cache folder of its own, so tests that run at the same time do not see
    /// each other's files.
    /// </summary>
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("vorn-test");

    SignedInPlayer(ScriptedServices server)
    {
        Server = server;
        Client = new VornClient(new VornClientSettings { GameId = "game", CacheDirectory = folder.FullName }, Log)
        {
            PrimaryHost = "127.0.0.1",
            ServicePort = server.Port,
        };
    }

    public ScriptedServices Server { get; }
    public VornClient Client { get; }
    public RecordingLog Log { get; } = new();
    public string PictureFolder => Path.Join(folder.FullName, "vorn_avatars");

    /// <summary>The notifications so far, in order.</summary>
    public string[] Heard => [.. heard];

    public static async Task<SignedInPlayer> Start(Action<ScriptedServices>? script = null)
    {
        var server = new ScriptedServices();
        script?.Invoke(server);
        var player = new SignedInPlayer(server);
        await player.SignIn();
        return player;
    }

    public Task SignIn(string token = "me") => Until.Done(Client.SignIn(new TokenCredentials(token)));

    /// <summary>Notes every raise of a notification, described by what matters of it.</summary>
    public void Hear<T>(VornCallback<T> notification, Func<T, string> describe) =>
        notification.Add(argument => heard.Enqueue(describe(argument)));

    public void Hear(VornCallback notification, Func<string> describe) => notification.Add(() => heard.Enqueue(describe()));

    /// <summary>Returns once every event that was pushed before is handled.</summary>
    public async Task HandleEvents()
    {
        // A chat message with a unique text is pushed behind the other events, and its arrival
        // shows that those were handled. This rests on the client raising events in the order they
        // came. The unique text keeps chat messages from the test itself from ending the wait
        // early.
        string last = Guid.NewGuid().ToString();
        var handled = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        void Listen(LobbyChatReceived received)
        {
            if (received.Message.Text == last)
                handled.SetResult();
        }

        Client.MatchmakingService.ChatMessageReceived.Add(Listen);
        await Server.Push("MatchmakingRemoteEventListener", "onLobbyChatMessage", "server", last);
        await Until.Done(handled.Task);
        Client.MatchmakingService.ChatMessageReceived.Remove(Listen);
    }

    public async ValueTask DisposeAsync()
    {
        // The client closes while its server still runs, and the folder is deleted last because
        // the client uses it as its cache.
        await Client.DisposeAsync();
        await Server.DisposeAsync();
        folder.Delete(recursive: true);
    }
}
