using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>
/// What a simulated user has for a relay object: a state worked out from the calls it got. Two users who got the same calls in the same order
/// have the same state.
/// </summary>
sealed class SimulatedObject
{
    public bool IsOut { get; set; }

    /// <summary>From calls that live as long as the object.</summary>
    public int OwnState { get; private set; }

    /// <summary>From calls that the room keeps until the master clears them.</summary>
    public int RoomState { get; private set; }

    public void Apply(CallKeeping keeping, int value)
    {
        if (keeping == CallKeeping.WithObject)
            OwnState = OwnState * 31 + value;
        else if (keeping == CallKeeping.InRoom)
            RoomState = RoomState * 31 + value;
    }

    public void Clear() => RoomState = 0;
}
