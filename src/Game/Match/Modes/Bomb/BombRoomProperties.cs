using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Who begins a round with the bomb. The master client writes it.</summary>
public static class BombRoomProperties
{
    const string InitialBomberKey = "bomber";

    /// <summary>The actor number, or −1 if nobody was chosen.</summary>
    public static int GetInitialBomber(this RelayRoom room) =>
        room.CustomProperties.TryGetNonNull(InitialBomberKey, out object? value) && value is int actorNumber ? actorNumber : -1;

    public static void SetInitialBomber(this PropertyTable changes, int actorNumber) => changes[InitialBomberKey] = actorNumber;
}
