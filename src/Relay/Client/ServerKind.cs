namespace Quorvane.Relay;

/// <summary>What the connected relay is for this client: the place to find rooms, or the place that runs its room.</summary>
public enum ServerKind
{
    MasterServer,
    GameServer,
    NameServer,
}
