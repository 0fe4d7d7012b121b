using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Ties a match to the services: it opens a lost connection again, counts what the player does in public matches, and brings the statistics
/// home when the match ends.
/// </summary>
public sealed class GameVornSupport : Component
{
    const float SecondsBetweenTries = 15;

    static readonly Logger Log = Logger.Create(typeof(GameVornSupport));

    /// <summary>None in a world that didn't sign in.</summary>
    readonly VornClient? client = VornClient.IsInitialized ? VornClient.Instance : null;

    Task storing = Task.CompletedTask;
    Routine? retrying;

    /// <summary>Not set up yet: the statistics begin with the match.</summary>
    public required GameController Game { get; init; }

    public override void OnCreated()
    {
        if (RelayNetwork.Client.Room!.GetRoomAccess() == RoomAccess.Public)
            Owner.Add(new PlayerStatsCollector { Game = Game });
        Game.GameEnded.AddListener(OnGameEnded);
        GameManager.Instance.AddExitRoutine(WaitForStatistics);
        client?.ConnectionLost.Add(OnConnectionLost);
    }

    public override void OnDestroyed() => client?.ConnectionLost.Remove(OnConnectionLost);

    /// <summary>Tries until the connection is back or the match has ended.</summary>
    public void Reconnect()
    {
        retrying?.Stop();
        retrying = StartRoutine(Retry());
    }

    void OnGameEnded(GameEndedArgs args)
    {
        retrying?.Stop();
        if (client is { IsOnline: true } && StatsService.Instance.HasUnsavedChanges)
            storing = StatsService.Instance.StoreStatsAsync();
    }

    /// <summary>The way out goes on without them if it takes too long; the next match sends them again.</summary>
    IEnumerator<Wait> WaitForStatistics()
    {
        yield return Wait.For(storing);
        if (storing.Exception is { } failure)
            Log.Warning($"The player's statistics are not stored yet: {failure.GetBaseException().Message}");
    }

    /// <summary>Comes on a thread of the SDK.</summary>
    void OnConnectionLost() => World.MainThread.Post(() =>
    {
        if (this.Exists())
            Reconnect();
    });

    IEnumerator<Wait> Retry()
    {
        while (true)
        {
            Task reconnecting = client!.Reconnect();
            yield return Wait.For(reconnecting);
            if (client.IsOnline)
                yield break;
            Log.Warning($"The services don't answer; the next try is in {SecondsBetweenTries} s. {reconnecting.Exception?.GetBaseException().Message}");
            yield return Wait.Seconds(SecondsBetweenTries);
        }
    }
}
