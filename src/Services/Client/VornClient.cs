using Microsoft.Extensions.Logging;
using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>
/// A player's way to the online services: one connection, the sign-in, and a client for each service. Several can live in one
/// process. Tasks do their work on threads of the pool, and notifications come on them; nothing here waits for the main thread.
/// It doesn't reconnect by itself: whoever hears <see cref="ConnectionLost"/> calls <see cref="Reconnect"/>.
/// </summary>
public sealed partial class VornClient : IAsyncDisposable
{
    const int RequestTimeoutMs = 120_000;

    readonly Gate turn = new();
    readonly VornClientSettings settings;
    readonly SignInServices signIn;
    volatile SynchronizationContext? mainThread;
    volatile Ticket? ticket;
    volatile bool signedIn;
    bool servicesRun;
    volatile bool disposed;

    /// <summary>A ticket and the credentials that it was issued for.</summary>
    sealed record Ticket(string Text, Credentials Owner);

    public VornClient(VornClientSettings settings, ILogger log, TimeProvider? time = null)
    {
        this.settings = settings;
        Log = log;
        SignedIn = new VornCallback(log);
        ConnectionLost = new VornCallback(log);
        Connection = new RpcConnection(log, time) { RequestTimeoutMs = RequestTimeoutMs, CertificateCheck = settings.CertificateCheck };
        Connection.ConnectionFailedEvent += () =>
        {
            if (!disposed)
                _ = InTurn(() => Task.CompletedTask);
        };
        signIn = new SignInServices(Connection);
        Services = CreateServices();
    }

    /// <summary>
    /// The player is online, after a sign-in or a reconnect, and all services are loaded. Comes before their tasks complete,
    /// so a handler must not wait for them.
    /// </summary>
    public VornCallback SignedIn { get; }

    /// <summary>The signed-in connection was lost; raised once for each loss. The ticket is kept for <see cref="Reconnect"/>.</summary>
    public VornCallback ConnectionLost { get; }

    public RpcConnection Connection { get; }

    public ILogger Log { get; }

    /// <summary>In the order in which they were created.</summary>
    public IReadOnlyList<VornServiceBase> Services { get; }

    public string PrimaryHost { get; set; } = "localhost";

    /// <summary>Tried when the primary host can't be reached; empty for none.</summary>
    public string FallbackHost { get; set; } = "";

    public int ServicePort { get; set; } = 2222;

    /// <summary>Connected, signed in, and all services loaded.</summary>
    public bool IsOnline => signedIn && Connection.IsConnected;

    public bool HasTicket => ticket is not null;

    /// <summary>False runs the actions of <see cref="PostToMainThread"/> at once, where they are posted.</summary>
    public bool PostToMainThreadEnabled { get; set; } = true;

    /// <summary>
    /// Connects, signs in and loads all services. A ticket that the same player has earned before is used again; when the server
    /// refuses it, or when another player signs in, a new one is asked for. Does nothing for the player who is online already.
    /// </summary>
    /// <exception cref="RpcConnectionException">No server can be reached, or the line broke on the way.</exception>
    /// <exception cref="RpcException">The server refused the credentials, or a service couldn't load.</exception>
    public Task SignIn(Credentials credentials)
    {
        ArgumentNullException.ThrowIfNull(credentials);
        mainThread = SynchronizationContext.Current;
        return Task.Run(() => InTurn(async () =>
        {
            bool samePlayer = ticket?.Owner.AreOfSamePlayer(credentials) ?? false;
            if (IsOnline && samePlayer)
                return;
            if (!samePlayer)
                await SignOut();

            await Connect();
            if (!await TryHandshake())
            {
                ticket = new Ticket(await Authenticate(credentials), credentials);
                await Handshake(ticket);
            }

            await StartServices();
        }));
    }

    /// <summary>Connects and resumes with the ticket held. Does nothing while online.</summary>
    /// <exception cref="VornException">Nobody has signed in.</exception>
    public Task Reconnect() => Task.Run(() => InTurn(async () =>
    {
        Ticket held = ticket ?? throw new VornException("Nobody is signed in; a reconnect needs the ticket of a sign-in.");
        if (IsOnline)
            return;

        await Connect();
        await Handshake(held);
        await StartServices();
    }));

    /// <summary>Drops the ticket, disconnects and empties the services. The server isn't asked, and <see cref="ConnectionLost"/> stays silent.</summary>
    public Task Logout() => Task.Run(async () =>
    {
        // A sign-in that still waits for the server would hold the turn: this ends it.
        await Connection.Disconnect();
        await InTurn(SignOut);
    });

