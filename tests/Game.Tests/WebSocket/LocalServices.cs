using System.Net.Security;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tests.WebSocket;

/// <summary>The real services, in this process and over real lines. What they say can be held back for a while.</summary>
sealed class LocalServices : IDisposable
{
    /// <summary>Not all that is said has an answer.</summary>
    static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(15);

    /// <summary>For the relay that trusts the tickets of these services.</summary>
    public static byte[] RelayKey { get; } = [1, 2, 3];

    readonly string folder = Directory.CreateTempSubdirectory("services").FullName;
    readonly ListLogger log = new();
    readonly StoppableClock clock = new();
    readonly OnlineServices rules;
    readonly RpcDoor port;
    readonly Dictionary<object, Line> lines = [];
    readonly object news = new();
    TaskCompletionSource held = new();

    public LocalServices()
    {
        rules = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasNoLimitOfAccounts = true, Time = clock, RelayKey = RelayKey, BelievesPlaces = true }, log);
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, log);
        _ = new WebServices(rules, new WebDoor(port, log));
        port.Start();
        held.SetResult();
    }

    public IServicesSocket Open() => Open(this);

    /// <param name="owner">Whose line it is, for <see cref="Break"/>.</param>
    public IServicesSocket Open(object owner) =>
        lines[owner] = new Line(this, new ServicesSocket("localhost", port.Port, static (_, _, _, errors) => errors == SslPolicyErrors.None));

    /// <summary>
    /// In each frame, gives the services time to answer who has asked them. The worlds of a test run faster than the clock on the wall: on a
    /// busy machine their players would lose patience with an answer that is under way.
    /// </summary>
    public void KeepPaceWith(World world) => world.AddTurn(FrameStage.BeforeDraw, _ =>
    {
        if (lines.Values.Any(static line => line.IsOpening))
            WaitForNews(300);
        else if (lines.Values.Any(static line => line.IsAwaited))
            WaitForNews(32);
    });

    /// <summary>Ends when a player hears something, or after some milliseconds.</summary>
    public void WaitForNews(int most = 4)
    {
        lock (news)
            Monitor.Wait(news, most);
    }

    /// <summary>As when a cable is pulled: nobody says goodbye.</summary>
    public void Break(object owner) => lines[owner].Dispose();

    /// <summary>Nothing arrives at the players until <see cref="Release"/>.</summary>
    public void Hold() => held = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);

    public void Release() => held.SetResult();

    /// <summary>From now on, what players may do so often in a time is used up, however slow the machine is.</summary>
    public void StopClock() => clock.Stop();

    public void Dispose()
    {
        port.DisposeAsync().AsTask().Wait();
        rules.Dispose();
        Directory.Delete(folder, recursive: true);
        log.FailOnErrors();
    }

    void TellNews()
    {
        lock (news)
            Monitor.PulseAll(news);
    }

    sealed class StoppableClock : TimeProvider
    {
        long? end;

        public void Stop() => end = base.GetTimestamp();

        public override long GetTimestamp() => end ?? base.GetTimestamp();
    }

    sealed class Line(LocalServices services, ServicesSocket line) : IServicesSocket
    {
        volatile bool isBroken;
        volatile bool isOpening;
        long saidAt;

        /// <summary>The player waits to be let in, which always has an answer.</summary>
        public bool IsOpening => isOpening && !isBroken && services.held.Task.IsCompleted;

        public bool IsAwaited => Volatile.Read(ref saidAt) is var since && since != 0 && !isBroken && TimeProvider.System.GetElapsedTime(since) < LongestAnswer;

        public bool IsOpen => line.IsOpen;

        public DateTimeOffset? ServerTime => line.ServerTime;

        public async Task Connect(CancellationToken cancellation)
        {
            Say();
            isOpening = true;
            await line.Connect(cancellation).ConfigureAwait(false);
            services.TellNews();
        }

        public async Task Send(string text, CancellationToken cancellation)
        {
            Say();
            await line.Send(text, cancellation).ConfigureAwait(false);
            services.TellNews();
        }

        public async Task<string?> Receive(CancellationToken cancellation)
        {
            string? text = await line.Receive(cancellation).ConfigureAwait(false);
            isOpening = false;
            Volatile.Write(ref saidAt, 0);
            await services.held.Task.ConfigureAwait(false);
            services.TellNews();
            return isBroken ? null : text;
        }

        public Task Close() => line.Close();

        public Task<byte[]?> LoadPicture(string id, CancellationToken cancellation) => line.LoadPicture(id, cancellation);

        public void Dispose()
        {
            isBroken = true;
            line.Dispose();
        }

        void Say() => Volatile.Write(ref saidAt, TimeProvider.System.GetTimestamp());
    }
}
