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

    /// <summary>Without a line for so long, the oldest are of no use any more. Only reports are kept.</summary>
    const int MostWaiting = 500;

    const int FirstRequestId = 100_000;
    const int EndOfRequestIds = 999_999;

    static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(15.3);

    readonly List<QueuedMessage> sendQueue = [];

    /// <summary>Sent over this line, and to be sent over the next one if nobody answers.</summary>
    readonly List<QueuedMessage> unanswered = [];

    readonly Dictionary<string, TaskCompletionSource<FoxieMessage?>> responses = [];
    readonly Dictionary<string, ZurHandler> handlers;
    Task sending = Task.CompletedTask;
    float untilNextBatch;

    /// <summary>Nobody is away at the log-in.</summary>
    bool toldAway;

    /// <summary>About the match that the player is in; null outside.</summary>
    FoxieMessage? room;

    /// <summary>What the server believes. It forgets that with each line.</summary>
    FoxieMessage? toldRoom;

    /// <summary>For <see cref="Report"/>. Null outside.</summary>
    public FoxieMessage? CurrentMatch => room;

    /// <summary>Queues a message that nobody answers. It waits for a line if there is none.</summary>
    /// <exception cref="ArgumentException">The message is too long, or holds something that can't travel. In the queue it would hold up all others.</exception>
    public void Send(FoxieMessage message) => Send(message, room, isRepeated: false);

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

    /// <summary>
    /// For what the services count once, however often it comes: it is sent again over each new line until they answer. It counts for the match
    /// that the player is in now, wherever they are by then. Null when the services refuse it.
    /// </summary>
    /// <param name="match">Another one than that: what was <see cref="CurrentMatch"/> in it.</param>
    public async Task<FoxieMessage?> Report(FoxieMessage message, FoxieMessage? match = null)
    {
        try
        {
            return await Ask(message, match ?? room, isRepeated: true, Timeout.InfiniteTimeSpan, default);
        }
        catch (FoxieException failure)
        {
            World.Log.LogInformation("{Reason}", failure.Message);
            return null;
        }
    }

    /// <summary>Sends a request and waits for its answer. What the server pushes because of it has been taken in by then.</summary>
    /// <exception cref="FoxieException">They refuse, or don't answer in time.</exception>
    public Task<FoxieMessage> Ask(FoxieMessage message, CancellationToken cancellation = default) => Ask(message, room, isRepeated: false, TimeToAnswer, cancellation);

    async Task<FoxieMessage> Ask(FoxieMessage message, FoxieMessage? match, bool isRepeated, TimeSpan patience, CancellationToken cancellation)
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
        try
        {
            Send(message, match, isRepeated);
            FoxieMessage answer = await response.Task.WaitAsync(patience, World.Clock, cancellation) ?? throw NoAnswerTo(message);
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
            unanswered.RemoveAll(sent => sent.Message == message);
        }
    }

    void Send(FoxieMessage message, FoxieMessage? match, bool isRepeated)
    {
        ArgumentNullException.ThrowIfNull(message);
        int bytes = message.ToJson().Length;
        if (bytes > MostBytes)
            throw new ArgumentException($"\"{message.Type}\" has {bytes} bytes, and the services take {MostBytes} at once.", nameof(message));
        if (message.Type == FoxieTypes.RoomNotice)
        {
            room = message.FindText("room") is { Length: > 0 } ? message : null;   // told before the first message that is made there
            return;
        }

        if (message.Type == FoxieTypes.AwayNotice)
            sendQueue.RemoveAll(static queued => queued.Message.Type == FoxieTypes.AwayNotice);   // only the last one is true
        sendQueue.Add(new QueuedMessage(message, bytes, match, isRepeated));
        if (sendQueue.Count > MostWaiting && sendQueue.FindIndex(static queued => !queued.IsRepeated) is >= 0 and var oldest)
            sendQueue.RemoveAt(oldest);
    }

    static IEnumerable<string> RecordsOf(FoxieMessage answer) => (answer.FindList("list") ?? []).OfType<string>();

    static FoxieException NoAnswerTo(FoxieMessage request) => new($"The services didn't answer \"{request.Type}\".");

    public override void Update(float seconds)
    {
        CountSecondsAwake();
        TellWhetherAway();
        untilNextBatch -= World.Clock.RealFrameTime;
        if (untilNextBatch > 0 || (sendQueue.Count == 0 && toldRoom == room) || !IsConnected || !sending.IsCompleted)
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
        List<FoxieMessage> batch = TakeBatch();
        try
        {
            await used.Send(Scramble(batch), CancellationToken.None);
        }
        catch (Exception error)
        {
            // Whoever reads from the line notices its end, and opens another.
            World.Log.LogInformation("{Count} messages to the services were lost: {Reason}", batch.Count, error.Message);
        }
    }

    string Scramble(List<FoxieMessage> batch) => Fudge.Scramble(new FoxieMessage { [FoxieTypes.BatchKey] = batch }, key!);

    /// <summary>
    /// From here on they are gone, but for reports: if the line breaks now, nobody knows whether they have arrived, and nothing may happen
    /// twice. Each is told in the room that it was made in, since that is what it is about.
    /// </summary>
    List<FoxieMessage> TakeBatch()
    {
        var batch = new List<FoxieMessage>();
        int taken = 0, bytes = 0;
        foreach (QueuedMessage queued in sendQueue)
        {
            bytes += queued.Bytes;
            if (taken > 0 && bytes > BytesOfBatch)
                break;
            TellRoom(queued.Room);
            batch.Add(queued.Message);
            if (queued.IsRepeated)
                unanswered.Add(queued);
            taken++;
        }

        sendQueue.RemoveRange(0, taken);
        if (sendQueue.Count == 0)
            TellRoom(room);
        return batch;

        void TellRoom(FoxieMessage? next)
        {
            if (toldRoom == next)
                return;
            toldRoom = next;
            batch.Add(next ?? new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = "" });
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

    /// <summary>A new line brings no answers to what was asked over the old one. Reports are made again, before anything newer.</summary>
    void GiveUpSentRequests()
    {
        toldRoom = null;
        sendQueue.InsertRange(0, unanswered);
        unanswered.Clear();
        foreach (var (id, response) in responses.ToArray())
        {
            if (!sendQueue.Exists(queued => queued.Message.RequestId == id))
                response.TrySetResult(null);
        }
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

    /// <param name="Room">What the message is about: mostly where the player was when it was made.</param>
    /// <param name="IsRepeated">See <see cref="Report"/>.</param>
    readonly record struct QueuedMessage(FoxieMessage Message, int Bytes, FoxieMessage? Room, bool IsRepeated);
}
