using System.Globalization;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket.Handlers;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What is sent, what is answered, and who gets what the server sends by itself.</summary>
public sealed partial class FoxieVorn
{
    const float SecondsBetweenBatches = 0.3f;

    /// <summary>Well below what the server takes at once.</summary>
    const int BytesOfBatch = 32 << 10;

    /// <summary>The server ends the line over anything longer, and scrambling doubles it.</summary>
    const int MostBytes = 60 << 10;

    /// <summary>Without a line for so long, the oldest are of no use any more.</summary>
    const int MostWaiting = 500;

    const int FirstRequestId = 100_000;
    const int EndOfRequestIds = 999_999;

    static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(15.3);

    readonly List<(FoxieMessage Message, int Bytes)> sendQueue = [];
    readonly Dictionary<string, TaskCompletionSource<FoxieMessage?>> responses = [];
    readonly Dictionary<string, ZurHandler> handlers;
    Task sending = Task.CompletedTask;
    float untilNextBatch;

    /// <summary>Nobody is away at the log-in.</summary>
    bool toldAway;

    /// <summary>The last one about the own match. Whoever logs in again has to tell it again.</summary>
    FoxieMessage? roomNotice;

    /// <summary>Queues a message that nobody answers. It waits for a line if there is none.</summary>
    /// <exception cref="ArgumentException">The message is too long, or holds something that can't travel. In the queue it would hold up all others.</exception>
    public void Send(FoxieMessage message)
    {
        ArgumentNullException.ThrowIfNull(message);
        int bytes = message.ToJson().Length;
        if (bytes > MostBytes)
            throw new ArgumentException($"\"{message.Type}\" has {bytes} bytes, and the services take {MostBytes} at once.", nameof(message));
        if (message.Type == FoxieTypes.RoomNotice)
            roomNotice = message;
        if (message.Type is FoxieTypes.RoomNotice or FoxieTypes.AwayNotice)
            sendQueue.RemoveAll(queued => queued.Message.Type == message.Type);   // only the last one is true
        sendQueue.Add((message, bytes));
        if (sendQueue.Count > MostWaiting)
            sendQueue.RemoveAt(0);
    }

    /// <summary>Like <see cref="Ask"/>, for whoever goes on in any case: null when the services refuse or don't answer in time.</summary>
    public async Task<FoxieMessage?> Request(FoxieMessage message, CancellationToken cancellation = default)
    {
        try
        {
            return await Ask(message, cancellation);
        }
        catch (FoxieException failure)
        {
            World.Log.LogInformation("{Reason}", failure.Message);
            return null;
        }
    }

    /// <summary>Sends a request and waits for its answer. What the server pushes because of it has been taken in by then.</summary>
    /// <exception cref="FoxieException">They refuse, or don't answer in time.</exception>
    public async Task<FoxieMessage> Ask(FoxieMessage message, CancellationToken cancellation = default)
    {
        ArgumentNullException.ThrowIfNull(message);
        string id;
        do
            id = World.Random.Range(FirstRequestId, EndOfRequestIds).ToString(CultureInfo.InvariantCulture);
        while (responses.ContainsKey(id));

        // Whoever waits goes on within the frame of the answer.
        var response = new TaskCompletionSource<FoxieMessage?>();
        responses.Add(id, response);
        message[FoxieMessage.RequestIdKey] = id;
        Send(message);
        try
        {
            FoxieMessage answer = await response.Task.WaitAsync(TimeToAnswer, World.Clock, cancellation) ?? throw NoAnswerTo(message);
            return answer.FindNumber(FoxieMessage.ErrorKey) is { } refusal
                ? throw new FoxieException($"The services refused \"{message.Type}\" with {refusal}.", refusal)
                : answer;
        }
        catch (TimeoutException)
        {
            throw NoAnswerTo(message);
        }
        finally
        {
            responses.Remove(id);
            sendQueue.RemoveAll(queued => queued.Message == message);
        }
    }

