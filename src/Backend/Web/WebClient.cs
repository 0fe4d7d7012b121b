/*
 * Serves one connection from its HTTP head to its end. Talk answers a picture request and is done,
 * or upgrades to a web socket, where the first message must be the log-in. After that each text is
 * unscrambled, split if it is a batch, and every request is answered by a task of its own while
 * reading goes on. Answers and pushes share one writer; pushes that come before Welcome are held,
 * so the profile arrives first. Serve waits for the last requests before it tells the door that
 * the client has left.
 */
using System.Globalization;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Doors;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>One connection that speaks HTTP: a game's socket, or somebody who loads a picture.</summary>
public sealed class WebClient : DoorClient
{
    /// <summary>
    /// 131,072 bytes for a player, but 4,096 for somebody who hasn't logged in, so that a stranger
    /// can't make the server collect much.
    /// </summary>
    const int MostBytes = 128 << 10;
    const int MostBytesBeforeLogIn = 4 << 10;
    const int MostMessagesAtOnce = 1000;

    static readonly TimeSpan TimeForHead = TimeSpan.FromSeconds(10);
    static readonly TimeSpan TimeToSayGoodbye = TimeSpan.FromSeconds(2);

    readonly WebDoor door;
    readonly Stream stream;
    readonly TimeProvider time;
    readonly ILogger log;
    /// <summary>
    /// Guards the held messages and the order of writing: no push can slip in between the first
    /// message, the held ones and the switch to direct writing.
    /// </summary>
    readonly Lock beginning = new();

    /// <summary>What came for the player while their profile was on its way. Null once it is there.</summary>
    List<byte[]>? held = [];
    /// <summary>
    /// Set by SignIn and used in both directions. Until then only plain refusals may leave.
    /// </summary>
    ScramblingKey? key;
    FrameWriter? writer;
    bool saidGoodbye;

    internal WebClient(WebDoor door, Socket socket, Stream stream, TimeProvider time, ILogger log)
        : base(socket, stream, door.Settings, door.Complaints, time)
    {
        this.door = door;
        this.stream = stream;
        this.time = time;
        this.log = log;
    }

    /// <summary>
    /// Throws when nobody is signed in, so a handler that needs a player refuses by itself. Code
    /// that only logs uses SignedInAs.
    /// </summary>
    public string PlayerId => SignedInAs ?? throw new RefusedException(Refusal.NotSignedIn);

    /// <summary>Binds the connection to a player; an older one of the same player is told and closed. What is pushed waits for <see cref="Welcome"/>.</summary>
    /// <param name="name">Of the login.</param>
    internal void SignIn(string playerId, string name)
    {
        // The key comes before the binding, because once bound the connection can be found by
        // others.
        key = new ScramblingKey(name, time);
        door.Bind(this, playerId);
    }

    /// <summary>Sends the first messages after a log-in, then all that has happened since.</summary>
    internal void Welcome(FoxieMessage message)
    {
        lock (beginning)
        {
            Write(message.ToJson());
            // In the order they came. A second call would find nothing held and send only its own
            // message.
            held?.ForEach(json => Write(json));
            held = null;
        }
    }

    /// <summary>Returns at once: what is pushed comes from the store's thread, for which everybody waits.</summary>
    internal void Push(byte[] json) => Push(json, leavesLater: true);

    void Push(byte[] json, bool leavesLater)
    {
        lock (beginning)
        {
            // The flag counts only for direct writing; held messages leave with the default when
            // Welcome writes them.
            if (held is null)
                Write(json, leavesLater);
            else
                held.Add(json);
        }
    }

    /// <summary>A last answer, in plain digits.</summary>
    internal void Refuse(ServerErrorCode reason)
    {
        // Written past the held list, where it would wait for a Welcome that never comes. As
        // digits don't begin with a brace, FrameOf leaves them unscrambled, which matters because
        // there may be no key yet.
        Write(Encoding.ASCII.GetBytes(((int)reason).ToString(CultureInfo.InvariantCulture)));
        _ = CloseSoon();
    }

    internal override async Task Serve()
    {
        await Run(Talk);
        // Requests still running end first, so that they finish before the door lets the player
        // go.
        await WaitForLastRequests(log);
        _ = door.Leave(this, saidGoodbye);
    }

    async Task CloseSoon()
    {
        // Leaves the game two seconds to read the refusal before the line is cut.
        await Task.Delay(TimeToSayGoodbye, time);
        Close();
    }

    async Task Talk(CancellationToken cancellation)
    {
        HttpHead head;
        using (var giveUp = CancellationTokenSource.CreateLinkedTokenSource(cancellation))
        {
            // The limit holds for the head alone; what follows uses the connection's own token.
            giveUp.CancelAfter(TimeForHead);
            head = await HttpHead.Read(stream, giveUp.Token);
        }

        // Checked first, so a web page is turned away even when it asks for a socket.
        if (head.IsFromWebPage)
            await Answer("403 Forbidden", [], cancellation);
        else if (head.SocketAccept is { } accept)
            await Talk(accept, cancellation);
        else if (head.Path.StartsWith(PicturePath.Folder, StringComparison.Ordinal) && door.FindPicture(head.Path[PicturePath.Folder.Length..]) is { } picture)
            await Answer("200 OK", picture, cancellation);
        else
            await Answer("404 Not Found", [], cancellation);
    }

    async Task Answer(string status, byte[] content, CancellationToken cancellation)
    {
        string head = $"HTTP/1.1 {status}\r\nContent-Length: {content.Length}\r\nContent-Type: application/octet-stream\r\nX-Content-Type-Options: nosniff\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head), cancellation);
        await stream.WriteAsync(content, cancellation);
    }

