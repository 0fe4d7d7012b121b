using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Where the bomb is and what becomes of it, the same on every client: each works it out from the room's calls, in their order. Only
/// the bomb mode has it.
/// </summary>
public sealed class BombManager : SceneRelayBehavior<BombManager>
{
    public BombListener? Listener { get; set; }

    public IReadOnlyList<BombSite> BombSites => throw new NotImplementedException();

    /// <summary>This round's bomb has been given to somebody, whatever has become of it since.</summary>
    public bool HasBomber => throw new NotImplementedException();

    /// <summary>It stands there, also when it is defused or has exploded, until the next round.</summary>
    public bool IsPlanted => throw new NotImplementedException();

    /// <summary>The planted bomb is defused or has exploded.</summary>
    public bool IsDone => throw new NotImplementedException();

    public bool IsDefused => throw new NotImplementedException();

    public bool IsExploded => IsDone && !IsDefused;

    /// <summary>Server time, like the other times here.</summary>
    public double PlantTime => throw new NotImplementedException();

    /// <summary>Only of a bomb that has exploded.</summary>
    public double ExplosionTime => throw new NotImplementedException();

    /// <summary>Only of a defused bomb.</summary>
    public double DefuseEndTime => throw new NotImplementedException();

    /// <summary>Null before the plant, and when the player has left.</summary>
    public RelayPlayer? Planter => throw new NotImplementedException();

    /// <summary>Null unless the bomb is defused, and when the player has left.</summary>
    public RelayPlayer? Defuser => throw new NotImplementedException();

    /// <summary>Only of a planted bomb, like the next one.</summary>
    public Vector3 BombPosition => throw new NotImplementedException();

    public BombSite BombSiteOfBomb => throw new NotImplementedException();

    /// <summary>The planted bomb for a camera to look at.</summary>
    public Transform PlantedBomb => throw new NotImplementedException();

    /// <summary>The player carries the bomb.</summary>
    public bool IsBomber(RelayPlayer player) => throw new NotImplementedException();

    public bool IsBomberView(RelayView view) => throw new NotImplementedException();

    public bool IsInBombSite(Transform place) => throw new NotImplementedException();

    /// <summary>This client's player wants the bomb of a new round. The first in the room's order gets it.</summary>
    public void ClaimInitialBomb() => throw new NotImplementedException();

    /// <summary>Before a new round: there is no bomb until somebody claims it. Master client only.</summary>
    public void ClearBomb() => throw new NotImplementedException();
}
