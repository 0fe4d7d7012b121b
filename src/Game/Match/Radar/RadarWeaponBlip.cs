using System.Numerics;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>A weapon on the ground that the mode shows on the radar.</summary>
/// <param name="Spotted">Somebody of the viewer's side sees it.</param>
public readonly record struct RadarWeaponBlip(WeaponId WeaponId, Vector3 Position, bool Spotted);
