using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;

namespace Quorvane.Zandrove.App.PlayedMatch;

/// <summary>
/// A bot and its turns. Those of a played match are taken on other threads: whatever the bot loads or ponders, the player's picture doesn't
/// wait for it. Then its world belongs to those threads, and hears through <see cref="MainThread.Post(Action)"/> what it shall do.
/// </summary>
/// <param name="number">Which of the player's bots it is.</param>
/// <param name="userId">As the relay knows it.</param>
/// <param name="arrival">When it comes, on the player's clock.</param>
/// <param name="threads">Null to take turns with the player, so that everything happens in the same order each time.</param>
/// <param name="enter">Brings it into the room.</param>
sealed class Opponent(int number, string userId, BotClient client, double arrival, TaskScheduler? threads, Func<Task> enter) : IDisposable
{
    /// <summary>Made once: ten bots take 600 turns a second.</summary>
    Action? takeTurn;
    Task turn = Task.CompletedTask;
    float secondsSinceTurn;

    /// <summary>Of the turn that is taken: the player's clock at its beginning, and its length.</summary>
    (double Time, float Seconds) current;

    public int Number => number;

    public string UserId => userId;

    public World World => client.World;

    public bool IsLeaving => client.IsLeaving;

    public bool IsDone => turn.IsCompleted && client.IsDone;

    public void Leave() => client.Leave();

    /// <summary>Takes the bot's next frame. If it is still busy with the last one, the next will be longer.</summary>
    public void Step(double time, float seconds)
    {
        secondsSinceTurn += seconds;
        if (!turn.IsCompleted)
            return;
        if (turn.Exception is { } error)
            World.Log.LogError(error.GetBaseException(), "A bot's turn failed");
        current = (time, secondsSinceTurn);
        secondsSinceTurn = 0;
        if (threads == null)
            TakeTurn();
        else
            turn = Task.Factory.StartNew(takeTurn ??= TakeTurn, CancellationToken.None, TaskCreationOptions.HideScheduler, threads);
    }

    /// <summary>Waits for the end of its turn.</summary>
    public void Dispose()
    {
        Task.WaitAny(turn);
        client.Dispose();
    }

    void TakeTurn()
    {
        if (!client.IsUnderWay && current.Time >= arrival)
            client.Enter(enter);
        client.Act();
        World.Step(current.Seconds);
    }
}
