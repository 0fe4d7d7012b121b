using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>The way back after a lost connection.</summary>
public sealed partial class GameManager
{
    const float SecondsToComeBack = 20;

    static readonly TimeSpan TimeBetweenTries = TimeSpan.FromSeconds(0.5);

    /// <summary>Who leaves must not find themselves in the room again.</summary>
    readonly CancellationTokenSource left = new();

    /// <summary>The way back into the room, while somebody is on it.</summary>
    Task comingBack = Task.CompletedTask;

    bool isReconnecting;

    /// <summary>Counts the lost connections: the next one may come before the last way back has ended.</summary>
    int interruptions;

    /// <summary>The services belong to this match: they were there when it began.</summary>
    readonly bool hadServices = FoxieVorn.Instance is { IsConnected: true };

    /// <summary>Engine time.</summary>
    double lastSawServices;

    bool MissesServices => hadServices && FoxieVorn.Instance is not { IsConnected: true };

    /// <summary>Comes back into the room within 20 s, or leaves with an error. The state machine rests meanwhile.</summary>
    public void Reconnect()
    {
        // A player who looks for the next match has left this room on purpose: there is none to go back to.
        if (isReconnecting || leaving != null || Matchmaker.IsRunning || RelayNetwork.Client.Room == null)
            return;
        if (FoxieVorn.Instance is { IsServerClosed: true })
            LeaveWithError(LocalizedTerms.MatchFailure.Gone);   // which is still true if the server is back before the menu tells it
        else
            (comingBack = ComeBack()).Forget();
    }

    async Task ComeBack()
    {
        int number = ++interruptions;
        isReconnecting = true;
        if (isStarted)
            game!.StopStateMachine();
        ReconnectDialog.ShowCountdown(SecondsToComeBack);
        WayBack way;
        using (var limit = new CancellationTokenSource(TimeSpan.FromSeconds(SecondsToComeBack), World.Clock))
        using (left.Token.Register(limit.Cancel))
            way = await TryToRejoin(limit.Token);
        if (!this.Exists() || leaving != null)
            return;
        if (way.Error != null)
        {
            LeaveAsync(finished: false, way.Error, way.IsMatchLost).Forget();
            return;
        }

        isReconnecting = false;
        ReconnectDialog.Hide();
        if (isSetUp)
            RelayNetwork.Client.IsMessageQueueRunning = true;
        if (!isStarted)
            return;
        await CoroutineAwaiter.AwaitRoutine(game!.WaitForNetworkObjects());
        if (this.Exists() && leaving == null && number == interruptions)
            game.StartStateMachine();
    }

    async Task<WayBack> TryToRejoin(CancellationToken limit)
    {
        try
        {
            while (true)
            {
                await RelayTasks.Disconnect();   // what is left of the old connection
                limit.ThrowIfCancellationRequested();

                // After a long break the relay wants a new ticket, which the services give.
                if (!MissesServices && await Rejoin(limit))
                    return default;
                await Task.Delay(TimeBetweenTries, World.Clock, limit);
            }
        }
        catch (JoinRoomFailedException e)
        {
            return (RoomErrorCode)e.ErrorCode switch
            {
                RoomErrorCode.JoinFailedFoundExcludedUserId => new(LocalizedTerms.MatchFailure.Removed, IsMatchLost: false),
                RoomErrorCode.GameDoesNotExist => new(LocalizedTerms.MatchFailure.Gone, IsMatchLost: true),
                _ => new(LocalizedTerms.MatchFailure.ReconnectFailed, IsMatchLost: true),
            };
        }
        catch (Exception e) when (e is OperationCanceledException or RejoinFailedException)
        {
            return new(LocalizedTerms.MatchFailure.ReconnectFailed, IsMatchLost: false);
        }
    }

    static async Task<bool> Rejoin(CancellationToken limit)
    {
        try
        {
            await RelayTasks.ReconnectAndRejoin(isMessageQueueRunning: false, limit);
            return true;
        }
        catch (DisconnectedException e)
        {
            Log.Info($"Not back in the room: {e.Message}");
            return false;
        }
    }

    /// <summary>The match goes on while their line is opened again: a master client that stopped would stop everybody.</summary>
    void WatchServices()
    {
        if (!MissesServices)
            lastSawServices = World.Clock.Time;
        else if (World.Clock.Time - lastSawServices > SecondsToComeBack)
            LeaveWithError(LocalizedTerms.MatchFailure.ReconnectFailed);
    }

    /// <param name="Error">What to tell the player when there is none, or null.</param>
    /// <param name="IsMatchLost">See <see cref="MatchExitHandler"/>.</param>
    readonly record struct WayBack(string? Error, bool IsMatchLost);
}
