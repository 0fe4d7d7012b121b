using Quorvane.Engine;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>The master client goes in one of the match's states.</summary>
/// <param name="Delay">Seconds after the state has begun.</param>
/// <param name="Outage">How long its line is lost, or null if the player leaves.</param>
sealed record MasterFate(byte State, double Delay, double? Outage)
{
    static readonly byte[] States =
    [
        GameStateId.WaitingForPlayers, GameStateId.WarmUp, GameStateId.Starting, GameStateId.RoundStarting, GameStateId.Running,
        GameStateId.RoundRunning, GameStateId.BombPlanted, GameStateId.RoundEnding, GameStateId.Winners, GameStateId.Statistics,
    ];

    /// <summary>Often right when a state begins, while others still hear of it. A state that the mode doesn't have never comes.</summary>
    public static MasterFate Draw(WorldRandom random) => new(
        States[random.Range(0, States.Length)],
        random.Chance(0.5f) ? random.Range(0f, 0.3f) : random.Range(0f, 5f),
        random.Chance(0.5f) ? random.Range(1f, 30f) : null);
}
