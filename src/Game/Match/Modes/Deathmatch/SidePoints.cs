using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// A point for each kill. Every client counts them, and the master client writes its count into the room: so a new master client
/// knows of the kills that the last one had not written yet.
/// </summary>
sealed class SidePoints
{
    int ct;
    int tr;

    public void Count(Team side)
    {
        CatchUp();
        if (side == Team.Ct)
            ct++;
        else
            tr++;
        Publish();
    }

    /// <summary>Does nothing unless this client is the master client and knows of more points than the room.</summary>
    public void Publish()
    {
        if (!RelayNetwork.Client.IsMasterClient)
            return;
        PropertyTable changes = [];
        Stage(changes);
        if (changes.Count > 0)
            RelayNetwork.Client.Room!.SetCustomProperties(changes);
    }

    /// <summary>Whoever came late, or was away, knows less than the room.</summary>
    void CatchUp()
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        ct = Math.Max(ct, room.GetTeamScore(Team.Ct));
        tr = Math.Max(tr, room.GetTeamScore(Team.Tr));
    }

    void Stage(PropertyTable changes)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        if (ct > room.GetTeamScore(Team.Ct))
            changes[RoomProperties.TeamScoreKey(Team.Ct)] = ct;
        if (tr > room.GetTeamScore(Team.Tr))
            changes[RoomProperties.TeamScoreKey(Team.Tr)] = tr;
    }
}
