using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>In the bomb mode, each round brings one point, and it goes to the side that this client saw win.</summary>
sealed class RoundWatch : MatchWatch
{
    /// <summary>The master client may have decided before it heard of the last deaths, and of players who change sides.</summary>
    const float Patience = 1;

    /// <summary>Until others have taken over from a master client whose line was lost, and it has come back.</summary>
    const double SecondsToSettle = 20;

    double runningSince = double.PositiveInfinity;
    byte lastState;
    int lastSides;
    float sidesHeldFor;
    float defendersGoneFor;

    public override string? FindFault(float seconds)
    {
        if (GameController.Instance is not DefuseController { Settings: DefuseSettings rules })
            return null;
        RelayRoom room = RelayNetwork.Client.Room!;
        byte state = room.GetStateId();
        string? fault = state < GameStateId.RoundStarting ? null : FindWrongPoints(room, state);
        if (state is GameStateId.RoundRunning or GameStateId.BombPlanted)
            runningSince = room.GetStateStartTime();
        FollowSides(room.Players, seconds);
        bool isNew = state != lastState;
        bool sawAll = lastState is GameStateId.RoundRunning or GameStateId.BombPlanted;
        lastState = state;
        if (fault != null || !isNew || !sawAll || state != GameStateId.RoundEnding || sidesHeldFor < Patience || !Conditions.IsCalm(room.MasterClientId, SecondsToSettle))
            return fault;
        return FindWrongWinner(room, rules);
    }

    static string? FindWrongPoints(RelayRoom room, byte state)
    {
        int points = room.GetTeamScore(Team.Ct) + room.GetTeamScore(Team.Tr);
        int ended = room.GetRoundNumber() - (state < GameStateId.RoundEnding ? 1 : 0);
        return points == ended ? null : $"{ended} rounds have ended, and the sides have {room.GetTeamScore(Team.Ct)} and {room.GetTeamScore(Team.Tr)} points in state {state}.";
    }

    void FollowSides(IReadOnlyList<RelayPlayer> players, float seconds)
    {
        int sides = 0;
        for (int i = 0; i < players.Count; i++)
            sides = HashCode.Combine(sides, players[i].ActorNumber, players[i].GetTeam());
        sidesHeldFor = sides == lastSides ? sidesHeldFor + seconds : 0;
        lastSides = sides;
        defendersGoneFor = players.IsTeamEliminated(Team.Ct) ? defendersGoneFor + seconds : 0;
    }

    string? FindWrongWinner(RelayRoom room, DefuseSettings rules)
    {
        BombManager bomb = BombManager.Instance;
        Team winner = room.GetRoundWinner().Team;
        bool wasInTime = bomb.IsPlanted && bomb.PlantTime >= runningSince && bomb.PlantTime - runningSince < rules.RoundRunningTime;
        string story = $"{winner} won; planted in time {wasInTime}, defused {bomb.IsDone && bomb.IsDefused}, exploded {bomb.IsExploded}, defenders gone for {defendersGoneFor:0.00} s.";
        if (wasInTime && bomb.IsDone)
            return winner == (bomb.IsDefused ? Team.Ct : Team.Tr) ? null : story;
        bool isRight = winner == Team.Tr ? defendersGoneFor > 0 : !wasInTime && defendersGoneFor < Patience;
        return isRight ? null : story;
    }
}
