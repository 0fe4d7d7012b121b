using System.Numerics;

namespace Quorvane.Zandrove.Match;

/// <summary>Where somebody was last known to be, or fell.</summary>
/// <param name="Time">Server time in seconds.</param>
public readonly record struct RadarPlayerBlip(Team Team, double Time, Vector3 Position);
