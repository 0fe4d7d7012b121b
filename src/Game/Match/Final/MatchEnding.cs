using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>What follows the statistics, in every mode alike: experience, rewards, the vote for the next level, and the way there.</summary>
public static class MatchEnding
{
    /// <summary>Players of a public match go on together. Others come back to where they met.</summary>
    public static GameStateTransitions AddEnding(this GameStateTransitions transitions) =>
        transitions
            .Add(GameStateId.Statistics, static () => RelayNetwork.Client.Room!.GetRoomAccess() == RoomAccess.Public ? GameStateId.LevelUp : GameStateId.Finished)
            .Add(GameStateId.LevelUp, GameStateId.Reward)
            .Add(GameStateId.Reward, GameStateId.NextLevelVote)
            .Add(GameStateId.NextLevelVote, GameStateId.WaitForNextGame)
            .Add(GameStateId.WaitForNextGame, GameStateId.Finished);

    /// <param name="levelUpDuration">Each mode has its own.</param>
    public static void AddEnding(this GameStateMachine machine, ModeSettings rules, double levelUpDuration)
    {
        machine.AddState(new LevelUpState(levelUpDuration));
        machine.AddState(new RewardState(rules.RewardDuration));
        machine.AddState(new NextLevelVoteState(rules.NextLevelVotingDuration));
        machine.AddState(new WaitForNextGameState(rules.WaitForNextGameTime, rules.MaxSessionId));
    }
}
