using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>Whoever leaves a match leaves nothing behind: bodies and weapons are back in their pools.</summary>
sealed class PoolWatch : MatchWatch
{
    public override string? FindFaultAtEnd()
    {
        if (RelayNetwork.Client.Room != null)
            return null;   // the line was lost before the room could be left: all goes with the scene

        World world = World.Current;
        int bodies = world.FindComponents<PlayerController>(includeInactive: true).Count(player => player.OwnerPlayer != null);
        int weapons = world.FindComponents<WeaponController>(includeInactive: true).Count(weapon => weapon.Player != null);
        return bodies + weapons == 0 ? null : $"{bodies} bodies and {weapons} weapons are still out when the match is left.";
    }
}
