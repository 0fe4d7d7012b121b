using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>What one side knows now. The same object every time: it holds until it is asked for again.</summary>
public sealed class RadarState
{
    /// <summary>Living ones, without the viewer.</summary>
    public List<RelayPlayer> Teammates { get; } = [];

    public HashSet<RelayPlayer> SpottedEnemies { get; } = [];

    public Dictionary<RelayPlayer, RadarPlayerBlip> DeadBlips { get; } = [];

    /// <summary>Where enemies were when nobody of the side saw them any more.</summary>
    public Dictionary<RelayPlayer, RadarPlayerBlip> LostBlips { get; } = [];

    public List<RadarWeaponBlip> WeaponBlips { get; } = [];

    public override string ToString() =>
        $"{Teammates.Count} teammates, {SpottedEnemies.Count} enemies in sight, {DeadBlips.Count} fallen, {LostBlips.Count} lost, {WeaponBlips.Count} weapons";
}
