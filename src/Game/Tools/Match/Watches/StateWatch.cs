using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>Every client is in the room's state, within a tick of hearing of it.</summary>
sealed class StateWatch : MatchWatch
{
    const float Patience = 1;

    float wrongFor;

    public override string? FindFault(float seconds)
    {
        byte own = GameController.Instance!.CurrentStateId;
        byte room = RelayNetwork.Client.Room!.GetStateId();
        wrongFor = own == room ? 0 : wrongFor + seconds;
        return wrongFor > Patience ? $"The room is in the state {room}, this client in {own}." : null;
    }
}
