using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Every client is in the room's state, within a tick of hearing of it. States follow each other in order, and each keeps the time at
/// which it began, whoever is master.
/// </summary>
sealed class StateWatch : MatchWatch
{
    const float Patience = 1;

    /// <summary>Until a client whose line was lost has seen what the others have decided meanwhile.</summary>
    const double SecondsToSettle = 5;

    float wrongFor;
    int master;
    float sinceMaster;
    byte last;
    object? lastStart;
    double lastLook;

    public override string? FindFault(float seconds)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        byte id = room.GetStateId();
        byte own = GameController.Instance!.CurrentStateId;
        wrongFor = own == id ? 0 : wrongFor + seconds;
        if (wrongFor > Patience)
            return $"The room is in the state {id}, this client in {own}.";

        object? start = room.CustomProperties.GetValueOrDefault(RoomProperties.StateStartTimeKey);
        var (before, startBefore) = (last, lastStart);
        double sinceLook = Conditions.Time - lastLook;
        (last, lastStart, lastLook) = (id, start, Conditions.Time);
        if (sinceLook > Patience)
            return null;   // a client that was away has missed some states

        // What the last master wrote when the next one had taken over already is taken back.
        sinceMaster = room.MasterClientId == master ? sinceMaster + seconds : 0;
        master = room.MasterClientId;
        if (sinceMaster < Patience || !Conditions.IsCalm(RelayNetwork.Client.LocalPlayer.ActorNumber, SecondsToSettle))
            return null;
        if (id == before)
            return Equals(start, startBefore) ? null : $"The state {id} began at {startBefore}, and now it began at {start}.";
        bool isNextRound = id == GameStateId.RoundStarting && before == GameStateId.RoundEnding;
        return id > before || isNextRound ? null : $"The state {id} came after {before}.";
    }
}
