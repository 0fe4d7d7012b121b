using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Which side the local player plays on.</summary>
public abstract partial class GameController
{
    const float CameraHeight = 2;

    double? joinTime;

    /// <summary>Counted from the moment when the player first took a side, also while the game stalls.</summary>
    public double PlayedSeconds => joinTime is { } start ? World.Clock.RealSeconds - start : 0;

    /// <summary>Sides of people stay balanced: nobody joins the larger one. Where a bot can make room, friends may play together against the others.</summary>
    public bool CanJoinTeam(Team team)
    {
        if (team == Team.None)
        {
            Log.Error("Nobody can join no side.");
            return false;
        }

        return CountOtherPeople(team) <= CountOtherPeople(team.Opposite()) || CountOtherPeople(team) < CountOthers(team);
    }

    public void SelectTeam(Team team)
    {
        Team before = LocalTeam;
        TeamSelectView sides = GameView.GetView<TeamSelectView>();
        if (team == before)
        {
            sides.Hide();
            return;
        }

        sides.IsAnswered = true;
        LocalRoomPlayer.SetTeam(team);
        if (before == Team.None)
            OnJoinedTeam();
        else
            OnChangedTeam();
        if (!CanSpawn)
            sides.Hide();   // else it goes when the player lives
    }

    void OnJoinedTeam()
    {
        joinTime ??= World.Clock.RealSeconds;
        PlaceCameraAtSpawn();
        SpawnOrWatch();
    }

    /// <summary>Nobody takes a body along to the other side.</summary>
    void OnChangedTeam()
    {
        if (LocalPlayer != null)
            RequestDie();
        else
            SpawnOrWatch();
    }

    /// <summary>Lets the player choose.</summary>
    void OfferTeams()
    {
        if (!TeamSelectionEnabled || IsDecided)
            return;
        if (LocalRoomPlayer.IsSimulated())
        {
            StartRoutine(AutoSelectTeam());
            return;
        }

        GameView.GetView<TeamSelectView>().Show();
        Log.Debug("The player can choose a side.");
    }

    /// <summary>
    /// For players whom nobody steers. They choose one after the other, in the order of their numbers: all at once they would see
    /// the same sides and take the same one.
    /// </summary>
    IEnumerator<Wait> AutoSelectTeam()
    {
        yield return Wait.Until(() => RelayNetwork.Client.InRoom && !IsSomebodyBefore());
        if (LocalTeam == Team.None)
            SelectTeam(CountOthers(Team.Tr) < CountOthers(Team.Ct) ? Team.Tr : Team.Ct);
    }

    static bool IsSomebodyBefore()
    {
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].IsLocal)
                return false;
            if (players[i].IsSimulated() && !players[i].IsInactive && !players[i].HasTeam())
                return true;
        }

        return false;
    }

    static int CountOtherPeople(Team team) =>
        RelayNetwork.Client.Room!.Players.Count(player => !player.IsLocal && !player.IsSimulated() && player.GetTeam() == team);

    static int CountOthers(Team team) =>
        RelayNetwork.Client.Room!.Players.CountOfTeam(team) - (LocalTeam == team ? 1 : 0);

    /// <summary>Until the player lives: a look at the place where that will be.</summary>
    void PlaceCameraAtSpawn()
    {
        Vector3 place = spawnPoints.Pick(LocalTeam).Position;
        WorldCamera.Transform.Position = place + new Vector3(0, CameraHeight, 0);
        WorldCamera.Transform.LookAt(place);
    }
}
