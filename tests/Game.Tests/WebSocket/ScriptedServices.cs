/*
 * Plays the services for tests: Open gives the client a line, and the test speaks for the server
 * through LetIn, Push and Hang. The first text that a client sends on a line is the log-in, whose
 * token makes that line's key; later messages are scrambled with it in both directions. What
 * arrives is gathered in Messages across all lines, while what a test pushes goes to the newest
 * line only. So LetIn and Push need a line that has already had its log-in.
 */
using System.Text;
using System.Threading.Channels;
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tests.WebSocket;

/// <summary>The server's end of the lines, as far as a test plays it.</summary>
sealed class ScriptedServices
{
    readonly List<Line> lines = [];

    /// <summary>Nobody answers new lines.</summary>
    public bool IsGone { get; set; }

    /// <summary>It is another one than last time, until the player says that this is right.</summary>
    public bool IsStranger { get; set; }

    /// <summary>The next messages arrive, but their line breaks at once.</summary>
    public bool BreaksUnderNextMessage { get; set; }

    /// <summary>Whoever asks may enter any room.</summary>
    public bool OpensRooms { get; init; }

    public int LogIns { get; private set; }

    public FoxieMessage LastLogIn { get; private set; } = [];

    /// <summary>Players' faces, by their ids.</summary>
    public Dictionary<string, byte[]> Pictures { get; } = [];

    public int OpenLines => lines.Count(line => line.IsOpen);

    /// <summary>All that arrived, whatever line it came over.</summary>
    public List<FoxieMessage> Messages { get; } = [];

    public IEnumerable<string?> Types => Messages.Select(message => message.Type);

    Line Last => lines[^1];

    public IServicesSocket Open()
    {
        lines.Add(new Line(this));
        return Last;
    }

    public void LetIn(string id = "1") => Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Id] = id, [ProfileKeys.Name] = $"Player {id}" });

    public void Push(FoxieMessage message) => PushText(Frame(message));

    public string Frame(FoxieMessage message) => Fudge.FrameStart + Fudge.ScrambleForGame(message.ToJson(), Last.Key!) + Fudge.FrameEnd;

    /// <summary>
    /// Sent as it is, without frame or key, which lets a test send halves of frames, damage or bare
    /// refusal codes.
    /// </summary>
    public void PushText(string text) => Last.Incoming.Writer.TryWrite(text);

    public void Hang() => Last.Break();

    sealed class Line(ScriptedServices server) : IServicesSocket
    {
        public Channel<string?> Incoming { get; } = Channel.CreateUnbounded<string?>();

        public ScramblingKey? Key { get; private set; }

        public bool IsOpen { get; private set; }

        public DateTimeOffset? ServerTime => null;

        /// <summary>
        /// Null unless the server is a stranger. Calling the action lets the next Connect succeed,
        /// provided that IsGone is not set.
        /// </summary>
        public Action? TrustServer => server.IsStranger ? () => server.IsStranger = false : null;

        public Task Connect(CancellationToken cancellation)
        {
            // IsGone is looked at only here, so a line that is already open lives on until Hang.
            if (server.IsGone || server.IsStranger)
                throw new IOException("nobody answers");
            IsOpen = true;
            return Task.CompletedTask;
        }

        public Task Send(string text, CancellationToken cancellation)
        {
            if (Key == null)
            {
                server.LastLogIn = FoxieMessage.FromJson(Encoding.ASCII.GetBytes(text))!;
                Key = new ScramblingKey(server.LastLogIn.FindText("token")!, World.Current.Clock);
                server.LogIns++;
                return Task.CompletedTask;
            }

            FoxieMessage[] messages = [.. Fudge.GetFromGame(text, Key)!.FindList(FoxieTypes.BatchKey)!.Cast<FoxieMessage>()];
            // Kept before the line can break below: the messages have arrived although their
            // sender gets an exception.
            server.Messages.AddRange(messages);
            foreach (FoxieMessage question in messages.Where(message => server.OpensRooms && message.Type == FoxieTypes.CheckRoom))
                server.Push(new FoxieMessage { [FoxieMessage.RequestIdKey] = question.RequestId, ["leave"] = 0 });
            if (!server.BreaksUnderNextMessage)
                return Task.CompletedTask;
            // Reset at once, so only one Send fails, with all the messages in its batch, and the
            // next line works again.
            server.BreaksUnderNextMessage = false;
            Break();
            throw new IOException("the line broke");
        }

        public async Task<string?> Receive(CancellationToken cancellation) => await Incoming.Reader.ReadAsync(cancellation);

        public Task Close()
        {
            Break();
            return Task.CompletedTask;
        }

        public Task<byte[]?> LoadPicture(string id, CancellationToken cancellation) => Task.FromResult(server.Pictures.GetValueOrDefault(id));

        public void Break()
        {
            IsOpen = false;
            // Null tells the reader that the line has ended; texts queued before it are still read
            // first.
            Incoming.Writer.TryWrite(null);
        }

        public void Dispose() => IsOpen = false;
    }
}