    async Task Talk(string accept, CancellationToken cancellation)
    {
        string head = $"HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: {accept}\r\nDate: {time.GetUtcNow():R}\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head), cancellation);
        // The two halves add up to the allowed silence: with 60 seconds, a ping goes out after 30
        // quiet ones, and the line is given up when 30 more bring no reply.
        using var line = WebSocket.CreateFromStream(stream, new WebSocketCreationOptions
        {
            IsServer = true,
            KeepAliveInterval = door.Settings.Silence / 2,
            KeepAliveTimeout = door.Settings.Silence / 2,
        });
        // Needed before the log-in, since Write relies on it. Frames are made only when they are
        // sent, and the sending takes no token, because a cancelled send would abort the socket.
        writer = new FrameWriter(message => line.SendAsync(FrameOf(message), WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None), door.Settings.MaxWaitingBytes);
        _ = Run(writer.Watch);
        var reader = new WebMessageReader(line);
        bool isIn;
        using (var giveUp = CancellationTokenSource.CreateLinkedTokenSource(cancellation))
        {
            // Limits the wait for the log-in message, not the log-in itself, which doesn't get
            // this token.
            giveUp.CancelAfter(door.Settings.TimeToSignIn);
            isIn = await reader.Read(MostBytesBeforeLogIn, giveUp.Token) is { } logIn && await LogIn(logIn);
        }

        // Who isn't let in closes the line after reading why, or the server does.
        while (await reader.Read(isIn ? MostBytes : MostBytesBeforeLogIn, cancellation) is { } text)
        {
            // Texts from somebody who was refused are read and dropped; reading on is how their
            // closing is noticed.
            if (isIn)
                await Receive(text, cancellation);
        }

        // Reached only when reading ended in order. An exception skips it, and the door then
        // learns that the line broke.
        saidGoodbye = true;
        await line.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, cancellation);
    }

    /// <returns>False when the client isn't let in.</returns>
    async Task<bool> LogIn(string text)
    {
        FoxieMessage logIn = FoxieMessage.FromJson(Encoding.UTF8.GetBytes(text)) ?? throw new InvalidDataException("its log-in can't be read");
        // Null means let in, and by then the door's log-in has already sent the welcome.
        if (await door.LogIn(this, logIn) is not { } refusal)
            return true;
        Refuse(refusal);
        return false;
    }

    async Task Receive(string text, CancellationToken cancellation)
    {
        // The length is charged before the text is unscrambled, the time it took only afterwards,
        // when it is known.
        await Rate.Take(text.Length, cancellation);
        long start = time.GetTimestamp();
        FoxieMessage message = Fudge.GetFromGame(text, key!) ?? throw new InvalidDataException("a message can't be read");
        Rate.AddCost(0, time.GetElapsedTime(start));
        if (message.FindList(FoxieTypes.BatchKey) is not { } batch)
        {
            await Receive(message, cancellation);
            return;
        }

        // 1000 messages pass, 1001 end the connection.
        if (batch.Count > MostMessagesAtOnce)
            throw new InvalidDataException($"{batch.Count} messages at once");
        foreach (object? entry in batch)
        {
            // Takes nothing itself, but lets the costs of the entries before it slow down the
            // rest. Those entries have already begun if a later one turns out to be no message.
            await Rate.Take(0, cancellation);
            await Receive(entry as FoxieMessage ?? throw new InvalidDataException("a batch holds something else than messages"), cancellation);
        }
    }

    async Task Receive(FoxieMessage request, CancellationToken cancellation)
    {
        await BeginRequest(cancellation);
        long start = time.GetTimestamp();
        // Not awaited, so a slow request doesn't stop the reading, and answers may overtake each
        // other; the request id tells them apart. The time charged covers the work up to the first
        // real wait.
        _ = Answer(request);
        Rate.AddCost(0, time.GetElapsedTime(start));
    }

    async Task Answer(FoxieMessage request)
    {
        FoxieMessage answer;
        try
        {
            // Each exception is turned into an answer, so that EndRequest below is reached and
            // matches BeginRequest. The game learns only the number of a fault; the details go to
            // the log.
            answer = await door.Answer(this, request) ?? [];
        }
        catch (RefusedException refusal)
        {
            answer = new FoxieMessage { [FoxieMessage.ErrorKey] = (int)refusal.Reason };
        }
        catch (Exception error)
        {
            log.LogError(error, "{Request} failed for {Player}.", request.Type, SignedInAs);
            answer = new FoxieMessage { [FoxieMessage.ErrorKey] = (int)Refusal.Fault };
        }

        // Without an id nothing is sent back, not even an error. Type and id are set last and so
        // replace whatever a handler put under these keys.
        if (request.RequestId is { } id)
        {
            answer[FoxieMessage.TypeKey] = request.Type;
            answer[FoxieMessage.RequestIdKey] = id;
            byte[] json = answer.ToJson();
            Rate.AddCost(json.Length, TimeSpan.Zero);
            Push(json, leavesLater: false);
        }

        EndRequest();
    }

    void Write(byte[] message, bool leavesLater = false)
    {
        // After the end a message is dropped silently. If the writer takes no more, the connection
        // is closed, so one slow reader can't pile up messages without limit.
        if (!Ended && !writer!.TryAdd(message, leavesLater))
            Close("it reads too slowly");
    }

    /// <summary>Messages are scrambled when they leave; a refusal is plain.</summary>
    ReadOnlyMemory<byte> FrameOf(ReadOnlyMemory<byte> message) => message.Span[0] == '{'
        ? Encoding.ASCII.GetBytes(Fudge.FrameStart + Fudge.ScrambleForGame(message.ToArray(), key!) + Fudge.FrameEnd)
        : message;
}
