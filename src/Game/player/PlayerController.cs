using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// A player in a match: the one that this client plays, or a copy of somebody else. It does nothing itself but calls its
/// controllers, in component order. It comes from its pool and goes back there.
/// </summary>
public sealed partial class PlayerController : RelayBehavior
{
    Controller[] controllers = [];

    /// <summary>The player's own clock: seconds of all his input. Snapshots are stamped with it.</summary>
    public float SimulationTime { get; private set; }

    public ReadOnlySpan<Controller> Controllers => controllers;

    public RelayPlayer? OwnerPlayer { get; private set; }

    public override void Update(float seconds)
    {
        foreach (Controller controller in controllers)
            controller.FrameTick();
    }

    public override void LateUpdate(float seconds)
    {
        foreach (Controller controller in controllers)
            controller.LateFrameTick();
    }
}
