using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>A match whose players stand still, so that only its rules decide, and what a test asks of it.</summary>
sealed class Stage(GameMode mode, int players) : IDisposable
{
    readonly SimulatedMatch match = new(mode, seed: 5, [.. Enumerable.Range(0, players).Select(static i => ClientPlan.Calm(i) with { StaysAlone = true })], frameRate: 30);

    public double Seconds => match.Seconds;

    /// <summary>What the match has found wrong in itself. A test that gives players what they haven't earned makes some of it.</summary>
    public string? Fault { get; private set; }

    /// <summary>Until the player's game has noticed, and so many seconds more.</summary>
    public void LoseLineOf(int player, double longer = 0)
    {
        match.CutLineOf(player, 60);
        for (double end = match.Seconds + 30; In(player, static () => GameController.Instance!.IsStateMachineRunning);)
        {
            Assert.True(match.Seconds < end, "The line isn't lost.");
            Step();
        }

        Run(longer);
        match.CutLineOf(player, 0);
    }

    public void Leave(int player) => match.Leave(player);

    public int Find(Team side, int but = -1) => Enumerable.Range(0, players).First(player => player != but && In(player, static () => GameController.LocalTeam) == side);

    public T In<T>(int player, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(player).Enter();
        return read();
    }

    public void In(int player, Action action) => In(player, () =>
    {
        action();
        return true;
    });

    /// <param name="condition">Asked while the player's match runs.</param>
    public void RunUntil(int player, Func<bool> condition, double limit = 60)
    {
        for (double end = match.Seconds + limit; !In(player, () => GameController.Instance?.IsStateMachineRunning == true && condition());)
        {
            Assert.True(match.Seconds < end, $"Player {player} is in state {In(player, static () => GameController.Instance?.CurrentStateId)}.");
            Step();
        }
    }

    public void Run(double seconds)
    {
        for (double end = match.Seconds + seconds; match.Seconds < end;)
            Step();
    }

    public void Dispose() => match.Dispose();

    void Step()
    {
        string? fault = match.Step();
        Fault ??= fault;
        for (int i = 0; i < players; i++)
            In(i, static () => PlayerControls.Instance?.SetSourceType(InputSourceType.Keyboard));
    }
}
