using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>One way into a room: the connection, its retries and the progress. The other files have the steps of each kind of run.</summary>
sealed partial class MatchmakingRun
{
    const int MaxConnectAttempts = 10;

    /// <summary>After the last attempt that began within this time, the player hears why there is no connection.</summary>
    static readonly TimeSpan LongestTry = TimeSpan.FromSeconds(30);

    static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(0.25);
    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(2);

    /// <summary>A line that is dead already must not hold the player up.</summary>
    static readonly TimeSpan TimeForGoodbye = TimeSpan.FromSeconds(0.5);

    static readonly Logger Log = Logger.Create(typeof(Matchmaker));

    readonly WorldClock clock = World.Current.Clock;
    readonly Region region;
    readonly GameSearchRequest request;
    readonly MatchmakingProgressHandler? handler;
    readonly CancellationToken cancellation;

    public MatchmakingRun(Region region, GameSearchRequest request, MatchmakingProgressHandler? handler, CancellationToken cancellation)
    {
        this.region = region;
        this.request = request;
        this.handler = handler;
        this.cancellation = cancellation;
    }

    static RelayClient Client => RelayNetwork.Client;

    /// <summary>Players of different versions never meet.</summary>
    TypedLobby Lobby => new(request.GameVersion.Length > 0 ? request.GameVersion : Device.GameVersion, LobbyType.SqlLobby);

    /// <summary>Ends the connection, but doesn't wait for long: a later run waits for the rest.</summary>
    public Task GiveUp() => Task.WhenAny(RelayTasks.LeaveAndDisconnect(), Task.Delay(TimeForGoodbye, clock));

    /// <summary>Opens a new connection as the player of the request.</summary>
    async Task Connect()
    {
        cancellation.ThrowIfCancellationRequested();
        await RelayTasks.LeaveAndDisconnect();
        if (request.UserId.Length > 0)
            Client.UserId = request.UserId;
        Client.PlayerName = request.PlayerName;
        await ConnectWithRetries(static () => Task.CompletedTask);
        ReportProgress();
    }

    /// <summary>Runs a step, and runs it again over a new connection when the old one was lost.</summary>
    async Task ConnectWithRetries(Func<Task> step)
    {
        long start = clock.GetTimestamp();
        for (int attempt = 1; ; attempt++)
        {
            DisconnectCause cause;
            try
            {
                if (!Client.IsConnected)
                    await ConnectToRegion();
                await step();
                return;
            }
            catch (DisconnectedException e) when (attempt < MaxConnectAttempts && CanPass(e.Cause) && clock.GetElapsedTime(start) < LongestTry)
            {
                Log.Info($"Attempt {attempt}: {e.Message}");
                cause = e.Cause;
            }

            TimeSpan pause = cause == DisconnectCause.DisconnectByServerUserLimit ? RetryDelay : FirstPause * (1 << (attempt - 1));
            await Pause(pause < RetryDelay ? pause : RetryDelay);
        }
    }

    async Task ConnectToRegion()
    {
        await RelayTasks.Disconnect();   // the last one may still be ending
        try
        {
            await RelayTasks.Connect(region.Address, region.Port, "", Device.GameVersion, cancellation);
        }
        catch (DisconnectedException e) when (region.FallbackAddress != region.Address)
        {
            Log.Info($"{e.Message} Trying {region.FallbackAddress}.");
            await RelayTasks.Disconnect();
            await RelayTasks.Connect(region.FallbackAddress, region.Port, "", Device.GameVersion, cancellation);
        }
    }

    /// <summary>Trying again changes nothing about who the player is or which version they have.</summary>
    static bool CanPass(DisconnectCause cause) => cause is not (DisconnectCause.InvalidAuthentication or DisconnectCause.AuthenticationTicketExpired
        or DisconnectCause.InvalidRegion or DisconnectCause.DisconnectByNewerConnection);

    void ReportProgress()
    {
        cancellation.ThrowIfCancellationRequested();
        if (Client.IsConnected)
            handler?.Invoke(region, Client.PlayersOnline, Client.Ping);
    }

    Task Pause(TimeSpan length) => Task.Delay(length, clock, cancellation);
}