    /// <summary>Milliseconds since 1970-01-01 00:00 UTC by the server's clock.</summary>
    public Task<long> GetServerTime() => signIn.Vorn.SystemTime();

    /// <summary>Tries the primary host, then the fallback host. Does nothing while connected.</summary>
    /// <exception cref="RpcConnectionException">Neither can be reached.</exception>
    public async Task Connect()
    {
        try
        {
            await Connection.Connect(PrimaryHost, ServicePort);
        }
        catch (RpcConnectionException error) when (FallbackHost.Length > 0)
        {
            Log.LogInformation("{Reason} Trying {Host}.", error.Message, FallbackHost);
            await Connection.Connect(FallbackHost, ServicePort);
        }
    }

    /// <inheritdoc cref="RpcConnection.RegisterListener"/>
    public void RegisterListener(object listener) => Connection.RegisterListener(listener);

    public void UnregisterListener(object listener) => Connection.UnregisterListener(listener);

    /// <summary>Runs an action on the thread that called <see cref="SignIn"/>; at once when there was none with a loop.</summary>
    public void PostToMainThread(Action action)
    {
        ArgumentNullException.ThrowIfNull(action);
        if (PostToMainThreadEnabled && mainThread is { } context)
            context.Post(_ => action(), null);
        else
            action();
    }

    /// <summary>Stops the services, ends their background work and closes the connection. The client can't be used again.</summary>
    public ValueTask DisposeAsync() => disposed ? default : new(Task.Run(async () =>
    {
        await Connection.Disconnect();
        await InTurn(async () =>
        {
            disposed = true;
            signedIn = false;
            StopServices();
            foreach (VornServiceBase service in Services)
                Guard(service.Release);
            await Connection.Disconnect();
        });
    }));

    /// <summary>
    /// Sign-ins, sign-outs and losses happen one after another. A loss that nobody has dealt with comes first, so that it is
    /// noticed even when it happened at the very end of a sign-in or a new sign-in was faster than its notice.
    /// </summary>
    async Task InTurn(Func<Task> step)
    {
        while (true)
        {
            bool wasSignedIn;
            using (await turn.Enter())
            {
                ObjectDisposedException.ThrowIf(disposed, this);
                if (!servicesRun || Connection.State != ConnectionState.ConnectionFailed)
                {
                    await step();
                    return;
                }

                wasSignedIn = signedIn;
                signedIn = false;
                StopServices();
            }

            if (wasSignedIn)
                ConnectionLost.Invoke();
        }
    }

    async Task<string> Authenticate(Credentials credentials) =>
        await signIn.Authenticate(credentials, settings.GameId, settings.GameVersion, settings.Platform)
        ?? throw new VornException("The server accepted the sign-in but sent no ticket.");

    /// <returns>False without a ticket, or when the server no longer takes the one held.</returns>
    async Task<bool> TryHandshake()
    {
        if (ticket is not { } held)
            return false;

        try
        {
            await Handshake(held);
            return true;
        }
        catch (RpcException refusal)
        {
            Log.LogInformation("The ticket held is no longer good: {Reason} Signing in anew.", refusal.Message);
            return false;
        }
    }

    /// <summary>The server sends events from here on. They wait until the services listen.</summary>
    Task Handshake(Ticket held)
    {
        signedIn = false;
        if (servicesRun)
            StopServices();
        Connection.DispatchEvents = false;
        return signIn.Handshake.Handshake(held.Text);
    }

    async Task StartServices()
    {
        servicesRun = true;
        try
        {
            await Task.WhenAll(Services.Select(service => Task.Run(service.Load)));
            foreach (VornServiceBase service in Services)
                service.RegisterListeners();
        }
        finally
        {
            Connection.DispatchEvents = true;
        }

        if (!Connection.IsConnected)
            throw new RpcConnectionException("The connection was lost while the services were loading.");
        signedIn = true;
        SignedIn.Invoke();
    }

    void StopServices()
    {
        Connection.DispatchEvents = false;
        foreach (VornServiceBase service in Services)
            Guard(service.UnregisterListeners);
        foreach (VornServiceBase service in Services)
            Guard(service.ResetState);
        Connection.DispatchEvents = true;
        servicesRun = false;
    }

    async Task SignOut()
    {
        ticket = null;
        signedIn = false;
        await Connection.Disconnect();
        StopServices();
        foreach (VornServiceBase service in Services)
            Guard(service.ForgetPlayer);
    }

    /// <summary>One service that fails to stop must not keep the others running.</summary>
    void Guard(Action stop)
    {
        try
        {
            stop();
        }
        catch (Exception error)
        {
            Log.LogError(error, "{Service} failed in {Step}.", stop.Target?.GetType().Name, stop.Method.Name);
        }
    }
}
