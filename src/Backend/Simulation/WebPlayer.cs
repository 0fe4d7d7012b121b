using System.Net.WebSockets;
using System.Text;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Simulation;

/// <summary>A player's end of the socket, as bare as it can be.</summary>
public sealed class WebPlayer(string name, TimeProvider? time = null) : IDisposable
{
    /// <summary>The services are silent for so long only when nothing will come any more, however busy the machine is.</summary>
    static readonly TimeSpan MostPatience = TimeSpan.FromSeconds(90);

    readonly ClientWebSocket line = new();
    readonly ScramblingKey key = new(name, time ?? TimeProvider.System);

    /// <summary>The secret that the game would make up.</summary>
    static string Secret { get; } = new('a', 64);

    public async Task<WebPlayer> Connect(int port)
    {
        await line.ConnectAsync(new Uri($"ws://127.0.0.1:{port}/"), default);
        return this;
    }

    /// <summary>What came by itself while answers were awaited.</summary>
    public List<FoxieMessage> Heard { get; } = [];

    /// <returns>The first answer: digits, or the scrambled profile.</returns>
    public async Task<string> LogIn(string? password = null, string version = "9.0.0", bool asksForAccount = false)
    {
        var logIn = new FoxieMessage(FoxieTypes.LogIn) { ["token"] = name, ["password"] = password ?? Secret, ["version"] = version, ["create"] = asksForAccount ? 1 : 0 };
        await SendText(Encoding.ASCII.GetString(logIn.ToJson()));
        return await ReadText() ?? "";
    }

    public Task Send(FoxieMessage message) => SendText(Fudge.Scramble(message, key));

    public Task SendText(string text) => line.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, default);

    public async Task<FoxieMessage> Ask(FoxieMessage request)
    {
        request[FoxieMessage.RequestIdKey] = "123456";
        await Send(request);
        while (true)
        {
            FoxieMessage message = await Hear($"an answer to {request.Type}");
            if (message.RequestId is not null)
                return message;
            Heard.Add(message);
        }
    }

    /// <param name="awaited">What the player waits for, should it never come.</param>
    public async Task<FoxieMessage> Hear(string awaited)
    {
        try
        {
            return Read(await ReadText() ?? throw new IOException($"The services closed the line of {name}, who waited for {awaited}."));
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"{name} waited {MostPatience.TotalSeconds} s for {awaited}, and heard only {string.Join(", ", Heard.Select(static message => message.Type))}.");
        }
    }

    public FoxieMessage Read(string frame) => Fudge.Get(Encoding.ASCII.GetBytes(frame.Trim('<', '>')), key)!;

    /// <summary>Null when the server has closed the line.</summary>
    /// <exception cref="OperationCanceledException">Nothing came for a long time.</exception>
    public async Task<string?> ReadText()
    {
        using var limit = new CancellationTokenSource(MostPatience);
        using var whole = new MemoryStream();
        byte[] buffer = new byte[64 << 10];
        while (true)
        {
            try
            {
                WebSocketReceiveResult received = await line.ReceiveAsync(buffer, limit.Token);
                if (received.MessageType == WebSocketMessageType.Close)
                    return null;
                whole.Write(buffer, 0, received.Count);
                if (received.EndOfMessage)
                    return Encoding.UTF8.GetString(whole.ToArray());
            }
            catch (WebSocketException)
            {
                return null;
            }
        }
    }

    /// <summary>As a game does that somebody closes. Without it, the line breaks.</summary>
    public Task SayGoodbye() => line.CloseAsync(WebSocketCloseStatus.NormalClosure, null, default);

    public void Dispose() => line.Dispose();
}