    static IEnumerable<string> RecordsOf(FoxieMessage answer) => (answer.FindList("list") ?? []).OfType<string>();

    static FoxieException NoAnswerTo(FoxieMessage request) => new($"The services didn't answer \"{request.Type}\".");

    public override void Update(float seconds)
    {
        TellWhetherAway();
        untilNextBatch -= World.Clock.RealFrameTime;
        if (untilNextBatch > 0 || sendQueue.Count == 0 || !IsConnected || !sending.IsCompleted)
            return;
        untilNextBatch = SecondsBetweenBatches;
        sending = SendBatch(line!);
        sending.Forget();
    }

    /// <summary>Friends see whether the player looks at the game. In a match they see that.</summary>
    void TellWhetherAway()
    {
        bool isAway = !World.Input.HasFocus && GameController.Instance == null;
        if (isAway == toldAway || !IsConnected)
            return;
        toldAway = isAway;
        Send(new FoxieMessage(FoxieTypes.AwayNotice) { ["away"] = isAway });
    }

    async Task SendBatch(IServicesSocket used)
    {
        var batch = new List<FoxieMessage>();
        int bytes = 0;
        foreach (var (message, length) in sendQueue)
        {
            bytes += length;
            if (batch.Count > 0 && bytes > BytesOfBatch)
                break;
            batch.Add(message);
        }

        // Gone from here on: if the line breaks now, nobody knows whether they have arrived, and nothing may happen twice.
        sendQueue.RemoveRange(0, batch.Count);
        try
        {
            await used.Send(Fudge.Scramble(new FoxieMessage { [FoxieTypes.BatchKey] = batch }, key!), CancellationToken.None);
        }
        catch (Exception error)
        {
            // Whoever reads from the line notices its end, and opens another.
            World.Log.LogInformation("{Count} messages to the services were lost: {Reason}", batch.Count, error.Message);
        }
    }

    /// <summary>By the names that messages carry.</summary>
    Dictionary<string, ZurHandler> CreateHandlers() => new()
    {
        ["Main"] = new Main(this),
        [ProfileKeys.Inventory] = new Handlers.Inventory(this),
        ["ZurProfileHandler"] = new ZurProfileHandler(this),
        [ProfileKeys.Friends] = new ZurFriendsHandler(this),
        ["Game"] = new Game(),
        ["ZurChatHandler"] = new ZurChatHandler(this),
        [ProfileKeys.Lobby] = new ZurLobbyHandler(this),
        ["ZurMarketHandler"] = new ZurMarketHandler(this),
    };

    /// <summary>A new line brings no answers to what was asked over the old one.</summary>
    void GiveUpSentRequests()
    {
        foreach (var (id, response) in responses.ToArray())
        {
            if (!sendQueue.Exists(queued => queued.Message.RequestId == id))
                response.TrySetResult(null);
        }

        if (roomNotice?.FindText("room") is { Length: > 0 })
            Send(roomNotice);
    }

    void Dispatch(FoxieMessage message)
    {
        if (message.Type != FoxieTypes.Batch)
        {
            Route(message);
            return;
        }

        foreach (var (key, value) in message)
        {
            if (!int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out _) || value is not FoxieMessage part)
                continue;
            if (key == FoxieTypes.AnswerInBatch && message.RequestId is { } id)
                part[FoxieMessage.RequestIdKey] = id;
            Route(part);
        }
    }

    /// <summary>Answers go to whoever asked, and everything to the handler that it names. Handlers come first, so that whoever asked finds their work done.</summary>
    void Route(FoxieMessage message)
    {
        if (message.Type?.Split('_') is [var name, var method, ..] && handlers.TryGetValue(name, out ZurHandler? handler))
        {
            try
            {
                handler.Handle(method, message);
            }
            catch (Exception error)
            {
                World.Log.LogError(error, "{Message} of the services couldn't be handled", message.Type);
            }
        }

        if (message.RequestId is { } id && responses.TryGetValue(id, out var response))
            response.TrySetResult(message);
    }
}
