using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;

namespace Quorvane.Zandrove.App.PlayedMatch;

/// <summary>
/// A bot and its turns. Those of a played match are taken on other threads: whatever the bot loads or ponders, the player's picture doesn't
/// wait for it. Then its world belongs to those threads, and hears through <see cref="MainThread.Post(Action)"/> what it shall do.
/// </summary>
/// <param name="number">Which of the player's bots it is.</param>
/// <param name="arrival">When it comes, on the player's clock.</param>
/// <param name="threads">Null to take turns with the player, so that everything happens in the same order each time.</param>
sealed class Opponent(int number, BotClient client, double arrival, TaskScheduler? threads) : IDisposable
{
    Task turn = Task.CompletedTask;
    float secondsSinceTurn;

    public int Number => number;

    public World World => client.World;

    public bool IsLeaving => client.IsLeaving;

    public bool IsDone => turn.IsCompleted && client.IsDone;

    public void Leave() => client.Leave();

    /// <summary>Takes the bot's next frame. If it is still busy with the last one, the next will be longer.</summary>
    /// <param name="enter">Brings it into the room.</param>
    public void Step(double time, float seconds, Func<Task> enter)
    {
        secondsSinceTurn += seconds;
        if (!turn.IsCompleted)
            return;
        if (turn.Exception is { } error)
            World.Log.LogError(error.GetBaseException(), "A bot's turn failed");
        float length = secondsSinceTurn;
        secondsSinceTurn = 0;
        if (threads == null)
            TakeTurn(time, length, enter);
        else
            turn = Task.Factory.StartNew(() => TakeTurn(time, length, enter), CancellationToken.None, TaskCreationOptions.HideScheduler, threads);
    }

    /// <summary>Waits for the end of its turn.</summary>
    public void Dispose()
    {
        Task.WaitAny(turn);
        client.Dispose();
    }

    void TakeTurn(double time, float seconds, Func<Task> enter)
    {
        if (!client.IsUnderWay && time >= arrival)
            client.Enter(enter);
        client.Act();
        World.Step(seconds);
    }
}
