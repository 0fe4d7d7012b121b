using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>In deathmatch, the sides have a point for each kill that this client saw during the fight, whoever was master.</summary>
sealed class SidePointsWatch : MatchWatch, HitListener
{
    /// <summary>A kill goes to the master client, and its point comes back. When it leaves meanwhile, the next one writes.</summary>
    const float Patience = 2;

    /// <summary>Until others have taken over from a master client whose line was lost, and it has come back.</summary>
    const double SecondsToSettle = 20;

    readonly int[] kills = new int[(int)Team.Ct + (int)Team.Tr + 1];
    DeathmatchController? game;
    float wrongFor;
    bool isComplete;

    public override string? FindFault(float seconds)
    {
        if (GameController.Instance is not DeathmatchController current)
            return null;
        RelayRoom room = RelayNetwork.Client.Room!;
        if (game == null)
        {
            game = current;
            HitManager.Instance.AddListener(this);
            isComplete = game.CurrentStateId < GameStateId.Running;
        }

        // Nobody tells those who were away how many died meanwhile, and who comes back as master client may miss a kill of that moment.
        isComplete &= Conditions.IsCalm(RelayNetwork.Client.LocalPlayer.ActorNumber, SecondsToSettle) && Conditions.IsCalm(room.MasterClientId, SecondsToSettle);
        bool isRight = !isComplete || (room.GetTeamScore(Team.Ct) == kills[(int)Team.Ct] && room.GetTeamScore(Team.Tr) == kills[(int)Team.Tr]);
        wrongFor = isRight ? 0 : wrongFor + seconds;
        return wrongFor <= Patience
            ? FindWrongResult(room)
            : $"The sides have {room.GetTeamScore(Team.Ct)} and {room.GetTeamScore(Team.Tr)} points for {kills[(int)Team.Ct]} and {kills[(int)Team.Tr]} kills.";
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (hit.Victim.IsDead() && game!.StateMachine.CurrentState is DeathmatchRunningState fight && fight.IsInTime(hit.HitTime))
            kills[(int)hit.Shooter.GetBodyTeam()]++;
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
    }

    static string? FindWrongResult(RelayRoom room)
    {
        if (room.GetStateId() < GameStateId.Winners)
            return null;
        int ct = room.GetTeamScore(Team.Ct), tr = room.GetTeamScore(Team.Tr);
        FinalWinTeam right = ct == tr ? FinalWinTeam.Draw() : FinalWinTeam.Win(ct > tr ? Team.Ct : Team.Tr);
        FinalWinTeam result = room.GetFinalResult();
        return result == right ? null : $"With {ct} points to {tr} the result is {result}.";
    }
}
