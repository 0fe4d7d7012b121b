using Quorvane.Engine;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>A player's line is lost for some seconds.</summary>
/// <param name="State">Which state of the match must have begun.</param>
/// <param name="Delay">Seconds after that.</param>
/// <param name="Lines">To the match, to the services, or both, as when the whole network is away.</param>
sealed record LineCut(int Player, byte State, double Delay, double Seconds, Lines Lines)
{
    /// <summary>When something is counted, paid or asked for. A state that the mode doesn't have never comes.</summary>
    static readonly byte[] Moments =
    [
        GameStateId.RoundStarting, GameStateId.Running, GameStateId.RoundRunning, GameStateId.RoundEnding,
        GameStateId.Winners, GameStateId.Statistics, GameStateId.LevelUp, GameStateId.Reward,
    ];

    /// <summary>Right when a state begins, or at any moment of the last half minute.</summary>
    public static LineCut Draw(int player, GameMode mode, WorldRandom random)
    {
        const float fightAndResult = 35;
        byte fight = mode.Name == GameModeNames.Defuse ? GameStateId.RoundRunning : GameStateId.Running;
        var (state, delay) = random.Chance(0.5f) ? (Moments[random.Range(0, Moments.Length)], random.Range(0f, 0.5f)) : (fight, random.Range(0f, fightAndResult));
        return new LineCut(player, state, delay, random.Range(1f, 12f), (Lines)random.Range((int)Lines.Match, (int)Lines.Both + 1));
    }
}
