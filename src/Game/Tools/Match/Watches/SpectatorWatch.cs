using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Tools;

/// <summary>In the bomb mode, the dead watch a living team-mate as long as there is one.</summary>
sealed class SpectatorWatch : MatchWatch
{
    /// <summary>Longer than the own death and the killer are shown.</summary>
    const float Patience = 8;

    float blindFor;

    public override string? FindFault(float seconds)
    {
        bool isBlind = GameController.Instance is DefuseController { CurrentStateId: GameStateId.RoundRunning or GameStateId.BombPlanted } game
            && game.IsStateMachineRunning
            && game.PlayerControls.Player == null
            && !BombManager.Instance.IsExploded   // whoever the bomb has killed looks at it
            && SpectatorController.HasTargets;
        blindFor = isBlind ? blindFor + seconds : 0;
        return blindFor > Patience ? $"The player has been dead for {Patience} s, and watches none of the team-mates who live." : null;
    }
}
